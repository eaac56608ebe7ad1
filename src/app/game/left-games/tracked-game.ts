import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import type { Question } from '#app/game/engine/questions/question';
import type { AnswerRecord, StageName } from '#app/game/engine/running/running-game';

/**
 * A game that is being played, as the device keeps it until the game ends. A game that was left is reported in this
 * form.
 */
export interface TrackedGame {
  /** The mode's letter, the start in Unix seconds and the room, joined by hyphens. */
  gameId: string;
  userId: number;
  gameType: string;
  stage: 'init' | StageName;
  /** Milliseconds on the service's clock. */
  startTime: number;
  lastActivity: number;
  completedQuestions: AnswerRecord[];
  currentQuestion: Question | null;
  gameSettings: Pick<GameModeSettings, 'leftTables' | 'rightTables' | 'length' | 'mode'> & {
    count?: number;
    jamming?: unknown;
    garage?: number;
  };
  userSettings: Record<string, unknown>;
}

/** A game that has reached one of these stages was not left behind. */
export const END_STAGES: readonly TrackedGame['stage'][] = ['end', 'reckless', 'cheat'];
