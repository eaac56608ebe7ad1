import type { Dayjs } from '#app/core/display/date-factory';
import type { ProductSlug, ProductSubscriptionInfo } from '#app/core/session/account/org-products';
import type { BoltOnOffer, CatalogueService, PlanOffer } from '#app/commerce/subscriptions/api/catalogue';
import { floatToFloat2dp } from '#app/commerce/subscriptions/model/rounding';
import type { ProductSelection, ProductSelectionEntry } from '#app/commerce/subscriptions/model/subscription-form';
import {
  expiryOfExistingProduct,
  getExistingBoltOnExpiry,
  getExpiryDate,
  type HeldProducts,
  holdsPaid,
} from '#app/commerce/subscriptions/model/pricing/periods';

/** What the buyer wants of one product, by the ids of its plans and bolt-ons. */
export interface ProductChoice {
  plans: readonly number[];
  boltOns: readonly number[];
  trial?: boolean;
  matchExpiry?: boolean;
}

export type Choices = Partial<Record<ProductSlug, ProductChoice>>;

/** Everything besides the choice on which prices depend. */
interface PricingTerms {
  catalogue: readonly CatalogueService[];
  /** What the organisation has; undefined for a new school. */
  held?: HeldProducts;
  vatPercent: number;
  /** Decimal places of the currency. */
  precision: number;
  /** Days of a whole subscription. */
  lengthOfSubscription: number;
  now: Dayjs;
}

interface Priced {
  costWithVat: number;
  costPrediscountWithVat?: number;
  selected: boolean;
  /** True if the present subscription runs for so long that it can't be extended yet. */
  maxed: boolean;
}

export interface PricedPlan extends PlanOffer, Priced {
  costMultiplan: number;
  baseCostWithVat: number;
  costMultiplanWithVat: number;
  costPrediscountMultiplanWithVat?: number;
}

export interface PricedBoltOn extends BoltOnOffer, Priced {}

export interface PricedProduct extends CatalogueService {
  subscriptions: PricedPlan[];
  boltOns?: PricedBoltOn[];
}

export interface Pricing {
  products: PricedProduct[];
  /** What is chosen of each product, without anything that can't be bought. */
  selection: ProductSelection;
  multiplanDiscount: boolean;
}

export const standardLength = 365;
const slugs = ['qlvo', 'cogwick'] as const;
/** Rounds a price that is still worked with, whatever decimals the currency has. */
const rounded = (amount: number) => floatToFloat2dp(amount, 5);

/** A subscription that runs longer than this can't be extended yet. */
export const maxedDate = (now: Dayjs): Dayjs => now.add(6, 'month');

/** Days of a whole subscription. A marketing code can make it shorter or longer than a year. */
export const lengthOfSubscription = (catalogue: readonly CatalogueService[], mcode?: string | null): number =>
  (mcode && catalogue.at(0)?.subscriptions.at(0)?.days) || standardLength;

export const holdsSomething = ({ subscriptions, boltOns, trial }: ProductSelectionEntry): boolean =>
  Boolean(subscriptions?.length || boltOns?.length || trial);

export function choicesOf(selection: ProductSelection): Choices {
  const ids = (offers: { id: number | string }[] = []) => offers.map(({ id }) => Number(id));
  return Object.fromEntries(
    Object.entries(selection).map(([slug, { subscriptions, boltOns, trial, matchExpiry }]) => [
      slug,
      { plans: ids(subscriptions), boltOns: ids(boltOns), trial: Boolean(trial), matchExpiry },
    ]),
  );
}

/**
 * Works out the prices of all plans and bolt-ons for a choice. The service checks orders by the same rules, so both
 * must agree.
 */
