/*
 * Filters the items on sale by category, sorts them and hands them to the tile grid in two stages.
 * A change of category sets the limit back to the head and starts a timer, which then lifts the
 * limit. Sorting comes before the cut, so the first tiles are the first of the chosen order.
 */
import { Component, computed, effect, input, linkedSignal, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Prop } from '#app/kit/avatar/prop-catalogue.service';
import { filterCategory, sortBy, type SortKey } from '#app/shop/data/shop-lists';
import type { ShopSubCategory } from '#app/shop/data/shop-records';
import { Shop2ItemsTemplateComponent } from './shop2-items-template.component';
import { Shop2SortMenuComponent } from './shop2-sort-menu.component';
import { Shop2TileGridComponent } from './shop2-tile-grid.component';

/** When a category opens, so many tiles appear at once. The others follow after so many milliseconds. */
const head = 20;
const pause = 550;

/** The items that the pupil can buy. The chosen order stays when another category opens. */
@Component({
  selector: 'qlv-shop2-items-shop',
  imports: [Shop2ItemsTemplateComponent, Shop2SortMenuComponent, Shop2TileGridComponent, TranslatePipe],
  template: `
    <qlv-shop2-items-template icon="credit-card" [name]="'SHOP.shop' | translate">
      <qlv-shop2-sort-menu
        actions
        [keys]="['name', 'date', 'coins']"
        [disabled]="!filteredItems().length"
        [(chosen)]="sortable"
      />
      @if (!filteredItems().length) {
        <span empty>{{ 'SHOP.outOfStock' | translate }}</span>
      }
      <qlv-shop2-tile-grid [items]="itemsToDisplay()" [coins]="coins()" />
    </qlv-shop2-items-template>
  `,
})
export class Shop2ItemsShopComponent {
  readonly saleItems = input.required<readonly Prop[]>();
  readonly categoryFilter = input<ShopSubCategory>();
  readonly coins = input.required<number>();

  protected readonly sortable = signal<SortKey>('name');
  /**
   * The sort button and the message for an empty list depend on this full list, not on the part
   * that is shown.
   */
  protected readonly filteredItems = computed(() =>
    sortBy(filterCategory(this.saleItems(), this.categoryFilter()), this.sortable()),
  );
  /**
   * The reset is part of the signal, so a new category is cut to 20 items from its first rendering
   * on. A change of order leaves the limit alone.
   */
  private readonly limit = linkedSignal({ source: this.categoryFilter, computation: () => head });
  protected readonly itemsToDisplay = computed(() => this.filteredItems().slice(0, this.limit()));

  constructor() {
    effect((onCleanup) => {
      // This read makes the effect run again for each category. Nothing else in it is tracked.
      this.categoryFilter();
      // Infinity as the end of slice gives the whole list, however long it becomes later.
      const timer = setTimeout(() => this.limit.set(Infinity), pause);
      // Otherwise the timer of the category before could lift the new limit too early.
      onCleanup(() => clearTimeout(timer));
    });
  }
}
