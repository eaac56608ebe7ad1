import { computed, Service, signal } from '@angular/core';
import {
  INTENT_CONFIG,
  PaymentProvider,
  PurchaseIntent,
  type PurchaseOrgType,
  type ServiceType,
} from '#app/commerce/seats/seat-purchase-codes';
import { isTaken } from './payment-progress';
import {
  EXCLUDED_COUNTRY_CODE,
  type PaymentResponse,
  type PendingPurchaseRecord,
  type PurchaseStatusResponse,
  type RenewalEligibility,
  type SeatAdditionPricing,
  type SeatPricing,
  type SeatPurchaseConfig,
  type SeatPurchaseFormData,
} from './seat-purchase-records';

const emptyForm: SeatPurchaseFormData = { seatCount: 3 };

/** Holds the one purchase that is in progress. Screens don't use this class but `SeatPurchaseService`. */
@Service()
export class SeatPurchaseState {
  private readonly held = {
    config: signal<SeatPurchaseConfig | null>(null),
    configLoading: signal(false),
    configError: signal<string | null>(null),
    pricing: signal<SeatPricing | null>(null),
    pricingLoading: signal(false),
    pricingError: signal<string | null>(null),
    formData: signal(emptyForm),
    paymentResponse: signal<PaymentResponse | null>(null),
    paymentLoading: signal(false),
    paymentError: signal<string | null>(null),
    paying: signal(false),
    paidBefore: signal(false),
    payment: signal<PendingPurchaseRecord | null>(null),
    testMode: signal(false),
    intent: signal<PurchaseIntent>(PurchaseIntent.SIGNUP),
    embedded: signal(false),
    orgType: signal<PurchaseOrgType | null>(null),
    serviceType: signal<ServiceType | null>(null),
    devSkipMode: signal(false),
    renewalInfo: signal<RenewalEligibility | null>(null),
    renewalOrgId: signal<number | null>(null),
    renewalUserId: signal<number | null>(null),
    seatAdditionPricing: signal<SeatAdditionPricing | null>(null),
    purchaseStatus: signal<PurchaseStatusResponse | null>(null),
    statusPolling: signal(false),
  };

  readonly config = this.held.config.asReadonly();
  readonly configLoading = this.held.configLoading.asReadonly();
  readonly configError = this.held.configError.asReadonly();
  readonly pricing = this.held.pricing.asReadonly();
  readonly pricingLoading = this.held.pricingLoading.asReadonly();
  readonly pricingError = this.held.pricingError.asReadonly();
  readonly formData = this.held.formData.asReadonly();
  readonly paymentResponse = this.held.paymentResponse.asReadonly();
  readonly paymentLoading = this.held.paymentLoading.asReadonly();
  readonly paymentError = this.held.paymentError.asReadonly();
  /**
   * True while the provider is confirming a card. Until it answers, the buyer can neither change the order nor leave
   * the step.
   */
  readonly paying = this.held.paying.asReadonly();
  /** The payment that this page makes or follows. */
  readonly payment = this.held.payment.asReadonly();
  /** True once the provider or the service has confirmed the money. */
  readonly paid = computed(() => isTaken(this.payment()?.progress));
  /** True if the payment was found when this page was about to ask for one, so that the buyer didn't pay here. */
  readonly paidBefore = this.held.paidBefore.asReadonly();
  /** True if payments are made in the provider's test mode. It stays so until the client is loaded again. */
  readonly testMode = this.held.testMode.asReadonly();
  readonly intent = this.held.intent.asReadonly();
  /** True if the wizard runs inside a host page. */
  readonly embedded = this.held.embedded.asReadonly();
  readonly orgType = this.held.orgType.asReadonly();
  readonly serviceType = this.held.serviceType.asReadonly();
  /** True if the last step shows made-up statuses instead of asking the service. */
  readonly devSkipMode = this.held.devSkipMode.asReadonly();
  readonly renewalInfo = this.held.renewalInfo.asReadonly();
  /** The existing organisation that buys, and its user who does so. */
  readonly renewalOrgId = this.held.renewalOrgId.asReadonly();
  readonly renewalUserId = this.held.renewalUserId.asReadonly();
  readonly seatAdditionPricing = this.held.seatAdditionPricing.asReadonly();
  readonly purchaseStatus = this.held.purchaseStatus.asReadonly();
  readonly statusPolling = this.held.statusPolling.asReadonly();

