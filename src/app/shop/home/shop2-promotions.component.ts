import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Shop2Service } from '#app/shop/data/shop2.service';
import { Shop2Store } from '#app/shop/data/shop2.store';
import { Shop2GroupBannerComponent } from './shop2-group-banner.component';

/** Shows a banner for each promotion. A press on it opens the promotion's tab. */
@Component({
  selector: 'qlv-shop2-promotions',
  imports: [Shop2GroupBannerComponent, TranslatePipe],
  template: `
    @for (group of service.enabledGroups; track group.key) {
      <qlv-shop2-group-banner
        [title]="group.title | translate"
        [subtitle]="group.subtitle | translate"
        [icon]="group.icon"
        [ctaText]="group.ctaText | translate"
        (ctaClick)="shop.pendingTab$.next(group.key)"
      />
    }
  `,
  host: { style: 'display: contents' },
})
export class Shop2PromotionsComponent {
  protected readonly service = inject(Shop2Service);
  protected readonly shop = inject(Shop2Store);
}
