import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DatePipe } from '#app/core/display/date.pipe';
import { AppStore } from '#app/core/state/app.store';
import { serverClock } from '#app/core/state/server-clock';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { LoadExternallyPipe } from '#app/kit/pipes/load-externally.pipe';
import type { ShopStatus } from '#app/shop/data/shop-records';

/** Is shown instead of the shop while a teacher has closed it. */
@Component({
  selector: 'qlv-shop2-locked',
  imports: [DatePipe, DvIconComponent, LoadExternallyPipe, TranslatePipe],
  template: `
    @if (!store.settings.declutter) {
      <img alt="" [src]="'/assets/images/store-background.jpg' | loadExternally" />
    }
    <div class="paper text-center" role="status">
      <dv-icon svgIcon="lock" [size]="64" />
      <h1>{{ 'SHOP.locked' | translate }}</h1>
      @if (opensAt(); as end) {
        <p>{{ 'SHOP.opens' | translate: { when: end | qlvDate: 'dayHourMin' } }}</p>
      }
    </div>
  `,
  styles: `
    @use '../shop-look';

    :host {
      display: grid;
      place-items: center;
      min-block-size: 70dvh;
      padding: var(--page-gutter);
    }
    img {
      @include shop-look.backdrop;
    }
    dv-icon {
      color: var(--ink);
    }
  `,
})
export class Shop2LockedComponent {
  protected readonly store = inject(AppStore);

  readonly shopStatus = input.required<ShopStatus>();

  /** When the shop opens, in unix seconds. Null in the last minute, for which there are no words. */
  protected readonly opensAt = computed(() => {
    const { endTs = 0 } = this.shopStatus();
    return endTs >= serverClock.now() / 1000 + 60 ? endTs : null;
  });
}
