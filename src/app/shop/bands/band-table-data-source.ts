import { computed, linkedSignal, signal, type Signal } from '@angular/core';
import type { Sort } from '@angular/material/sort';
import { customNumberSort } from './band-ranking';

/** A row's numbers by the columns that can be sorted. */
interface SortableRow {
  figures: Readonly<Record<string, number | undefined>>;
}

/** Sorts the rows of a class's table and cuts out one page. */
export class BandTableDataSource<Row extends SortableRow> {
  readonly sort = signal<Sort>({ active: '', direction: '' });
  /** From 1; another order begins at the top again. */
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

  /** As a press on a header does: first the given direction, then the other, then none. */
  step(active: string, start: 'asc' | 'desc'): void {
    const before = this.sort();
    const other = start === 'asc' ? 'desc' : 'asc';
    if (before.active !== active || !before.direction) this.sort.set({ active, direction: start });
    else this.sort.set({ active, direction: before.direction === start ? other : '' });
  }
}
