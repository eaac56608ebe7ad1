import { addIfVat, calculateAmount, twoDp } from '#app/commerce/subscriptions/model/plan-prices';
import { standardLength } from '#app/commerce/subscriptions/model/pricing/pricing';
import { OrgKind, type ProductId } from '#app/core/state/codes';
import { type Country, findCountry } from '#local/commerce/countries';
import type { Discount } from '#local/commerce/discounts';
import {
  addSubscription,
  daysUntil,
  firstFreeDay,
  latest,
  PlanId,
  planFor,
  running,
  subscriptionsTo,
  today,
} from '#local/commerce/holdings';
import type { Org } from '#local/world/records';
import type { World } from '#local/world/world';

/** `fee_student` is pounds for a seat and a year, without tax. */
export const seatPlans = {
  family: { id: PlanId.Family, name: 'QLVO Family Plan', description: 'For children at home', fee_student: 2.5 },
  tutor: { id: PlanId.Tutor, name: 'QLVO Tutor Plan', description: 'For a tutor and tutees', fee_student: 3.5 },
};
export type SeatPlanType = keyof typeof seatPlans;

/** So many days before its end a plan can be renewed. */
const renewalWindow = 60;

export const seatPlanTypeOf = (org: Org): SeatPlanType => (org.type === OrgKind.Tutor ? 'tutor' : 'family');

/** The price of seats for a year, with tax, in the country's currency. */
export function seatPrice(type: SeatPlanType, seats: number, country: Country, discount?: Discount): number {
  const converted = (pounds: number) => calculateAmount(country.bestCurrency, pounds, country.exchangeRate);
  const total = addIfVat(converted(seatPlans[type].fee_student), country.vatPercentFamily) * seats;
  const off = (total * (discount?.percent ?? 0)) / 100 + converted(discount?.pounds ?? 0);
  return twoDp(Math.max(0, total - off));
}

/** Adds a year, which ends on the day that the buyer was shown: a year from today, or 365 days after the last one. */
export function addSeatYear(world: World, org: Org, service: ProductId, seats: number): void {
  const free = firstFreeDay(world, subscriptionsTo(org, service));
  const end = free ? today(world).add(free - 1 + standardLength, 'day') : today(world).add(1, 'year');
  const row = { service, seats, planId: planFor(org.type, service), type: 'subscription' } as const;
  addSubscription(world, org, row, end);
}

export function renewalEligibility(world: World, org: Org, service: ProductId) {
  const rows = subscriptionsTo(org, service);
  const current = running(world, rows);
  const { address1: addressLine1, address2: addressLine2, town, region, postcode, country } = org;
  const buyer = {
    orgType: seatPlanTypeOf(org),
    orgName: org.name,
    countryCode: findCountry(world, country)?.code,
    billingAddress: { addressLine1, addressLine2, town, region, postcode, country, phoneNumber: org.phone_number },
  };
  if (!current) return { ...buyer, eligible: false, reason: 'no_active_subscription' };
  const daysRemaining = daysUntil(world, current.expiry);
  const tooEarly = daysRemaining > renewalWindow ? 'too_early' : undefined;
  const reason = latest(rows) === current ? tooEarly : 'renewal_queued';
  return {
    ...buyer,
    eligible: !reason,
    reason,
    currentExpiry: current.expiry,
    daysRemaining,
    seatCount: current.seats,
  };
}
