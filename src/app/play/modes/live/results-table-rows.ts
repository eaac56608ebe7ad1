/** A player of a roster, or a bot. */
export interface ResultEntry {
  id: number | string;
  /** Game name. */
  n?: string;
  /** First name with an initial, or a teacher's title and name; sent in the Arena. */
  n2?: string;
  /** Avatar picture names, of players and of bots. */
  i?: string;
  image?: string;
  /** Correct and wrong answers of players and of bots. */
  c?: number;
  w?: number;
  correct?: number;
  finalCorrect?: number;
  incorrect?: number;
  /** Of bots. */
  name?: string;
}

interface ResultsTableRow {
  id: number | string;
  name: string;
  avatar: string;
  correct: number;
  wrong: number;
}

interface ResultNaming {
  ownId: number;
  /** First names with initials in place of game names. */
  realNames: boolean;
  isHidden(name: string): boolean;
  hiddenText(own: boolean): string;
}

export const plainAvatar = 'avatar_76-1-29-40-19-71-50-37.png';
const hiddenAvatar = 'avatar_76.png';

/** The most correct answers first; with equal ones, the fewest wrong. */
export function resultRows(entries: readonly ResultEntry[], naming: ResultNaming): ResultsTableRow[] {
  return entries
    .map((entry) => resultRow(entry, naming))
    .toSorted((a, b) => b.correct - a.correct || a.wrong - b.wrong);
}

function resultRow(entry: ResultEntry, { ownId, realNames, isHidden, hiddenText }: ResultNaming): ResultsTableRow {
  const { id, n, n2, i, image, c, w, correct, finalCorrect, incorrect, name } = entry;
  const hidden = [n, n2].some((part) => part && isHidden(part));
  const shown = hidden ? hiddenText(Number(id) === ownId) : (realNames && n2) || n;
  return {
    id,
    name: shown || name || 'Late entrant',
    avatar: hidden ? hiddenAvatar : i || image || plainAvatar,
    correct: finalCorrect ?? c ?? correct ?? 0,
    wrong: w ?? incorrect ?? 0,
  };
}
