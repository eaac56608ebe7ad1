import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import { TimeService } from '#app/core/display/time.service';
import { readClaims } from '#app/core/net/clients/jwt-claims';
import { JwtService } from '#app/core/net/clients/jwt.service';
import { AuthService } from '#app/core/session/auth.service';
import { AppStore } from '#app/core/state/app.store';
import { routePaths } from '#app/shell/routes/route-paths';

/** Minutes that a session must still last: a game and its saving fit into them. */
const LEAST_MINUTES = 5;

/** Makes sure that a game is not cut short by the end of the session. */
@Service()
export class AuthUiService {
  private readonly store = inject(AppStore);
  private readonly jwt = inject(JwtService);
  private readonly time = inject(TimeService);
  private readonly auth = inject(AuthService);
  private readonly router = inject(Router);

  /** Call it before a game begins. True means that the user is being signed out, and that no game may begin. */
  async checkExpiredLoginTime(): Promise<boolean> {
    if (this.store.offline) return false;
    const { exp: expiry, curfewExpiryTs } = readClaims(await this.jwt.getJwt()) ?? {};
    if (!expiry) {
      void this.gotoLogin();
      return true;
    }
    const minutesLeft = Math.trunc((expiry - this.time.serverNew().unix()) / 60);
    if (this.auth.checkExpiredCurfewTime()) return true;
    if (!this.expiryDuration(minutesLeft)) return false;
    // A session that ends because the school closes ends within the same second.
    const schoolCloses = !!curfewExpiryTs && curfewExpiryTs < (expiry + 1) * 1000;
    void (schoolCloses ? this.auth.logout(418, 'curfew') : this.gotoLogin());
    return true;
  }

  async gotoLogin(): Promise<void> {
    await this.auth.logout(200, 'expiredLogin');
    await this.router.navigateByUrl(routePaths.auth.root);
  }

  /** Whether the session ends too soon for a game. */
  expiryDuration(minutesLeft: number): boolean {
    return minutesLeft < LEAST_MINUTES;
  }
}
