import { Component, inject, input } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';

/** Tables as records on a shelf. */
@Component({
  selector: 'qlv-tables-list',
  template: `
    @for (table of tables(); track table) {
      <li [class.plain]="store.settings.declutter">{{ table }}</li>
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
      inline-size: 64px;
      aspect-ratio: 1;
      border-radius: 50%;
      background:
        radial-gradient(circle, var(--highlight) 0 44%, transparent 45%),
        repeating-radial-gradient(circle, #17131f 0 3px, #2b2536 4px);
      box-shadow: var(--shadow-2);
      color: var(--on-highlight);
      font-family: var(--font-display);
      font-size: 1.25rem;
      font-weight: 800;
      list-style: none;
    }
    .plain {
      inline-size: 2em;
      border: 1px solid var(--line-strong);
      border-radius: var(--radius-sm);
      background: none;
      box-shadow: none;
      color: inherit;
    }
  `,
  host: { role: 'list' },
})
export class TablesListComponent {
  protected readonly store = inject(AppStore);
  readonly tables = input<readonly number[]>([]);
}
