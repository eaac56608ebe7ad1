import type { BoltOnRow, OrgProductInfo, OrgSubscriptionRow } from '#app/core/session/account/org-products';

export interface ProductExtras {
  /** True if a subscription until a given day can be offered. */
  canProRata?: boolean;
  proRataDays?: number;
  /** Marketing code with which the catalogue gives the prices until that day. */
  proRataMcode?: string;
  /** Discount codes that apply without being typed. */
  autoDiscounts?: string[];
  misPupilCount?: number;
  enrolledPupilCount?: number;
}

export interface DiscountCodeInfo {
  /** Id of an accepted code; undefined if the code was refused. */
  id?: number;
  /** The code as the service spells it. */
  code?: string;
  desc?: string;
  mainDesc?: string;
  error?: string;
}

/**
 * What one school of a trust holds. Expiries are in Unix seconds and missing for what it never had; a type is "trial"
 * for a trial.
 */
export interface TrustSchoolRow {
  name: string;
  qlvoType?: string;
  qlvoExpiry?: number;
  qlvoStatsType?: string;
  qlvoStatsExpiry?: number;
  qlvoSessionsType?: string;
  qlvoSessionsExpiry?: number;
  cwType?: string;
  cwExpiry?: number;
}

export interface OrgHoldings {
  subscriptions: OrgSubscriptionRow[];
  upgrades: BoltOnRow[];
}

export interface ExistingOrgDetails extends OrgHoldings {
  /** False if nothing is sold to the organisation. */
  allowedSubs: boolean;
  country: string;
  trustSchools?: TrustSchoolRow[];
  /** What it holds of each product. The service doesn't send this: `orgProductInfo` works it out from the rows. */
  products?: OrgProductInfo['products'];
}

export interface FastSpringCheckoutRequest {
  reference: string;
  currency: string;
  amount: number;
  storefront: string;
  accessKey: string;
  payload: { securePayload: string; secureKey: string };
}

/** The service's answer to an order. It has a checkout if a card must be charged, otherwise the order is placed. */
export interface SubmitResult {
  stripeCheckout?: { url: string };
  fastSpringCheckout?: FastSpringCheckoutRequest;
}
