import { inject, Service } from '@angular/core';
import { britishMoney } from '#app/commerce/subscriptions/model/money';
import type { PurchaseOrgType, PurchaseStatus, ServiceType } from '#app/commerce/seats/seat-purchase-codes';
import { InterruptedOrder } from './interrupted-order';
import type { ProviderAnswer } from './payment-progress';
import { PendingPurchaseService, type WayBack } from './pending-purchase.service';
import { SeatPurchasePaymentService } from './seat-purchase-payment.service';
import { SeatPurchaseApi } from './seat-purchase.api';
import type {
  EmailCheckResult,
  PaymentResponse,
  PurchaseStatusResponse,
  RenewalEligibility,
  SeatAdditionPricing,
  SeatPurchaseFormData,
} from './seat-purchase-records';
import { SeatPurchaseState } from './seat-purchase-state';

/**
 * The one class through which all screens of a seat purchase read and change it. A wizard prepares the purchase when it
 * opens and resets it when it closes.
 */
@Service()
export class SeatPurchaseService {
  private readonly api = inject(SeatPurchaseApi);
  private readonly interrupted = inject(InterruptedOrder);
  private readonly payments = inject(SeatPurchasePaymentService);
  private readonly pending = inject(PendingPurchaseService);
  private readonly state = inject(SeatPurchaseState);

  readonly config = this.state.config;
  readonly configLoading = this.state.configLoading;
  readonly configError = this.state.configError;
  readonly pricing = this.state.pricing;
  readonly pricingLoading = this.state.pricingLoading;
  readonly pricingError = this.state.pricingError;
  readonly formData = this.state.formData;
  readonly paying = this.state.paying;
  readonly payment = this.state.payment;
  readonly paid = this.state.paid;
  readonly paidBefore = this.state.paidBefore;
  readonly testMode = this.state.testMode;
  readonly devSkipMode = this.state.devSkipMode;
  readonly embedded = this.state.embedded;
  readonly orgType = this.state.orgType;
  readonly serviceType = this.state.serviceType;
  readonly intent = this.state.intent;
  readonly intentConfig = this.state.intentConfig;
  readonly renewalInfo = this.state.renewalInfo;
  readonly renewalMode = this.state.renewalMode;
  readonly seatAdditionPricing = this.state.seatAdditionPricing;
  readonly seatAdditionMode = this.state.seatAdditionMode;
  readonly purchaseStatus = this.state.purchaseStatus;
  readonly statusPolling = this.state.statusPolling;
  readonly countries = this.state.countries;
  readonly selectedCountry = this.state.selectedCountry;
  readonly selectedProduct = this.state.selectedProduct;
  readonly seatCount = this.state.seatCount;

  readonly setEmbedded = this.state.setEmbedded;
  readonly setIntent = this.state.setIntent;
  readonly setServiceType = this.state.setServiceType;
  readonly setOrgType = this.state.setOrgType;
  readonly setTestMode = this.state.setTestMode;
  readonly setDevSkipMode = this.state.setDevSkipMode;

  setExistingOrgContext(orgId: number, userId: number): void {
    this.state.setExistingOrgContext(orgId, userId);
  }

  updateFormData(patch: Partial<SeatPurchaseFormData>): void {
    this.state.updateFormData(patch);
  }

  loadConfig(orgType: PurchaseOrgType, service: ServiceType): Promise<void> {
    return this.api.loadConfig(orgType, service);
  }

  checkEmail(email: string): Promise<EmailCheckResult> {
    return this.api.checkEmail(email);
  }

  calculatePricing(): Promise<void> {
    return this.api.calculatePricing();
  }

  loadRenewalConfig(orgId: number, userId: number, service: ServiceType): Promise<RenewalEligibility> {
    return this.api.loadRenewalConfig(orgId, userId, service);
  }

  devOverrideRenewalEligibility(service: ServiceType): Promise<void> {
    return this.api.devOverrideRenewalEligibility(service);
  }

  loadAddProductConfig(orgId: number, userId: number, service: ServiceType): Promise<void> {
    return this.api.loadAddProductConfig(orgId, userId, service);
  }

  loadSeatAdditionConfig(orgId: number, userId: number, service: ServiceType): Promise<SeatAdditionPricing> {
    return this.api.loadSeatAdditionConfig(orgId, userId, service);
  }

  createPayment(): Promise<PaymentResponse> {
    return this.payments.createSignupPayment();
  }

  createRenewalPayment(): Promise<PaymentResponse> {
    return this.payments.createRenewalPayment();
  }

