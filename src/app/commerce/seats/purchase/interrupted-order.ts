import { Service } from '@angular/core';
import { tabMemory } from '#app/core/storage/tab-memory';
import type {
  PaymentResponse,
  PendingPurchaseRecord,
  SeatAdditionPricing,
  SeatPricing,
  SeatPurchaseFormData,
} from './seat-purchase-records';

const storageKey = 'seat_purchase_order';

interface OrderWithProvider {
  readonly record: PendingPurchaseRecord;
  /** The request for the payment session, as `withoutPassword` writes it. */
  readonly request: string;
  /**
   * The payment session; undefined once it is over. The provider charges it only once, however often a card is given
   * for it.
   */
  readonly session?: PaymentResponse;
  readonly formData: SeatPurchaseFormData;
  readonly pricing: SeatPricing | null;
  readonly seatAdditionPricing: SeatAdditionPricing | null;
}

/** Writes a value as JSON, without the new buyer's password, which must not be stored. */
export const withoutPassword = (value: unknown): string =>
  JSON.stringify(value, (name, part: unknown) => (name === 'password' ? undefined : part));

/**
 * Keeps the order for which this tab has given a card, until the provider answers. The bank may ask its questions on a
 * page of its own; somebody who comes back from there without having paid finds the order as it was.
 */
@Service()
export class InterruptedOrder {
  keep(order: OrderWithProvider | null): void {
    tabMemory.set(storageKey, order && withoutPassword(order));
  }

  get(): OrderWithProvider | null {
    return tabMemory.get<OrderWithProvider>(storageKey);
  }

  /** Forgets the order of a payment that is made, or that its buyer has left. */
  drop({ lookupToken }: PendingPurchaseRecord): void {
    if (this.get()?.record.lookupToken === lookupToken) this.keep(null);
  }

  /** Forgets the order's payment session, which can't be paid any more. The rest of the order stays. */
  endSession({ lookupToken }: PendingPurchaseRecord): void {
    const order = this.get();
    if (order?.record.lookupToken === lookupToken) this.keep({ ...order, session: undefined });
  }
}
