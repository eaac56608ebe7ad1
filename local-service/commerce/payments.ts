import { randomBytes } from 'node:crypto';
import { Refusal } from '#local/http/calls';
import type { World } from '#local/world/world';

/** Money that a provider's stand-in has been asked to take. */
export interface Payment {
  readonly id: number;
  /** Whoever knows it may pay. */
  readonly secret: string;
  /** With tax, in whole units of the currency. */
  readonly amount: number;
  readonly currency: string;
  readonly description: string;
  /** Whoever has begun another payment can't pay this one any more. */
  readonly buyer?: string;
  /** Where the hosted checkout leads back to. */
  successUrl?: string;
  cancelUrl?: string;
  /** The hosted page asks for no card, but whether the given one may be charged. */
  isBankQuestion?: boolean;
  /** Delivers what was bought; when it refuses, no money is taken. */
  readonly onPaid?: () => void;
  /** Hears of a card that was declined, which leaves the payment open, and of a payment that came to nothing. */
  readonly onUnpaid?: (why: 'declined' | 'cancelled') => void;
  status: 'open' | 'processing' | 'paid' | 'cancelled';
  /** Of money under way: when it arrives or not, on the service's clock. */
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

/** The card provider's name for a payment, and what lets the buyer's browser pay it. */
export const intentOf = ({ id, secret }: Payment) => ({ id: `pi_${id}`, clientSecret: `pi_${id}_secret_${secret}` });

/** Paying twice delivers once. */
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

/** The payment's state after a card was given for it; "hosted": the provider asks the buyer on a page of its own. */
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

/** Carries out what money under way has come to since. */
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
