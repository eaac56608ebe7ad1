import { Component, computed, DOCUMENT, ElementRef, inject, input } from '@angular/core';
import { translate } from '@ngx-translate/core';
import { AudioService } from '#app/game/engine/audio/audio.service';
import type { Prop } from '#app/kit/avatar/prop-catalogue.service';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { LocaleService } from '#app/kit/pipes/locale.service';
import { PurchaseDialogComponent, type PurchaseDialogData } from './purchase-dialog.component';
import { ShopItemImgComponent } from './shop-item-img.component';
import { Shop2StoreItemBannerComponent } from './shop2-store-item-banner.component';
import { Shop2StoreItemComponent } from './shop2-store-item.component';

/** An item on sale. A press opens the dialog that sells it, even if the pupil has too few coins. */
@Component({
  selector: 'qlv-shop2-store-item-unowned',
  imports: [Shop2StoreItemBannerComponent, Shop2StoreItemComponent, ShopItemImgComponent],
  template: `
    <button
      qlv-shop2-store-item
      [classes]="tooExpensive() ? 'white-overlay' : ''"
      [label]="label()"
      (click)="offer($event)"
    >
      <qlv-shop-item-img aria-hidden="true" [item]="item()" />
      <qlv-shop2-store-item-banner banner [classes]="tooExpensive() ? 'price out-of-reach' : 'price'">
        <span class="coins">{{ price() }}</span>
      </qlv-shop2-store-item-banner>
    </button>
  `,
  styles: `
    // The coins are a background picture: in a long list this takes much less time than an icon.
    .coins {
      padding-inline-start: 18px;
      background: var(--coins) left center / 16px no-repeat;
    }
    :host-context([dir='rtl']) .coins {
      background-position-x: right;
    }
  `,
})
export class Shop2StoreItemUnownedComponent {
  private readonly locale = inject(LocaleService);
  private readonly audio = inject(AudioService);
  private readonly dialog = inject(DialogService);
  private readonly document = inject(DOCUMENT);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly item = input.required<Prop>();
  /** The coins that the pupil has. */
  readonly coins = input.required<number>();

  protected readonly price = computed(() => this.locale.format(this.item().coins));
  protected readonly label = translate('SHOP.itemForSale', () => ({ name: this.item().name, price: this.price() }));
  protected readonly tooExpensive = computed(() => this.item().coins > this.coins());

  protected offer({ detail }: MouseEvent): void {
    const data: PurchaseDialogData = { item: this.item(), coins: this.coins() };
    // A click counts the presses of the pointer in its `detail`. One that a key makes has 0.
    const isKey = detail === 0;
    const grid = this.host.closest('qlv-shop2-tile-grid');
    const place = grid?.getBoundingClientRect().top ?? 0;
    this.audio.playSound(this.tooExpensive() ? 'button20' : 'bellRingNotification');
    this.dialog
      .open(PurchaseDialogComponent, { data, width: '420px', ariaLabel: data.item.name })
      .afterClosed()
      .subscribe(() => {
        // After a purchase this tile is gone. The focus moves to the new tile of the same item, where a press puts it
        // on.
        const owned = this.document.querySelector<HTMLElement>(`[data-owned="${data.item.id}"] button`);
        owned?.focus({ preventScroll: !isKey });
        // The new tile has made the list above longer. The page is scrolled by as much, so that nothing moves under the
        // pointer.
        if (owned && grid?.isConnected && !isKey)
          scrollBy({ top: grid.getBoundingClientRect().top - place, behavior: 'instant' });
      });
  }
}
