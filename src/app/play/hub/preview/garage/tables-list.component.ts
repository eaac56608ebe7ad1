/*
 * Draws one list item for each number it is given, in the order given. The host element takes the
 * role of the list, since no ul or ol stands around the items. From 100 up the font shrinks from
 * 40px to 26px, so that three digits fit on a disc 80px wide.
 */
import { Component, inject, input } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';

/** Draws tables as records on a shelf. */
@Component({
  selector: 'qlv-tables-list',
  template: `
    @for (table of tables(); track table) {
      <li [class.large]="table >= 100" [class.plain]="store.settings.declutter">{{ table }}</li>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      justify-content: center;
      gap: var(--space-2);
    }
    li {
      display: grid;
      place-items: center;
      inline-size: 80px;
      aspect-ratio: 1;
      border-radius: 50%;
      background:
        radial-gradient(closest-side, var(--highlight) 0 72%, transparent 73%),
        repeating-radial-gradient(circle, #17131f 0 3px, #2b2536 4px);
      box-shadow: var(--shadow-2);
      color: var(--on-highlight);
      font: 800 40px/1 var(--font-display);
      letter-spacing: -0.06em;
      list-style: none;
    }
    .large {
      font-size: 26px;
    }
    .plain {
      inline-size: 1.5em;
      border: 1px solid var(--line-strong);
      border-radius: var(--radius-sm);
      background: none;
      box-shadow: none;
      color: inherit;
    }
    @media (width < 600px) {
      li:not(.plain) {
        zoom: 0.75;
      }
    }
  `,
  host: { role: 'list' },
})
export class TablesListComponent {
  /**
   * The template reads the declutter setting from here; with it, the disc becomes a plain bordered
   * box.
   */
  protected readonly store = inject(AppStore);
  /**
   * Each number is also its own tracking key, so the numbers should be distinct. An empty list
   * draws nothing.
   */
  readonly tables = input<readonly number[]>([]);
}