export function priceSelection(choices: Choices, terms: PricingTerms): Pricing {
  const { catalogue, held = {}, lengthOfSubscription: length, now } = terms;
  const from = (slug: ProductSlug) => expiryOfExistingProduct(held[slug], now);
  const maxed = (slug: ProductSlug) => from(slug).isAfter(maxedDate(now));
  const isChosen = (slug: ProductSlug, { id, enabled }: PlanOffer) =>
    enabled && !maxed(slug) && Boolean(choices[slug]?.plans.includes(Number(id)));
  const chosen = catalogue
    .filter(({ slug, subscriptions }) => subscriptions.some((plan) => isChosen(slug, plan)))
    .map(({ slug }) => slug);

  const match = chosen.every((slug) => choices[slug]?.matchExpiry !== false);
  const target = getExpiryDate(held, chosen, match, length, now);
  const both = chosen.length === slugs.length;
  const multiplanDiscount =
    both || (chosen.some((slug) => !holdsPaid(held[slug])) && slugs.some((slug) => holdsPaid(held[slug])));

  const selection: ProductSelection = {};
  const products = catalogue.map((product): PricedProduct => {
    const { slug, name } = product;
    const choice = choices[slug];
    const daysToTarget = target.date && chosen.includes(slug) ? target.date.diff(from(slug), 'day') : 0;
    const proRataDays = target.date && (daysToTarget > 0 ? daysToTarget : length);
    const subscriptions = product.subscriptions.map((plan) => {
      const selected = isChosen(slug, plan);
      const days = proRataDays ?? (selected ? length : plan.days);
      const priced = pricePlan(plan, proRataDays, multiplanDiscount, terms);
      return { ...priced, days, selected, maxed: maxed(slug) };
    });

    const plans = subscriptions.filter(({ selected }) => selected);
    const end = plans.reduce((date, { days }) => date.add(days, 'day'), from(slug));
    // Bolt-ons run until their product ends. Without one they show the price of a year.
    const boltOnEnd = choice || end.isAfter(now) ? end : now.startOf('day').add(12, 'month');
    const boltOns = product.boltOns?.map((offer) => priceBoltOn(offer, choice, held[slug], boltOnEnd, terms));

    if (choice) {
      const extras = boltOns?.filter(({ selected }) => selected) ?? [];
      const trial = choice.trial && product.trial.enabled ? product.trial : undefined;
      const showMatchExpiryToggle = plans.length > 0 && target.showToggle;
      selection[slug] = {
        name,
        ...(plans.length > 0 && { subscriptions: plans }),
        ...(extras.length > 0 && { boltOns: extras }),
        ...(trial && { trial }),
        ...((showMatchExpiryToggle || both) && { matchExpiry: both || match }),
        showMatchExpiryToggle,
        subscriptionExpiry: (!plans.length && trial?.expiryDate) || end,
        paymentRequired: plans.length + extras.length > 0,
        teacherRequired: Boolean(trial) || (plans.length > 0 && !hasHad(held[slug])),
      };
    }
    return { ...product, subscriptions, boltOns };
  });
  return { products, selection, multiplanDiscount };
}

function hasHad(held: ProductSubscriptionInfo | undefined): boolean {
  const state = held?.subscription ?? held?.trial;
  return Boolean(state?.active || state?.expired);
}

/** Rounds as the order's total does, so that a single offer costs the same in its line and in the total. */
function addVat(amount: number, { vatPercent, precision }: PricingTerms): number {
  const net = floatToFloat2dp(amount, precision);
  return floatToFloat2dp(net + (vatPercent / 100) * net, precision);
}

/** The price without the discount code, for the same number of days as the price shown. */
const beforeDiscount = (offer: PlanOffer | BoltOnOffer, amount: number | undefined, days: number) =>
  offer.discountApplied && amount !== undefined ? rounded((amount / offer.days) * days) : undefined;

/** @param days for how long the plan is bought; undefined if the catalogue's price holds as it is */
function pricePlan(plan: PlanOffer, days: number | undefined, multiplan: boolean, terms: PricingTerms) {
  const baseCost = days ? rounded(plan.proRata.cost * days) : plan.baseCost;
  const costMultiplan = days ? rounded(plan.proRata.multiplanCost * days) : (plan.costMultiplan ?? baseCost);
  const cost = multiplan && baseCost > 0 ? costMultiplan : baseCost;
  const costPrediscount = beforeDiscount(plan, plan.costPrediscount, days ?? plan.days);
  const costPrediscountMultiplan = beforeDiscount(plan, plan.costPrediscountMultiplan, days ?? plan.days);
  return {
    ...plan,
    cost,
    baseCost,
    costMultiplan,
    costPrediscount,
    costPrediscountMultiplan,
    costWithVat: addVat(cost, terms),
    baseCostWithVat: addVat(baseCost, terms),
    costMultiplanWithVat: addVat(costMultiplan, terms),
    costPrediscountWithVat: costPrediscount && addVat(costPrediscount, terms),
    costPrediscountMultiplanWithVat: costPrediscountMultiplan && addVat(costPrediscountMultiplan, terms),
  };
}

/** Works out a bolt-on's price. It runs from the end of the one that the organisation has until its product ends. */
function priceBoltOn(
  offer: BoltOnOffer,
  choice: ProductChoice | undefined,
  held: ProductSubscriptionInfo | undefined,
  end: Dayjs,
  terms: PricingTerms,
): PricedBoltOn {
  const from = getExistingBoltOnExpiry(held, offer.id, terms.now);
  const days = Math.max(0, end.diff(from, 'day'));
  const cost = rounded(offer.proRata.cost * days);
  const costPrediscount = beforeDiscount(offer, offer.costPrediscount, days);
  const maxed = from.isAfter(maxedDate(terms.now));
  return {
    ...offer,
    days,
    cost,
    costPrediscount,
    maxed,
    costWithVat: addVat(cost, terms),
    costPrediscountWithVat: costPrediscount && addVat(costPrediscount, terms),
    enabled: days > 0,
    selected: days > 0 && !maxed && Boolean(choice?.boltOns.includes(Number(offer.id))),
  };
}
