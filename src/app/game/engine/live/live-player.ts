/** "f" is the Festival, "a" the Arena. */
export type LiveGameType = 'f' | 'a';

/** The room in which somebody plays in the Arena: the class, or the whole organisation where there is none. */
export function arenaRoom(
  { org, isFamily, isTutor }: { org: { id: number } | null; isFamily: boolean; isTutor: boolean },
  bandId?: number | null,
): number | string {
  return bandId && !isFamily && !isTutor ? bandId : `s-${org?.id}`;
}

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
