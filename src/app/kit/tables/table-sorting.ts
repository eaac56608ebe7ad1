import { type Dayjs, DateFactory } from '#app/core/display/date-factory';

export type SortType = 'string' | 'vorlspeed' | 'moment' | 'number' | 'relative' | 'custom';
export type Row = Record<string, unknown>;

export interface ComparatorOptions {
  asc: boolean;
  field: string;
  /** Property of the nested object that the field holds. */
  nested?: string;
}
type RowComparator = (options: ComparatorOptions, one: Row, other: Row) => number;

/** A span of dates. */
interface Span {
  start: Dayjs;
  end: Dayjs;
}

const missing = '-';

/** "item 2" comes before "item 10", and figures before letters. */
export function naturalOrder(one: unknown, other: unknown): number {
  const runs = (value: unknown) => String(value).match(/\d+|\D+/g) ?? [];
  const a = runs(one);
  const b = runs(other);
  for (let index = 0; index < Math.min(a.length, b.length); index++) {
    const [left, right] = [a[index], b[index]];
    const [leftDigits, rightDigits] = [/^\d/.test(left), /^\d/.test(right)];
    if (leftDigits !== rightDigits) return leftDigits ? -1 : 1;
    const order = leftDigits ? Number(left) - Number(right) : left.localeCompare(right);
    if (order) return order;
  }
  return a.length - b.length;
}

/**
 * Orders values that aren't there: an empty one comes last, and "-" ends an ascending list and leads a descending one.
 * `sortBy2` turns a descending list of texts round afterwards, and these with it.
 * Undefined for two different values, which are yet to be compared.
 */
function byPresence(a: unknown, b: unknown, asc: boolean): number | undefined {
  if (!a !== !b) return a ? -1 : 1;
  if (!a || a === b) return 0;
  return a === missing || b === missing ? (a === missing ? 1 : -1) * (asc ? 1 : -1) : undefined;
}

/** Compares numbers. Rows that have none yet stay last in both directions. */
const byNumber =
  (read: (value: unknown) => number): RowComparator =>
  ({ asc, field }, one, other) => {
    const [a, b] = [one[field], other[field]];
    if (a == null || b == null) return Number(a == null) - Number(b == null);
    return (read(a) - read(b)) * (asc ? 1 : -1);
  };

const isFigure = (value: unknown) => typeof value === 'number' || (value !== '' && !Number.isNaN(Number(value)));
const upwards = (a: unknown, b: unknown): number =>
  isFigure(a) && isFigure(b) ? Number(a) - Number(b) : naturalOrder(a, b);

export const comparators: Record<SortType, RowComparator> = {
  string({ asc, field }, one, other) {
    const [a, b] = [one[field], other[field]];
    return byPresence(a, b, asc) ?? upwards(a, b);
  },

  custom({ field, nested = '' }, one, other) {
    const read = (row: Row) => (row[field] as Row | null | undefined)?.[nested];
    const [a, b] = [read(one), read(other)];
    if (a == null || b == null) return Number(a == null) - Number(b == null);
    return upwards(a, b);
  },

  vorlspeed({ asc, field }, one, other) {
    const [a, b] = [one[field], other[field]];
    return byPresence(a, b, asc) ?? (Number(a) - Number(b)) * (asc ? 1 : -1);
  },

  number({ asc, field }, one, other) {
    return (Number(one[field]) - Number(other[field])) * (asc ? 1 : -1);
  },

  moment: byNumber(Number),
  relative: byNumber((span) => (span as Span).end.unix() - (span as Span).start.unix()),
};

/** How to sort by a column, judged by its first value that is there. */
export function sortTypeOf(
  rows: readonly Row[],
  column: string,
  nested?: string,
): { type: SortType; field: string; nested?: string; reversed?: boolean } | null {
  const sample = rows.find((row) => row[column]);
  if (!sample) return null;
  const value = sample[column];
  if (typeof value === 'object' && value !== null) {
    if (nested) return { type: 'custom', field: column, nested };
    const has = (name: string) => Object.hasOwn(value, name);
    if ('start' in value && 'end' in value && has('suffix')) return { type: 'relative', field: column };
    const property = ['name', 'vorlname', 'percent', 'baseline', 'last'].find(has);
    if (property) return { type: 'custom', field: column, nested: property };
    return DateFactory.isDate(value) ? { type: 'moment', field: column } : null;
  }
  if (['average_time', 'baseline_speed'].includes(column)) return { type: 'vorlspeed', field: column };
  if (rows.every((row) => !Number.isNaN(Number(row[column])))) {
    // The first press on the heading of coins puts the richest first.
    return { type: 'number', field: column, reversed: ['coins', 'total_coins'].includes(column) };
  }
  const bySpeed = column === 'vorl_status' && Object.hasOwn(sample, 'average_time');
  return { type: 'string', field: bySpeed ? 'average_time' : column };
}
