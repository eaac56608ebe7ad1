import { Component, computed, signal } from '@angular/core';
import type { ICellRendererAngularComp } from 'ag-grid-angular';
import type { ICellRendererParams } from 'ag-grid-community';

interface LinkCellParams<Row> {
  /** Gives the address of the link, or null for a text without one. */
  urlBuilder: (row: Row) => string | null;
  transform?: (text: string, row: Row) => string;
}

/** Shows a value as a link to another site, which opens in a new tab. */
@Component({
  selector: 'qlv-link-cell',
  template: `
    @if (url(); as url) {
      <a [href]="url" target="_blank" rel="noopener noreferrer">{{ text() }}</a>
    } @else {
      {{ text() }}
    }
  `,
})
export class LinkCellComponent<Row> implements ICellRendererAngularComp {
  private readonly params = signal<(ICellRendererParams<Row> & LinkCellParams<Row>) | null>(null);
  private readonly value = computed(() => String(this.params()?.value ?? ''));

  protected readonly url = computed(() => {
    const { data, urlBuilder } = this.params() ?? {};
    return this.value() && data ? urlBuilder?.(data) : null;
  });
  protected readonly text = computed(() => {
    const { data, transform } = this.params() ?? {};
    if (!this.value()) return '-';
    return data && transform ? transform(this.value(), data) : this.value();
  });

  agInit(params: ICellRendererParams<Row> & LinkCellParams<Row>): void {
    this.params.set(params);
  }

  /** Tells the grid to make a new cell when the value changes. */
  refresh(): boolean {
    return false;
  }
}
