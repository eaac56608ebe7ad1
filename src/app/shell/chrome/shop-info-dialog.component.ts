import { Component, inject } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { serverClock } from '#app/core/state/server-clock';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';

/** Says how long the avatar shop stays closed, as of the moment when the dialog opened. */
@Component({
  selector: 'qlv-shop-info-dialog',
  imports: [DialogComponent, TranslatePipe],
  template: `
    <qlv-dialog [title]="'studentToolbar.shopClosed' | translate" [actions]="false">
      <p>
        @if (mins > 0) {
          {{ 'studentToolbar.shopClosedInfo' | translate: { mins: minsText } }}
        } @else {
          {{ 'studentToolbar.shopReopen' | translate }}
        }
      </p>
    </qlv-dialog>
  `,
})
export class ShopInfoDialogComponent {
  protected readonly mins = minutesUntil(inject(AppStore).user?.bands?.map((band) => band.shopLockEndTs ?? 0));
  protected readonly minsText = `${this.mins} ${inject(TranslateService).instant(this.mins > 1 ? 'COMMON.minutes' : 'COMMON.minute')}`;
}

/** Whole minutes from now to the last of these moments, which are Unix seconds. */
const minutesUntil = (ends: number[] = []): number =>
  Math.trunc((Math.max(0, ...ends) * 1000 - serverClock.now()) / 60_000);
