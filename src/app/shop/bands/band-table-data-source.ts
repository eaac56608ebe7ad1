import { computed, linkedSignal, signal, type Signal } from '@angular/core';
import type { Sort } from '@angular/material/sort';
import { customNumberSort } from './band-ranking';

/** A row has a figure for each column that can be sorted. */
interface SortableRow {
  figures: Readonly<Record<string, number | undefined>>;
}

/** Sorts the rows of a class's table, and cuts them into pages. */
export class BandTableDataSource<Row extends SortableRow> {
  readonly sort = signal<Sort>({ active: '', direction: '' });
  /** The number of the page, from 1. Sorting the table leads back to the first page. */
  readonly page = linkedSignal({ source: this.sort, computation: () => 1 });

  readonly rows = computed(() => {
    const { active, direction } = this.sort();
    const end = this.page() * this.pageSize;
    return this.all()
      .toSorted((one, other) => customNumberSort(one.figures[active], other.figures[active], direction))
      .slice(end - this.pageSize, end);
  });

  readonly all: Signal<readonly Row[]>;
  readonly pageSize: number;

  constructor(all: Signal<readonly Row[]>, pageSize: number) {
    this.all = all;
    this.pageSize = pageSize;
  }

  /**
   * Changes the order as a press on a column's header does: first to `start`, then to the other direction, then to none,
   * which sorts upwards without an arrow.
   */
  step(active: string, start: 'asc' | 'desc'): void {
    const before = this.sort();
    const other = start === 'asc' ? 'desc' : 'asc';
    if (before.active !== active || !before.direction) this.sort.set({ active, direction: start });
    else this.sort.set({ active, direction: before.direction === start ? other : '' });
  }
}
