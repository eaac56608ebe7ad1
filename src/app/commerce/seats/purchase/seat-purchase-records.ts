import type {
  OrgTypeCode,
  PaymentProvider,
  PurchaseIntent,
  PurchaseOrgType,
  PurchaseStatus,
  ServiceType,
  TaxType,
} from '#app/commerce/seats/seat-purchase-codes';
import type { PaymentProgress } from './payment-progress';

// Amounts are in the major unit of their currency, rates are fractions.

/** A placeholder among the countries, which is never offered. */
export const EXCLUDED_COUNTRY_CODE = 'XX';

export interface SeatPurchaseCountry {
  /** Two letters. */
  code: string;
  /** In English; the key of its display name, and what an address holds. */
  name: string;
  /** Other names under which it is found. */
  aliases?: string[];
  currency: string;
  /** Countries that nothing is sold to are shown all the same. */
  purchaseAllowed: boolean;
  /** Code of the language that is offered with it. */
  suggestedLang?: string;
}

interface SeatPurchaseProduct {
  id: number;
  minSeats: number;
  maxSeats: number;
}

/** What is on sale for one kind of buyer. */
export interface SeatPurchaseConfig {
  orgType: PurchaseOrgType;
  service: ServiceType;
  product?: SeatPurchaseProduct;
  countries: SeatPurchaseCountry[];
  defaultCountryCode?: string;
}

export interface PricingRequest {
  countryCode: string;
  seatCount: number;
  orgType: PurchaseOrgType;
  service: ServiceType;
  discountCode?: string;
}

interface Price {
  currency: string;
  currencyPrecision: number;
  currencyFormat: string;
  subtotal: number;
  taxType: TaxType;
  taxAmount: number;
  total: number;
  exchangeRate: number;
  paymentProvider: PaymentProvider;
  /** The provider adds the tax, which is in no amount here. */
  taxCollectedAtCheckout: boolean;
}

/** The price of seats for a year. */
export interface SeatPricing extends Price {
  /** One seat, before tax. */
  unitPrice: number;
  seatCount: number;
  discountAmount?: number;
  discountCode?: string;
  taxRate: number;
}

export interface SeatAdditionPricingRequest {
  orgId: number;
  service: ServiceType;
  additionalSeats: number;
}

/** The price of more seats for the days that are left of the current year. */
export interface SeatAdditionPricing extends Price {
  /** One seat until the current expiry, before tax. */
  unitPricePreVat: number;
  additionalSeats: number;
  vatRate: number;
  currentSeatCount: number;
  remainingDays: number;
}

export interface BillingAddress {
  addressLine1?: string;
  addressLine2?: string;
  town?: string;
  region?: string;
  postcode?: string;
  /** The name, not the code. */
  country?: string;
  phoneNumber?: string;
  /** Of a tutor who signs up; empty for a family. */
  orgName?: string;
}

export interface RenewalEligibility {
  eligible?: boolean;
  /** Why not: "too_early", "renewal_queued" or "no_active_subscription". */
  reason?: string;
  orgType?: PurchaseOrgType;
  orgName?: string;
  countryCode?: string;
  billingAddress?: BillingAddress;
  seatCount?: number;
  currentExpiry?: string;
  daysRemaining?: number;
}

export const isRenewalEligible = (eligibility: RenewalEligibility): boolean => eligibility.eligible === true;

export interface EmailCheckResult {
  exists: boolean;
  /** Where the address has an account. */
  orgTypeCode?: OrgTypeCode;
}

export interface AccountDetails {
  title?: string;
  firstName?: string;
  lastName?: string;
  password?: string;
  email?: string;
}

/** What the buyer has entered, or what an existing organisation brought along. */
export interface SeatPurchaseFormData {
  seatCount: number;
  country?: SeatPurchaseCountry;
  email?: string;
  accountDetails?: AccountDetails;
  billingAddress?: BillingAddress;
  /** Of an existing organisation. */
  orgName?: string;
  discountCode?: string;
}

interface PaymentRequest {
  service: ServiceType;
  billingAddress: BillingAddress;
  /** What the buyer saw; the service refuses any other. */
  expectedTotal: number;
  /** Absent outside test mode. */
  testMode?: true;
  intent: PurchaseIntent;
  /** Locale tag of the interface. */
  language: string;
}

export interface CreatePaymentRequest extends PaymentRequest {
  orgType: PurchaseOrgType;
  countryCode: string;
  seatCount: number;
  productId: number;
  discountCode?: string;
  /** Of a new buyer. */
  accountDetails?: AccountDetails;
  orgName?: string;
  /** Of an existing organisation. */
  orgId?: number;
  userId?: number;
}

export interface SeatAdditionPaymentRequest extends PaymentRequest {
  orgId: number;
  additionalSeats: number;
}

/** Passed on to the provider as it comes. */
interface FastspringPayload {
  storefront: string;
  accessKey: string;
  securePayload: string;
  secureKey: string;
}

/** A payment session; a resumed purchase has the token alone. */
export interface PaymentResponse {
  provider?: PaymentProvider;
  /** By which the service is asked how the purchase is going. */
  lookupToken: string;
  stripeClientSecret?: string;
  stripePublishableKey?: string;
  fastspringPayload?: FastspringPayload;
}

export interface PurchaseStatusResponse {
  status: PurchaseStatus;
  /** Signs a new buyer in. */
  autoLoginToken?: string;
  /** The service's choice of the page that follows. */
  redirectUrl?: string;
  guideUrl?: string;
  errorMessage?: string;
  /** The client gave up asking: the purchase may still succeed, and may be asked about again. */
  timedOut?: true;
}

/** A payment that this device has begun. */
export interface PendingPurchaseRecord {
  /** Whose purchase it is: the e-mail address of a new buyer, otherwise the intent and the organisation. */
  email: string;
  lookupToken: string;
  /** Milliseconds on the client's clock, as the next one. */
  createdAt: number;
  /** Since when the money has been where it is. */
  changedAt: number;
  progress: PaymentProgress;
  service?: ServiceType | null;
  /** The provider's name of the payment: the address of the way back from its own page has it, and so does our support. */
  reference?: string;
  /** The buyer has gone on from the last step: it isn't shown again by itself. */
  left?: true;
}
