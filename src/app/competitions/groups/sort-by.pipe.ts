/*
 * Sorts a list in a template by a property or by what a function returns for each item. The pipe
 * reads both values, a plain comparison orders them, and the direction only flips its sign.
 */
import { Pipe, type PipeTransform } from '@angular/core';

function compare(one: unknown, other: unknown): number {
  // Two missing values give 1 - 1 = 0; a single one gives 1 or -1.
  if (one == null || other == null) return Number(one == null) - Number(other == null);
  if (typeof one === 'string' && typeof other === 'string') return one.localeCompare(other);
  return Number(one > other) - Number(one < other);
}

/**
 * Gives a sorted copy. In ascending order false comes before true, and missing values come last. Equal items keep their
 * order.
 */
@Pipe({ name: 'sortBy' })
export class SortByPipe implements PipeTransform {
  transform<T>(items: readonly T[], key: keyof T | ((item: T) => unknown), direction?: 'asc' | 'desc'): T[];
  transform<T>(
    items: readonly T[] | null | undefined,
    key: keyof T | ((item: T) => unknown),
    direction?: 'asc' | 'desc',
  ): T[] | null | undefined;
  transform<T>(items: unknown, key: keyof T | ((item: T) => unknown), direction = 'asc'): unknown {
    // Null and undefined pass through unchanged, so a template can bind a list that hasn't loaded.
    if (!Array.isArray(items)) return items;
    const valueOf = typeof key === 'function' ? key : (item: T) => item[key];
    // The sign also turns the place of missing values: in descending order they come first.
    const sign = direction === 'asc' ? 1 : -1;
    return (items as T[]).toSorted((one, other) => sign * compare(valueOf(one), valueOf(other)));
  }
}
