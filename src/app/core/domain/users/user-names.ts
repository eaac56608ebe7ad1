import { capitalised } from '#app/core/display/capitalised';

/** Letters for generated passwords. There are no vowels, so that no words arise, and no "l", which looks like "1". */
const consonants = 'bcdfghjkmnpqrstvwxyz';
const base36 = '0123456789abcdefghijklmnopqrstuvwxyz';

const randomBelow = (limit: number) => crypto.getRandomValues(new Uint32Array(1))[0] % limit;
const randomOf = (characters: string, count: number) =>
  Array.from({ length: count }, () => characters[randomBelow(characters.length)]).join('');

export function usernamePreFormat(text: string): string {
  return text.replace(/[^A-Za-z]/g, '');
}

/**
 * Suggests a username that is not taken.
 * @param format how it is made; for Tev Holmar, 0 gives "tevhol", 1 "t.hol" and 2 "t.holmar"
 */
export function usernameGenerator(
  format: number,
  firstName: string | null | undefined,
  lastName: string | null | undefined,
  taken: readonly string[] = [],
): string {
  if (!firstName || !lastName) return '';
  const first = usernamePreFormat(firstName);
  const last = usernamePreFormat(lastName);
  const names = [
    first.slice(0, 3) + last.slice(0, 3),
    `${first.slice(0, 1)}.${last.slice(0, 3)}`,
    `${first.slice(0, 1)}.${last}`,
  ];
  const name = names[format];
  return name === undefined ? '' : uniqueUn(name.toLowerCase(), taken);
}

/** Makes a name unique among the taken ones, by adding the smallest possible number if it has to. */
export function uniqueUn(name: string, taken: readonly string[] = [], takenToo: readonly string[] = []): string {
  const all = new Set([...taken, ...takenToo]);
  if (!all.has(name)) return name;
  let number = 1;
  while (all.has(name + number)) number++;
  return name + number;
}

/**
 * Makes a simple password.
 * @param type 0 for a number of three digits, 1 for three letters, 2 for four letters and digits
 */
export function passwordGenerator(type: number): string {
  if (type === 0) return String(100 + randomBelow(900));
  if (type === 1) return randomChars(3);
  return type === 2 ? randomOf(base36, 4) : '';
}

export function randomChars(count: number): string {
  return randomOf(consonants, count);
}

/** Shows only the first and the last character, with stars between them. */
export function starPassword(text: string): string {
  return text.length < 2 ? '*' : text[0] + '*'.repeat(text.length - 2) + text.at(-1);
}

export function toTitleCase(text: string | null | undefined): string {
  return (text ?? '').replace(/\w+/g, (word) => word[0].toUpperCase() + word.slice(1).toLowerCase());
}

/** Turns "Vorl Hero" into "vorlHero". */
export function camelCase(text: string | null | undefined): string {
  const [first, ...others] = (text ?? '').toLowerCase().split(' ');
  return first + others.map(capitalised).join('');
}
