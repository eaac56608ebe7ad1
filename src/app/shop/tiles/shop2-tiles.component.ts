/*
 * Picks a tile for each shop item by whether it is owned, and passes the coins on only to the
 * tiles for sale. An item keeps its tile while its id stays the same, but one that becomes owned
 * gets a new tile of the other kind.
 */
import { Component, input } from '@angular/core';
import { isOwned, type ShopItem } from '#app/shop/data/shop-records';
import { Shop2StoreItemOwnedComponent } from './shop2-store-item-owned.component';
import { Shop2StoreItemUnownedComponent } from './shop2-store-item-unowned.component';

/** Shows each item with the tile that suits it. The element around these tiles arranges them. */
@Component({
  selector: 'qlv-shop2-tiles',
  imports: [Shop2StoreItemOwnedComponent, Shop2StoreItemUnownedComponent],
  template: `
    @for (item of items(); track item.id) {
      @if (isOwned(item)) {
        <qlv-shop2-store-item-owned [item]="item" />
      } @else {
        <qlv-shop2-store-item-unowned [item]="item" [coins]="coins()" />
      }
    }
  `,
  styles: `
    @use '../shop-look';

    :host {
      @include shop-look.picture-height;
    }
    :host,
    :host > * {
      display: contents;
    }
  `,
})
export class Shop2TilesComponent {
  readonly items = input.required<readonly ShopItem[]>();
  /**
   * Until the parent sets this, each unowned item with a price above 0 looks too expensive.
   */
  readonly coins = input(0);

  /**
   * Templates reach only members of their class, not imported functions.
   */
  protected readonly isOwned = isOwned;
}
