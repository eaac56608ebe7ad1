import { DateFactory, type Dayjs } from '#app/core/display/date-factory';
import type { OrgSubscriptionRow, ProductSlug } from '#app/core/session/account/org-products';
import type { CatalogueService } from '#app/commerce/subscriptions/api/catalogue';
import type { HeldProducts } from '#app/commerce/subscriptions/model/pricing/periods';
import { type Choices, maxedDate, type ProductChoice } from '#app/commerce/subscriptions/model/pricing/pricing';
import type { RequestedProduct } from '#app/commerce/subscriptions/model/subscription.service';

/** What the buyer has chosen and opened. The functions below never change such a state, they return the next one. */
export interface Choosing {
  readonly choices: Choices;
  /** The products whose plans are listed. */
  readonly open: readonly ProductSlug[];
}

export interface Buyer {
  /** What the school has; undefined for a new school. */
  held?: HeldProducts;
  rows?: readonly OrgSubscriptionRow[];
  requested: RequestedProduct | null;
  now: Dayjs;
}

type Id = number | string;

export const nothingChosen: Choosing = { choices: {}, open: [] };
const empty: ProductChoice = { plans: [], boltOns: [] };
const renewalWindowDays = 30;

const enabledPlans = ({ subscriptions }: CatalogueService) => subscriptions.filter(({ enabled }) => enabled);
const switched = (ids: readonly number[], id: Id, on: boolean) => [
  ...ids.filter((other) => other !== Number(id)),
  ...(on ? [Number(id)] : []),
];

export const changed = (state: Choosing, slug: ProductSlug, change: Partial<ProductChoice>): Choosing => ({
  ...state,
  choices: { ...state.choices, [slug]: { ...empty, ...state.choices[slug], ...change } },
});

/** Takes away all that is chosen of a product and closes its list of plans. */
export function deselect({ choices: { ...choices }, open }: Choosing, slug: ProductSlug): Choosing {
  delete choices[slug];
  return { choices, open: open.filter((other) => other !== slug) };
}

export function toggleSub(state: Choosing, product: CatalogueService, id: Id, on: boolean, buyer: Buyer): Choosing {
  const { slug } = product;
  const choice = state.choices[slug];
  if (!choice && !on) return state;
  const plans = switched(choice?.plans ?? [], id, on);
  const hasNothingLeft = !plans.length && enabledPlans(product).length === 1 && !buyer.held?.[slug];
  return hasNothingLeft ? deselect(state, slug) : changed(state, slug, { plans });
}

export function toggleBoltOn(state: Choosing, slug: ProductSlug, id: Id, on: boolean): Choosing {
  const choice = state.choices[slug];
  return choice || on ? changed(state, slug, { boltOns: switched(choice?.boltOns ?? [], id, on) }) : state;
}

export const selectTrial = (state: Choosing, { slug, trial }: CatalogueService): Choosing =>
  trial.enabled ? changed(deselect(state, slug), slug, { trial: true }) : state;

/** Lists the plans of a product. With `preselect`, it chooses those that the buyer probably wants. */
export function previewProductSubs(state: Choosing, product: CatalogueService, preselect: boolean, buyer: Buyer) {
  const { slug } = product;
  const plans = enabledPlans(product);
  const opened: Choosing = { ...state, open: [...new Set([...state.open, slug])] };
  if (!plans.length) return opened;
  if (plans.length > 1) return toggleSub(opened, product, plans[0].id, preselect, buyer);

  const current = buyer.held?.[slug]?.current;
  const heldBoltOns = (current && 'boltons' in current && current.boltons) || [];
  return heldBoltOns.reduce(
    (next, { id }) => toggleBoltOn(next, slug, id!, true),
    toggleSub(opened, product, plans[0].id, actuallyPreselectProduct(preselect, product, buyer), buyer),
  );
}

function actuallyPreselectProduct(preselect: boolean, { id, slug }: CatalogueService, buyer: Buyer): boolean {
  const { held, rows = [], requested, now } = buyer;
  const { current, subscription } = held?.[slug] ?? {};
  // If the buyer came to add bolt-ons, the plans aren't shown, so none may be chosen for them.
  if (requested?.subType === 'bolton' || subscription?.expiryDate?.isAfter(maxedDate(now))) return false;

  const lastPaid = rows
    .filter(({ is_trial, service }) => is_trial === 'n' && Number(service) === Number(id))
    .toSorted((a, b) => Number(a.expiry_date_ts) - Number(b.expiry_date_ts))
    .at(-1);
  const isDue = [current?.expiryDate, lastPaid && DateFactory.new(lastPaid.expiry_date, 'DD-MM-YYYY')].some(
    (expiry) => expiry && Math.abs(expiry.diff(now, 'day')) <= renewalWindowDays,
  );
  return preselect || isDue || !held || requested?.slug === slug;
}

/** What is chosen when the step opens, before the buyer has done anything. */
export function preselection(catalogue: readonly CatalogueService[], type: string | undefined, buyer: Buyer): Choosing {
  let state = nothingChosen;
  for (const product of type ? catalogue : []) {
    // The second call decides what stays open: the list with bolt-ons if the school has the product, otherwise nothing.
    state =
      type === 'trial' && product.trial.enabled
        ? selectTrial(state, product)
        : previewProductSubs(previewProductSubs(state, product, true, buyer), product, false, buyer);
  }
  const requested = catalogue.find(({ slug }) => slug === buyer.requested?.slug);
  if (!requested || state.choices[requested.slug]?.trial) return state;
  // An empty choice counts as well: with it, bolt-ons cost what they do until the product ends, and not for a year.
  return changed(previewProductSubs(state, requested, false, buyer), requested.slug, {});
}
