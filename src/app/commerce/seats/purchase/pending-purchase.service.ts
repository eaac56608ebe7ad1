import { HttpErrorResponse } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { NestService } from '#app/core/net/clients/nest.service';
import { StorageService } from '#app/core/storage/storage.service';
import { PurchaseIntent, PurchaseStatus } from '../seat-purchase-codes';
import type { PendingPurchaseRecord, PurchaseStatusResponse } from './seat-purchase-records';
import { never, SeatPurchaseState } from './seat-purchase-state';

const storageKey = 'seat_purchase_pending';
const lifetimeMs = 1_800_000;
const mostRequests = 60;
const pauseMs = 2000;
/** A card that has been given to the provider is charged within this time, or not at all. */
const chargeMs = 10_000;

/** Follows a purchase whose payment has begun, also after the page was loaded again. */
@Service()
export class PendingPurchaseService {
  private readonly nest = inject(NestService);
  private readonly state = inject(SeatPurchaseState);
  private readonly storage = inject(StorageService);
  private latestPoll = {};
  private record?: PendingPurchaseRecord;
  /** When the buyer was last in a checkout that doesn't tell when it charges a card. */
  private lastInCheckout = 0;

  /** @param key whose purchase it is */
  async store(key: string, lookupToken: string): Promise<void> {
    this.record = { email: key, lookupToken, createdAt: Date.now(), payment: 'open' };
    await this.storage.storeJson(storageKey, this.record);
  }

  /** What has become of the payment, for a page that may go in the next moment. */
  async notePayment(payment: PendingPurchaseRecord['payment']): Promise<void> {
    if (!this.record) return;
    this.record = { ...this.record, payment };
    await this.storage.storeJsonAtOnce(storageKey, this.record);
  }

  noteInCheckout(isInside: boolean): void {
    this.lastInCheckout = isInside ? Infinity : Math.min(this.lastInCheckout, Date.now());
  }

  /** None when it is too old. Where the browser keeps nothing, as in some frames, it lasts as long as the client runs. */
  async getStored(): Promise<PendingPurchaseRecord | null> {
    const record = await this.read();
    if (!record) return null;
    if (Date.now() - record.createdAt <= lifetimeMs) return record;
    await this.clearStored().catch(() => undefined);
    return null;
  }

  async clearStored(): Promise<void> {
    this.record = undefined;
    await this.storage.removeItem(storageKey);
  }

  /** The key of what is bought for an existing organisation. */
  keyOf(intent: PurchaseIntent, orgId: number | null): string {
    return `${intent === PurchaseIntent.ADD_SEATS ? 'seat-addition' : intent}-${orgId}`;
  }

  /**
   * Asks how the purchase is going until that is final. A request that fails says nothing about the purchase, and the
   * next one follows. Once the purchase has been left, or another poll has begun, this one stops and never ends.
   */
  async pollPurchaseStatus(onStatus?: (status: PurchaseStatusResponse) => void): Promise<PurchaseStatusResponse> {
    const lookupToken = this.state.paymentResponse()?.lookupToken;
    if (!lookupToken) throw new Error('No pending purchase to check');
    const poll = (this.latestPoll = {});
    const isOver = () => poll !== this.latestPoll || this.state.paymentResponse()?.lookupToken !== lookupToken;
    const tell = (status: PurchaseStatusResponse): PurchaseStatusResponse => {
      this.state.setPurchaseStatus(status);
      if (isPaid(status)) this.state.setPaid(true);
      onStatus?.(status);
      return status;
    };

    this.state.setStatusPolling(true);
    for (let request = 0; request < mostRequests; request++) {
      if (request > 0) await new Promise((resolve) => setTimeout(resolve, pauseMs));
      if (isOver()) return never();
      const status = await this.status(lookupToken).catch(() => null);
      if (isOver()) return never();
      if (!status) continue;
      tell(status);
      if (!isFinal(status)) continue;
      this.state.setStatusPolling(false);
      await this.clearStored().catch(() => undefined);
      return status;
    }
    this.state.setStatusPolling(false);
    return tell({
      status: PurchaseStatus.FAILED,
      errorMessage: 'Status check timed out. Please check your email for confirmation.',
      timedOut: true,
    });
  }

  /**
   * Takes up the purchase that this wizard, and no other, had begun to pay.
   * @param told what the provider's own page says of the payment when it leads the buyer back, however long that took
   */
  async checkAndResume(told?: 'open' | 'taken'): Promise<PurchaseStatusResponse | null> {
    const record = await this.state.unlessReset(told ? this.read() : this.getStored());
    if (!record || !this.isOwn(record)) return null;
    const { lookupToken } = record;
    const payment = told ?? record.payment;
    let status = await this.askOnce(lookupToken);
    while (payment === 'open' && status?.status === PurchaseStatus.PENDING && this.mayBeCharging()) {
      await this.state.unlessReset(new Promise((resolve) => setTimeout(resolve, pauseMs)));
      status = await this.askOnce(lookupToken);
    }
    // Whoever has just paid is told what went wrong.
    if (!status || (status.status === PurchaseStatus.FAILED && told !== 'taken')) {
      await this.clearStored().catch(() => undefined);
      return null;
    }
    this.record = record;
    if (told) {
      this.record = { ...record, createdAt: Date.now() };
      await this.notePayment(told).catch(() => undefined);
    }
    if (payment === 'open' && !isPaid(status)) return null;
    this.state.setPaid(payment === 'taken' || isPaid(status));
    this.state.setPaymentResponse({ lookupToken });
    this.state.setPurchaseStatus(status);
    if (this.state.intent() === PurchaseIntent.SIGNUP) this.state.updateFormData({ email: record.email });
    return status;
  }

  private async read(): Promise<PendingPurchaseRecord | undefined> {
    const stored = await this.storage.getJson<PendingPurchaseRecord>(storageKey).catch(() => null);
    return stored ?? this.record;
  }

  private mayBeCharging(): boolean {
    return Date.now() - this.lastInCheckout < chargeMs;
  }

  private isOwn({ email: key }: PendingPurchaseRecord): boolean {
    const intent = this.state.intent();
    return intent === PurchaseIntent.SIGNUP ? key.includes('@') : key === this.keyOf(intent, this.state.renewalOrgId());
  }

  /** None when the service doesn't know the purchase. */
  private askOnce(lookupToken: string): Promise<PurchaseStatusResponse | null> {
    return this.state.unlessReset(this.status(lookupToken).catch(unlessUnknown));
  }

  private status(lookupToken: string): Promise<PurchaseStatusResponse> {
    return this.nest.get(`seat-purchase/status/${this.nest.sanitizeUrlSegment(lookupToken)}`);
  }
}

/** Not so once the client has given up asking. */
export const isFinal = ({ status, timedOut }: PurchaseStatusResponse): boolean =>
  !timedOut && (status === PurchaseStatus.READY || status === PurchaseStatus.FAILED);

const isPaid = ({ status }: PurchaseStatusResponse): boolean =>
  status === PurchaseStatus.PAYMENT_COMPLETE || status === PurchaseStatus.READY;

/** Only a token that the service doesn't know ends a purchase; any other failure leaves it open. */
function unlessUnknown(failure: unknown): PurchaseStatusResponse | null {
  const isUnknown = failure instanceof HttpErrorResponse && failure.status === 404;
  return isUnknown ? null : { status: PurchaseStatus.PENDING };
}
