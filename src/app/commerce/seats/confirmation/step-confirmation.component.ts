/*
 * Follows a purchase until its success or failure screen is shown. Statuses from the polling go
 * through `advanceTo`, which holds READY back until the animation has played. The local `status`
 * and the animation's flags choose one of three child screens, while messages and payment details
 * come from the record in SeatPurchaseService. The failure screen leads to `retry`, the success
 * button to the login flow. Login flow and animation are provided by this component, so their
 * state begins and ends with it.
 */
import { Component, computed, effect, inject, output, signal, untracked } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { environment } from '#env';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import { CONFIRMATION_CONFIG } from '#app/commerce/seats/seat-product-config';
import { SeatPurchaseService } from '#app/commerce/seats/purchase/seat-purchase.service';
import { PurchaseOrgType, PurchaseStatus, ServiceType } from '#app/commerce/seats/seat-purchase-codes';
import { ConfirmationFailedComponent } from './confirmation-failed.component';
import { ConfirmationProcessingComponent } from './confirmation-processing.component';
import { ConfirmationSuccessComponent } from './confirmation-success.component';
import { LoginFlowService } from './login-flow.service';
import { SuccessAnimationService } from './success-animation.service';

/** The last step. It waits until the service has set up what was paid for, and leads on from there. */
@Component({
  selector: 'qlv-step-confirmation',
  imports: [ConfirmationFailedComponent, ConfirmationProcessingComponent, ConfirmationSuccessComponent, TranslatePipe],
  providers: [LoginFlowService, SuccessAnimationService],
  template: `
    <div class="stack" [class.shake]="animation.showShake()">
      @if (purchase.paidBefore() && purchase.paid()) {
        <p class="paper" role="status">{{ 'seatPurchase.steps.confirmation.paidBefore' | translate }}</p>
      }
      @if (isFailed()) {
        <qlv-confirmation-failed
          [errorMessage]="errorMessage()"
          [paid]="purchase.paid()"
          [stranded]="isStranded() ? purchase.payment() : null"
          (retry)="retry()"
        />
      } @else if (isReady() && animation.showSuccessContent()) {
        <qlv-confirmation-success
          [email]="login.emailFromForm()"
          [guideUrl]="guideUrl()"
          [loggingIn]="login.loggingIn()"
          [loginError]="login.loginError()"
          [intent]="purchase.intent()"
          [orgType]="purchase.orgType() ?? family"
          [productConfig]="productConfig()"
          (login)="handleLogin()"
        />
      } @else {
        <qlv-confirmation-processing
          [paymentComplete]="paymentStepComplete()"
          [accountSetupComplete]="animation.accountSetupComplete()"
          [showFinalTick]="animation.showFinalTick()"
        />
      }
    </div>
    @if (isReady() && animation.showSuccessContent() && productConfig().characterUrl) {
      <img
        class="character"
        [src]="productConfig().characterUrl"
        [alt]="productConfig().characterAltKey ? (productConfig().characterAltKey | translate) : ''"
      />
    }
  `,
  styles: `
    .character {
      display: block;
      max-block-size: 25vh;
      margin: var(--space-5) auto 0;
      pointer-events: none;
    }
    /* There is room beside the text, also next to a menu. */
    @media (width >= 1440px) {
      .character {
        position: fixed;
        inset-block-end: 0;
        max-block-size: 40vh;
        transform: translateX(-100%);
      }
    }
    @media (prefers-reduced-motion: no-preference) {
      .shake {
        animation: shake 0.4s;
      }
      .character {
        animation: slide-in 1s;
      }
    }
    @keyframes shake {
      25%,
      75% {
        translate: -6px 4px;
      }
      50% {
        translate: 6px -4px;
      }
    }
    @keyframes slide-in {
      from {
        translate: -100% 0;
      }
    }
  `,
})
export class StepConfirmationComponent {
  private readonly reports = inject(ErrorReportService);
  private readonly translate = inject(TranslateService);
  protected readonly purchase = inject(SeatPurchaseService);
  protected readonly login = inject(LoginFlowService);
  protected readonly animation = inject(SuccessAnimationService);
  /**
   * Gives the template a fallback for a purchase without an organisation type.
   */
  protected readonly family = PurchaseOrgType.FAMILY;

  /** Says that the purchase failed without any money being taken, so that the buyer has to pay again. */
  readonly retryPayment = output<void>();
  /** Begins the purchase anew. Nothing in this step asks for that yet. */
  readonly restart = output<void>();

  /**
   * What the screen shows, which can lag behind the service's record: READY arrives here only when
   * the animation calls back.
   */
  protected readonly status = signal<PurchaseStatus>(PurchaseStatus.PENDING);
  protected readonly isReady = computed(() => this.status() === PurchaseStatus.READY);
  protected readonly isFailed = computed(() => this.status() === PurchaseStatus.FAILED);
  /** True when the money has been taken but what was bought will not come: only our support can help then. */
  protected readonly isStranded = computed(() => this.purchase.paid() && !this.purchase.purchaseStatus()?.timedOut);
  protected readonly paymentStepComplete = computed(
    () => this.status() === PurchaseStatus.PAYMENT_COMPLETE || this.isReady(),
  );

