import { PurchaseStatus } from '#app/commerce/seats/seat-purchase-codes';

/**
 * What this device knows of the money of one payment:
 * - `open`: no card has gone to the provider, or it has said no
 * - `sent`: a card has gone there, and nobody has told what became of it
 * - `underway`: the provider collects the money, which may take days
 * - `taken`: the provider or the service has told of the money
 * - `done`: and what was bought is there
 */
export type PaymentProgress = 'open' | 'sent' | 'underway' | 'taken' | 'done';

/** What the provider says of a card, in the page or by the address to which its own page leads back. */
export type ProviderAnswer = 'declined' | 'underway' | 'paid';

/** An answer to an earlier card, as an old address brings one, takes nothing back. */
export function afterProvider(before: PaymentProgress, answer: ProviderAnswer): PaymentProgress {
  if (before === 'taken' || before === 'done') return before;
  return ({ declined: 'open', underway: 'underway', paid: 'taken' } as const)[answer];
}

/** @returns none once the payment is over without any money: only then may its buyer pay anew */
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
