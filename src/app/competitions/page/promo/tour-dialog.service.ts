import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { AppStore } from '#app/core/state/app.store';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { PromoDialogComponent, type PromoDialogData } from './promo-dialog.component';
import { PromoSettingsService } from './promo-settings.service';

/** Introduces a feature with a video each time the user reaches it, until they ask not to see it again. */
@Service()
export class TourDialogService {
  private readonly dialog = inject(DialogService);
  private readonly promoSettingsService = inject(PromoSettingsService);
  private readonly store = inject(AppStore);

  /**
   * Resolves when the dialog has closed. The user's choice is saved after that.
   * @param settingsKey see `isPromoDismissed`; no screen passes it yet
   */
  async showDialog(
    promoKey: string,
    { canDismiss = true, ...rest }: PromoDialogData,
    settingsKey?: string,
  ): Promise<void> {
    if (canDismiss && this.isPromoDismissed(promoKey, settingsKey)) return;
    const dialog = this.dialog.open<PromoDialogComponent, PromoDialogData, boolean>(PromoDialogComponent, {
      data: { ...rest, canDismiss },
      panelClass: 'surface-rounded',
      maxWidth: 'min(640px, 100vw)',
    });
    const dismissed = await firstValueFrom(dialog.afterClosed(), { defaultValue: undefined });
    // A host whose `settingsKey` is the promo's own key shows the dialog only once, until the settings are loaded anew.
    this.store.settings = { ...this.store.settings, [promoKey]: 1 };
    const promos = this.promoSettingsService;
    (dismissed ? promos.dismissPromo(promoKey) : promos.undismissPromo(promoKey)).catch((failure) =>
      console.warn('The promo settings were not saved:', errorToText(failure)),
    );
  }

  /** @param settingsKey a setting of the user that also says that the promo was dismissed */
  isPromoDismissed(promoKey: string, settingsKey?: string): boolean {
    const isSet = !!settingsKey && !!Reflect.get(this.store.settings, settingsKey);
    return isSet || this.promoSettingsService.isPromoDismissed(promoKey);
  }
}
