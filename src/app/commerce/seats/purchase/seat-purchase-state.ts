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

/** The purchase in progress, of which there is one at a time. Screens know only the facade, `SeatPurchaseService`. */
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
  /** The provider is confirming a card: until it has answered, nothing may change the order or leave the step. */
  readonly paying = this.held.paying.asReadonly();
  /** The payment that this page makes or follows. */
  readonly payment = this.held.payment.asReadonly();
  /** The provider or the service has reported its money. */
  readonly paid = computed(() => isTaken(this.payment()?.progress));
  /** The payment was there already when this page was about to ask for one. */
  readonly paidBefore = this.held.paidBefore.asReadonly();
  /** Payments are made in the provider's test mode, until the client is loaded again. */
  readonly testMode = this.held.testMode.asReadonly();
  readonly intent = this.held.intent.asReadonly();
  /** The wizard runs inside a host page. */
  readonly embedded = this.held.embedded.asReadonly();
  readonly orgType = this.held.orgType.asReadonly();
  readonly serviceType = this.held.serviceType.asReadonly();
  /** The last step shows made-up statuses and asks nobody. */
  readonly devSkipMode = this.held.devSkipMode.asReadonly();
  readonly renewalInfo = this.held.renewalInfo.asReadonly();
  /** The existing organisation, and who buys for it. */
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

  /** When the service was last asked what is on sale: what is bought since is not in the numbers on display. */
  loadedAt = 0;
  /** Replaced by every reset. */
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
   * The answer, as long as the purchase that asked for it is still in progress. After a reset neither an answer nor a
   * failure follows: what waited for it belongs to a page that was left, and must not touch the next purchase.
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

/** For whoever waits on what has been given up: nothing that follows there may run. */
export const never = (): Promise<never> => new Promise(() => undefined);
