/**
 * The fields of a finished game's result that the offline save queue reads; all others stay unchanged. A sound-check
 * game that the legacy API has refused has no name, and carries its record as `soundcheckGame`.
 */
export interface UnsavedGame {
  /** Mode letter, start time in unix seconds and room id, joined by hyphens. */
  gameName?: string;
  scGame?: { when_ts: number } | null;
  soundcheckGame?: { when_ts: number } | null;
}

/** A finished game that is not on the server yet. */
export interface PendingGame extends UnsavedGame {
  /** How often sending it has failed. */
  dvAttempts: number;
}

export const soundcheckOf = (game: UnsavedGame) => game.scGame ?? game.soundcheckGame;

/** Identifies a game among those of one user. */
export const gameIdOf = (game: UnsavedGame): string => String(soundcheckOf(game)?.when_ts ?? game.gameName);

/** The game's start time, by which the queue is sorted; it is part of the game's name. */
export const gameSortKey = (game: UnsavedGame): string => game.gameName?.split('-')[1] ?? '';
