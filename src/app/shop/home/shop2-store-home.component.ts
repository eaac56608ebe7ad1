import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ShopTab } from '#app/shop/page/shop-tabs';
import type { Prop } from '#app/kit/avatar/prop-catalogue.service';
import { collectionsOfGroup } from '#app/shop/data/shop-lists';
import type { OwnedProp, PropCollection, ShopInfo } from '#app/shop/data/shop-records';
import { Shop2Service } from '#app/shop/data/shop2.service';
import { Shop2ItemsWardrobeComponent } from '#app/shop/grids/shop2-items-wardrobe.component';
import { Shop2PromotionsComponent } from './shop2-promotions.component';
import { Shop2StoreHomeCollectionsComponent } from './shop2-store-home-collections.component';
import { Shop2StoreHomeOverviewComponent } from './shop2-store-home-overview.component';

/** The content of the tabs on the shop's first page. */
@Component({
  selector: 'qlv-shop2-store-home',
  imports: [
    Shop2ItemsWardrobeComponent,
    Shop2PromotionsComponent,
    Shop2StoreHomeCollectionsComponent,
    Shop2StoreHomeOverviewComponent,
    TranslatePipe,
  ],
  template: `
    @let coins = shopInfo().finance.total;
    @if (activeGroup(); as group) {
      <qlv-shop2-store-home-collections
        [collections]="groupCollections()"
        [coins]="coins"
        [title]="group.title | translate"
        [subtitle]="group.subtitle | translate"
        [icon]="group.icon"
        [sortItems]="true"
      />
    } @else {
      <qlv-shop2-promotions />
    }
    @switch (subCategory()) {
      @case (tabs.Overview) {
        <qlv-shop2-store-home-overview
          [ownedItems]="ownedItems()"
          [saleItems]="saleItems()"
          [collections]="regularCollections()"
          [shopInfo]="shopInfo()"
        />
      }
      @case (tabs.Collections) {
        <qlv-shop2-store-home-collections [collections]="regularCollections()" [coins]="coins" />
      }
      @case (tabs.Wardrobe) {
        <qlv-shop2-items-wardrobe [ownedItems]="ownedItems()" [closeable]="false" />
      }
    }
  `,
  host: { class: 'stack' },
})
export class Shop2StoreHomeComponent {
  private readonly shop = inject(Shop2Service);

  readonly ownedItems = input.required<readonly OwnedProp[]>();
  readonly saleItems = input.required<readonly Prop[]>();
  readonly collections = input.required<readonly PropCollection[]>();
  readonly shopInfo = input.required<ShopInfo>();
  /** The name of a fixed tab, or the key of a promotion. */
  readonly subCategory = input.required<string>();

  protected readonly tabs = ShopTab;
  protected readonly activeGroup = computed(() =>
    this.shop.enabledGroups.find(({ key }) => key === this.subCategory()),
  );
  protected readonly groupCollections = computed(() => collectionsOfGroup(this.collections(), this.subCategory()));
  protected readonly regularCollections = computed(() => this.collections().filter(({ group }) => !group));
}
