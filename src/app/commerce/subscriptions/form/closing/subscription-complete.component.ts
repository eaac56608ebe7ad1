/*
 * Confirms an order and tidies up after it. Whether an organisation is signed in is settled once,
 * at creation, and then steers the rest: the wording, whether the constructor renews the session,
 * and where `finish` leads. The inputs only shape the sentences about e-mails, so a missing
 * address or an empty list of teachers just leaves its sentence out.
 */
import { Component, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { environment } from '#env';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { Auth3Service } from '#app/core/session/auth3.service';
import { AppStore } from '#app/core/state/app.store';
import { TranslateHtmlPipe } from '#app/kit/pipes/translate-html.pipe';
import { routePaths } from '#app/shell/routes/route-paths';
import { SentOrdersService } from '#app/commerce/subscriptions/form/submit/sent-orders.service';
import { SubscriptionPartComponent } from '#app/commerce/subscriptions/form/subscription-part.component';
import type {
  MainTeacherRecord,
  PaymentMethodChoice,
  SubscriptionBilling,
} from '#app/commerce/subscriptions/model/subscription-form';

/** Confirms that the order is placed, and says who gets e-mails about it. */
@Component({
  selector: 'qlv-subscription-complete',
  imports: [SubscriptionPartComponent, TranslateHtmlPipe, TranslatePipe],
  template: `
    <qlv-subscription-part
      [title]="'subscriptionComplete.success' | translate"
      [continueText]="'subscriptionComplete.finish' | translate: { host }"
      [continueEnabled]="true"
      (continue)="finish()"
    >
      <div card1 class="stack" role="status">
        @if (isSignedIn) {
          <p>{{ 'subscriptionComplete.newUsersHaveBeenEmailedLogin' | translate }}</p>
        } @else {
          <p>{{ 'subscriptionComplete.yourPurchasesWereSucessful' | translate }}</p>
          @if (teachers().length; as count) {
            @let addressees = { count, email: teachers()[0].email, email2: teachers().at(1)?.email ?? '' };
            <p [innerHTML]="'subscriptionComplete.emailSentToOnHowToLogin' | translateHtml: addressees"></p>
          }
        }
        @if (billing().email; as email) {
          @switch (payment()?.type ?? 'card') {
            @case ('card') {
              <p>{{ 'subscriptionComplete.aRecepitEmailed' | translate: { email } }}</p>
            }
            @case ('invoice') {
              <p>{{ 'subscriptionComplete.anInvoiceEmailedTo' | translate: { email } }}</p>
            }
          }
        }
        <p [innerHTML]="'subscriptionComplete.pleaseEmailIfYouHaveAnyQuestion' | translateHtml: { email: support }"></p>
        <p>
          {{ 'subscriptionComplete.thankYouForYourPurchase' | translate }}<br />
          {{ 'subscriptionComplete.dranvelLtd' | translate }}
        </p>
      </div>
    </qlv-subscription-part>
  `,
})
export class SubscriptionCompleteComponent {
  private readonly router = inject(Router);
  private readonly store = inject(AppStore);
  private readonly orders = inject(SentOrdersService);

  readonly billing = input.required<SubscriptionBilling>();
  readonly teachers = input.required<MainTeacherRecord[]>();
  /**
   * Null is treated as a card payment, so the text promises a receipt. The type `free` matches
   * neither case of the template's switch, and no sentence about a receipt or an invoice appears.
   */
  readonly payment = input<PaymentMethodChoice | null>(null);

  /**
   * A plain value rather than a signal: it is read before the constructor's body runs, so renewing
   * the session can't change the wording or the destination while the page is open.
   */
  protected readonly isSignedIn = !!this.store.org?.id;
  protected readonly support = environment.supportEmail;
  /**
   * Only the bare host name goes into the button's text, without scheme, port or path. `new URL`
   * throws if the setting isn't an absolute address, and the component then can't be created.
   */
  protected readonly host = new URL(this.store.isMerrowin ? environment.merrowinHostUrl : environment.hostUrl).hostname;

  constructor() {
    // A visitor has no session to renew. Returning here also means that this component doesn't ask
    // for `Auth3Service` at all in that case.
    if (!this.isSignedIn) return;
    // `inject` works here because the constructor is still running; after an `await` or in a
    // callback it would throw. A failure is only logged, since the order itself doesn't depend on
    // it and the page can still be read.
    inject(Auth3Service)
      .reAuthenticate(null, { forceFreshSummary: true, stay: true })
      .catch((error) => console.warn('What was bought takes effect with the next sign-in:', errorToText(error)));
  }

  /**
   * Forgets only orders marked as placed. Those still under way have to stay on the device,
   * because `FormStartService` looks through them to find out whether they have arrived. Neither
   * call is awaited, so leaving the page doesn't wait for the clean-up.
   */
  protected finish(): void {
    void this.orders.forget(({ placed }) => !!placed);
    void this.router.navigateByUrl(this.isSignedIn ? routePaths.manage.subscriptionsOverview : routePaths.home);
  }
}
