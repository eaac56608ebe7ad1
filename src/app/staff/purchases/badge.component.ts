/*
 * Draws the content put between its tags as a small rounded label.
 */
import { Component, input } from '@angular/core';

/** A word in white on a coloured ground. */
@Component({
  selector: 'qlv-purchase-badge',
  template: `<ng-content />`,
  host: { '[style.background]': 'colour() ?? "#6b7280"' },
  styles: `
    :host {
      display: inline-block;
      padding: 2px 10px;
      border-radius: var(--radius-full);
      color: #fff;
      font-size: var(--text-xs);
      font-weight: 700;
      line-height: 1.5;
    }
  `,
})
export class BadgeComponent {
  /**
   * A CSS colour for the ground; without one it is grey.
   */
  readonly colour = input<string>();
}