  createSeatAdditionPayment(): Promise<PaymentResponse> {
    return this.payments.createSeatAdditionPayment();
  }

  pollPurchaseStatus(onStatus?: (status: PurchaseStatusResponse) => void): Promise<PurchaseStatusResponse> {
    return this.pending.pollPurchaseStatus(onStatus);
  }

  /**
   * Takes up a purchase that was begun earlier and may have been paid. Call `setIntent` first and, unless somebody
   * signs up, `setExistingOrgContext`.
   * @param back what the address says if the buyer comes back from the provider's own page
   */
  checkAndResumePendingPurchase(back?: WayBack): Promise<PurchaseStatusResponse | null> {
    return this.pending.checkAndResume(back);
  }

  /** @returns whether any payment for this purchase has brought the money or may still do so */
  isPaidAlready(): Promise<boolean> {
    return this.pending.followOther();
  }

  /** @returns the same as `isPaidAlready`, but for payments other than the one that this page offers */
  isPaidElsewhere(): Promise<boolean> {
    return this.pending.followOther(this.payment());
  }

  /** Shows a status that the service hasn't sent: a made-up one, or a failure to ask the service. */
  devSimulateStatus(status: PurchaseStatus, autoLoginToken?: string, errorMessage?: string): void {
    this.state.setPurchaseStatus({ status, autoLoginToken, errorMessage });
  }

  /**
   * Call this before a card goes to the provider.
   * @returns whether it may do so; if not, the last step shows what has become of the payment that was found
   */
  async beginPaying(): Promise<boolean> {
    this.state.setPaying(true);
    this.payments.keepOrder();
    const mayCharge = await this.pending.claim();
    if (!mayCharge) this.endOrder();
    return mayCharge;
  }

  /** @param answer the provider's; undefined if it was lost, so that the money may have been taken */
  endPaying(answer?: ProviderAnswer, reference?: string): void {
    if (answer) {
      this.endOrder();
      void this.pending.noteAnswer(answer, reference);
    } else this.state.setPaying(false);
  }

  /**
   * Notes that the buyer enters or leaves a checkout which doesn't say when it charges a card, and may do so any
   * moment.
   */
  noteInCheckout(isInside: boolean): void {
    this.pending.noteInCheckout(isInside);
  }

  /**
   * Asks the service what has become of the payment.
   * @returns true only if it says that no money has come or is on its way
   */
  isUnpaid(): Promise<boolean> {
    return this.pending.isUnpaid();
  }

  /**
   * Fills in the order of an interrupted payment.
   * @returns whether its session can still be paid; null if there is no such order
   */
  restoreOrder(): 'payable' | 'over' | null {
    return this.payments.restoreOrder();
  }

  /** Empties the purchase. The record of an unfinished payment stays, so that the buyer finds the purchase again. */
  async reset(): Promise<void> {
    const payment = this.payment();
    this.state.reset();
    if (payment?.progress === 'done') await this.pending.leave(payment);
  }

  /** Forgets the payment session, so that the buyer can pay again. Ask `isUnpaid` first. */
  clearForPaymentRetry(): void {
    this.state.setPayment(null);
    this.state.setPaymentResponse(null);
    this.state.setPurchaseStatus(null);
    this.state.setPaymentError(null);
  }

  /** Begins another purchase: the buyer wants something else, or buys for somebody else. */
  async leavePurchase(): Promise<void> {
    const payment = this.payment();
    this.clearForPaymentRetry();
    this.updateFormData({
      email: undefined,
      accountDetails: undefined,
      billingAddress: undefined,
      discountCode: undefined,
    });
    if (payment) await this.pending.leave(payment);
  }

  formatCurrency(amount: number): string {
    return britishMoney(amount, this.pricing()?.currency ?? this.selectedCountry()?.currency);
  }

  private endOrder(): void {
    this.interrupted.keep(null);
    this.state.setPaying(false);
  }

  // No screen asks for what follows yet

  readonly paymentResponse = this.state.paymentResponse;
  readonly paymentLoading = this.state.paymentLoading;
  readonly paymentError = this.state.paymentError;
  readonly defaultCountryCode = this.state.defaultCountryCode;
  readonly isStripe = this.state.isStripe;
  readonly isFastspring = this.state.isFastspring;

  recalculateSeatAdditionPricing(additionalSeats: number): Promise<SeatAdditionPricing> {
    return this.api.recalculateSeatAdditionPricing(additionalSeats);
  }
}
