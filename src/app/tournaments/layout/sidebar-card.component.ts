import { Component, input } from '@angular/core';

/** A card in the side column. Content marked `top` (none is yet), `title` and `subtitle` stands in its head. */
@Component({
  selector: 'qlv-sidebar-card',
  template: `
    @if (!hideTopRow()) {
      <div class="head">
        <div><ng-content select="[top]" /></div>
        <h2><ng-content select="[title]" /></h2>
        <p><ng-content select="[subtitle]" /></p>
      </div>
    }
    <ng-content />
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-4);
      padding: var(--space-4);
      border: 1px solid var(--rule);
      border-radius: var(--radius-lg);
    }
    .head {
      display: grid;
      gap: var(--space-2);

      > :empty {
        display: none;
      }
    }
    p {
      font-weight: 700;
    }
  `,
  host: { '[class]': 'classes()' },
})
export class SidebarCardComponent {
  /** The class of the card's background, such as "bg-9". */
  readonly classes = input('bg-w');
  readonly hideTopRow = input(false);
}
