import { inject, Service } from '@angular/core';
import { britishMoney } from '#app/commerce/subscriptions/model/money';
import type { PurchaseOrgType, PurchaseStatus, ServiceType } from '../seat-purchase-codes';
import { isFinal, PendingPurchaseService } from './pending-purchase.service';
import { SeatPurchasePaymentService } from './seat-purchase-payment.service';
import { SeatPurchaseApi } from './seat-purchase.api';
import type {
  EmailCheckResult,
  PaymentResponse,
  PendingPurchaseRecord,
  PurchaseStatusResponse,
  RenewalEligibility,
  SeatAdditionPricing,
  SeatPurchaseFormData,
} from './seat-purchase-records';
import { SeatPurchaseState } from './seat-purchase-state';

/** All that the screens of a seat purchase see and do. A wizard prepares it when it opens and resets it when it closes. */
@Service()
export class SeatPurchaseService {
  private readonly api = inject(SeatPurchaseApi);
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
  readonly paymentResponse = this.state.paymentResponse;
  readonly paymentLoading = this.state.paymentLoading;
  readonly paymentError = this.state.paymentError;
  readonly paying = this.state.paying;
  readonly paid = this.state.paid;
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
  readonly defaultCountryCode = this.state.defaultCountryCode;
  readonly selectedCountry = this.state.selectedCountry;
  readonly selectedProduct = this.state.selectedProduct;
  readonly seatCount = this.state.seatCount;
  readonly isStripe = this.state.isStripe;
  readonly isFastspring = this.state.isFastspring;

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

  recalculateSeatAdditionPricing(additionalSeats: number): Promise<SeatAdditionPricing> {
    return this.api.recalculateSeatAdditionPricing(additionalSeats);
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
   * A wizard says first what it is for: `setIntent`, and `setExistingOrgContext` unless somebody signs up.
   * @param told what the provider's own page says of the payment, where the buyer comes back from there
   */
  checkAndResumePendingPurchase(told?: 'open' | 'taken'): Promise<PurchaseStatusResponse | null> {
    return this.pending.checkAndResume(told);
  }

  getStoredPendingPurchase(): Promise<PendingPurchaseRecord | null> {
    return this.pending.getStored();
  }

  clearStoredPendingPurchase(): Promise<void> {
    return this.pending.clearStored();
  }

  devSimulateStatus(status: PurchaseStatus, autoLoginToken?: string, errorMessage?: string): void {
    this.state.setPurchaseStatus({ status, autoLoginToken, errorMessage });
  }

  /** A card goes to the provider. */
  beginPaying(): void {
    this.state.setPaying(true);
    void this.pending.notePayment(undefined).catch(() => undefined);
  }

  /** @param paid what the provider says; none when its answer was lost, and the money may have been taken */
  endPaying(paid?: boolean): void {
    this.state.setPaying(false);
    if (paid === undefined) return;
    this.state.setPaid(paid);
    void this.pending.notePayment(paid ? 'taken' : 'open').catch(() => undefined);
  }

  /** The buyer enters or leaves a checkout that doesn't tell when it charges a card: that may be now. */
  noteInCheckout(isInside: boolean): void {
    this.pending.noteInCheckout(isInside);
  }

  /** Whoever leaves before the end is known finds the purchase again: its record stays. */
  async reset(): Promise<void> {
    const status = this.purchaseStatus();
    const isOpen = this.paymentResponse() && !(status && isFinal(status));
    this.state.reset();
    if (!isOpen) await this.forget();
  }

  /** Back to where no payment session existed. */
  async clearForPaymentRetry(): Promise<void> {
    this.state.setPaymentResponse(null);
    this.state.setPaid(false);
    this.state.setPurchaseStatus(null);
    this.state.setPaymentError(null);
    await this.forget();
  }

  formatCurrency(amount: number): string {
    return britishMoney(amount, this.pricing()?.currency ?? this.selectedCountry()?.currency);
  }

  private async forget(): Promise<void> {
    await this.pending.clearStored().catch(() => undefined);
  }
}
