/*
 * Checks the order, the shared places and the naming of rows, each written as one line of text for
 * easy comparison.
 */
import { type ResultEntry, resultRows } from './results-table-rows';

describe('the table of a live game', () => {
  const rows = (entries: ResultEntry[], realNames = false) =>
    resultRows(entries, {
      ownId: 7,
      realNames,
      isHidden: (name) => name === 'Pupil is Hidden',
      hiddenText: (own) => (own ? '(Me) hidden' : 'hidden'),
      lateEntrant: 'Late entrant',
    }).map(({ place, name, correct, wrong }) => `${place} ${name} ${correct} ${wrong}`);

  it('puts the most correct answers first, then the fewest wrong ones; equal scores share a place', () => {
    const entries = [
      { id: 1, n: 'Late', c: 7, w: 3 },
      { id: 2, n: 'Neat', c: 7, w: 1 },
      { id: 3, n: 'Slow', c: 2, w: 0 },
      { id: 4, n: 'Too', c: 7, w: 1 },
      { id: '0b', name: 'Ada Birch', correct: 1, finalCorrect: 30, incorrect: 4 },
      { id: 5 },
    ];
    // The bot counts with its final 30, not its 1 so far. After the shared place 2 comes 3, not 4,
    // and the entry without any data gets the substitute name and zeros.
    expect(rows(entries)).toEqual([
      '1 Ada Birch 30 4',
      '2 Neat 7 1',
      '2 Too 7 1',
      '3 Late 7 3',
      '4 Slow 2 0',
      '5 Late entrant 0 0',
    ]);
  });

  it('names nobody who hides, and real names only where the school shows them', () => {
    const entries = [
      { id: 7, n: 'Pupil is Hidden', n2: 'Mila T', c: 3 },
      { id: 8, n: 'DJ Otto', n2: 'Pupil is Hidden', c: 2 },
      { id: 9, n: 'DJ Juno', n2: 'Juno O', c: 1 },
    ];
    // One hidden name is enough: the second player's is the real name, yet the game name is
    // withheld too, even where real names are off.
    expect(rows(entries)).toEqual(['1 (Me) hidden 3 0', '2 hidden 2 0', '3 DJ Juno 1 0']);
    expect(rows(entries, true)).toEqual(['1 (Me) hidden 3 0', '2 hidden 2 0', '3 Juno O 1 0']);
  });
});
