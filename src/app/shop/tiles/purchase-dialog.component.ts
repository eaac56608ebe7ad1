/*
 * Buys one item with the data that was handed over when the dialog was opened. The success message
 * and the closing with true come only after `buy` has resolved. If it rejects, both are skipped,
 * and `failureKey` turns the error into the text for the pupil.
 */
import { Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogClose, MatDialogRef } from '@angular/material/dialog';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { MatSnackBar } from '@angular/material/snack-bar';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { refusalPhrase } from '#app/core/net/clients/server-text';
import { AppStore } from '#app/core/state/app.store';
import { AudioService } from '#app/game/engine/audio/audio.service';
import type { Prop } from '#app/kit/avatar/prop-catalogue.service';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { ErrorComponent } from '#app/kit/dialogs/messages/error.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { CoinsPipe } from '#app/kit/pipes/coins.pipe';
import { action } from '#app/kit/state/action';
import { EmptyPurchaseError, Shop2Service } from '#app/shop/data/shop2.service';
import { ShopItemImgComponent } from './shop-item-img.component';

export interface PurchaseDialogData {
  item: Prop;
  /** The coins that the pupil had when the item was pressed. */
  coins: number;
}

/** Shows an item and its price, and lets the pupil buy it. Closes with true after the purchase. */
@Component({
  selector: 'qlv-purchase-dialog',
  imports: [
    CoinsPipe,
    DialogComponent,
    DvIconComponent,
    ErrorComponent,
    MatDialogClose,
    MatProgressSpinner,
    ShopItemImgComponent,
    TranslatePipe,
  ],
  templateUrl: './purchase-dialog.component.html',
  styleUrl: './purchase-dialog.component.scss',
})
export class PurchaseDialogComponent {
  /**
   * Must stay above `hasEnoughCoins`, because fields are initialised in order and that one reads
   * it.
   */
  protected readonly data = inject<PurchaseDialogData>(MAT_DIALOG_DATA);
  protected readonly declutter = inject(AppStore).settings.declutter;
  private readonly audio = inject(AudioService);
  protected readonly dialog = inject(MatDialogRef);
  private readonly shop = inject(Shop2Service);
  private readonly snackBar = inject(MatSnackBar);
  private readonly translate = inject(TranslateService);

  /**
   * Worked out once, so it doesn't follow later changes of the pupil's coins. The exact price is
   * enough: 50 coins buy an item for 50, but 49 don't.
   */
  protected readonly hasEnoughCoins = this.data.item.coins <= this.data.coins;

  protected readonly confirm = action(
    async () => {
      const { item } = this.data;
      this.audio.playSound('soldOut');
      await this.shop.buy(item);
      // The snack bar has an overlay of its own, so it stays for its five seconds although the
      // dialog closes right after it opens.
      this.snackBar.open(
        this.translate.instant('SHOP.purchase.successful', { name: item.name }),
        this.translate.instant('SHOP.purchase.complete'),
        { duration: 5000, panelClass: 'snack-success', verticalPosition: 'top' },
      );
      this.dialog.close(true);
    },
    {
      inline: true,
      // An `EmptyPurchaseError` has a fixed text of its own, and for other errors `refusalPhrase`
      // picks one from the error itself.
      failureKey: (error) => (error instanceof EmptyPurchaseError ? 'SHOP.purchase.noAnswer' : refusalPhrase(error)),
    },
  );
}
