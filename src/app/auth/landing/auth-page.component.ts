import { Location } from '@angular/common';
import { Component, inject, signal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { firstValueFrom, lastValueFrom } from 'rxjs';
import { AppInfoService } from '#app/core/config/app-info.service';
import { injectMessages } from '#app/core/display/notices.service';
import { escapeMarkup } from '#app/core/display/escape-markup';
import { ConfirmationService } from '#app/core/domain/confirmation.service';
import { answerOf, gaveNothing } from '#app/core/net/clients/answer-of';
import { JwtService } from '#app/core/net/clients/jwt.service';
import { AuthService } from '#app/core/session/auth.service';
import { LogoutService } from '#app/core/session/logout.service';
import { AppStore } from '#app/core/state/app.store';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { action } from '#app/kit/state/action';
import { routePaths } from '#app/shell/routes/route-paths';
import { FreshSessionService } from '#app/auth/outside/fresh-session.service';
import { ResetPasswordComponent } from '#app/auth/password/reset-password.component';
import { type WondeAnswer, WondeSSOService } from './wonde-sso.service';

/** The page at addresses that carry a credential: a session token, a key to reset a password, or a provider's code. */
@Component({
  selector: 'qlv-page-auth',
  imports: [LoadingComponent, ResetPasswordComponent, TranslatePipe],
  template: `
    @if (resetKey(); as key) {
      <qlv-reset-password [resetKey]="key" />
    } @else {
      <div class="column">
        @if (begin.busy()) {
          <qlv-loading />
        }
        <h1>{{ 'LOGIN.connect.loading' | translate }}</h1>
      </div>
    }
  `,
  styles: `
    .column {
      display: flex;
      flex-direction: column;
      align-items: center;
      justify-content: center;
      min-block-size: 100dvh;
      color: var(--on-primary);
    }
  `,
})
export class AuthPageComponent {
  private readonly store = inject(AppStore);
  private readonly appInfo = inject(AppInfoService);
  private readonly auth = inject(AuthService);
  private readonly logout = inject(LogoutService);
  private readonly jwt = inject(JwtService);
  private readonly freshSession = inject(FreshSessionService);
  private readonly wonde = inject(WondeSSOService);
  private readonly translate = inject(TranslateService);
  private readonly router = inject(Router);
  private readonly location = inject(Location);
  private readonly message = injectMessages();
  private readonly confirmation = inject(ConfirmationService);

  protected readonly resetKey = signal<string | null>(null);

  constructor() {
    const { paramMap, queryParamMap } = inject(ActivatedRoute).snapshot;
    const resetKey = paramMap.get('resetKey');
    // The credential leaves the address, and so the history, at once. Whoever loads the page again needs a new one.
    this.location.replaceState(resetKey ? '/auth/reset-password' : routePaths.auth.root);
    void this.begin(paramMap.get('jwttoken'), paramMap.get('embedPage'), resetKey, queryParamMap.get('code'));
  }

  protected readonly begin = action(
    async (token: string | null, embedPage: string | null, resetKey: string | null, code: string | null) => {
      try {
        if (token) await this.signInWithToken(token, embedPage);
        else if (resetKey) await this.openReset(resetKey);
        else if (code) await this.signInWithWonde(code);
        // Whoever turns back at the provider comes without a code.
        else await this.router.navigateByUrl(routePaths.auth.root);
      } catch {
        await this.showFailure(null);
      }
    },
  );

  private async signInWithToken(token: string, embedPage: string | null): Promise<void> {
    await this.freshSession.begin('auto_logout');
    await this.logout.asyncLogouts();
    this.store.skipSetupCheck = true;
    await this.jwt.saveJwt(token);
    const sibling = this.appInfo.service === 'cogwick' ? routePaths.teacher.cogwick.dashboard : null;
    await this.enter(embedPage ? pageOf(embedPage) : sibling);
  }

  private async openReset(key: string): Promise<void> {
    await this.freshSession.begin('auto_logout');
    this.resetKey.set(key);
  }

  private async signInWithWonde(code: string): Promise<void> {
    await this.freshSession.begin('auto_logout');
    await this.auth.initDeviceId();
    const did = this.store.loginHeartbeatCheck?.did ?? null;
    let answer: WondeAnswer | null;
    try {
      answer = await answerOf(this.wonde.login(code, did));
    } catch (failure) {
      if (gaveNothing(failure)) return this.showFailure({});
      const isReached = !!(failure as { status?: number }).status;
      const isRepeated = await this.confirmation.ask({
        title: { key: 'LOGIN.wonde.failedTitle' },
        message: { key: isReached ? 'LOGIN.connect.failed' : 'LOGIN.error.unreachable' },
        action: { key: 'COMMON.tryAgain' },
      });
      if (isRepeated) return this.signInWithWonde(code);
      await this.router.navigateByUrl(routePaths.home);
      return;
    }
    if (!answer || answer.error) return this.showFailure(answer ?? {});
    return this.enter();
  }

  /**
   * Signs in with the token that is on this device now. One that is no good leads to the login page; one for which no
   * answer came waits there, as after any start, and leads on to its page when it is tried again.
   */
  private async enter(target?: string | null): Promise<void> {
    await lastValueFrom(this.auth.checkCurrentUser(target), { defaultValue: undefined });
    if (this.store.isLoggedIn) return;
    this.store.redirectUrl = target ?? null;
    await this.router.navigateByUrl(routePaths.auth.root);
  }

  /**
   * Says why nobody is signed in, and leads back to the start page.
   * @param answer null when the service was not reached
   */
  private async showFailure(answer: WondeAnswer | null): Promise<void> {
    const isUnknown = answer?.error === 'userNotFound';
    const unexplained = answer ? 'LOGIN.connect.failed' : 'LOGIN.error.unreachable';
    const [title, message] = isUnknown
      ? ['LOGIN.wonde.notFoundTitle', 'LOGIN.wonde.notFound']
      : ['LOGIN.wonde.failedTitle', answer?.error ? 'LOGIN.wonde.failed' : unexplained];
    const params = { id: escapeMarkup(answer?.userDetails ?? ''), code: escapeMarkup(answer?.error ?? '') };
    const text = { title: this.translate.instant(title), message: this.translate.instant(message, params) };
    const messages = await this.message().catch(() => null);
    const alert = messages?.alert(text);
    if (alert) await firstValueFrom(alert.afterClosed(), { defaultValue: undefined });
    await this.router.navigateByUrl(routePaths.home);
  }
}

/** The address of a page inside this client, in which "+++" stands for each slash; null for any other address. */
function pageOf(embedPage: string): string | null {
  const page = `/${embedPage.replaceAll('+++', '/').replace(/^\//, '')}`;
  return /^\/[/\\]/.test(page) ? null : page;
}
