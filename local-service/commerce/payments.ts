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
  /** Where the hosted checkout leads back to. */
  readonly successUrl?: string;
  readonly cancelUrl?: string;
  /** Delivers what was bought; when it refuses, no money is taken. */
  readonly onPaid?: () => void;
  status: 'open' | 'paid' | 'cancelled';
}

export const paymentTable = (world: World) => world.table<Payment>('payments');

export function openPayment(world: World, details: Omit<Payment, 'id' | 'secret' | 'status'>): Payment {
  const payment: Payment = { ...details, id: world.nextId(), secret: randomBytes(12).toString('hex'), status: 'open' };
  paymentTable(world).set(payment.id, payment);
  return payment;
}

export function paymentOf(world: World, secret: string): Payment {
  const payment = [...paymentTable(world).values()].find((candidate) => candidate.secret === secret);
  if (!payment) throw new Refusal(404, { error: 'invalidId', message: 'There is no such payment.' });
  return payment;
}

/** Paying twice delivers once. */
export function pay(payment: Payment): void {
  if (payment.status === 'paid') return;
  if (payment.status === 'cancelled') throw new Refusal(409, { error: 'cancelled', message: 'It has been cancelled.' });
  payment.onPaid?.();
  payment.status = 'paid';
}
