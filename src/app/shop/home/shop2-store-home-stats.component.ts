import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Prop } from '#app/kit/avatar/prop-catalogue.service';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { CoinsPipe } from '#app/kit/pipes/coins.pipe';
import type { OwnedProp, ShopInfo } from '#app/shop/data/shop-records';

/** Shows how many items the pupil owns, and the coins that they have and have spent. */
@Component({
  selector: 'qlv-shop2-store-home-stats',
  imports: [CoinsPipe, DvIconComponent, TranslatePipe],
  template: `
    @let finance = shopInfo().finance;
    <h2>{{ 'SHOP.storeStats' | translate }}</h2>
    <dl>
      <div>
        <dt>{{ 'SHOP.ownedItems' | translate }}</dt>
        <dd>
          {{ ownedItems().length | coins }}
          <small>({{ 'SHOP.itemsTotal' | translate: { cnt: saleItems().length | coins } }})</small>
        </dd>
      </div>
      <div>
        <dt>{{ 'SHOP.currentBalance' | translate }}</dt>
        <dd><dv-icon svgIcon="coins" />{{ finance.total | coins }}</dd>
      </div>
      <div>
        <dt>{{ 'SHOP.lifetimeSpending' | translate }}</dt>
        <dd><dv-icon svgIcon="coins" />{{ finance.lifetime - finance.total | coins }}</dd>
      </div>
    </dl>
  `,
  styles: `
    @use '../shop-look';

    :host {
      @include shop-look.card;
      padding: var(--space-3) max(var(--shop-gutter), var(--space-3));
    }
    h2 {
      @include shop-look.heading;
    }
    dl {
      margin: var(--space-1) 0 0;
    }
    div,
    dd {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: 0 var(--space-2);
    }
    div {
      padding-block: var(--space-1);

      & + & {
        border-block-start: 1px solid var(--line);
      }
    }
    dt,
    small {
      color: var(--text-dim);
      font: var(--text-sm) var(--font-text);
    }
    small {
      font-size: var(--text-xs);
    }
    dd {
      margin-inline-start: auto;
      font: 700 var(--text-lg) var(--font-digits);
    }
  `,
  host: { class: 'bg-w' },
})
export class Shop2StoreHomeStatsComponent {
  readonly ownedItems = input.required<readonly OwnedProp[]>();
  readonly saleItems = input.required<readonly Prop[]>();
  readonly shopInfo = input.required<ShopInfo>();
}