  /**
   * A purchase without a service type gets the texts of QLVO.
   */
  protected readonly productConfig = computed(
    () => CONFIRMATION_CONFIG[this.purchase.serviceType() ?? ServiceType.QLVO],
  );
  /**
   * With `||` an empty address falls back to the help centre, too.
   */
  protected readonly guideUrl = computed(
    () => this.purchase.purchaseStatus()?.guideUrl || environment.menuLinks.helpCentreHome,
  );
  protected readonly errorMessage = computed(() => {
    const { errorMessage, timedOut } = this.purchase.purchaseStatus() ?? {};
    // The service's own message comes first. A stranded payment without one gets an empty text,
    // because the failure screen has its own words for that case. Otherwise `{ timedOut: true }`
    // leads to the `timedOut` text and everything else to `defaultMessage`.
    if (errorMessage || this.isStranded()) return errorMessage ?? '';
    return this.translate.instant(`seatPurchase.steps.confirmation.error.${timedOut ? 'timedOut' : 'defaultMessage'}`);
  });

  /**
   * Normally starts polling and is done. In dev skip mode nothing is polled: the step shows the
   * status of the present record, or READY without one, and then follows each new record through
   * the effect.
   */
  constructor() {
    if (!this.purchase.devSkipMode()) {
      void this.startPolling();
      return;
    }
    this.advanceTo(this.purchase.purchaseStatus()?.status ?? PurchaseStatus.READY);
    // The effect's first run meets the record that was handled just above. Comparing by identity
    // skips it, which would otherwise reset the animation and start it again.
    let shown = this.purchase.purchaseStatus();
    effect(() => {
      const record = this.purchase.purchaseStatus();
      // `untracked` keeps a change of the mode from running the effect; the mode is only looked at
      // when a record arrives.
      if (!record || record === shown || !untracked(this.purchase.devSkipMode)) return;
      shown = record;
      this.handleDevStatusChange(record.status);
    });
  }

  /**
   * Also used for another try, hence the return to PENDING, which takes the failure screen away.
   * An error while polling ends as FAILED instead of a rejected promise, as the constructor does
   * not wait for the result.
   */
  async startPolling(): Promise<void> {
    this.status.set(PurchaseStatus.PENDING);
    try {
      await this.purchase.pollPurchaseStatus(({ status }) => this.advanceTo(status));
    } catch (error) {
      this.reports.captureException(error, {
        tags: { 'seat-purchase.stage': 'poll-purchase-status' },
        extra: { intent: this.purchase.intent() },
      });
      console.error('Polling failed:', errorToText(error));
      // Angular's HttpErrorResponse is not an instance of Error, so a failed request gets the
      // translated `notChecked` text rather than its technical message.
      const message =
        error instanceof Error
          ? error.message
          : this.translate.instant('seatPurchase.steps.confirmation.error.notChecked');
      // The message goes to the service because `errorMessage` reads it from the record there. The
      // local status has to be set as well: outside dev skip mode no effect carries it over.
      this.purchase.devSimulateStatus(PurchaseStatus.FAILED, undefined, message);
      this.status.set(PurchaseStatus.FAILED);
    }
  }

  /**
   * Applies a status at once, except READY. After `ready` the step stays at PAYMENT_COMPLETE for
   * 1200 + 800 = 2000 ms and only then becomes READY.
   */
  advanceTo(status: PurchaseStatus): void {
    if (status !== PurchaseStatus.READY) {
      this.status.set(status);
      return;
    }
    // The service may go from PENDING straight to READY. Without this the account would be ticked
    // while the payment still seemed to be under way.
    this.status.set(PurchaseStatus.PAYMENT_COMPLETE);
    this.animation.triggerSuccessSequence((reached) => this.status.set(reached));
  }

  handleDevStatusChange(status: PurchaseStatus): void {
    // Must come first: a sequence that is still running would otherwise report READY later and
    // overwrite the new status.
    this.animation.reset();
    this.advanceTo(status);
  }

  async handleLogin(): Promise<void> {
    await this.login.handleCta();
  }

  /** Nobody may pay again before the service has said that no money has come. */
  protected async retry(): Promise<void> {
    // Set before the question is asked, so that the failure screen and its button give way while
    // the answer is awaited.
    this.status.set(PurchaseStatus.PENDING);
    // When unpaid, the status stays PENDING and the parent takes over. Otherwise the same payment
    // is asked about again.
    if (await this.purchase.isUnpaid()) this.retryPayment.emit();
    else await this.startPolling();
  }
}
