import { inject, Service } from '@angular/core';
import { NestService } from '#app/core/net/clients/nest.service';
import { LanguageService } from '#app/shell/i18n/language.service';
import { PurchaseIntent } from '#app/commerce/seats/seat-purchase-codes';
import { asText, InterruptedOrder } from './interrupted-order';
import { Latest } from './latest';
import { PendingPurchaseService } from './pending-purchase.service';
import { PurchaseStages } from './purchase-stages';
import type { CreatePaymentRequest, PaymentResponse, SeatAdditionPaymentRequest } from './seat-purchase-records';
import { SeatPurchaseState } from './seat-purchase-state';

/**
 * Asks the service for a payment session for what the wizard has collected. Each call makes a new one, unless a card has
 * been given for the same order and nobody knows what became of it: the provider charges that session once.
 */
@Service()
export class SeatPurchasePaymentService {
  private readonly interrupted = inject(InterruptedOrder);
  private readonly languages = inject(LanguageService);
  private readonly nest = inject(NestService);
  private readonly pending = inject(PendingPurchaseService);
  private readonly stages = inject(PurchaseStages);
  private readonly state = inject(SeatPurchaseState);
  private readonly sessions = new Latest<PaymentResponse>();
  /** What the session in progress was made for. */
  private request = '';

  async createSignupPayment(): Promise<PaymentResponse> {
    const order = this.order('Missing required data');
    const { accountDetails, billingAddress, orgName } = this.state.formData();
    if (!accountDetails || !billingAddress) throw new Error('Account details and billing address are required');
    const request: CreatePaymentRequest = { ...order, accountDetails, billingAddress, orgName };
    const { email = '' } = accountDetails;
    return this.create('create-signup-payment', { email }, 'seat-purchase/create-payment', request, email);
  }

  /** Also for the other product. */
  async createRenewalPayment(): Promise<PaymentResponse> {
    const [orgId, userId] = [this.state.renewalOrgId(), this.state.renewalUserId()];
    const missing = 'Missing required renewal data';
    if (!orgId || !userId) throw new Error(missing);
    const order = this.order(missing);
    const { billingAddress } = this.state.formData();
    if (!billingAddress) throw new Error('Billing address is required');
    const { intent } = order;
    const request: CreatePaymentRequest = { ...order, billingAddress, orgId, userId };
    const key = this.pending.keyOf(intent, orgId);
    return this.create('create-renewal-payment', { orgId, intent }, 'seat-purchase/create-payment', request, key);
  }

  async createSeatAdditionPayment(): Promise<PaymentResponse> {
    const [orgId, userId] = [this.state.renewalOrgId(), this.state.renewalUserId()];
    const { billingAddress, seatCount: additionalSeats } = this.state.formData();
    const service = this.state.config()?.service;
    const quote = this.state.seatAdditionPricing();
    if (!billingAddress || !service || !quote || !orgId || !userId) {
      throw new Error('Missing required seat addition data');
    }
    const intent = PurchaseIntent.ADD_SEATS;
    const request: SeatAdditionPaymentRequest = {
      ...{ orgId, service, additionalSeats, billingAddress, expectedTotal: quote.total },
      ...{ ...this.circumstances(), intent },
    };
    const key = this.pending.keyOf(intent, orgId);
    const path = 'seat-purchase/seat-addition/create-payment';
    return this.create('create-seat-addition-payment', { orgId }, path, request, key);
  }

  /** For whoever comes back from the bank's page, and for a second try after an answer was lost. */
  keepOrder(): void {
    const { payment, paymentResponse, formData, pricing, seatAdditionPricing } = this.state;
    const [record, session] = [payment(), paymentResponse()];
    if (!record || !session) return;
    const chosen = { formData: formData(), pricing: pricing(), seatAdditionPricing: seatAdditionPricing() };
    this.interrupted.keep({ record, session, request: this.request, ...chosen });
  }

  /** Fills in again what such an order was. @returns whether its session can still be paid; none without an order */
  restoreOrder(): 'payable' | 'over' | null {
    const order = this.interrupted.get();
    if (!order || !this.pending.isOwn(order.record)) return null;
    this.state.updateFormData(order.formData);
    this.state.setPricing(order.pricing);
    this.state.setSeatAdditionPricing(order.seatAdditionPricing);
    return order.session ? 'payable' : 'over';
  }

  private order(missing: string) {
    const { country, seatCount } = this.state.formData();
    const config = this.state.config();
    const pricing = this.state.pricing();
    if (!country || !config?.product || !pricing) throw new Error(missing);
    const { orgType, service, product } = config;
    // The code that the price on display holds, which is not the one in the form after a price request has failed.
    const discountCode = pricing.discountAmount ? pricing.discountCode : undefined;
    return {
      ...{ orgType, service, countryCode: country.code, seatCount, productId: product.id, discountCode },
      ...{ expectedTotal: pricing.total, intent: this.state.intent(), ...this.circumstances() },
    };
  }

  private circumstances(): { testMode?: true; language: string } {
    return { ...(this.state.testMode() && { testMode: true }), language: this.languages.getLocaleTag() };
  }

  /** @param key under which the purchase is found again after a reload */
  private async create(
    name: string,
    extra: Record<string, unknown>,
    path: string,
    request: CreatePaymentRequest | SeatAdditionPaymentRequest,
    key: string,
  ): Promise<PaymentResponse> {
    const stage = { name, extra, tell: this.state.setPaymentError, failure: 'Failed to create payment' };
    this.state.setPaymentLoading(true);
    this.state.setPaymentError(null);
    // That of an earlier purchase on this page.
    this.state.setPurchaseStatus(null);
    try {
      return await this.stages.run(stage, async () => {
        const response = await this.state.unlessReset(this.sessions.of(this.session(path, request)));
        this.state.setPaymentResponse(response);
        await this.pending.begin(key, response);
        return response;
      });
    } finally {
      this.state.setPaymentLoading(false);
    }
  }

  private async session(path: string, request: object): Promise<PaymentResponse> {
    this.request = asText(request);
    const tried = this.interrupted.get();
    return tried?.session && tried.request === this.request ? tried.session : this.nest.post(path, request);
  }
}
