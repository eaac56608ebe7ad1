import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import { NoticesService } from '#app/core/display/notices.service';
import { answerOf } from '#app/core/net/clients/answer-of';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { AuthApi } from '#app/core/net/endpoints/account/auth.api';
import { AuthService } from '#app/core/session/auth.service';
import { LogoutService } from '#app/core/session/logout.service';
import { OfflineModeService } from '#app/core/session/offline/offline-mode.service';
import { AppStore } from '#app/core/state/app.store';
import { routePaths } from '#app/shell/routes/route-paths';
import { holdPage } from '#app/kit/state/hold-page';
import type { OrderErrors } from '#app/commerce/family/payment/process-error';
import { FamilySubscriptionApi } from '#app/commerce/subscriptions/api/family-subscription.api';
import type { FamilyRegistrationForm } from './registration-form';

type Registration = ReturnType<FamilyRegistrationForm['getRawValue']>;

/** The service needs this many milliseconds before a new account can be signed in. */
const signInAfterMs = 3000;

/**
 * The form as the service expects it: with the password only once, and without children who have no name. Where none
 * has one, it expects a list with a single null.
 */
export function registrationBody({ Parent, Children, ...others }: Registration): object {
  const { passwords, ...parent } = Parent;
  const named = Children.filter(({ first_name }) => first_name);
  return {
    ...others,
    Parent: { ...parent, password: passwords.password },
    Children: named.length ? named.map((child) => ({ ...child, last_name: parent.last_name })) : [null],
  };
}

/** Opens the account of a new family or tutor, and signs in the adult who opened it. */
@Service()
export class NewAccountService {
  private readonly api = inject(FamilySubscriptionApi);
  private readonly authApi = inject(AuthApi);
  private readonly auth = inject(AuthService);
  private readonly logout = inject(LogoutService);
  private readonly notices = inject(NoticesService);
  private readonly offline = inject(OfflineModeService);
  private readonly router = inject(Router);
  private readonly store = inject(AppStore);

  /** Ends with the first screen of the new account, or gives what the service found wrong with the form. */
  async open(form: Registration): Promise<NonNullable<OrderErrors> | null> {
    const reply = await holdPage(() => this.api.subscribeFamily(registrationBody(form)));
    // An `error` without details is a refusal as well.
    const refusal = (reply.errors ?? (reply.error && {})) as OrderErrors;
    // The card provider tells the service of the payment too, and the service takes it only once. If that or an earlier
    // try was quicker, this order is refused, but the account is there and can be signed in.
    await new Promise((resolve) => setTimeout(resolve, signInAfterMs));
    const { email_address: email, passwords } = form.Parent;
    try {
      await this.signIn(email, passwords.password, reply.org_id);
      await this.router.navigateByUrl(routePaths.setup);
    } catch (failure) {
      console.warn('A new account was not signed in:', errorToText(failure));
      if (refusal) return refusal;
      // Whoever is still signed in would be led on from the sign-in page.
      if (this.store.user) await this.logout.logout(17, 'next_user', false);
      await this.router.navigateByUrl('/login');
      void this.notices.alert({ message: { key: 'subscriptionRenew.logInToSeeOrder' } });
    }
    return null;
  }

  private async signIn(email: string, password: string, orgId?: number): Promise<void> {
    const { user, error, errorCode } = await this.auth.loginUnPw2({ email, password, orgId });
    // Without a new user, whoever was signed in before still is.
    if (!user) throw new Error(`Refused: ${String(errorCode ?? error)}`);
    const info = await answerOf(this.authApi.loginInfo());
    // The address that the visitor first opened was this registration: the new user must not be led back to it.
    this.store.redirectUrl = null;
    await this.auth.userLoggedIn(info!);
    // If the device's storage is full or blocked, the new user merely can't sign in without a connection.
    await this.offline
      .updateOfflineMode(info!, password)
      .catch((error: unknown) => console.warn('A new account has no offline copy:', errorToText(error)));
  }
}
