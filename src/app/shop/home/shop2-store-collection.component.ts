import { Component, computed, effect, inject, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { refusalPhrase } from '#app/core/net/clients/server-text';
import { serverClock } from '#app/core/state/server-clock';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { CoinsPipe } from '#app/kit/pipes/coins.pipe';
import { action } from '#app/kit/state/action';
import { isOwned, type PropCollection } from '#app/shop/data/shop-records';
import { Shop2Service } from '#app/shop/data/shop2.service';
import { Shop2TilesComponent } from '#app/shop/tiles/shop2-tiles.component';
import { Shop2LimitedEditionBannerComponent } from './shop2-limited-edition-banner.component';
import { Shop2StoreHorizontalScrollTemplateComponent } from './shop2-store-horizontal-scroll-template.component';
import { type TimeRemaining, timeUntil } from './time-remaining';

/** Shows a collection and how much of it the pupil owns. If it is complete, one press puts all of it on. */
@Component({
  selector: 'qlv-shop2-store-collection',
  imports: [
    CoinsPipe,
    DvButtonComponent,
    DvIconComponent,
    Shop2LimitedEditionBannerComponent,
    Shop2StoreHorizontalScrollTemplateComponent,
    Shop2TilesComponent,
    TranslatePipe,
  ],
  template: `
    @let shown = collection();
    <qlv-shop2-store-horizontal-scroll-template
      [name]="shown.name"
      [limitedEdition]="!!shown.limitedEdition"
      [theming]="shown.theming"
    >
      <qlv-shop2-limited-edition-banner limitedBanner [timeRemaining]="timeRemaining()" />
      <div actions>
        @if (shown.complete) {
          <dv-button
            variant="primary-student"
            [text]="'SHOP.equip' | translate"
            [disabled]="allEquipped()"
            [loading]="equip.busy()"
            (onClick)="equip()"
          />
        } @else {
          <strong dir="ltr">{{ shown.ownedCount }} / {{ shown.items.length }}</strong>
        }
      </div>
      <div desc class="desc">
        @if (shown.complete) {
          <span class="badge">
            <dv-icon fontIcon="star" [isSolid]="true" [size]="14" />
            {{ 'SHOP.collectionComplete' | translate }}
            <dv-icon fontIcon="star" [isSolid]="true" [size]="14" />
          </span>
        } @else {
          <dv-icon svgIcon="coins" [size]="16" />
          {{ 'SHOP.itemsToComplete' | translate: { cnt: shown.completionCost | coins } }}
        }
      </div>
      <qlv-shop2-tiles [items]="sortedItems()" [coins]="coins()" />
    </qlv-shop2-store-horizontal-scroll-template>
  `,
  styles: `
    .desc,
    .badge {
      display: flex;
      align-items: center;
      gap: var(--space-1);
      font-size: var(--text-sm);
    }
    .badge {
      padding: 2px var(--space-2);
      border-radius: var(--radius-full);
      background: var(--on-surface);
      color: var(--surface);
      font-size: var(--text-xs);
    }
    // The frame of the page, .layout, also has the class of the theme.
    :host-context(:not(.a11y-theme).layout) .badge dv-icon {
      color: var(--warning);
    }
  `,
})
export class Shop2StoreCollectionComponent {
  private readonly shop = inject(Shop2Service);

  readonly collection = input.required<PropCollection>();
  readonly coins = input.required<number>();
  /** Sorts the items by name. Otherwise they keep the order of the collection. */
  readonly sortItems = input(false);

  protected readonly sortedItems = computed(() => {
    const { items } = this.collection();
    return this.sortItems() ? items.toSorted((one, other) => one.name.localeCompare(other.name)) : items;
  });
  protected readonly allEquipped = computed(() =>
    this.collection().items.every((item) => isOwned(item) && item.equipped),
  );
  protected readonly timeRemaining = signal<TimeRemaining | null>(null);
  protected readonly equip = action(() => this.shop.equipMulti(this.collection().items), {
    failureKey: refusalPhrase,
  });

  constructor() {
    effect((onCleanup) => {
      const { limitedEdition, expiresAt } = this.collection();
      if (!limitedEdition || !expiresAt) return this.timeRemaining.set(null);
      const tick = () => {
        const left = timeUntil(expiresAt, serverClock.now());
        this.timeRemaining.set(left);
        if (!left) clearInterval(timer);
      };
      const timer = setInterval(tick, 1000);
      onCleanup(() => clearInterval(timer));
      tick();
    });
  }
}
