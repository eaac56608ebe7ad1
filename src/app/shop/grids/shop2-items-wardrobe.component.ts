/*
 * Turns one list of items into what the wardrobe shows: filtered by category, reduced to owned
 * items except in declutter mode, then sorted. Whether the list is open is decided apart from
 * that, and a closed list removes the grid and disables the sort button. The category also decides
 * whether there is a head.
 */
import { Component, computed, input, linkedSignal, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DvSlideToggleComponent } from '#app/kit/dv/inputs/dv-slide-toggle.component';
import { filterCategory, sortBy, type SortKey } from '#app/shop/data/shop-lists';
import { isOwned, type ShopItem, type ShopSubCategory } from '#app/shop/data/shop-records';
import { Shop2ItemsTemplateComponent } from './shop2-items-template.component';
import { Shop2SortMenuComponent } from './shop2-sort-menu.component';
import { Shop2TileGridComponent } from './shop2-tile-grid.component';

/**
 * The items that the pupil owns. In the plain version of the shop this is the only list, so it also has the items on
 * sale.
 */
@Component({
  selector: 'qlv-shop2-items-wardrobe',
  imports: [
    DvSlideToggleComponent,
    Shop2ItemsTemplateComponent,
    Shop2SortMenuComponent,
    Shop2TileGridComponent,
    TranslatePipe,
  ],
  template: `
    <qlv-shop2-items-template icon="outfits" [name]="'SHOP.owned' | translate" [isShop]="isShop()">
      @if (closeable() && !declutterMode()) {
        <dv-slide-toggle actions-left [ariaLabel]="'SHOP.showOwned' | translate" [(checked)]="wardrobeVisible" />
      }
      <qlv-shop2-sort-menu
        actions
        [keys]="['purchased', 'name', 'created', 'coins']"
        [plain]="declutterMode()"
        [disabled]="!isOpen() || !filteredItems().length"
        [(chosen)]="sortable"
      />
      @if (isOpen() && !filteredItems().length) {
        <span empty>{{ (declutterMode() ? 'SHOP.noItems' : 'SHOP.noneOwned') | translate }}</span>
      }
      @if (isOpen()) {
        <qlv-shop2-tile-grid [items]="filteredItems()" [coins]="coins()" />
      }
    </qlv-shop2-items-template>
  `,
})
export class Shop2ItemsWardrobeComponent {
  /**
   * May hold items that aren't owned. They are dropped below, except in declutter mode.
   */
  readonly ownedItems = input.required<readonly ShopItem[]>();
  readonly categoryFilter = input<ShopSubCategory>();
  readonly coins = input(0);
  /**
   * If false, the switch is left out, and the list stays in the state it had.
   */
  readonly closeable = input(true);
  readonly declutterMode = input(false);

  /**
   * Belongs to the component and not to the category, so a closed list stays closed when another
   * category opens.
   */
  protected readonly wardrobeVisible = signal(true);
  /**
   * Only an explicit false takes the head away. With no category, or one that doesn't set the
   * field, the head stays.
   */
  protected readonly isShop = computed(() => this.categoryFilter()?.shop !== false);
  /** The button that opens the list is in its head. Without a head, the list is always open. */
  protected readonly isOpen = computed(() => this.wardrobeVisible() || this.declutterMode() || !this.isShop());
  /**
   * Goes back to the date of purchase whenever the category changes. A plain signal would keep the
   * last choice.
   */
  protected readonly sortable = linkedSignal({ source: this.categoryFilter, computation: (): SortKey => 'purchased' });
  protected readonly filteredItems = computed(() => {
    // The category is applied in both modes; only the test for ownership depends on declutter
    // mode.
    const items = filterCategory(this.ownedItems(), this.categoryFilter());
    return sortBy(this.declutterMode() ? items : items.filter(isOwned), this.sortable());
  });
}
