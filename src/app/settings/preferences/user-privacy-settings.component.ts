/*
 * Binds a toggle to a local copy of the signed-in user's anonymity flag and sends each move of it
 * to the privacy service. A confirmed answer is written into the store's user, from which the
 * local copy is derived again. The toggle is disabled while a request runs.
 */
import { Component, inject, linkedSignal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SummaryCache } from '#app/core/net/clients/summary-cache';
import { AppStore } from '#app/core/state/app.store';
import { DvSlideToggleComponent } from '#app/kit/dv/inputs/dv-slide-toggle.component';
import { action } from '#app/kit/state/action';
import { PrivacyApi } from './privacy.api';

/** The "Hide me" switch. Unlike other settings, it changes only after the service has answered. */
@Component({
  selector: 'qlv-user-privacy-settings',
  imports: [DvSlideToggleComponent, TranslatePipe],
  template: `
    <dv-slide-toggle
      [(checked)]="anonMe"
      [disabled]="anonMeChange.busy()"
      [ariaLabel]="'userPage.privacySettings.anonMe' | translate"
      (change)="anonMeChange($event.checked)"
    />
  `,
})
export class UserPrivacySettingsComponent {
  private readonly privacyApi = inject(PrivacyApi);
  private readonly store = inject(AppStore);
  private readonly summaries = inject(SummaryCache);

  protected readonly anonMe = linkedSignal(() => this.isHidden());

  protected readonly anonMeChange = action(
    async (wanted: boolean) => {
      // Taken before the wait, so that an answer that arrives after a sign-out or a change of user
      // isn't written into somebody else's record.
      const userId = this.store.user?.id;
      try {
        const { enabled, gameAvatar, gameName } = await this.privacyApi.anonMe(wanted);
        // After a reload, the cached sign-in would bring the old state back.
        await this.summaries.clear();
        const { user } = this.store;
        if (!user || user.id !== userId) return;
        this.store.user = { ...user, gameAvatar, gameName, anon: enabled, qlvo: { ...user.qlvo, anonymise: enabled } };
      } finally {
        // The toggle has already moved `anonMe` by itself. If the call fails, the store stays the
        // same and wouldn't reset the signal, so it is put back by hand.
        this.anonMe.set(this.isHidden());
      }
    },
    { failureKey: 'userPage.privacySettings.notSaved' },
  );

  private isHidden(): boolean {
    return !!this.store.user?.qlvo?.anonymise;
  }
}
