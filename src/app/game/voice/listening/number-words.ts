/** The largest answer that is understood: 20 × 20. */
const highestNumber = 400;

/** The number words of a language. Blanks within a name don't matter, and "/" separates several names of one number. */
export interface Numerals {
  /** The names from zero to nineteen. */
  small: string;
  /** The names of twenty, thirty and so on up to ninety. */
  tens: string;
  /** The names of one hundred, two hundred and so on. */
  hundreds: string;
  /** Tens after which one counts on to nineteen, as in "soixante-dix". */
  teensAfter?: readonly number[];
  /** Puts the name of a ten and that of a unit together. Without it, the unit simply follows. */
  join?: (ten: string, unit: string, value: number) => string;
  /** The word between the hundreds and the rest. */
  and?: string;
  /** Other names that are not built by these rules. */
  also?: Readonly<Record<string, number>>;
}

export const english: Numerals = {
  small:
    'zero one two three four five six seven eight nine ten eleven twelve thirteen fourteen fifteen sixteen seventeen eighteen nineteen',
  tens: 'twenty thirty forty fifty sixty seventy eighty ninety',
  // One says "a hundred", but "a" is no number, so "hundred" alone counts too.
  hundreds: 'onehundred/hundred twohundred threehundred fourhundred',
};

/** All names with their numbers, from zero upwards. The names are written as `joinWords` writes them. */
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

/** The words of a text without accents and punctuation. A hyphen separates like a blank, and "and" is left out. */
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
