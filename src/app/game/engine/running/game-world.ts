import type { SchedulerLike } from 'rxjs';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import type { Question } from '#app/game/engine/questions/question';
import type { QuestionMaker } from '#app/game/engine/questions/question-maker';
import type { AnswerRecord, GameTotals, UserResults } from '#app/game/engine/running/running-game';

/**
 * All that a running game takes from outside and does to it. The client binds it to its services; a test or the bench
 * gives a game a world of its own, with a clock that runs as fast as it likes.
 */
export interface GameWorld {
  readonly questions: QuestionMaker;
  /** Drives clocks and pauses. */
  readonly scheduler: SchedulerLike;
  /** Milliseconds of the server-corrected clock. */
  now(): number;
  player(): { id: number; name: string; image: string; isStudent: boolean; animatedCountdown: boolean };
  /** Milliseconds for which a wrong answer holds a game that names no time of its own. */
  readonly defaultIncorrectAnswerDelayMs: number;
  soundcheckQuestions(count: number): Question[];

  /** The pupil feels each answer, hears a wrong one at once and a right one when it counts. */
  vibrate(milliseconds: number): void;
  playSoundAnswer(): void;
  playSoundWrongAnswerV2(): void;

  /** Seconds left on the clock of a classic game; the music goes by it. */
  remainingTime(seconds: number): void;
  /** The stage in which questions are answered begins; voice features start shortly after. */
  playStarts(afterMs: number): void;
  playEnds(): void;
  stopMusic(): void;
  loadCountdownAudio(): void;
  /** @param settings with the path of the live score */
  liveUpdate(settings: GameModeSettings, totals: GameTotals): void;
  logCheat(history: readonly AnswerRecord[]): void;

  /** Keeps a gig so that it can go on after the page was closed. */
  keepGig(progress: { questions: readonly Question[]; currentQuestion: Question; results: UserResults }): void;
  keepGigTime(seconds: number): void;
  forgetGig(): void;

  /** Saves the game; a second call with the same history does nothing. */
  endGame(
    history: AnswerRecord[],
    settings: GameModeSettings,
    totals: GameTotals,
    vorlslamResults$?: VorlslamReply,
  ): void;
  /** From now on the pupil sees the results of the saved game. */
  resultsAppear(history: AnswerRecord[]): void;
}

export interface VorlslamReply {
  next(reply: unknown): void;
}
