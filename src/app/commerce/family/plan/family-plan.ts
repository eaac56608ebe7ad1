import type { AbstractControl, FormControl, FormGroup } from '@angular/forms';
import type {
  CountryVatEntry,
  FamilyPlan,
  SubscriptionCurrency,
} from '#app/commerce/subscriptions/api/family-subscription.api';
import { addIfVat, calculateAmount } from '#app/commerce/subscriptions/model/plan-prices';

/** A plan for some seats in the buyer's currency, as it is ordered. Its amounts are rounded only where they are shown. */
export interface PricedPlan extends FamilyPlan {
  fee: number;
  /** `fee` is in the buyer's currency already. */
  hasFixedPricing: boolean;
  currency: string;
  /** Decimals of the currency. */
  precision: number;
  /** For one seat, without tax. */
  convertedFee: number;
  /** Per cent. */
  vat: number;
  exchangeRate: number;
  /** For one seat, with tax. */
  baseTotal: number;
  tuteeCount: number;
  /** For all seats, with tax and before discounts. */
  total: number;
  /** What was charged, with two decimals. */
  discountedTotal?: string;
  discountcode?: string;
}

/** What the service reads of a discount. */
export interface RegistrationDiscount {
  /** Taken off, in the plan's currency. */
  amount: number;
  /** As in "10% discount". */
  offer: string;
  /** The code's id. */
  code: number | string;
}

export interface PurchaseControls {
  Purchase: FormGroup<{ plan: FormControl<PricedPlan | null>; upgrades: FormControl<null> }>;
  /** Id of the confirmed card payment. */
  StripeTokenV2?: FormControl<string>;
  Discount?: FormControl<RegistrationDiscount>;
}

/** The form of a page that sells a plan, whatever else it asks. The plan and the card steps fill these parts of it. */
export interface PurchaseForm extends AbstractControl {
  readonly controls: PurchaseControls;
  getRawValue(): { Purchase: { plan: PricedPlan | null } };
  setControl(name: 'StripeTokenV2' | 'Discount', control: AbstractControl): void;
}

/** Where a plan is bought. Without a code it is priced for no country in particular. */
export type PlanCountry = Pick<CountryVatEntry, 'currency' | 'vat'> & Partial<CountryVatEntry>;

export const seatLimits = { min: 3, max: 50 };

export const withSeats = (plan: PricedPlan, seats: number): PricedPlan => ({
  ...plan,
  tuteeCount: seats,
  total: plan.baseTotal * seats,
});

export function pricePlan(plan: FamilyPlan, { vat }: PlanCountry, currency: SubscriptionCurrency): PricedPlan {
  const { best_currency, exchange_rate, currency_precision } = currency;
  // A fixed price of 0 is none.
  const fixed = Number(plan.fee_student_local) || 0;
  const fee = fixed || Number(plan.fee_student);
  const convertedFee = fixed || calculateAmount(best_currency, fee, exchange_rate);
  const baseTotal = addIfVat(convertedFee, vat);
  const prices = { fee, hasFixedPricing: fixed > 0, convertedFee, vat, baseTotal, total: baseTotal, tuteeCount: 1 };
  return {
    ...{ ...plan, ...prices, currency: best_currency },
    ...{ precision: currency_precision, exchangeRate: exchange_rate },
  };
}

export const taxTypeOf = (countryCode?: string): 'GST' | 'VAT' => (countryCode === 'AU' ? 'GST' : 'VAT');
