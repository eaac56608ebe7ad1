import { DateFactory, type Dayjs } from '#app/core/display/date-factory';
import type { ProductSlug } from '#app/core/session/account/org-products';
import { floatToFloat2dp } from '#app/commerce/subscriptions/model/rounding';

export interface ProductTheme {
  /** Name of a file in `assets/logo/`. */
  logo?: string;
  bgColor?: string;
}

export interface CatalogueProductRow {
  id: number | string;
  type: 'plan' | 'feature';
  is_trial?: 'y' | 'n';
  /** "f" if the product isn't on offer. */
  is_offered?: string;
  service: number | string;
  /** 1 if the row is a bolt-on. */
  feature_type?: number | string;
  label?: string;
  title?: string;
  description?: string;
  cost: number | string;
  costMultiplan?: number;
  costPrediscount?: number;
  costPrediscountMultiplan?: number;
  discountApplied?: boolean;
  days: number;
  expiryDate?: string;
}

export interface CatalogueReply {
  services: { id: number; name: string; slug: ProductSlug; theme?: ProductTheme }[];
  products: CatalogueProductRow[];
  currency: { precision: number };
}

interface Offer {
  id: number | string;
  desc: string;
  enabled: boolean;
  cost: number;
  costPrediscount?: number;
  discountApplied?: boolean;
  days: number;
}

export interface PlanOffer extends Offer {
  baseCost: number;
  /** Price if a plan of the other product is bought or held as well. */
  costMultiplan?: number;
  costPrediscountMultiplan?: number;
  /** Prices of a single day, alone and beside a plan of the other product. */
  proRata: { multiplanCost: number; cost: number; days: 1 };
}

export interface BoltOnOffer extends Offer {
  name: string;
  /** Price of a single day. */
  proRata: { cost: number; days: 1 };
}

export interface TrialOffer {
  enabled: boolean;
  desc: string;
  /** Key of the text that says why there is none. */
  disabledDesc?: string;
  /** True if the form was opened to buy rather than to try. */
  hidden?: boolean;
  id?: number;
  days?: number;
  expiryDate?: Dayjs;
}

/** A product with its plans, trial and bolt-ons, as the form offers it. */
export interface CatalogueService {
  id: number;
  name: string;
  slug: ProductSlug;
  theme?: ProductTheme;
  currency: { precision: number };
  subscriptions: PlanOffer[];
  trial: TrialOffer;
  boltOns?: BoltOnOffer[];
}

/** Gives the client's own description of a product or a bolt-on. */
type Describe = (name: string) => string;

/** Decimals that plans' prices keep, whatever the currency shows. Bolt-ons keep one more than the currency. */
const workingDecimals = 5;
/** The plans, by their ids, and the bolt-ons that the client describes in its own words. */
const describedPlans: Record<string, ProductSlug | undefined> = { 1: 'qlvo', 2: 'cogwick' };
const describedBoltOns = ['sessions', 'stats'];

export function processItems({ services, products, currency }: CatalogueReply, describe: Describe): CatalogueService[] {
  const { precision } = currency;
  return services.map(({ id, name, slug, theme }) => {
    const rows = products.filter(({ service }) => Number(service) === Number(id));
    const offered = rows.filter(({ is_offered }) => is_offered !== 'f');
    const boltOns = processBoltons(offered, precision, describe);
    return {
      id,
      name,
      slug,
      theme,
      currency: { precision },
      subscriptions: processSubscriptions(offered, describe),
      trial: processTrial(rows),
      ...(boltOns.length > 0 && { boltOns }),
    };
  });
}

function processSubscriptions(rows: CatalogueProductRow[], describe: Describe): PlanOffer[] {
  return rows
    .filter(({ type, is_trial }) => type === 'plan' && is_trial === 'n')
    .map((row) => {
      const { id, days, discountApplied, costPrediscount, costPrediscountMultiplan, costMultiplan } = row;
      const cost = floatToFloat2dp(Number(row.cost), workingDecimals);
      const product = describedPlans[id];
      return {
        id,
        cost,
        days,
        discountApplied,
        costPrediscount,
        costPrediscountMultiplan,
        costMultiplan,
        desc: product ? describe(product) : (row.description ?? ''),
        baseCost: cost,
        enabled: true,
        proRata: { multiplanCost: (costMultiplan ?? cost) / days, cost: cost / days, days: 1 },
      };
    });
}

function processBoltons(rows: CatalogueProductRow[], precision: number, describe: Describe): BoltOnOffer[] {
  return rows
    .filter(({ type, feature_type }) => type === 'feature' && Number(feature_type) === 1)
    .map(({ id, title = '', label = '', description = '', days, discountApplied, costPrediscount, ...row }) => {
      const cost = floatToFloat2dp(Number(row.cost), precision + 1);
      return {
        id,
        cost,
        days,
        discountApplied,
        costPrediscount,
        name: title,
        desc: describedBoltOns.includes(label) ? describe(label) : description,
        enabled: true,
        proRata: { cost: cost / days, days: 1 },
      };
    });
}

function processTrial(rows: CatalogueProductRow[]): TrialOffer {
  const row = rows.find(({ type, is_trial }) => type === 'plan' && is_trial === 'y');
  if (!row) return { enabled: false, desc: '', disabledDesc: 'subscriptionRenew.noTrialsNow' };
  return {
    enabled: true,
    desc: row.description ?? '',
    id: Number(row.id),
    days: Number(row.days),
    expiryDate: DateFactory.new(row.expiryDate),
  };
}
