/*
 * Renders the status cell of a purchase from a signal that agInit fills. isError decides first
 * whether the row's error outranks its status; shown then gives the template text, colour and
 * weight, either the fixed look of an error or what styleOf has for the status.
 */
import { Component, computed, signal } from '@angular/core';
import type { ICellRendererAngularComp } from 'ag-grid-angular';
import type { ICellRendererParams } from 'ag-grid-community';
import type { SeatPurchaseRecord } from '#app/core/net/endpoints/staff/purchase-records';
import { styleOf } from '#app/staff/purchases/purchase-codes';

/** Only with these statuses does an error message count. */
const unfinished: readonly string[] = ['paid', 'processing'];

/** Shows a purchase's status with a coloured dot. If an unfinished one has met an error, it shows that. */
@Component({
  selector: 'qlv-purchase-status-cell',
  template: `
    <span class="dot" [style.background]="shown().colour"></span>
    <span class="text" [class.error]="isError()" [style.font-weight]="shown().weight">{{ shown().text }}</span>
  `,
  styles: `
    :host {
      display: inline-flex;
      align-items: center;
      gap: var(--space-2);
    }
    .dot {
      inline-size: 10px;
      block-size: 10px;
      border-radius: 50%;
    }
    .text {
      text-transform: capitalize;
    }
    .error {
      color: var(--text-danger);
    }
  `,
})
export class PurchaseStatusCellComponent implements ICellRendererAngularComp {
  private readonly params = signal<ICellRendererParams<SeatPurchaseRecord> | null>(null);
  private readonly value = computed(() => String(this.params()?.value ?? ''));

  /**
   * A purchase that is 'paid' and has an errorMessage counts as an error; with a status outside
   * the list above, the message is ignored.
   */
  protected readonly isError = computed(
    () => Boolean(this.params()?.data?.errorMessage) && unfinished.includes(this.value()),
  );
  protected readonly shown = computed(() => {
    if (this.isError()) return { text: 'Error', colour: '#ef4444', weight: '500' };
    // Where styleOf gives no style, or one that lacks a field, the raw value, a grey dot and
    // normal weight fill in.
    const { displayName = this.value(), colour = '#6b7280', weight = 'normal' } = styleOf(this.value()) ?? {};
    return { text: displayName, colour, weight };
  });

  agInit(params: ICellRendererParams<SeatPurchaseRecord>): void {
    this.params.set(params);
  }

  /**
   * False makes the grid build a new cell instead of reusing this one.
   */
  refresh(): boolean {
    return false;
  }
}
