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
  /** What was asked of the service, as `asText` writes it. */
  readonly request: string;
  /** The provider charges a session once, however often a card is given for it. None once it is over. */
  readonly session?: PaymentResponse;
  readonly formData: SeatPurchaseFormData;
  readonly pricing: SeatPricing | null;
  readonly seatAdditionPricing: SeatAdditionPricing | null;
}

/** Without the new buyer's password, which nothing may keep. */
export const asText = (value: unknown): string =>
  JSON.stringify(value, (name, part: unknown) => (name === 'password' ? undefined : part));

/**
 * The order that this tab has given a card for, until the provider has answered. The bank may ask its questions on a page
 * of its own: whoever comes back from there without having paid goes on where they were.
 */
@Service()
export class InterruptedOrder {
  keep(order: OrderWithProvider | null): void {
    tabMemory.set(storageKey, order && asText(order));
  }

  get(): OrderWithProvider | null {
    return tabMemory.get<OrderWithProvider>(storageKey);
  }

  /** Nobody can pay it any more. */
  endSession({ lookupToken }: PendingPurchaseRecord): void {
    const order = this.get();
    if (order?.record.lookupToken === lookupToken) this.keep({ ...order, session: undefined });
  }
}
