import { errorToText } from '#app/core/net/clients/error-to-text';

/** A plan or bolt-on on sale. `PlanOffer` tells its prices apart. */
interface DebugOffer {
  id: number | string;
  /** The present price without tax. */
  cost: number;
  costWithVat: number | null;
  costPrediscount?: number;
  discountApplied?: boolean;
  days: number;
  enabled: boolean;
}

export interface DebugProduct {
  name: string;
  slug: string;
  subscriptions: (DebugOffer & { desc: string; baseCost: number; costMultiplan: number })[];
  boltOns: (DebugOffer & { name: string })[];
}

/** All that the prices on a purchase page depend on. */
export interface SubscriptionDebugData {
  org: { id?: number | null; urn?: string | number | null; name?: string; country?: string };
  /** Numbers of pupils: `mis` in the school's own information system, `enrolled` in our service. */
  pupils: { mis: number | null; enrolled: number | null };
  /** The offer until a given day. Dates are "YYYY-MM-DD". */
  proRata: { canProRata: boolean; days: number | null; startDate: string | null; endDate: string | null };
  autoDiscounts: string[];
  manualDiscount: string | null;
  products: DebugProduct[];
  /** Prices of this client beside the service's. Nothing compares them yet, so the list is always empty. */
  priceValidation: { name: string; frontendPrice: number; backendPrice: number; matches: boolean }[];
  rawResponses: { org?: unknown; extras?: unknown; products?: unknown };
}

export interface SubscriptionDebugFailure {
  error: string;
  message: string;
}

export const debugFailure = (error: unknown): SubscriptionDebugFailure => ({
  error: 'Failed to load debug data',
  message: errorToText(error),
});
