import { inject, Service } from '@angular/core';
import { AuthService } from '#app/core/session/auth.service';
import { LogoutService } from '#app/core/session/logout.service';
import { AppStore } from '#app/core/state/app.store';

/** Signs out and empties the device, for pages that receive a credential in their address. */
@Service()
export class FreshSessionService {
  private readonly store = inject(AppStore);
  private readonly auth = inject(AuthService);
  private readonly logout = inject(LogoutService);

  async begin(reason: 'auto_logout' | 'auto_logout_oauth'): Promise<void> {
    this.store.ready = false;
    await this.auth.forgetWaitingSession();
    await this.logout.reset();
    await this.logout.logout(17, reason, false);
    this.store.ready = true;
  }
}
