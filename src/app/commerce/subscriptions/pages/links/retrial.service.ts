import { inject, Service } from '@angular/core';
import { filter, firstValueFrom } from 'rxjs';
import { NoticesService } from '#app/core/display/notices.service';
import { JwtService } from '#app/core/net/clients/jwt.service';
import { isRefusal } from '#app/core/net/clients/server-text';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import type { LoginSummary } from '#app/core/session/account/session-records';
import { Auth3Service } from '#app/core/session/auth3.service';
import { LogoutService } from '#app/core/session/logout.service';
import { AppStore } from '#app/core/state/app.store';
import { despiteLostAnswer } from '#app/kit/state/despite-lost-answer';
import { SubscriptionApi } from '#app/commerce/subscriptions/api/subscription.api';

export interface LinkLoginResult {
  /** True if the user is signed in and has been led on. */
  success: boolean;
  errorKey?: string;
  errorDetailKey?: string;
  /** Goes on with the link, as long as the service hasn't refused it. */
  tryAgain?: () => Promise<LinkLoginResult>;
}

export const generalFailure: LinkLoginResult = { success: false, errorKey: 'LOGIN.error.general' };
const expired: LinkLoginResult = {
  success: false,
  errorKey: 'LOGIN.error.expired',
  errorDetailKey: 'LOGIN.error.linkExpired',
};

const logoutCodes = { retrial: 74, jwt: 76 };
/** Milliseconds after which the answer to a sign-in contains a new trial. */
const trialSettlesMs = 2000;

/**
 * Signs users in by a link from an e-mail. It first signs out whoever is signed in, and covers the page with the
 * start-up screen meanwhile.
 */
@Service()
export class RetrialService {
  private readonly api = inject(SubscriptionApi);
  private readonly auth = inject(Auth3Service);
  private readonly jwt = inject(JwtService);
  private readonly logoutService = inject(LogoutService);
  private readonly notices = inject(NoticesService);
  private readonly reports = inject(ErrorReportService);
  private readonly store = inject(AppStore);

  /**
   * Signs in by the key of a retrial link, and orders a trial of the product for that user's organisation. Never
   * rejects.
   * @param returnPath where the user goes then; null for where users go after any sign-in
   */
  processRetrialLogin(
    resetKey: string,
    serviceId: number,
    returnPath: string | null,
    mcode: string | null,
  ): Promise<LinkLoginResult> {
    // A key is good only once, so a second attempt goes on from its answer.
    let summary: LoginSummary | null = null;
    let hasTrial = false;
    const signIn = async () => {
      summary ??= await this.auth.loginWithResetKey(resetKey);
      if (!summary?.user) return expired;
      await this.auth.saveJwt(summary.jwt!, 'qlvo');
      hasTrial ||= await this.setupTrialSubscription(summary, serviceId, mcode);
      await new Promise((resolve) => setTimeout(resolve, trialSettlesMs));
      await this.auth.reAuthenticate(returnPath, { forceFreshSummary: true });
      if (hasTrial) void this.notices.success({ key: 'subscriptionHome.trialStarted' });
      else {
        void this.notices.alert({
          title: { key: 'failure.title' },
          message: { key: 'subscriptionHome.trialNotStarted' },
        });
      }
      return { success: true };
    };
    return this.enter('retrial', signIn, { serviceId });
  }

  /** Signs in by a token. Never rejects. */
  processJwtLogin(token: string): Promise<LinkLoginResult> {
    return this.enter('jwt', async () => {
      await this.jwt.saveJwt(token, 'qlvo');
      await this.auth.reAuthenticate();
      return { success: true };
    });
  }

  private async enter(
    link: keyof typeof logoutCodes,
    signIn: () => Promise<LinkLoginResult>,
    extra?: { serviceId: number },
  ): Promise<LinkLoginResult> {
    try {
      await this.logoutCurrentUser(link);
      return await signIn();
    } catch (error) {
      this.reports.captureCritical(error, { tags: { context: `${link}_login_failed` }, ...(extra && { extra }) });
      await this.logoutService.logout(logoutCodes[link], 'not_opened', false);
      if (link === 'retrial' && isRefusedKey(error)) return expired;
      return isRefusal(error) ? generalFailure : { ...generalFailure, tryAgain: () => this.enter(link, signIn, extra) };
    } finally {
      this.store.ready = true;
    }
  }

  /** Signs out the present user. The client's start must be over first, or it might restore the session afterwards. */
  private async logoutCurrentUser(link: keyof typeof logoutCodes): Promise<void> {
    await firstValueFrom(this.store.appReady$.pipe(filter(Boolean)));
    const loggedOut = this.logoutService.logout(logoutCodes[link], `${link} logout`, false);
    // Signing out has marked the client as ready, which would uncover the page.
    this.store.ready = false;
    await loggedOut;
  }

  /** Orders the trial. It gives false if that fails, and the user is signed in all the same. */
  private async setupTrialSubscription(
    { org, user }: LoginSummary,
    serviceId: number,
    mcode: string | null,
  ): Promise<boolean> {
    const findTrial = async () => {
      const { subscriptions } = await this.api.subsAndUpgrades(org.id);
      return subscriptions.find(
        (row) => row.is_trial === 'y' && row.status === 'active' && Number(row.service) === serviceId,
      );
    };
    try {
      await despiteLostAnswer<unknown>(() => this.api.quickTrial(org.id, user, serviceId, mcode), findTrial);
      return true;
    } catch (error) {
      // Whoever opens the link again is refused a second trial, while the first one runs.
      if (await findTrial().catch(() => null)) return true;
      const extra = { orgId: org?.id, userId: user.id, serviceId, mcode };
      this.reports.captureCritical(error, { tags: { context: 'retrial_trial_setup' }, extra });
      return false;
    }
  }
}

function isRefusedKey(failure: unknown): boolean {
  const { status, error } = (failure ?? {}) as { status?: number; error?: { error?: string } | null };
  return status === 401 || error?.error === 'invalidResetKey';
}
