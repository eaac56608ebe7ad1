import { defaultAvatar } from '#app/kit/avatar/prop-catalogue.service';

/** A player of a roster, or a bot. */
export interface ResultEntry {
  id: number | string;
  /** Game name of a player. */
  n?: string;
  /** First name with an initial, or a teacher's title and name; only the Arena sends it. */
  n2?: string;
  /** Name of the avatar's picture: `i` for players, `image` for bots. */
  i?: string;
  image?: string;
  /** Correct and wrong answers: `c` and `w` for players, the others for bots. */
  c?: number;
  w?: number;
  correct?: number;
  finalCorrect?: number;
  incorrect?: number;
  /** Name of a bot. */
  name?: string;
}

interface ResultsTableRow {
  /** From 1. */
  place: number;
  id: number | string;
  name: string;
  avatar: string;
  correct: number;
  wrong: number;
}

interface ResultNaming {
  ownId: number;
  /** Shows first names with initials in the place of game names. */
  realNames: boolean;
  isHidden(name: string): boolean;
  hiddenText(own: boolean): string;
  /** Stands for a player without a name. */
  lateEntrant: string;
}

/** An empty stage: an avatar with a background alone. */
const hiddenAvatar = 'avatar_76.png';

/** The places of a list in order: equal scores share one, and the next has the one after it. */
export function placesOf<Row>(rows: readonly Row[], isEqual: (one: Row, other: Row) => boolean): number[] {
  let place = 0;
  return rows.map((row, index) => (index && isEqual(rows[index - 1], row) ? place : ++place));
}

/** Rows with the most correct answers first; of equal ones, those with the fewest wrong. */
export function resultRows(entries: readonly ResultEntry[], naming: ResultNaming): ResultsTableRow[] {
  const rows = entries
    .map((entry) => resultRow(entry, naming))
    .toSorted((a, b) => b.correct - a.correct || a.wrong - b.wrong);
  const places = placesOf(rows, (one, other) => one.correct === other.correct && one.wrong === other.wrong);
  return rows.map((row, index) => ({ ...row, place: places[index] }));
}

function resultRow(entry: ResultEntry, { ownId, realNames, isHidden, hiddenText, lateEntrant }: ResultNaming) {
  const { id, n, n2, i, image, c, w, correct, finalCorrect, incorrect, name } = entry;
  const hidden = [n, n2].some((part) => part && isHidden(part));
  const shown = hidden ? hiddenText(Number(id) === ownId) : (realNames && n2) || n;
  return {
    id,
    name: shown || name || lateEntrant,
    avatar: hidden ? hiddenAvatar : i || image || defaultAvatar,
    correct: finalCorrect ?? c ?? correct ?? 0,
    wrong: w ?? incorrect ?? 0,
  };
}
