import type { Operator } from '#app/game/engine/questions/question';
import type { AnswerRecord } from '#app/game/engine/running/running-game';

/** One answer, as it is uploaded and kept. Its question is always rewritten so that left × right = answer. */
export interface SavedAnswer {
  /** The value that the pupil gave. */
  eq: number;
  /** Answer time in milliseconds. */
  in: number;
  ok: 'y' | 'n';
  question: { answer: number; left: number; operator: Operator; right: number };
}

/** Result of a game of the Soundcheck family. */
export interface SoundcheckGame {
  answers: AnswerRecord[];
  total_score: number;
  /** Unix seconds of the game. */
  when_ts: number;
  is_mtc: boolean;
}

/** Under this key the device notes that a pupil has just finished a multiplication check. */
export const finishedCheckKey = (userId?: number): string => `mtc/${userId}`;

export interface ClientInfo {
  /** Unix seconds, as in the middle of the game's name. */
  game_created_at: number;
  user_id: number;
  app_type: string;
  app_version: string;
  client_type: string;
  os_version: string;
  keypad_version: 2;
  /** `pf` is the platform in detail; by the digest `q` the service knows that a result was not changed on its way. */
  diag: { pf: string; q: number };
}

/** Body of one result upload. */
export interface GameResult {
  /** JSON text of the `SavedAnswer` list; null in the Soundcheck family. */
  answers: string | null;
  gameName: string;
  /** Seconds. */
  gameLength: number;
  fines?: boolean;
  clientInfo: ClientInfo;
  /** The key by which the service knows uploads of this client. */
  k: string;
  atmLevel: number | null;
  /** True when the result had waited on the device and is sent later. */
  offline: boolean;
  scGame: SoundcheckGame | null;
}

/**
 * How far the saving of a game result has come, in the words that the service's older client uses too. This client only
 * tells of success and error.
 */
export const GameSubmissionStatus = {
  Waiting: 'waiting',
  Saving: 'saving',
  Offline: 'offline',
  Timeout: 'timeout',
  Success: 'success',
  Error: 'error',
} as const;
export type GameSubmissionStatus = (typeof GameSubmissionStatus)[keyof typeof GameSubmissionStatus];
