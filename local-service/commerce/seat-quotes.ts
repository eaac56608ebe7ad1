import type { SeatPurchaseProductId } from '#app/core/net/endpoints/staff/purchase-records';
import { calculateAmount } from '#app/commerce/subscriptions/model/plan-prices';
import { standardLength } from '#app/commerce/subscriptions/model/pricing/pricing';
import { floatToFloat2dp } from '#app/commerce/subscriptions/model/rounding';
import type {
  PricingRequest,
  SeatAdditionPricing,
  SeatPricing,
} from '#app/commerce/seats/purchase/seat-purchase-records';
import type { PaymentProvider, ServiceType } from '#app/commerce/seats/seat-purchase-codes';
import { type Country, countryOf } from '#local/commerce/countries';
import { checkDiscount } from '#local/commerce/discounts';
import { daysUntil, productIds, running, subscriptionsTo } from '#local/commerce/holdings';
import { seatPlans, type SeatPlanType, seatPlanTypeOf } from '#local/commerce/seat-plans';
import { refusal } from '#local/http/calls';
import type { Org } from '#local/world/records';
import type { World } from '#local/world/world';

export const seatProducts: Readonly<Record<ServiceType, Record<SeatPlanType, SeatPurchaseProductId>>> = {
  qlvo: { family: 6, tutor: 8 },
  cogwick: { family: 7, tutor: 9 },
};
export const minSeats = 3;
const maxSeats = 50;
export const seatProduct = (service: ServiceType, type: SeatPlanType) => ({
  id: seatProducts[service][type],
  minSeats,
  maxSeats,
});

export type Wanted = Omit<PricingRequest, 'service'>;

export const isSoldTo = (country: Country) => country.purchaseAllowed && Boolean(country.ccProviderFamily);

/** Refuses a number of seats that isn't whole, or that nobody may buy. */
function checkedSeats(count: number, from = minSeats): number {
  if (Number.isInteger(count) && count >= from && count <= maxSeats) return count;
  throw refusal('seatCount', `You can buy ${from} to ${maxSeats} seats.`);
}

/** Adds up an order. Every line is rounded as its currency needs it, so that the lines make up the total. */
function sum(country: Country, { unitPrice, seats, off = 0 }: { unitPrice: number; seats: number; off?: number }) {
  const rounded = (amount: number) => floatToFloat2dp(amount, country.currencyPrecision);
  // This provider adds the tax in its own checkout.
  const taxCollectedAtCheckout = country.ccProviderFamily === 'fastspring';
  const taxRate = taxCollectedAtCheckout ? 0 : country.vatPercentFamily / 100;
  const subtotal = rounded(unitPrice * seats);
  const discountAmount = rounded(Math.min(off, subtotal));
  const taxAmount = rounded((subtotal - discountAmount) * taxRate);
  return {
    currency: country.bestCurrency,
    currencyPrecision: country.currencyPrecision,
    currencyFormat: country.currencyFormat,
    exchangeRate: country.exchangeRate,
    subtotal,
    discountAmount,
    taxRate,
    taxAmount,
    total: rounded(subtotal - discountAmount + taxAmount),
    taxType: ['AU', 'NZ'].includes(country.code) ? ('GST' as const) : ('VAT' as const),
    paymentProvider: (country.ccProviderFamily ?? 'stripe') as PaymentProvider,
    taxCollectedAtCheckout,
  };
}

/** The price of one seat for a year, without tax. */
const seatYear = (type: SeatPlanType, { bestCurrency, exchangeRate, currencyPrecision }: Country) =>
  floatToFloat2dp(calculateAmount(bestCurrency, seatPlans[type].fee_student, exchangeRate), currencyPrecision);

/** The price of seats for a year. The answer doesn't name a discount code that gives nothing. */
export function seatQuote(world: World, { countryCode, seatCount, orgType, discountCode }: Wanted): SeatPricing {
  const country = countryOf(world, countryCode);
  const seats = checkedSeats(seatCount);
  const unitPrice = seatYear(orgType, country);
  const { discount } = checkDiscount(world, discountCode ?? '');
  const { percent = 0, pounds = 0 } = discount ?? {};
  const fixed = calculateAmount(country.bestCurrency, pounds, country.exchangeRate);
  const price = sum(country, { unitPrice, seats, off: (unitPrice * seats * percent) / 100 + fixed });
  return { ...price, unitPrice, seatCount: seats, ...(discount && { discountCode: discount.code }) };
}

/** The price of more seats until the plan ends. */
export function additionQuote(
  world: World,
  org: Org,
  service: ServiceType,
  additionalSeats: number,
): SeatAdditionPricing {
  const plan = running(world, subscriptionsTo(org, productIds[service]));
  if (!plan) throw refusal('no_active_subscription', 'There is no subscription to add seats to.', 409);
  const country = countryOf(world, org.country);
  const remainingDays = daysUntil(world, plan.expiry);
  const year = seatYear(seatPlanTypeOf(org), country);
  const unitPricePreVat = floatToFloat2dp((year * remainingDays) / standardLength, country.currencyPrecision);
  const seats = checkedSeats(additionalSeats, 1);
  const { taxRate: vatRate, ...price } = sum(country, { unitPrice: unitPricePreVat, seats });
  const currentSeatCount = plan.seats ?? 0;
  return { ...price, unitPricePreVat, additionalSeats: seats, vatRate, currentSeatCount, remainingDays };
}
