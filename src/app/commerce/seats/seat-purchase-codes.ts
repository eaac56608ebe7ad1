import { OrgKind } from '#app/core/state/codes';

type ValueOf<Codes> = Codes[keyof Codes];

// Don't change these values: addresses, requests, messages to host pages and keys of texts contain them.

export const PurchaseOrgType = { FAMILY: 'family', TUTOR: 'tutor' } as const;
export type PurchaseOrgType = ValueOf<typeof PurchaseOrgType>;

export const ServiceType = { QLVO: 'qlvo', COGWICK: 'cogwick' } as const;
export type ServiceType = ValueOf<typeof ServiceType>;

export const PaymentProvider = { STRIPE: 'stripe', FASTSPRING: 'fastspring' } as const;
export type PaymentProvider = ValueOf<typeof PaymentProvider>;

export const TaxType = { VAT: 'VAT', GST: 'GST' } as const;
export type TaxType = ValueOf<typeof TaxType>;

/**
 * How far a purchase has come. After the payment the account or the seats are still being set up. The last two are
 * final.
 */
export const PurchaseStatus = {
  PENDING: 'pending',
  PAYMENT_COMPLETE: 'payment_complete',
  READY: 'ready',
  FAILED: 'failed',
} as const;
export type PurchaseStatus = ValueOf<typeof PurchaseStatus>;

/** The kind of organisation in which an e-mail address already has an account. */
export const OrgTypeCode = { FAMILY: OrgKind.Family, TUTOR: OrgKind.Tutor, SCHOOL: OrgKind.School } as const;
export type OrgTypeCode = ValueOf<typeof OrgTypeCode>;

export const PurchaseIntent = {
  SIGNUP: 'signup',
  RENEWAL: 'renewal',
  ADD_SEATS: 'add-seats',
  ADD_PRODUCT: 'add-product',
} as const;
export type PurchaseIntent = ValueOf<typeof PurchaseIntent>;

/** What the main button of the success screen does. */
export const ConfirmationCtaAction = {
  MAGIC_LINK_LOGIN: 'magic-link-login',
  GO_TO_PRODUCT: 'go-to-product',
  BACK_TO_BILLING: 'back-to-billing',
  MANAGE_SEATS: 'manage-seats',
} as const;
export type ConfirmationCtaAction = ValueOf<typeof ConfirmationCtaAction>;

/** What has been completed, as the host page is told. */
export const EmbeddedCompletionMode = {
  SIGNUP: 'signup',
  RENEWAL: 'renewal',
  SEAT_ADDITION: 'seat-addition',
  ADD_PRODUCT: 'add-product',
} as const;
export type EmbeddedCompletionMode = ValueOf<typeof EmbeddedCompletionMode>;

interface IntentConfig {
  /**
   * Which details the request for a payment contains. Nothing reads this: `SeatPurchasePaymentService` has a method for
   * each kind of request.
   */
  payload: { includeAccountDetails: boolean; includeOrgIdUserId: boolean };
  confirmation: { ctaAction: ConfirmationCtaAction; embeddedMode: EmbeddedCompletionMode };
}

const existingBuyer = { includeAccountDetails: false, includeOrgIdUserId: true };

export const INTENT_CONFIG: Readonly<Record<PurchaseIntent, IntentConfig>> = {
  signup: {
    payload: { includeAccountDetails: true, includeOrgIdUserId: false },
    confirmation: { ctaAction: 'magic-link-login', embeddedMode: 'signup' },
  },
  renewal: { payload: existingBuyer, confirmation: { ctaAction: 'back-to-billing', embeddedMode: 'renewal' } },
  'add-seats': { payload: existingBuyer, confirmation: { ctaAction: 'manage-seats', embeddedMode: 'seat-addition' } },
  'add-product': { payload: existingBuyer, confirmation: { ctaAction: 'go-to-product', embeddedMode: 'add-product' } },
};
