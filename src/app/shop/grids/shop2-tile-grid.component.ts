import { Component, inject, input, linkedSignal } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';
import type { ShopItem } from '#app/shop/data/shop-records';
import { Shop2TilesComponent } from '#app/shop/tiles/shop2-tiles.component';

/** Fills whole rows with any number of columns. */
const blockLength = 60;

type Items = readonly ShopItem[];

/** Tiles row by row, in blocks that the browser leaves alone while they are out of sight. */
@Component({
  selector: 'qlv-shop2-tile-grid',
  imports: [Shop2TilesComponent],
  template: `
    @for (block of blocks(); track $index) {
      <div><qlv-shop2-tiles [items]="block" [coins]="coins()" /></div>
    }
  `,
  styles: `
    :host {
      --columns: 4;
      --fewer: 0;
      --gap: clamp(4px, 1.4vw, 12px);
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--gap);

      @media (width >= 640px) {
        --columns: 5;
      }
      @media (width >= 768px) {
        --columns: 6;
      }
    }
    :host(.huge) {
      --fewer: 1;
    }
    div {
      display: grid;
      grid-template-columns: repeat(calc(var(--columns) - var(--fewer)), minmax(0, 1fr));
      gap: var(--gap);
      // A block cuts off what stands out of it: this is room for a focus ring.
      margin: -8px;
      padding: 8px;
      pointer-events: none;
      content-visibility: auto;
      contain-intrinsic-block-size: auto calc(60 / (var(--columns) - var(--fewer)) * (140px + var(--gap)) - var(--gap));

      &:only-child {
        content-visibility: visible;
      }
    }
    qlv-shop2-tiles {
      pointer-events: auto;
    }
  `,
  host: { '[class.huge]': 'store.settings.hugeFont' },
})
export class Shop2TileGridComponent {
  protected readonly store = inject(AppStore);

  readonly items = input.required<Items>();
  readonly coins = input(0);

  /** A block whose items are the same stays the same, so that a growing list costs only its end. */
  protected readonly blocks = linkedSignal<Items, Items[]>({
    source: this.items,
    computation: (items, before) =>
      Array.from({ length: Math.ceil(items.length / blockLength) }, (_, index) => {
        const block = items.slice(index * blockLength, (index + 1) * blockLength);
        const old = before?.value[index];
        return old?.length === block.length && old.every((item, place) => item === block[place]) ? old : block;
      }),
  });
}
