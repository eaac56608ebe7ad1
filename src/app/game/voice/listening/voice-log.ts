import { DateFactory } from '#app/core/display/date-factory';

/**
 * What happened to the voice features during a game. It is sent when a user reports a problem with the microphone. So
 * far only the game's start and end are noted, and the lists stay empty.
 */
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
  /** Unix seconds of the game's start, which is also a part of its name. */
  gameCreatedAt?: number;
  private start?: string;
  private end?: string;

  /** Notes the start of the game. Only the first call does. */
  setGameStartTime(): void {
    this.start ??= now();
  }

  /** Notes the end of the game. A later call replaces the time. */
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
