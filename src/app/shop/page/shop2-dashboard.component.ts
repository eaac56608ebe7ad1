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

/** The changing room, the tabs, and what the chosen tab shows. Notices of the page stand above the latter. */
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
  /** A tab that sells nothing sells nothing in the plain shop either. */
  protected readonly combinedItems = computed(() => {
    const owned = this.ownedItems();
    if (this.filter()?.shop === false) return owned;
    const ownedIds = new Set(owned.map(({ id }) => id));
    return [...owned, ...this.saleItems().filter(({ id }) => !ownedIds.has(id))];
  });

  protected choose(tab: ShopSubCategory): void {
    // Not to the very top, where the room would grow again.
    scrollTo({ top: 5, behavior: 'instant' });
    this.filter.set(tab);
  }
}
