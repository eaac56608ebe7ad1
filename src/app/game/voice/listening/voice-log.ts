import { DateFactory } from '#app/core/display/date-factory';

/** Diagnostics of a game's voice features, sent when somebody reports a problem with the microphone. */
interface VoiceLogReport {
  startTimestamps: string[];
  endTimestamps: string[];
  errors: unknown[];
  results: unknown[];
  gameStartTimestamp?: string;
  gameEndTimestamp?: string;
  clockTimesOnEveryStartTime: unknown[];
}

const now = () => DateFactory.new().format('MM/DD/YYYY h:mm:ss.SSS A');

export class VoiceLog {
  /** The game's timestamp. */
  gameCreatedAt?: number;
  private start?: string;
  private end?: string;

  /** The first call counts. */
  setGameStartTime(): void {
    this.start ??= now();
  }

  /** The last call counts. */
  setGameEndTime(): void {
    this.end = now();
  }

  result(): VoiceLogReport {
    return {
      startTimestamps: [],
      endTimestamps: [],
      errors: [],
      results: [],
      gameStartTimestamp: this.start,
      gameEndTimestamp: this.end,
      clockTimesOnEveryStartTime: [],
    };
  }
}
