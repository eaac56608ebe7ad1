import { Component, input } from '@angular/core';
import type { ResourceCard, ResourceServiceCode } from '#app/core/net/endpoints/resources/resource-card';
import { DvHeaderComponent } from '#app/kit/dv/pages/dv-header.component';
import { ResourceCardsComponent } from './resource-cards.component';

/** A titled card of tiles. */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector
  selector: 'resource-list',
  imports: [DvHeaderComponent, ResourceCardsComponent],
  template: `
    <dv-header [title]="title()" [subtext]="subtext()" />
    @if (note()) {
      <p [innerHTML]="note()"></p>
    }
    <qlv-resource-cards [resources]="resources()" [service]="service()" [useLink2]="useLink2()" />
  `,
  styles: `
    :host {
      display: block;
      border-radius: var(--radius-md);
      background: var(--surface);
      box-shadow: var(--shadow-1);
      color: var(--on-surface);
    }
    p {
      margin: var(--space-4) var(--space-4) 0;
    }
    qlv-resource-cards {
      padding: var(--space-4);
    }
  `,
  // `title` is an input. Browsers would show the attribute of that name as a tooltip.
  host: { '[attr.title]': 'null' },
})
export class ResourceListComponent {
  readonly resources = input<readonly ResourceCard[]>();
  readonly title = input<string>();
  readonly subtext = input<string>();
  /** A text with markup. */
  readonly note = input<string>();
  readonly service = input<ResourceServiceCode>();
  /** Handed on to the tiles, where it changes nothing. */
  readonly useLink2 = input<boolean>();
}
