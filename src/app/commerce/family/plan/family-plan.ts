import type { AbstractControl, FormControl, FormGroup } from '@angular/forms';
import type {
  CountryVatEntry,
  FamilyPlan,
  SubscriptionCurrency,
} from '#app/commerce/subscriptions/api/family-subscription.api';
import { addIfVat, calculateAmount, twoDp } from '#app/commerce/subscriptions/model/plan-prices';
import { floatToFloat2dp } from '#app/commerce/subscriptions/model/rounding';

/**
 * A plan for a number of seats with its prices in the buyer's currency, as an order contains it. Amounts are rounded
 * only on the screen, but for the total, which is charged as it is shown.
 */
export interface PricedPlan extends FamilyPlan {
  fee: number;
  /** True when the country has a price of its own, so that `fee` is in the buyer's currency already. */
  hasFixedPricing: boolean;
  currency: string;
  /** Decimal places of the currency. */
  precision: number;
  /** Price of one seat, without tax, in the buyer's currency. */
  convertedFee: number;
  /** Per cent. */
  vat: number;
  exchangeRate: number;
  /** Price of one seat, with tax. */
  baseTotal: number;
  /** Number of seats, a family's as well. */
  tuteeCount: number;
  /** Price of all seats, with tax and before discounts. */
  total: number;
  /** The amount that was charged, with two decimals. */
  discountedTotal?: string;
  discountcode?: string;
}

/** A discount as the service expects it in an order. */
export interface RegistrationDiscount {
  /** Amount taken off, in the plan's currency. */
  amount: number;
  /** Description such as "10% discount". */
  offer: string;
  /** The id of the discount code. */
  code: number | string;
}

export interface PurchaseControls {
  /** These plans have no upgrades, but the service expects the field. */
  Purchase: FormGroup<{ plan: FormControl<PricedPlan | null>; upgrades: FormControl<null> }>;
  /** Id of the card payment once the provider has confirmed it. */
  StripeTokenV2?: FormControl<string>;
  Discount?: FormControl<RegistrationDiscount>;
}

/** The parts that every form has in which a plan is sold. The steps for the plan and for the card fill them. */
export interface PurchaseForm extends AbstractControl {
  readonly controls: PurchaseControls;
  getRawValue(): { Purchase: { plan: PricedPlan | null } };
  setControl(name: 'StripeTokenV2' | 'Discount', control: AbstractControl): void;
}

/** Currency and tax of the country in which a plan is bought. Without a country code the plan has its general price. */
export type PlanCountry = Pick<CountryVatEntry, 'currency' | 'vat'> & Partial<CountryVatEntry>;

export const seatLimits = { min: 3, max: 50 };

export const withSeats = (plan: PricedPlan, seats: number): PricedPlan => ({
  ...plan,
  tuteeCount: seats,
  total: floatToFloat2dp(twoDp(plan.baseTotal * seats), plan.precision),
});

export function pricePlan(plan: FamilyPlan, { vat }: PlanCountry, currency: SubscriptionCurrency): PricedPlan {
  const { best_currency, exchange_rate, currency_precision } = currency;
  // A fixed price of 0 means that the country has none.
  const fixed = Number(plan.fee_student_local) || 0;
  const fee = fixed || Number(plan.fee_student);
  const convertedFee = fixed || calculateAmount(best_currency, fee, exchange_rate);
  const baseTotal = addIfVat(convertedFee, vat);
  const prices = { fee, hasFixedPricing: fixed > 0, convertedFee, vat, baseTotal, total: baseTotal, tuteeCount: 1 };
  return { ...plan, ...prices, currency: best_currency, precision: currency_precision, exchangeRate: exchange_rate };
}

export const taxTypeOf = (countryCode?: string): 'GST' | 'VAT' => (countryCode === 'AU' ? 'GST' : 'VAT');
