/*
 * Loads the card provider's library after the first render, mounts its fields and turns a press of
 * the pay button into one answer for the purchase service. The service is asked before each charge
 * and told when the attempt ends, so that it knows whether money may be on its way. While a charge
 * runs, the provider's answer races against a promise that the buyer or a restored page can
 * resolve. If that promise wins, the purchase service is asked what has become of the money.
 */
import {
  afterNextRender,
  Component,
  DestroyRef,
  type ElementRef,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import type { PaymentIntentResult, Stripe, StripeElements, StripePaymentElementChangeEvent } from '@stripe/stripe-js';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import { DvButtonOutlinedComponent } from '#app/kit/dv/buttons/dv-button-outlined.component';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { LanguageService } from '#app/shell/i18n/language.service';
import { SeatPurchaseService } from '#app/commerce/seats/purchase/seat-purchase.service';
import { isAnswerLost, loadStripe } from './load-stripe';
import type { PaymentProviderContext } from './payment-provider-context';

/**
 * After this many milliseconds the buyer may ask what has become of the payment. A bank's questions may take longer.
 */
const SLOW_MS = 20_000;

/** If the provider's fields haven't come by then, the buyer is told and may try again. */
const FIELDS_MS = 30_000;

/** Shows the card provider's form with the button that pays. */
@Component({
  selector: 'qlv-stripe-payment',
  imports: [DvButtonComponent, DvButtonOutlinedComponent, MatProgressSpinner, TranslatePipe],
  template: `
    <div #container></div>
    @if (error()) {
      <p class="text-danger" role="alert">{{ error() }}</p>
    }
    @let pay = 'seatPurchase.steps.payment.pay' | translate: { total: context().formattedTotal };
    <dv-button
      fullWidth
      [ariaLabel]="pay"
      [text]="processing() ? undefined : pay"
      [disabled]="!formComplete() || processing() || purchase.pricingLoading()"
      (onClick)="submitPayment()"
    >
      @if (processing()) {
        <mat-progress-spinner mode="indeterminate" [diameter]="20" aria-hidden="true" />
        <span class="label">{{ 'seatPurchase.steps.payment.processing' | translate }}</span>
      }
    </dv-button>
    @if (isSlow()) {
      <p role="status">{{ 'seatPurchase.steps.payment.slow' | translate }}</p>
      <dv-button-outlined fullWidth [text]="'seatPurchase.steps.payment.stopWaiting' | translate" (onClick)="stop()" />
    }
  `,
  host: { class: 'stack', '(window:pageshow)': 'onPageShow($event)' },
})
export class StripePaymentComponent {
  private readonly language = inject(LanguageService);
  private readonly reports = inject(ErrorReportService);
  private readonly translate = inject(TranslateService);
  private readonly life = inject(DestroyRef);
  protected readonly purchase = inject(SeatPurchaseService);

  readonly context = input.required<PaymentProviderContext>();
  /** Says that the order is paid. */
  readonly complete = output<void>();
  /** Says that the form can't be used, with the text for the buyer. */
  readonly providerError = output<string>();

  private readonly container = viewChild<ElementRef<HTMLElement>>('container');
  protected readonly error = signal<string | null>(null);
  protected readonly formComplete = signal(false);
  protected readonly processing = signal(false);
  /** True when the provider takes long to answer, or its answer was lost. */
  protected readonly isSlow = signal(false);
  /** Stops waiting for the provider's answer. */
  protected stop: () => void = () => undefined;
  /**
   * Set together at the end of show, so submitPayment does nothing until the fields are mounted.
   */
  private stripe?: Stripe;
  private elements?: StripeElements;

  constructor() {
    afterNextRender(() => void this.initializeStripe());
  }

  async initializeStripe(): Promise<void> {
    const { stripeClientSecret, stripePublishableKey } = this.context().paymentResponse;
    if (!stripeClientSecret || !stripePublishableKey)
      return this.providerError.emit(this.text('errorStripeConfiguration'));
    try {
      // A failed load is reported here and becomes null, so it ends with the same text as a
      // library that isn't there; the outer catch serves errors while the form is built.
      const stripe = await loadStripe(stripePublishableKey, this.language.getStripeLocale()).catch((error) => {
        this.report(error, 'stripe-init');
        return null;
      });
      // The component may be gone by the time the library arrives; then nothing is mounted or
      // emitted.
      if (this.life.destroyed) return;
      if (!stripe) return this.providerError.emit(this.text('errorProcessorLoad'));
      this.show(stripe, stripeClientSecret);
    } catch (error) {
      this.report(error, 'stripe-init');
      this.providerError.emit(error instanceof Error ? error.message : this.text('errorProcessorStart'));
    }
  }

  /** The browser may bring this page back from the bank's just as it was left; then no answer will come any more. */
  protected onPageShow({ persisted }: PageTransitionEvent): void {
    // Before the first payment this calls the empty default, and after an answer it resolves a
    // promise whose race is over, so both cases change nothing.
    if (persisted) this.stop();
  }

  async submitPayment(): Promise<void> {
    const { stripe, elements } = this;
    if (!stripe || !elements || this.processing()) return;
    this.processing.set(true);
    this.error.set(null);
    // If the service doesn't let the payment begin, the right side is not run: nothing is charged
    // and the order counts as paid.
    const isPaid = !(await this.purchase.beginPaying()) || (await this.pay(stripe, elements));
    this.processing.set(false);
    if (isPaid && !this.life.destroyed) this.complete.emit();
  }

  /** @returns whether the money has been taken or may still be */
  private async pay(stripe: Stripe, elements: StripeElements): Promise<boolean> {
    const slow = setTimeout(() => this.isSlow.set(true), SLOW_MS);
    try {
      // With if_required the buyer leaves the page only for payment methods that need it;
      // otherwise the result arrives here. The return address carries neither query nor fragment.
      const confirmed = stripe.confirmPayment({
        elements,
        confirmParams: {
          return_url: location.origin + location.pathname,
          payment_method_data: { billing_details: { address: this.address() } },
        },
        redirect: 'if_required',
      });
      // Resolves with null, which the provider's result is not, so the check after the race can
      // tell the two apart. Each payment gets its own stop.
      const stopped = new Promise<null>((stop) => (this.stop = () => stop(null)));
      const result = await Promise.race([confirmed, stopped]);
      if (result) return this.take(result);
      // To stop waiting doesn't cancel the charge, so the service has to find out. Unless it says
      // unpaid, the method returns true and the buyer isn't asked to pay again.
      const isUnpaid = await this.purchase.isUnpaid();
      if (isUnpaid) this.error.set(this.translate.instant('seatPurchase.lastPayment.unpaid'));
      this.purchase.endPaying();
      return !isUnpaid;
    } catch (error) {
      this.report(error, 'stripe-confirm-payment');
      this.error.set(this.text('errorPaymentFailed'));
      // Ends without an answer, since a thrown error doesn't show whether the card was charged.
      this.purchase.endPaying();
      return false;
    } finally {
      clearTimeout(slow);
      this.isSlow.set(false);
    }
  }

  private take({ paymentIntent, error }: PaymentIntentResult): boolean {
    // Somebody who pays again after a lost answer is refused, and the refusal says that the money has been taken.
    const { status } = paymentIntent ?? error.payment_intent ?? {};
    // A status other than these two, or none at all, counts as declined: requires_action, for
    // example, leaves the form open for another try.
    const answer = status === 'succeeded' ? 'paid' : status === 'processing' ? 'underway' : 'declined';
    const isTaken = answer !== 'declined';
    if (error && !isTaken) this.error.set(error.message ?? this.text('errorPaymentFailed'));
    // An api_connection_error without a payment attached gives declined above but is passed on as
    // undefined: the outcome is open and must not be recorded as a refusal.
    this.purchase.endPaying(!isTaken && isAnswerLost(error) ? undefined : answer);
    return isTaken;
  }

  private show(stripe: Stripe, clientSecret: string): void {
    const { customerName: name, customerEmail: email } = this.context();
    const elements = stripe.elements({ clientSecret, appearance: { theme: 'stripe' } });
    // The form doesn't ask for country and postcode, which obliges confirmPayment to send them;
    // the address given in pay does that.
    const form = elements.create('payment', {
      fields: { billingDetails: { address: { country: 'never', postalCode: 'never' } } },
      defaultValues: { billingDetails: { name, email, address: this.address() } },
    });
    this.life.onDestroy(() => form.destroy());
    form.on('change', ({ complete, error }: StripePaymentElementChangeEvent & { error?: { message: string } }) => {
      this.formComplete.set(complete);
      this.error.set(error?.message ?? null);
    });
    const fail = () => this.providerError.emit(this.text('errorFormDisplay'));
    // Started before mounting, so that fields that never come are noticed too; the ready event or
    // the end of the component stops it.
    const late = setTimeout(fail, FIELDS_MS);
    this.life.onDestroy(() => clearTimeout(late));
    form.on('ready', () => clearTimeout(late));
    form.on('loaderror', fail);
    const container = this.container()?.nativeElement;
    if (!container) return fail();
    form.mount(container);
    Object.assign(this, { stripe, elements });
  }

  private address() {
    const { countryCode: country, billingAddress } = this.context();
    const { postcode: postal_code, town: city, addressLine1: line1, addressLine2: line2 } = billingAddress;
    // A second address line that is empty or undefined adds no key to the object.
    return { country, postal_code, city, line1, ...(line2 && { line2 }) };
  }

  private report(error: unknown, stage: string): void {
    this.reports.captureException(error, { tags: { 'seat-purchase.stage': stage } });
  }

  private text(key: string): string {
    return this.translate.instant(`seatPurchase.steps.payment.${key}`);
  }
}
