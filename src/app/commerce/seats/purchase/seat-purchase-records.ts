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

// In all these records, amounts are in whole units of their currency (pounds, not pence) and rates are fractions of 1.

/** Code of an entry in the list of countries that is a mere placeholder and never offered. */
export const EXCLUDED_COUNTRY_CODE = 'XX';

export interface SeatPurchaseCountry {
  /** Two-letter code. */
  code: string;
  /** English name; addresses hold it, and the translated name has it in its key. */
  name: string;
  /** Other names by which a search finds the country. */
  aliases?: string[];
  currency: string;
  /** False if nothing is sold there. The country is offered all the same, so that people are told. */
  purchaseAllowed: boolean;
  /** Code of the language that is suggested when this country is chosen. */
  suggestedLang?: string;
}

interface SeatPurchaseProduct {
  id: number;
  minSeats: number;
  maxSeats: number;
}

/** What is on sale for families or for tutors. */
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
  /** True if the provider adds the tax at its checkout; the amounts here are without it. */
  taxCollectedAtCheckout: boolean;
}

/** The price of seats for a year. */
export interface SeatPricing extends Price {
  /** Price of one seat, before tax. */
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
  /** Price of one seat until the present expiry, before tax. */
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
  /** English name of the country, not its code. */
  country?: string;
  phoneNumber?: string;
  /** Name of the organisation of a tutor who signs up; empty for a family. */
  orgName?: string;
}

export interface RenewalEligibility {
  eligible?: boolean;
  /** Why a renewal isn't possible: "too_early", "renewal_queued" or "no_active_subscription". */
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

/** Whether a subscription is running. It may be too early to renew it, or it has been renewed already. */
export const isSubscribed = (eligibility: RenewalEligibility): boolean =>
  isRenewalEligible(eligibility) || ['too_early', 'renewal_queued'].includes(eligibility.reason ?? '');

export interface EmailCheckResult {
  exists: boolean;
  /** The kind of organisation in which the address has an account. */
  orgTypeCode?: OrgTypeCode;
}

export interface AccountDetails {
  title?: string;
  firstName?: string;
  lastName?: string;
  password?: string;
  email?: string;
}

/** What the buyer has entered, or what is known of the organisation that buys. */
export interface SeatPurchaseFormData {
  seatCount: number;
  country?: SeatPurchaseCountry;
  email?: string;
  accountDetails?: AccountDetails;
  billingAddress?: BillingAddress;
  /** Name of the organisation, if it has an account already. */
  orgName?: string;
  discountCode?: string;
}

interface PaymentRequest {
  service: ServiceType;
  billingAddress: BillingAddress;
  /** The total that the buyer saw. The service refuses the payment if its own price differs. */
  expectedTotal: number;
  /** Pays in the provider's test mode. */
  testMode?: true;
  intent: PurchaseIntent;
  /** Tag of the language that the client is shown in, such as "en-GB". */
  language: string;
}

export interface CreatePaymentRequest extends PaymentRequest {
  orgType: PurchaseOrgType;
  countryCode: string;
  seatCount: number;
  productId: number;
  discountCode?: string;
  /** Details of a new buyer. */
  accountDetails?: AccountDetails;
  orgName?: string;
  /** The organisation and its user, if they have an account already. */
  orgId?: number;
  userId?: number;
}

export interface SeatAdditionPaymentRequest extends PaymentRequest {
  orgId: number;
  additionalSeats: number;
}

/** Data for the provider's checkout, which takes them just as the service sends them. */
interface FastspringPayload {
  storefront: string;
  accessKey: string;
  securePayload: string;
  secureKey: string;
}

/** A payment session. Of a purchase that is taken up again only the token is known. */
export interface PaymentResponse {
  provider?: PaymentProvider;
  /** The token by which the service is asked how the purchase is going. */
  lookupToken: string;
  stripeClientSecret?: string;
  stripePublishableKey?: string;
  fastspringPayload?: FastspringPayload;
}

export interface PurchaseStatusResponse {
  status: PurchaseStatus;
  /** Token by which a new buyer is signed in. */
  autoLoginToken?: string;
  /** The page to which the service wants the buyer to go next. */
  redirectUrl?: string;
  guideUrl?: string;
  errorMessage?: string;
  /** True if the client gave up asking. The purchase may still succeed, and can be asked about again. */
  timedOut?: true;
}

/** A payment that was begun on this device. */
export interface PendingPurchaseRecord {
  /**
   * Whose purchase it is: the e-mail address of a new buyer, otherwise a key made of the intent and the organisation's
   * id.
   */
  email: string;
  lookupToken: string;
  /** When the payment was begun, in milliseconds on the device's clock. */
  createdAt: number;
  /** When `progress` last changed, in milliseconds on the device's clock. */
  changedAt: number;
  progress: PaymentProgress;
  service?: ServiceType | null;
  /**
   * The provider's name for the payment. The address by which its own page leads back contains it, and our support
   * knows it too.
   */
  reference?: string;
  /** True once the buyer is finished with the purchase, which is then not shown again by itself. */
  left?: true;
}
