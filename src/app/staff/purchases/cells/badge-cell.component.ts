/*
 * Renders a grid cell's value as a coloured badge; agInit stores the parameters in a signal, from
 * which value, colour and text are computed.
 */
import { Component, computed, signal } from '@angular/core';
import type { ICellRendererAngularComp } from 'ag-grid-angular';
import type { ICellRendererParams } from 'ag-grid-community';
import { capitalised } from '#app/core/display/capitalised';
import { BadgeComponent } from '#app/staff/purchases/badge.component';

interface BadgeCellParams {
  /** Colour of the badge for each value; it must be dark enough for white text. */
  colorMap: Readonly<Partial<Record<string, string>>>;
  transform?: (text: string) => string;
}

@Component({
  selector: 'qlv-badge-cell',
  imports: [BadgeComponent],
  template: `
    @if (value()) {
      <qlv-purchase-badge [colour]="colour()">{{ text() }}</qlv-purchase-badge>
    }
  `,
})
export class BadgeCellComponent implements ICellRendererAngularComp {
  private readonly params = signal<(ICellRendererParams & BadgeCellParams) | null>(null);

  /**
   * Null or undefined becomes an empty string, for which no badge is drawn; 0 becomes '0' and
   * keeps its badge.
   */
  protected readonly value = computed(() => String(this.params()?.value ?? ''));
  /**
   * A value missing from the map gives undefined, and the badge turns grey.
   */
  protected readonly colour = computed(() => this.params()?.colorMap[this.value()]);
  protected readonly text = computed(() => (this.params()?.transform ?? capitalised)(this.value()));

  agInit(params: ICellRendererParams & BadgeCellParams): void {
    this.params.set(params);
  }

  /**
   * False makes the grid build a new cell.
   */
  refresh(): boolean {
    return false;
  }
}
