import { inject, Service } from '@angular/core';
import { NestService } from '#app/core/net/clients/nest.service';
import { LanguageService } from '#app/shell/i18n/language.service';
import { PurchaseIntent } from '#app/commerce/seats/seat-purchase-codes';
import { InterruptedOrder, withoutPassword } from './interrupted-order';
import { Latest } from './latest';
import { PendingPurchaseService } from './pending-purchase.service';
import { PurchaseStages } from './purchase-stages';
import type { CreatePaymentRequest, PaymentResponse, SeatAdditionPaymentRequest } from './seat-purchase-records';
import { SeatPurchaseState } from './seat-purchase-state';

/** A new payment needs the new buyer's password, which isn't stored while the buyer is at the bank. */
export class PasswordMissing extends Error {}

/**
 * Gets a payment session from the service for the order in the wizard. Each call makes a new session, unless a card has
 * been given for the same order and its outcome isn't known: then the same session is used again, because the provider
 * charges it only once.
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
  /** The request for the present session, as `withoutPassword` writes it. */
  private request = '';

  async createSignupPayment(): Promise<PaymentResponse> {
    const order = this.order('Missing required data');
    const { accountDetails, billingAddress, orgName } = this.state.formData();
    if (!accountDetails || !billingAddress) throw new Error('Account details and billing address are required');
    const request: CreatePaymentRequest = { ...order, accountDetails, billingAddress, orgName };
    if (!accountDetails.password && !this.keptSession(request)) throw new PasswordMissing();
    const { email = '' } = accountDetails;
    return this.create('create-signup-payment', { email }, 'seat-purchase/create-payment', request, email);
  }

  /** Renews a plan or adds the other product. */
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
      orgId,
      service,
      additionalSeats,
      billingAddress,
      expectedTotal: quote.total,
      ...this.circumstances(),
      intent,
    };
    const key = this.pending.keyOf(intent, orgId);
    const path = 'seat-purchase/seat-addition/create-payment';
    return this.create('create-seat-addition-payment', { orgId }, path, request, key);
  }

  /** Keeps the order in case the buyer comes back from the bank's page, or tries again after a lost answer. */
  keepOrder(): void {
    const { payment, paymentResponse, formData, pricing, seatAdditionPricing } = this.state;
    const [record, session] = [payment(), paymentResponse()];
    if (!record || !session) return;
    const chosen = { formData: formData(), pricing: pricing(), seatAdditionPricing: seatAdditionPricing() };
    this.interrupted.keep({ record, session, request: this.request, ...chosen });
  }

  /**
   * Fills in an order that `keepOrder` has kept.
   * @returns whether its session can still be paid; null if there is no such order
   */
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
    // The price may have been worked out with another code than the one in the form, if the last price request failed.
    const discountCode = pricing.discountAmount ? pricing.discountCode : undefined;
    return {
      orgType,
      service,
      countryCode: country.code,
      seatCount,
      productId: product.id,
      discountCode,
      expectedTotal: pricing.total,
      intent: this.state.intent(),
      ...this.circumstances(),
    };
  }

  private circumstances(): { testMode?: true; language: string } {
    return { ...(this.state.testMode() && { testMode: true }), language: this.languages.getLocaleTag() };
  }

  /** @param key under which the payment is remembered, see `PendingPurchaseRecord.email` */
  private async create(
    name: string,
    extra: Record<string, unknown>,
    path: string,
    request: CreatePaymentRequest | SeatAdditionPaymentRequest,
    key: string,
  ): Promise<PaymentResponse> {
    const stage = { name, extra, tell: this.state.setPaymentError, failure: 'seatPurchase.steps.payment.errorCreate' };
    this.state.setPaymentLoading(true);
    this.state.setPaymentError(null);
    // The status on display may belong to an earlier purchase on this page.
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

  /** The session for which a card has been given already, if it was for this very order. */
  private keptSession(request: object): PaymentResponse | undefined {
    const tried = this.interrupted.get();
    return tried?.request === withoutPassword(request) ? tried.session : undefined;
  }

  private async session(path: string, request: object): Promise<PaymentResponse> {
    this.request = withoutPassword(request);
    return this.keptSession(request) ?? this.nest.post('once', path, request);
  }
}
