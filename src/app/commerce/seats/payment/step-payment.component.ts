import { Component, computed, DestroyRef, effect, inject, output, signal, untracked } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { environment } from '#env';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import type { PaymentResponse } from '#app/commerce/seats/purchase/seat-purchase-records';
import { PasswordMissing } from '#app/commerce/seats/purchase/seat-purchase-payment.service';
import { SeatPurchaseService } from '#app/commerce/seats/purchase/seat-purchase.service';
import { PurchaseIntent } from '#app/commerce/seats/seat-purchase-codes';
import { StepCardComponent } from '#app/commerce/seats/step-card.component';
import { FastspringPaymentComponent } from './fastspring-payment.component';
import type { PaymentProviderContext } from './payment-provider-context';
import { StripePaymentComponent } from './stripe-payment.component';

/**
 * The step that takes the money: the buyer agrees to the terms and pays in the form of the provider that the service
 * has chosen.
 */
@Component({
  selector: 'qlv-step-payment',
  imports: [
    DvButtonComponent,
    FastspringPaymentComponent,
    LoadingComponent,
    MatCheckbox,
    StepCardComponent,
    StripePaymentComponent,
    TranslatePipe,
  ],
  templateUrl: './step-payment.component.html',
  styles: `
    .terms {
      display: grid;
      justify-items: start;
    }
    /* Below the label, beside its box. */
    a {
      margin-inline-start: 44px;
    }
  `,
  host: { '(document:visibilitychange)': 'onReturn()', '(window:focus)': 'onReturn()' },
})
export class StepPaymentComponent {
  private readonly reports = inject(ErrorReportService);
  private readonly translate = inject(TranslateService);
  private readonly life = inject(DestroyRef);
  protected readonly purchase = inject(SeatPurchaseService);

  /** Says that the order is paid. */
  readonly complete = output<void>();
  /** Says that a new buyer has to type the password once more. */
  readonly passwordMissing = output<void>();

  protected readonly termsUrl = environment.seatTermsUrl;
  protected readonly termsAccepted = signal(false);
  protected readonly loading = signal(false);
  protected readonly error = signal<string | null>(null);
  protected readonly paymentResponse = signal<PaymentResponse | null>(null);
  protected readonly activeProvider = computed(() => this.paymentResponse()?.provider);
  protected readonly providerContext = computed((): PaymentProviderContext | null => {
    const paymentResponse = this.paymentResponse();
    if (!paymentResponse) return null;
    const { country, accountDetails, billingAddress } = this.purchase.formData();
    const { addressLine1, addressLine2, town, region, postcode, country: countryName } = billingAddress ?? {};
    const names = [accountDetails?.firstName, accountDetails?.lastName].filter(Boolean);
    return {
      paymentResponse,
      formattedTotal: this.purchase.formatCurrency(this.purchase.pricing()?.total ?? 0),
      countryCode: country?.code ?? 'GB',
      customerName: names.join(' ') || undefined,
      customerEmail: accountDetails?.email,
      billingAddress: { addressLine1, addressLine2, town, region, postcode, country: countryName },
    };
  });

  private readonly tries = signal(0);
  /** Stands for the latest request for a payment session; answers to earlier requests are dropped. */
  private attempt = {};

  constructor() {
    // A session is for one amount, so every change of the total needs a new one, as does every further try.
    const amount = computed(() => `${this.purchase.pricing()?.total} ${this.purchase.pricing()?.currency}`);
    effect(() => {
      amount();
      this.tries();
      untracked(() => void this.initializePayment());
    });
  }

  async initializePayment(): Promise<void> {
    const attempt = (this.attempt = {});
    this.loading.set(true);
    this.error.set(null);
    this.paymentResponse.set(null);
    try {
      const mayBePaid = await this.purchase.isPaidAlready();
      if (attempt !== this.attempt || this.life.destroyed) return;
      if (mayBePaid) return this.complete.emit();
      const response = await this.createPayment();
      if (attempt === this.attempt) this.paymentResponse.set(response);
    } catch (error) {
      if (attempt !== this.attempt) return;
      if (error instanceof PasswordMissing) return this.passwordMissing.emit();
      const extra = { intent: this.purchase.intent() };
      this.reports.captureException(error, { tags: { 'seat-purchase.stage': 'initialize-payment' }, extra });
      this.error.set(
        error instanceof Error ? error.message : this.translate.instant('seatPurchase.steps.payment.errorCreate'),
      );
    } finally {
      if (attempt === this.attempt) this.loading.set(false);
    }
  }

  /** Asks for the price again and then for a new session, because the service refuses an amount that has changed. */
  async retry(): Promise<void> {
    this.loading.set(true);
    await this.purchase.calculatePricing().catch(() => undefined);
    this.tries.update((tries) => tries + 1);
  }

  /** Looks for a payment made in another tab meanwhile: the provider's own checkout charges without asking us first. */
  protected async onReturn(): Promise<void> {
    if (document.hidden || this.loading() || this.purchase.paying()) return;
    if ((await this.purchase.isPaidElsewhere()) && !this.life.destroyed) this.complete.emit();
  }

  onComplete(): void {
    this.complete.emit();
  }

  onProviderError(message: string): void {
    this.error.set(message);
  }

  private createPayment(): Promise<PaymentResponse> {
    switch (this.purchase.intent()) {
      case PurchaseIntent.ADD_SEATS:
        return this.purchase.createSeatAdditionPayment();
      case PurchaseIntent.RENEWAL:
      case PurchaseIntent.ADD_PRODUCT:
        return this.purchase.createRenewalPayment();
      default:
        return this.purchase.createPayment();
    }
  }
}
