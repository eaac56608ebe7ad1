import { PurchaseStatus } from '#app/commerce/seats/seat-purchase-codes';

/**
 * How far one payment has come, as far as this device knows:
 * - `open`: no card has been given, or the provider has declined it
 * - `sent`: a card has been given, and its outcome isn't known
 * - `underway`: the provider is collecting the money, which may take days
 * - `taken`: the provider or the service has confirmed the money
 * - `done`: the money is there and so is what was bought
 */
export type PaymentProgress = 'open' | 'sent' | 'underway' | 'taken' | 'done';

/** The provider's answer to a card, given in the page or in the address by which its own page leads back. */
export type ProviderAnswer = 'declined' | 'underway' | 'paid';

/**
 * The progress after an answer of the provider. Money that has been taken stays so: the answer may belong to an earlier
 * card.
 */
export function afterProvider(before: PaymentProgress, answer: ProviderAnswer): PaymentProgress {
  if (before === 'taken' || before === 'done') return before;
  return ({ declined: 'open', underway: 'underway', paid: 'taken' } as const)[answer];
}

/**
 * @returns the progress after the service's word; null if the payment is over without any money, so that the buyer may
 * pay again
 */
export function afterService(before: PaymentProgress, status: PurchaseStatus): PaymentProgress | null {
  switch (status) {
    case PurchaseStatus.PENDING:
      return before;
    case PurchaseStatus.PAYMENT_COMPLETE:
      return 'taken';
    case PurchaseStatus.READY:
      return 'done';
    case PurchaseStatus.FAILED:
      return before === 'taken' ? before : null;
  }
}

export const isTaken = (progress?: PaymentProgress): boolean => progress === 'taken' || progress === 'done';
