import { HttpErrorResponse } from '@angular/common/http';
import { inject, Service, signal } from '@angular/core';
import { Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import { Auth3Service } from '#app/core/session/auth3.service';
import { AppStore } from '#app/core/state/app.store';
import { EmbeddedHostService } from '#app/commerce/seats/embedding/embedded-host.service';
import { SeatPurchaseService } from '#app/commerce/seats/purchase/seat-purchase.service';
import { ConfirmationCtaAction, OrgTypeCode, PurchaseOrgType } from '#app/commerce/seats/seat-purchase-codes';
import {
  ORG_TYPE_LOGIN_PATHS,
  PostPurchaseRoute,
  resolveCtaRedirect,
} from '#app/commerce/seats/seat-purchase-redirects';

/**
 * Does what the success screen's main button says. The purchase is kept until its page is left, so that somebody who
 * could not be signed in can try again.
 */
@Service({ autoProvided: false })
export class LoginFlowService {
  private readonly auth = inject(Auth3Service);
  private readonly host = inject(EmbeddedHostService);
  private readonly purchase = inject(SeatPurchaseService);
  private readonly reports = inject(ErrorReportService);
  private readonly router = inject(Router);
  private readonly store = inject(AppStore);
  private readonly translate = inject(TranslateService);

  private readonly busy = signal(false);
  private readonly failure = signal<string | null>(null);
  readonly loggingIn = this.busy.asReadonly();
  readonly loginError = this.failure.asReadonly();

  async handleCta(): Promise<void> {
    const { ctaAction, embeddedMode: mode } = this.purchase.intentConfig().confirmation;
    if (this.purchase.embedded() && this.host.isFramed) {
      const { autoLoginToken } = this.purchase.purchaseStatus() ?? {};
      this.host.notifyComplete({ mode, autoLoginToken, orgType: this.purchase.orgType(), email: this.emailFromForm() });
    } else if (ctaAction === ConfirmationCtaAction.MAGIC_LINK_LOGIN) await this.loginWithMagicLink();
    else if (ctaAction === ConfirmationCtaAction.GO_TO_PRODUCT) await this.reAuthenticateIntoProduct();
    else await this.rehydrateAndRedirect(ctaAction);
  }

  /** Renews the session, so that it knows the new seats and their expiry, and leads on. */
  async rehydrateAndRedirect(ctaAction: ConfirmationCtaAction): Promise<void> {
    const { redirectUrl: serverRedirectUrl } = this.purchase.purchaseStatus() ?? {};
    const target = resolveCtaRedirect({ ctaAction, orgType: this.purchase.orgType(), serverRedirectUrl });
    await this.enter('reauth-renewal', 'Renewal/add-seats reauth failed:', () =>
      this.auth.reAuthenticate(target, { forceFreshSummary: true }),
    );
  }

  async reAuthenticateIntoProduct(): Promise<void> {
    await this.enter('reauth-add-product', 'ADD_PRODUCT reauth failed:', () =>
      this.auth.reAuthenticate(PostPurchaseRoute.PRODUCT, { forceFreshSummary: true }),
    );
  }

  async loginWithMagicLink(): Promise<void> {
    const { autoLoginToken } = this.purchase.purchaseStatus() ?? {};
    if (!autoLoginToken) {
      this.failure.set(this.text('noLoginToken'));
      return;
    }
    await this.enter('magic-link-login', 'Magic link login failed:', () =>
      this.auth.loginWithMagicLink(autoLoginToken),
    );
  }

  emailFromForm(): string | undefined {
    const { email, accountDetails } = this.purchase.formData();
    return email || accountDetails?.email;
  }

  private async enter(stage: string, note: string, signIn: () => Promise<void>): Promise<void> {
    if (this.busy()) return;
    this.busy.set(true);
    this.failure.set(null);
    try {
      // The address that was first opened is this wizard's, and a sign-in would lead back to it.
      this.store.redirectUrl = null;
      await signIn();
    } catch (error) {
      if (isRefused(error)) {
        await this.leadToSignIn();
        return;
      }
      console.error(note, errorToText(error));
      this.reports.captureException(error, {
        tags: { 'seat-purchase.stage': stage },
        extra: { email: this.emailFromForm() },
      });
      // The error's own words are for whoever reads the report.
      this.failure.set(this.text('loginFailed'));
    } finally {
      this.busy.set(false);
    }
  }

  /** Leads to the sign-in page when the token for the first sign-in has run out or the session is over. */
  private async leadToSignIn(): Promise<void> {
    const code = this.purchase.orgType() === PurchaseOrgType.TUTOR ? OrgTypeCode.TUTOR : OrgTypeCode.FAMILY;
    await this.router.navigate([ORG_TYPE_LOGIN_PATHS[code]], { queryParams: { email: this.emailFromForm() } });
  }

  private text(key: string): string {
    return this.translate.instant(`seatPurchase.steps.confirmation.success.${key}`);
  }
}

const isRefused = (error: unknown): boolean =>
  error instanceof HttpErrorResponse && [401, 403, 404, 410].includes(error.status);
