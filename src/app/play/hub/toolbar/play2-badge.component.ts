/*
 * Draws a round badge around projected content, in the accent colours unless a class from outside
 * says "complete" or "incomplete".
 */
import { Component, input } from '@angular/core';

/** A round badge, as a rule pinned to the top corner of what it stands in. */
@Component({
  selector: 'qlv-play2-badge',
  template: `<ng-content />`,
  styles: `
    :host {
      display: inline-grid;
      place-items: center;
      min-inline-size: 2.5rem;
      min-block-size: 2.5rem;
      border-radius: var(--radius-full);
      background: var(--accent);
      color: var(--on-accent);
      font-size: var(--text-sm);
      box-shadow: var(--shadow-2);
    }
    :host(.floating) {
      position: absolute;
      inset-block-start: -1rem;
      inset-inline-end: -1rem;
      z-index: 1;
    }
    :host(.complete) {
      background: var(--success);
      color: var(--on-success);
    }
    :host(.incomplete) {
      background: var(--danger);
      color: var(--on-danger);
    }
  `,
  host: { '[class]': 'classes()', '[class.floating]': 'floating()' },
})
export class Play2BadgeComponent {
  /**
   * Joins the "floating" class on the host and doesn't replace it, since Angular merges both
   * bindings.
   */
  readonly classes = input('');
  /**
   * A floating badge is placed absolutely, 1rem beyond the corner, so what it stands in must be a
   * positioned element.
   */
  readonly floating = input(true);
}
