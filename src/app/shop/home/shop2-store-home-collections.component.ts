import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import type { PropCollection } from '#app/shop/data/shop-records';
import { Shop2StoreCollectionComponent } from './shop2-store-collection.component';

/** A list of collections with a heading. */
@Component({
  selector: 'qlv-shop2-store-home-collections',
  imports: [DvIconComponent, Shop2StoreCollectionComponent, TranslatePipe],
  template: `
    <div class="text-center">
      <h2><dv-icon [svgIcon]="icon()" />{{ title() || ('SHOP.collections' | translate) }}</h2>
      <p class="text-dim">{{ subtitle() || ('SHOP.buildWardrobe' | translate) }}</p>
    </div>
    @for (collection of collections(); track collection.name) {
      <qlv-shop2-store-collection [collection]="collection" [coins]="coins()" [sortItems]="sortItems()" />
    }
  `,
  styles: `
    @use '../shop-look';

    h2 {
      @include shop-look.heading;
      justify-content: center;
    }
    p {
      margin: var(--space-1) 0 0;
      font-size: var(--text-sm);
    }
  `,
  host: { class: 'stack' },
})
export class Shop2StoreHomeCollectionsComponent {
  readonly coins = input.required<number>();
  readonly collections = input.required<readonly PropCollection[]>();
  readonly title = input<string>();
  readonly subtitle = input<string>();
  readonly icon = input('vorler');
  readonly sortItems = input(false);
}
