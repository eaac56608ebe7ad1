import { Service } from '@angular/core';
import type { MatSort, Sort } from '@angular/material/sort';
import { MatTableDataSource } from '@angular/material/table';
import { comparators, type ComparatorOptions, type Row, sortTypeOf, type SortType } from './table-sorting';

/** What else needs room in the window of a table. Lengths are pixels. */
interface PageSizeConfig {
  miniToolbar?: boolean;
  noHeader?: boolean;
  pageTabs?: boolean;
  heightPerRow?: number;
  additionalTopSpace?: number;
}

/** The bar at the top of the window, and the gap below it. */
const barHeight = 64 + 6;

type Direction = Sort['direction'];

const compare = (one: unknown, other: unknown): number =>
  (one as number) > (other as number) ? 1 : (one as number) < (other as number) ? -1 : 0;

const importActions: Record<string, number> = { error: 1, update: 0, new: -1 };

/** Sorting and page sizes for every screen that shows records in a table. */
@Service()
export class TableService {
  setupDatasource<T>(rows: T[], sort?: MatSort): MatTableDataSource<T> {
    const source = new MatTableDataSource(rows);
    if (sort) source.sort = sort;
    return source;
  }

  /**
   * Sorts the list in place.
   * @param nested property of the object that the field holds, for the type "custom"
   */
  sortBy2<T extends object>(
    field: string,
    type: SortType = 'string',
    direction: Direction,
    rows: T[],
    nested?: string,
  ): void {
    const options = { asc: direction === 'asc', field, nested };
    rows.sort((one, other) => comparators[type](options, one as Row, other as Row));
    // These two compare upwards only.
    if ((type === 'string' || type === 'custom') && direction !== 'asc') rows.reverse();
  }

  /** How many rows fit the window, less one. */
  calculatePageSize(config: PageSizeConfig = {}): number {
    const height = window.innerHeight || document.documentElement.clientHeight || document.body.clientHeight;
    const above =
      barHeight +
      (config.miniToolbar ? 46 : 0) +
      (config.noHeader ? 0 : 49) +
      (config.pageTabs ? 48 : 0) +
      (config.additionalTopSpace ?? 0);
    return Math.max(1, Math.trunc((height - above) / (config.heightPerRow ?? 49)) - 1);
  }

  /** Compares by these fields in turn. A leading "-" sorts a field downwards. */
  sortByFields<T extends object>(fields: readonly string[]): (one: T, other: T) => number {
    return this.sortByNumberFields(fields);
  }

  /**
   * Compares by these fields in turn.
   * @param directions one for each field; "desc" turns round what the field's own sign says
   */
  sortByNumberFields<T extends object>(
    fields: readonly string[],
    directions: readonly string[] = [],
  ): (one: T, other: T) => number {
    const keys = fields.map((field, index) => ({
      name: field.replace(/^-/, ''),
      sign: field.startsWith('-') === ((directions[index] ?? 'asc') === 'asc') ? -1 : 1,
    }));
    return (one, other) => {
      for (const { name, sign } of keys) {
        const order = compare((one as Row)[name], (other as Row)[name]);
        if (order) return order * sign;
      }
      return 0;
    };
  }

  // No screen asks for what follows yet

  stringSorter(options: ComparatorOptions, one: Row, other: Row): number {
    return comparators.string(options, one, other);
  }

  vorlspeedSorter(options: ComparatorOptions, one: Row, other: Row): number {
    return comparators.vorlspeed(options, one, other);
  }

  momentSorter(options: ComparatorOptions, one: Row, other: Row): number {
    return comparators.moment(options, one, other);
  }

  numberSorter(options: ComparatorOptions, one: Row, other: Row): number {
    return comparators.number(options, one, other);
  }

  relativeSorter(options: ComparatorOptions, one: Row, other: Row): number {
    return comparators.relative(options, one, other);
  }

  customSorter(options: ComparatorOptions, one: Row, other: Row): number {
    return comparators.custom(options, one, other);
  }

  /**
   * Sorts the source's live list by what the column turns out to hold.
   * @returns the rows as they are where there is nothing to sort by
   */
  sortData<T extends object>(rows: T[], sort: Sort, source: { value: T[] }, nested?: string): T[] | void {
    const { active, direction } = sort;
    if (!active || !direction || !source.value.some((row) => (row as Row)[active])) return rows;
    const found = sortTypeOf(source.value as Row[], active, nested);
    if (!found) return;
    const turned = direction === 'asc' ? 'desc' : 'asc';
    this.sortBy2(found.field, found.type, found.reversed ? turned : direction, source.value, found.nested);
  }

  /** Puts rows with errors first and new rows last. */
  importActionSort<T extends { action?: string }>(rows: T[]): T[] {
    return rows.sort((one, other) => this.determineActionNum(other) - this.determineActionNum(one));
  }

  determineActionNum({ action }: { action?: string }): number {
    return importActions[action ?? ''] ?? 0;
  }

  /** Compares numbers. What is no number comes last in both directions. */
  filterNaNValues<T extends object>(one: T, other: T, { active, direction }: Sort): number {
    const [a, b] = [Number((one as Row)[active]), Number((other as Row)[active])];
    if (Number.isNaN(a) || Number.isNaN(b)) return Number(Number.isNaN(a)) - Number(Number.isNaN(b));
    return direction === 'asc' ? compare(a, b) : -compare(a, b);
  }
}
