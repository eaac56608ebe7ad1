import { Component, computed, inject, input, output, signal } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';
import { ShopHomeTab } from '#app/shop/page/shop-tabs';
import type { Prop } from '#app/kit/avatar/prop-catalogue.service';
import type { OwnedProp, PropCollection, ShopInfo, ShopSubCategory } from '#app/shop/data/shop-records';
import { Shop2ItemsShopComponent } from '#app/shop/grids/shop2-items-shop.component';
import { Shop2ItemsWardrobeComponent } from '#app/shop/grids/shop2-items-wardrobe.component';
import { Shop2PromotionsComponent } from '#app/shop/home/shop2-promotions.component';
import { Shop2StoreHomeComponent } from '#app/shop/home/shop2-store-home.component';
import { Shop2ChangingRoomComponent } from './shop2-changing-room.component';
import { Shop2StoreFilterComponent } from './shop2-store-filter.component';
import type { Zoom } from './zoom';

/**
 * The avatar on its stage, the tabs, and the content of the chosen tab. The component's own content stands above that.
 */
@Component({
  selector: 'qlv-shop2-dashboard',
  imports: [
    Shop2ChangingRoomComponent,
    Shop2ItemsShopComponent,
    Shop2ItemsWardrobeComponent,
    Shop2PromotionsComponent,
    Shop2StoreFilterComponent,
    Shop2StoreHomeComponent,
  ],
  templateUrl: './shop2-dashboard.component.html',
  styleUrl: './shop2-dashboard.component.scss',
  host: {
    '[class.zoomed-out]': 'zoom() === 3',
    '[class.plain]': 'store.settings.declutter',
    '[class.in-browser]': '!store.isMobileBuild',
  },
})
export class Shop2DashboardComponent {
  protected readonly store = inject(AppStore);

  readonly zoom = input.required<Zoom>();
  readonly shopInfo = input.required<ShopInfo>();
  readonly avatarImg = input.required<string>();
  readonly saleItems = input.required<readonly Prop[]>();
  readonly ownedItems = input.required<readonly OwnedProp[]>();
  readonly collections = input.required<readonly PropCollection[]>();

  readonly zoomed = output<Zoom>();

  protected readonly homeId = ShopHomeTab.Home;
  protected readonly filter = signal<ShopSubCategory | null>(null);
  /**
   * What the plain version of the shop shows: the pupil's items and those on sale, unless nothing is sold in this tab.
   */
  protected readonly combinedItems = computed(() => {
    const owned = this.ownedItems();
    if (this.filter()?.shop === false) return owned;
    const ownedIds = new Set(owned.map(({ id }) => id));
    return [...owned, ...this.saleItems().filter(({ id }) => !ownedIds.has(id))];
  });

  protected choose(tab: ShopSubCategory): void {
    // The page isn't scrolled to its very top, because the stage would become large again there.
    scrollTo({ top: 5, behavior: 'instant' });
    this.filter.set(tab);
  }
}
