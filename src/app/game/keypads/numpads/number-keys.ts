type Digit = 0 | 1 | 2 | 3 | 4 | 5 | 6 | 7 | 8 | 9;
export type PadKey = Digit | 'delete' | 'enter';

/** The keys row by row, three to a row. */
export const standardKeys: readonly PadKey[] = [1, 2, 3, 4, 5, 6, 7, 8, 9, 'delete', 0, 'enter'];
export const invertedKeys: readonly PadKey[] = [7, 8, 9, 4, 5, 6, 1, 2, 3, 'delete', 0, 'enter'];

/**
 * The key of the pad that a key of the keyboard stands for. In the row of digits a key's place counts, since some
 * keyboards give digits there only with Shift. In the keyboard's number pad it is what the key gives, since without Num
 * Lock those keys move the cursor.
 */
export function padKeyOf({ key, code, ctrlKey, metaKey, altKey }: KeyboardEvent): PadKey | null {
  if (ctrlKey || metaKey || altKey) return null;
  const digit = /^Digit(\d)$/.exec(code)?.[1] ?? /^\d$/.exec(key)?.[0];
  if (digit) return Number(digit) as Digit;
  if (key === 'Enter') return 'enter';
  return key === 'Backspace' || key === 'Delete' ? 'delete' : null;
}
