import type { SchedulerLike } from 'rxjs';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import type { Question } from '#app/game/engine/questions/question';
import type { QuestionMaker } from '#app/game/engine/questions/question-maker';
import type { AnswerRecord, GameTotals, UserResults } from '#app/game/engine/running/running-game';

/**
 * All that a running game takes from outside and does to it. The client binds it to its services. A test or the bench
 * gives a game a world of its own, whose clock runs as fast as it likes.
 */
export interface GameWorld {
  readonly questions: QuestionMaker;
  /** The scheduler by which clocks and pauses run. */
  readonly scheduler: SchedulerLike;
  /** The device's time, in milliseconds. */
  now(): number;
  player(): { id: number; name: string; image: string; isStudent: boolean; animatedCountdown: boolean };
  /** Milliseconds for which a wrong answer holds a game that names no time of its own. */
  readonly defaultIncorrectAnswerDelayMs: number;
  soundcheckQuestions(count: number): Question[];

  /** Lets the pupil feel an answer. A wrong answer is also heard at once, a right one when it counts. */
  vibrate(milliseconds: number): void;
  playSoundAnswer(): void;
  playSoundWrongAnswerV2(): void;

  /** Tells how many seconds are left in a game against one clock, so that the music can end with it. */
  remainingTime(seconds: number): void;
  /** Tells that the stage with the questions begins; the voice features start so many milliseconds later. */
  playStarts(afterMs: number): void;
  playEnds(): void;
  stopMusic(): void;
  loadCountdownAudio(): void;
  /** @param settings name the path under which the score is sent */
  liveUpdate(settings: GameModeSettings, totals: GameTotals): void;
  logCheat(history: readonly AnswerRecord[]): void;

  /** Keeps the state of a gig on the device, so that it can go on after the page was closed. */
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
  /** Tells that the pupil now sees the results of the saved game. */
  resultsAppear(history: AnswerRecord[]): void;
}

export interface VorlslamReply {
  next(reply: unknown): void;
}
