/*
 * Shows the progress of a campaign in a dialog that closes on a press. The figures from PropApi
 * become the marks of a scale, a share for the bar and a formatted sum. The width of the screen
 * decides the height of the bar, which is also the parameter of the request.
 */
import { BreakpointObserver } from '@angular/cdk/layout';
import { Component, inject, resource } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatDialogRef, MatDialogTitle } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { AppStore } from '#app/core/state/app.store';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { Loaded } from '#app/kit/state/loaded.component';
import { PropApi } from './prop.api';

/**
 * Fifths of the target, highest first. A target of 1000 gives the marks 1000, 800, 600, 400, 200
 * and 0.
 */
const steps = [5, 4, 3, 2, 1, 0];
/**
 * Writes 1234.5 as £1,234.50, whatever the language of the app.
 */
const pounds = new Intl.NumberFormat('en', { style: 'currency', currency: 'GBP' });

/** Explains a charity campaign and shows how much it has raised. A press anywhere closes it. */
@Component({
  selector: 'qlv-red-nose-pop-up',
  imports: [DialogComponent, DvIconComponent, Loaded, MatDialogTitle, TranslatePipe],
  templateUrl: './red-nose-pop-up.component.html',
  styleUrl: './red-nose-pop-up.component.scss',
  host: { '[class.stacked]': 'store.isMobileView', '(click)': 'clicked($event)' },
})
export class RedNosePopUpComponent {
  protected readonly store = inject(AppStore);
  private readonly dialog = inject(MatDialogRef);
  private readonly propApi = inject(PropApi);

  /** Pixels. */
  protected readonly progressBarHeight = toSignal(
    inject(BreakpointObserver)
      .observe('(max-width: 959.98px)')
      .pipe(map(({ matches }) => (matches ? 480 : 550))),
    { requireSync: true },
  );

  /** The figures are loaded anew when the bar changes its height. */
  protected readonly progress = resource({
    params: this.progressBarHeight,
    loader: async () => {
      const { target, raised, purchased } = await this.propApi.redNosePurchaseBar();
      // The share stops at 1, so 1.2 still means a full bar, while the total tells the whole sum
      // raised.
      return {
        points: steps.map((step) => (step * target) / 5),
        purchased: Math.min(purchased, 1),
        total: pounds.format(raised),
      };
    },
  });

  /** Closes the pop-up, unless a button was pressed. */
  protected clicked({ target }: MouseEvent): void {
    // The target is the innermost element pressed, perhaps an icon inside a button, so its
    // ancestors are searched too.
    if (!(target as Element).closest('button')) this.dialog.close();
  }
}