  readonly intentConfig = computed(() => INTENT_CONFIG[this.intent()]);
  readonly countries = computed(() => this.config()?.countries ?? []);
  readonly defaultCountryCode = computed(() => this.config()?.defaultCountryCode ?? 'GB');
  readonly selectedCountry = computed(() => this.formData().country);
  readonly selectedProduct = computed(() => this.config()?.product);
  readonly seatCount = computed(() => this.formData().seatCount);
  readonly isStripe = computed(() => this.pricing()?.paymentProvider === PaymentProvider.STRIPE);
  readonly isFastspring = computed(() => this.pricing()?.paymentProvider === PaymentProvider.FASTSPRING);
  readonly renewalMode = computed(() => this.intent() === PurchaseIntent.RENEWAL);
  readonly seatAdditionMode = computed(() => this.intent() === PurchaseIntent.ADD_SEATS);

  readonly setConfigLoading = this.held.configLoading.set;
  readonly setConfigError = this.held.configError.set;
  readonly setPricing = this.held.pricing.set;
  readonly setPricingLoading = this.held.pricingLoading.set;
  readonly setPricingError = this.held.pricingError.set;
  readonly setPaymentResponse = this.held.paymentResponse.set;
  readonly setPaymentLoading = this.held.paymentLoading.set;
  readonly setPaymentError = this.held.paymentError.set;
  readonly setPaying = this.held.paying.set;
  readonly setPaidBefore = this.held.paidBefore.set;
  readonly setPayment = this.held.payment.set;
  readonly setTestMode = this.held.testMode.set;
  readonly setIntent = this.held.intent.set;
  readonly setEmbedded = this.held.embedded.set;
  readonly setOrgType = this.held.orgType.set;
  readonly setServiceType = this.held.serviceType.set;
  readonly setDevSkipMode = this.held.devSkipMode.set;
  readonly setRenewalInfo = this.held.renewalInfo.set;
  readonly setSeatAdditionPricing = this.held.seatAdditionPricing.set;
  readonly setPurchaseStatus = this.held.purchaseStatus.set;
  readonly setStatusPolling = this.held.statusPolling.set;

  /**
   * When the service was last asked what is on sale, in milliseconds. The numbers on display don't know of anything
   * bought since.
   */
  loadedAt = 0;
  /** Stands for the present purchase: every reset replaces it. */
  private visit = {};

  setConfig(config: SeatPurchaseConfig | null): void {
    const countries = config?.countries.filter(({ code }) => code !== EXCLUDED_COUNTRY_CODE) ?? [];
    this.held.config.set(config && { ...config, countries });
  }

  updateFormData(patch: Partial<SeatPurchaseFormData>): void {
    this.held.formData.update((formData) => ({ ...formData, ...patch }));
  }

  setExistingOrgContext(orgId: number, userId: number): void {
    this.held.renewalOrgId.set(orgId);
    this.held.renewalUserId.set(userId);
  }

  /** Empties the purchase. Product, kind of buyer and host page stay, since each page sets its own as it opens. */
  reset(): void {
    const { held } = this;
    this.visit = {};
    for (const name of ['config', 'pricing'] as const) held[name].set(null);
    for (const name of ['payment', 'paymentResponse', 'purchaseStatus'] as const) held[name].set(null);
    for (const name of ['configError', 'pricingError', 'paymentError'] as const) held[name].set(null);
    for (const name of ['renewalInfo', 'renewalOrgId', 'renewalUserId'] as const) held[name].set(null);
    held.seatAdditionPricing.set(null);
    held.formData.set(emptyForm);
    for (const name of ['devSkipMode', 'paying', 'paidBefore'] as const) held[name].set(false);
    held.intent.set(PurchaseIntent.SIGNUP);
    for (const name of ['configLoading', 'pricingLoading', 'paymentLoading', 'statusPolling'] as const) {
      held[name].set(false);
    }
  }

  /**
   * Passes on an answer or a failure only while the purchase that asked for it is still in progress. After a reset the
   * promise never settles, because whatever waits for it belongs to a page that has been left.
   */
  async unlessReset<T>(answer: Promise<T>): Promise<T> {
    const { visit } = this;
    try {
      return await answer;
    } finally {
      if (visit !== this.visit) await never();
    }
  }
}

/**
 * A promise that never settles. Code that waits for it never goes on, which is right after a purchase has been left.
 */
export const never = (): Promise<never> => new Promise(() => undefined);
