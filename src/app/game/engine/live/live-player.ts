/** "f" is the Festival, "a" the Arena. */
export type LiveGameType = 'f' | 'a';

/** A player of a live game, as the service sends it. */
export interface LivePlayer {
  id: number;
  /** Game name. */
  n?: string;
  /** Second display name; Arena only. */
  n2?: string;
  /** Avatar image name. */
  i?: string;
  /** Correct answers so far. */
  c?: number;
  /** Wrong answers so far. */
  w?: number;
}
