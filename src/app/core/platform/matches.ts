// No screen uses these functions yet.

/** How to compare two values: by a function, or by a field that must be the same in both. */
type MatchRule<T> = ((value: T, wanted: unknown) => boolean) | string;

/** Whether a value is the wanted one or, where a list is wanted, one of the list. */
export function matchesValue<T>(value: T, wanted: unknown, rule?: MatchRule<T>): boolean {
  if (typeof rule === 'function') return rule(value, wanted);
  if (typeof rule === 'string') return field(value, rule) === field(wanted, rule);
  if (Array.isArray(wanted)) return wanted.includes(value);
  return value === wanted;
}

/** Whether a value, or one of several, is wanted; it compares as {@link matchesValue} does. */
export function matchesAny<T>(value: T | readonly T[] | undefined, wanted: unknown, rule?: MatchRule<T>): boolean {
  if (value === undefined) return false;
  if (Array.isArray(value)) return value.some((one: T) => matchesValue(one, wanted, rule));
  return matchesValue(value as T, wanted, rule);
}

function field(record: unknown, name: string): unknown {
  return (record as Record<string, unknown> | null | undefined)?.[name];
}
