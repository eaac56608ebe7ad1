/** The largest answer of the tables up to twenty. */
const highestNumber = 400;

/** Names of a language's numbers. Blanks count for nothing when they are compared; "/" separates ways to say one. */
export interface Numerals {
  /** From zero to nineteen. */
  small: string;
  /** From twenty, in tens. */
  tens: string;
  /** From one hundred, in hundreds. */
  hundreds: string;
  /** Tens that go on counting to nineteen, as in "soixante-dix". */
  teensAfter?: readonly number[];
  /** Tens with units; one after the other where it is missing. */
  join?: (ten: string, unit: string, value: number) => string;
  /** Stands between the hundreds and the rest. */
  and?: string;
  /** Further names. */
  also?: Readonly<Record<string, number>>;
}

export const english: Numerals = {
  small:
    'zero one two three four five six seven eight nine ten eleven twelve thirteen fourteen fifteen sixteen seventeen eighteen nineteen',
  tens: 'twenty thirty forty fifty sixty seventy eighty ninety',
  // "A hundred" begins with a word that is no number.
  hundreds: 'onehundred/hundred twohundred threehundred fourhundred',
};

/** Every name with its number, from zero upwards, each as `joinWords` writes it. */
export function numberWords(numerals: Numerals): Map<string, number> {
  const [small, tens, hundreds] = [numerals.small, numerals.tens, numerals.hundreds].map((names) =>
    names.split(' ').map((name) => name.split('/')),
  );
  const join = numerals.join ?? ((ten, unit) => ten + unit);
  const and = numerals.and ?? '';
  const namesOf = (value: number): string[] => {
    const rest = value % 100;
    if (value >= 100) {
      const stems = hundreds[Math.floor(value / 100) - 1];
      return rest ? stems.flatMap((stem) => namesOf(rest).map((name) => stem + and + name)) : stems;
    }
    if (value < 20) return small[value];
    let unit = value % 10;
    if (numerals.teensAfter?.includes(value - unit - 10)) unit += 10;
    const ten = tens[(value - unit) / 10 - 2];
    return unit ? ten.flatMap((stem) => small[unit].map((name) => join(stem, name, value))) : ten;
  };
  const words = new Map<string, number>();
  for (let value = 0; value <= highestNumber; value++) {
    for (const name of namesOf(value)) words.set(joinWords(name), value);
  }
  for (const [name, value] of Object.entries(numerals.also ?? {})) words.set(joinWords(name), value);
  return words;
}

/** The words of a text without accents and punctuation; a hyphen separates like a blank, and "and" says nothing. */
export function splitWords(text: string): string[] {
  return text
    .toLowerCase()
    .normalize('NFD')
    .replace(/\p{Pd}/gu, ' ')
    .replace(/[\p{M}\p{P}\u02BC]/gu, '')
    .split(/\s+/)
    .filter((word) => word && word !== 'and');
}

export const joinWords = (text: string): string => splitWords(text).join('');
