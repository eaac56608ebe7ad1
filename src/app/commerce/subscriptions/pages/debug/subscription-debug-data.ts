import { errorToText } from '#app/core/net/clients/error-to-text';

interface DebugOffer {
  id: number | string;
  /** The price in force, without tax. */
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

/** All that went into the prices of a purchase page. */
export interface SubscriptionDebugData {
  org: { id?: number | null; urn?: string | number | null; name?: string; country?: string };
  /** In the school's information system, and here. */
  pupils: { mis: number | null; enrolled: number | null };
  /** Dates are "YYYY-MM-DD". */
  proRata: { canProRata: boolean; days: number | null; startDate: string | null; endDate: string | null };
  autoDiscounts: string[];
  manualDiscount: string | null;
  products: DebugProduct[];
  priceValidation: { name: string; frontendPrice: number; backendPrice: number; matches: boolean }[];
  rawResponses: { org?: unknown; extras?: unknown; products?: unknown; [further: string]: unknown };
}

export interface SubscriptionDebugFailure {
  error: string;
  message: string;
}

export const debugFailure = (error: unknown): SubscriptionDebugFailure => ({
  error: 'Failed to load debug data',
  message: errorToText(error),
});
