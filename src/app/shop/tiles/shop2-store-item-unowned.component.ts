import { Component, computed, DOCUMENT, inject, input } from '@angular/core';
import { MatDialog } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { AudioService } from '#app/game/engine/audio/audio.service';
import type { Prop } from '#app/kit/avatar/prop-catalogue.service';
import { CoinsPipe } from '#app/kit/pipes/coins.pipe';
import { LoadExternallyPipe } from '#app/kit/pipes/load-externally.pipe';
import { PurchaseDialogComponent, type PurchaseDialogData } from './purchase-dialog.component';
import { ShopItemImgComponent } from './shop-item-img.component';
import { Shop2StoreItemBannerComponent } from './shop2-store-item-banner.component';
import { Shop2StoreItemComponent } from './shop2-store-item.component';

/** Something on sale: a press offers it, also when the coins don't suffice. */
@Component({
  selector: 'qlv-shop2-store-item-unowned',
  imports: [
    CoinsPipe,
    LoadExternallyPipe,
    Shop2StoreItemBannerComponent,
    Shop2StoreItemComponent,
    ShopItemImgComponent,
    TranslatePipe,
  ],
  template: `
    @let price = item().coins | coins;
    <qlv-shop2-store-item
      [classes]="tooExpensive() ? 'white-overlay' : ''"
      [label]="'SHOP.itemForSale' | translate: { name: item().name, price }"
      (click)="offer()"
    >
      <qlv-shop-item-img [item]="item()" />
      <qlv-shop2-store-item-banner banner [classes]="tooExpensive() ? 'price out-of-reach' : 'price'">
        <span
          class="coins"
          [style.background-image]="'url(' + ('/assets/icons/coins.svg' | loadExternally) + ')'"
        ></span>
        {{ price }}
      </qlv-shop2-store-item-banner>
    </qlv-shop2-store-item>
  `,
  styles: `
    // A background costs a long grid far less than an icon.
    .coins {
      flex: none;
      inline-size: 16px;
      block-size: 16px;
    }
  `,
})
export class Shop2StoreItemUnownedComponent {
  private readonly audio = inject(AudioService);
  private readonly dialog = inject(MatDialog);
  private readonly document = inject(DOCUMENT);

  readonly item = input.required<Prop>();
  /** The pupil's balance. */
  readonly coins = input.required<number>();

  protected readonly tooExpensive = computed(() => this.item().coins > this.coins());

  protected offer(): void {
    const data: PurchaseDialogData = { item: this.item(), coins: this.coins() };
    this.audio.playSound(this.tooExpensive() ? 'button20' : 'bellRingNotification');
    this.dialog
      .open(PurchaseDialogComponent, { data, width: '420px', ariaLabel: data.item.name })
      .afterClosed()
      // A purchase takes this tile away. The keyboard goes on at the one that has come for it, ready to be put on.
      .subscribe((bought) => {
        if (bought === true) this.document.querySelector<HTMLElement>(`[data-owned="${data.item.id}"] button`)?.focus();
      });
  }
}
