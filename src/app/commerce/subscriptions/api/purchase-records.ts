import type { BoltOnRow, OrgProductInfo, OrgSubscriptionRow } from '#app/core/session/account/org-products';

export interface ProductExtras {
  /** A subscription until a given date can be offered. */
  canProRata?: boolean;
  proRataDays?: number;
  /** The marketing code under which the catalogue prices that offer. */
  proRataMcode?: string;
  /** Codes that apply without being typed. */
  autoDiscounts?: string[];
  misPupilCount?: number;
  enrolledPupilCount?: number;
}

export interface DiscountCodeInfo {
  /** Only an accepted code has one. */
  id?: number;
  /** As the service spells it. */
  code?: string;
  desc?: string;
  mainDesc?: string;
  error?: string;
}

/** Expiries are Unix seconds, and missing for what the school never had; a type is "trial" for a trial. */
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
  /** False where the service doesn't sell. */
  allowedSubs: boolean;
  country: string;
  trustSchools?: TrustSchoolRow[];
  /** Worked out from the rows by whoever asked. */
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

/** Without a checkout the order is placed. */
export interface SubmitResult {
  stripeCheckout?: { url: string };
  fastSpringCheckout?: FastSpringCheckoutRequest;
}
