/*
 * Shows an owned item as a toggle button and switches it between worn and not worn through the
 * shop service. A press passes a time check, plays a sound and then runs `dress`, whose busy state
 * turns the banner into a spinner. The tile keeps no copy of the equipped state: its look, its
 * pressed state and the direction of the next request are all read from `item`.
 */
import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { refusalPhrase } from '#app/core/net/clients/server-text';
import { AudioService } from '#app/game/engine/audio/audio.service';
import { DOUBLE_PRESS_MS } from '#app/kit/presses/press-guard';
import { action } from '#app/kit/state/action';
import type { OwnedProp } from '#app/shop/data/shop-records';
import { Shop2Service } from '#app/shop/data/shop2.service';
import { ShopItemImgComponent } from './shop-item-img.component';
import { Shop2StoreItemBannerComponent } from './shop2-store-item-banner.component';
import { Shop2StoreItemComponent } from './shop2-store-item.component';

/** An item that the pupil owns. A press puts it on the avatar or takes it off. */
@Component({
  selector: 'qlv-shop2-store-item-owned',
  imports: [Shop2StoreItemBannerComponent, Shop2StoreItemComponent, ShopItemImgComponent, TranslatePipe],
  template: `
    @let look = item().equipped ? 'equipped' : '';
    <button qlv-shop2-store-item [classes]="look" [label]="item().name" [pressed]="item().equipped" (click)="pressed()">
      @if (item().equipped && item().removable) {
        <span class="remove bg-9">{{ 'COMMON.remove' | translate }}</span>
      }
      <qlv-shop-item-img aria-hidden="true" [item]="item()" />
      <qlv-shop2-store-item-banner banner [classes]="look" [loading]="dress.busy()">
        {{ item().name }}
      </qlv-shop2-store-item-banner>
    </button>
  `,
  styles: `
    .remove {
      position: absolute;
      inset: 0 0 auto;
      z-index: 1;
      border-radius: 10px 10px 0 0;
      font-size: var(--text-xs);
      line-height: 1.4;
    }
  `,
  host: { '[attr.data-owned]': 'item().id' },
})
export class Shop2StoreItemOwnedComponent {
  private readonly audio = inject(AudioService);
  private readonly shop = inject(Shop2Service);

  readonly item = input.required<OwnedProp>();

  protected readonly dress = action(
    (item: OwnedProp) => (item.equipped ? this.shop.remove(item) : this.shop.equip(item)),
    { failureKey: refusalPhrase },
  );

  /**
   * Minus infinity lets the first press through, whatever the time. With 0, a press very soon
   * after the page has started would be dropped, as `performance.now()` counts from about then.
   */
  private pressedAt = -Infinity;

  protected pressed(): void {
    const now = performance.now();
    // The second press of a double press would undo the first.
    if (now - this.pressedAt < DOUBLE_PRESS_MS) return;
    // Set only for a press that counts, so a dropped one doesn't prolong the wait. If the limit
    // were 500 ms, presses at 1000, 1300 and 1600 would count twice: 1300 is dropped, and 1600 is
    // measured from 1000.
    this.pressedAt = now;
    const item = this.item();
    this.audio.playSound('equipItem');
    // An equipped item that can't be removed gets the sound but no request.
    if (!item.equipped || item.removable) void this.dress(item);
  }
}
