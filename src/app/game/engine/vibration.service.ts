import { inject, Service } from '@angular/core';
import { PhoneService } from '#app/core/platform/phone/phone.service';
import { AppStore } from '#app/core/state/app.store';

/** Lets the pupil feel keys and answers, while the setting is on. */
@Service()
export class VibrationService {
  private readonly store = inject(AppStore);
  private readonly phone = inject(PhoneService);

  vibrate(milliseconds: number): void {
    if (!this.store.settings.enableVibrations) return;
    const haptics = this.phone.platform === 'ios' ? this.phone.plugin('Haptics') : undefined;
    if (!haptics) {
      navigator.vibrate?.(milliseconds);
      return;
    }
    // iOS knows kinds of vibrations and no lengths. The only long one stands for a wrong answer.
    const felt = milliseconds > 100 ? haptics.notification({ type: 'ERROR' }) : haptics.impact({ style: 'HEAVY' });
    felt.catch(() => undefined);
  }
}
