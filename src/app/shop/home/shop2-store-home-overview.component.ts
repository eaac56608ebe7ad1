import { Component, computed, input, untracked } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { shuffled } from '#app/core/domain/shuffled';
import type { Prop } from '#app/kit/avatar/prop-catalogue.service';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { sortBy } from '#app/shop/data/shop-lists';
import type { OwnedProp, PropCollection, ShopInfo } from '#app/shop/data/shop-records';
import { Shop2TilesComponent } from '#app/shop/tiles/shop2-tiles.component';
import { Shop2StoreCollectionComponent } from './shop2-store-collection.component';
import { Shop2StoreHomeStatsComponent } from './shop2-store-home-stats.component';
import { Shop2StoreHorizontalScrollTemplateComponent } from './shop2-store-horizontal-scroll-template.component';

const stripLength = 10;

/**
 * The first tab of the shop. It has the pupil's figures, the latest purchases with some suggestions (both only once
 * something was bought), and the collection that is cheapest to complete.
 */
@Component({
  selector: 'qlv-shop2-store-home-overview',
  imports: [
    DvIconComponent,
    Shop2StoreCollectionComponent,
    Shop2StoreHomeStatsComponent,
    Shop2StoreHorizontalScrollTemplateComponent,
    Shop2TilesComponent,
    TranslatePipe,
  ],
  template: `
    @let coins = shopInfo().finance.total;
    <qlv-shop2-store-home-stats [ownedItems]="ownedItems()" [saleItems]="saleItems()" [shopInfo]="shopInfo()" />
    @if (recentItems().length) {
      <qlv-shop2-store-horizontal-scroll-template icon="calendar" [name]="'SHOP.recentPurchases' | translate">
        <qlv-shop2-tiles [items]="recentItems()" />
      </qlv-shop2-store-horizontal-scroll-template>
      <qlv-shop2-store-horizontal-scroll-template icon="credit-card" [name]="'SHOP.fillWardrobe' | translate">
        <qlv-shop2-tiles [items]="promotedItems()" [coins]="coins" />
        @if (!promotedItems().length) {
          <span class="text-dim">{{ 'SHOP.nothingInReach' | translate }}</span>
        }
      </qlv-shop2-store-horizontal-scroll-template>
    }
    @if (incompleteCollection(); as collection) {
      <h2><dv-icon svgIcon="vorler" />{{ 'SHOP.completeCollection' | translate }}</h2>
      <qlv-shop2-store-collection [collection]="collection" [coins]="coins" />
    }
  `,
  styles: `
    @use '../shop-look';

    h2 {
      @include shop-look.heading;
      justify-content: center;
    }
  `,
  host: { class: 'stack' },
})
export class Shop2StoreHomeOverviewComponent {
  readonly ownedItems = input.required<readonly OwnedProp[]>();
  readonly saleItems = input.required<readonly Prop[]>();
  readonly collections = input.required<readonly PropCollection[]>();
  readonly shopInfo = input.required<ShopInfo>();

  /** The latest purchases. An item that was never bought has a `ts` of 0. */
  protected readonly recentItems = computed(() =>
    sortBy(
      this.ownedItems().filter(({ ts }) => ts > 0),
      'date',
    ).slice(0, stripLength),
  );
  /**
   * Items that the pupil could buy, picked at random. They change only when other items are on sale, and not when the
   * pupil dresses the avatar.
   */
  protected readonly promotedItems = computed(() => {
    const owned = new Set(untracked(this.ownedItems).map(({ id }) => id));
    const { total } = untracked(this.shopInfo).finance;
    return shuffled(this.saleItems().filter(({ id, coins }) => coins <= total && !owned.has(id))).slice(0, stripLength);
  });
  protected readonly incompleteCollection = computed(() =>
    this.collections()
      .filter(({ complete, ownedCount }) => !complete && ownedCount)
      .sort((one, other) => one.completionCost - other.completionCost)
      .at(0),
  );
}
