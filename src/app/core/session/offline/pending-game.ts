/**
 * What the offline save queue reads of a finished game's result; everything else in it is kept unchanged.
 * A sound-check game that the legacy API refused carries its record as `soundcheckGame` and has no name.
 */
export interface UnsavedGame {
  /** Mode letter, start time in unix seconds and room id, joined by hyphens. */
  gameName?: string;
  scGame?: { when_ts: number } | null;
  soundcheckGame?: { when_ts: number } | null;
}

/** A finished game that is not on the server yet. */
export interface PendingGame extends UnsavedGame {
  /** Replays that failed. */
  dvAttempts: number;
}

export const soundcheckOf = (game: UnsavedGame) => game.scGame ?? game.soundcheckGame;

/** Tells one user's games apart. */
export const gameIdOf = (game: UnsavedGame): string => String(soundcheckOf(game)?.when_ts ?? game.gameName);

/** The start time in the game's name. */
export const gameSortKey = (game: UnsavedGame): string => game.gameName?.split('-')[1] ?? '';
