/*
 * Lays out a list of resources as a grid of tiles, 220px to a column, and hands the same service
 * code to each of them. Tiles are tracked by position, so a new list gives the tiles already there
 * other resources instead of building them anew.
 */
import { Component, input } from '@angular/core';
import type { ResourceCard, ResourceServiceCode } from '#app/core/net/endpoints/resources/resource-card';
import { ResourceCardComponent } from './resource-card.component';

/** Tiles in as many columns as fit across. */
@Component({
  selector: 'qlv-resource-cards',
  imports: [ResourceCardComponent],
  template: `
    @for (resource of resources(); track $index) {
      <qlv-resource-card [resource]="resource" [service]="service()" [useLink2]="useLink2()" />
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: repeat(auto-fill, 220px);
      justify-content: space-evenly;
      justify-items: center;
      gap: var(--space-4) var(--space-2);
    }
  `,
})
export class ResourceCardsComponent {
  /**
   * While there is no list, no tile is drawn.
   */
  readonly resources = input<readonly ResourceCard[]>();
  readonly service = input<ResourceServiceCode>();
  /** Handed on to the tiles, where it changes nothing. */
  readonly useLink2 = input<boolean>();
}
