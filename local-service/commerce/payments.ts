import { randomBytes } from 'node:crypto';
import { Refusal } from '#local/http/calls';
import type { World } from '#local/world/world';

/** A sum that the stand-in of a payment provider has been asked to collect. */
export interface Payment {
  readonly id: number;
  /** A random text. Whoever knows it may pay. */
  readonly secret: string;
  /** In units of the currency, with tax. */
  readonly amount: number;
  readonly currency: string;
  readonly description: string;
  /** Whoever pays. When the same buyer begins another payment, this one can't be paid any more. */
  readonly buyer?: string;
  /** Where the provider's page leads when the payment is made; `cancelUrl` is for a buyer who gives up. */
  successUrl?: string;
  cancelUrl?: string;
  /** The provider's page doesn't ask for a card, but whether the card that was given may be charged. */
  isBankQuestion?: boolean;
  /** Delivers what was bought. If this fails, no money is taken. */
  readonly onPaid?: () => void;
  /**
   * Called when a card was declined, after which the buyer may try another one, and when the payment has come to
   * nothing.
   */
  readonly onUnpaid?: (why: 'declined' | 'cancelled') => void;
  status: 'open' | 'processing' | 'paid' | 'cancelled';
  /** For money that is on its way: the time at which its fate is known, and whether it arrives. */
  settles?: { readonly at: number; readonly arrives: boolean };
}

/** What the stand-in's cards do. */
export const cards: Readonly<Record<string, 'paid' | 'declined' | 'hosted' | 'arrives' | 'fails'>> = {
  '4242424242424242': 'paid',
  '4000000000000002': 'declined',
  '4000000000003220': 'hosted',
  '4000000000000077': 'arrives',
  '4000000000000259': 'fails',
};
/** Milliseconds for which money is on its way. */
const underWay = 3000;

export const paymentTable = (world: World) => world.table<Payment>('payments');

export function openPayment(world: World, details: Omit<Payment, 'id' | 'secret' | 'status'>): Payment {
  for (const other of paymentTable(world).values()) {
    if (details.buyer && other.buyer === details.buyer && other.status === 'open') cancel(other);
  }
  const payment: Payment = { ...details, id: world.nextId(), secret: randomBytes(12).toString('hex'), status: 'open' };
  paymentTable(world).set(payment.id, payment);
  return payment;
}

export function paymentOf(world: World, secret: string): Payment {
  const payment = [...paymentTable(world).values()].find((candidate) => candidate.secret === secret);
  if (!payment) throw new Refusal(404, { error: 'invalidId', message: 'There is no such payment.' });
  return payment;
}

/** What the card provider calls the payment, and the secret with which the buyer's browser pays it. */
export const intentOf = ({ id, secret }: Payment) => ({ id: `pi_${id}`, clientSecret: `pi_${id}_secret_${secret}` });

/** The payment that the card provider calls by this id. */
export const paymentOfIntent = (world: World, id: string | undefined): Payment | undefined =>
  paymentTable(world).get(Number(id?.replace('pi_', '')));

/** Takes the money and delivers. For a payment that has been made already it does nothing. */
export function pay(payment: Payment): void {
  if (payment.status === 'paid') return;
  if (payment.status === 'cancelled') throw new Refusal(409, { error: 'cancelled', message: 'It has been cancelled.' });
  payment.onPaid?.();
  payment.status = 'paid';
}

export function cancel(payment: Payment): void {
  if (payment.status === 'paid' || payment.status === 'cancelled') return;
  payment.status = 'cancelled';
  payment.onUnpaid?.('cancelled');
}

/**
 * Pays with a card, and gives the state of the payment. "hosted" means that the provider asks the buyer on its own
 * page.
 */
export function payByCard(world: World, payment: Payment, number: string): 'paid' | 'processing' | 'hosted' {
  if (payment.status === 'processing') return 'processing';
  const outcome = payment.status === 'open' ? cards[number.replaceAll(' ', '')] : 'paid';
  if (outcome === 'hosted') return 'hosted';
  if (outcome === 'paid') {
    pay(payment);
    return 'paid';
  }
  if (outcome === 'arrives' || outcome === 'fails') {
    payment.status = 'processing';
    payment.settles = { at: world.now() + underWay, arrives: outcome === 'arrives' };
    return 'processing';
  }
  payment.onUnpaid?.('declined');
  throw new Refusal(402, { error: 'card_declined', message: 'Your card was declined.' });
}

/** Ends the payments whose money was on its way and should have arrived by now. */
export function settlePayments(world: World): void {
  for (const payment of paymentTable(world).values()) {
    if (payment.status !== 'processing' || payment.settles!.at > world.now()) continue;
    try {
      if (payment.settles!.arrives) pay(payment);
      else cancel(payment);
    } catch (failure) {
      if (!(failure instanceof Refusal)) throw failure;
      cancel(payment);
    }
  }
}
