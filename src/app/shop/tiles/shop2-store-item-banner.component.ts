/*
 * Draws a strip that holds either a small spinner or whatever the parent projects into it. One
 * input switches between the two; the other is written to the host's class attribute, where the
 * `:host(...)` rules pick it up. In these rules order matters: for "price out-of-reach" both match
 * with equal weight, so the later one sets the dimmed colours while the price's larger, bolder
 * type stays.
 */
import { Component, input } from '@angular/core';
import { MatProgressSpinner } from '@angular/material/progress-spinner';

/** The line below the picture of an item, with its name or price. */
@Component({
  selector: 'qlv-shop2-store-item-banner',
  imports: [MatProgressSpinner],
  template: `
    @if (loading()) {
      <mat-progress-spinner mode="indeterminate" aria-hidden="true" [diameter]="20" [attr.tabindex]="null" />
    } @else {
      <ng-content />
    }
  `,
  styles: `
    :host {
      display: flex;
      order: 2;
      align-items: center;
      justify-content: center;
      gap: 2px;
      flex: auto;
      min-block-size: 40px;
      padding: 2px;
      border-radius: 0 0 10px 10px;
      background: var(--banner, var(--on-surface));
      color: var(--on-banner, var(--surface));
      font-size: var(--text-xs);
      font-weight: 500;
      line-height: 1.15;
      overflow-wrap: anywhere;
    }
    :host(.equipped) {
      background: var(--accent);
      color: var(--on-accent);
    }
    :host(.price) {
      background: var(--banner, var(--primary));
      color: var(--on-banner, var(--on-primary));
      font-size: var(--text-sm);
      font-weight: 700;
    }
    :host(.out-of-reach) {
      background: var(--surface-soft);
      color: var(--on-surface-dim);
    }
    mat-progress-spinner {
      --mat-progress-spinner-active-indicator-color: currentcolor;
      opacity: 0.6;
    }
  `,
  host: { '[class]': 'classes()' },
})
export class Shop2StoreItemBannerComponent {
  /**
   * While this is true the projected text isn't shown; the minimum height of 40px keeps the strip
   * from collapsing around the 20px spinner.
   */
  readonly loading = input(false);
  /** Classes for the look of the line: "equipped", "price" and "out-of-reach". */
  readonly classes = input('');
}
