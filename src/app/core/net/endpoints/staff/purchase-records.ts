import type { AdminPage } from './admin-records';

export const AdminPurchaseStatus = {
  PENDING: 'pending',
  /** The checkout has begun, but the payment was not confirmed. */
  PROCESSING: 'processing',
  /** The payment was made, but the accounts are still to be created. */
  PAID: 'paid',
  COMPLETED: 'completed',
  FAILED: 'failed',
  CANCELLED: 'cancelled',
} as const;
export type AdminPurchaseStatus = (typeof AdminPurchaseStatus)[keyof typeof AdminPurchaseStatus];

export const AdminPurchaseOrgType = { FAMILY: 'family', TUTOR: 'tutor', SCHOOL: 'school' } as const;
export type AdminPurchaseOrgType = (typeof AdminPurchaseOrgType)[keyof typeof AdminPurchaseOrgType];

export const SeatPurchaseProductId = { QLVO_FAMILY: 6, COGWICK_FAMILY: 7, QLVO_TUTOR: 8, COGWICK_TUTOR: 9 } as const;
export type SeatPurchaseProductId = (typeof SeatPurchaseProductId)[keyof typeof SeatPurchaseProductId];

/** The price at checkout, in units of the currency. */
export interface PricingSnapshot {
  currency: string;
  unitPrice: number;
  subtotal: number;
  /** Share of the tax, such as 0.2 for 20 %. */
  taxRate: number;
  taxAmount: number;
  discountCode?: string | null;
  discountAmount: number;
  total: number;
}

/** What the purchaser has entered in the wizard. */
interface SeatPurchaseFormData {
  /** Only there when the purchase is also a sign-up. */
  accountDetails?: { title: string; firstName: string; lastName: string };
  orgName?: string | null;
  billingAddress?: {
    addressLine1: string;
    addressLine2?: string | null;
    town: string;
    region?: string | null;
    postcode: string;
    country: string;
    phoneNumber?: string | null;
  };
}

/** A purchase of seats. Times are ISO 8601 texts. */
export interface SeatPurchaseRecord {
  id: number;
  email: string;
  status: AdminPurchaseStatus;
  productId: SeatPurchaseProductId;
  orgType: AdminPurchaseOrgType;
  paymentProvider: string;
  /** The account at the payment provider, where the provider has several. */
  paymentProviderAccount?: string | null;
  paymentProviderRef?: string | null;
  paymentCustomerId?: string | null;
  pricingSnapshot?: PricingSnapshot | null;
  seatCount: number;
  countryCode: string;
  orgId: number | null;
  userId: number | null;
  isTestMode: boolean;
  errorMessage?: string | null;
  createdAt: string;
  updatedAt: string;
  paidAt?: string | null;
  completedAt?: string | null;
  formData?: SeatPurchaseFormData | null;
}

export type SeatPurchasePage = AdminPage<SeatPurchaseRecord>;

export interface SeatPurchaseFilter {
  statuses?: readonly AdminPurchaseStatus[];
  product?: string;
  orgType?: string;
  provider?: string;
  providerAccount?: string;
  /** "YYYY-MM-DD" */
  dateFrom?: string;
  dateTo?: string;
}

export interface PurchaseLogEntry {
  /** What has happened, in words joined by underscores. */
  action: string;
  status: string;
  createdAt: string;
  entityType?: string | null;
  entityId?: number | string | null;
  reason?: string | null;
}

/** Number of purchases that were made on one day and are in one status. */
export interface PurchaseDailyStat {
  /** A text that begins with "YYYY-MM-DD". */
  date: string;
  status: AdminPurchaseStatus;
  count: number;
}

/** A registration of a family or tutor that failed. */
export interface FailedFamilyPayment {
  id: number;
  email: string;
  /** Unix seconds. */
  ts: number;
  form: Record<string, unknown>;
}

export interface FailedPaymentOutcome {
  success?: boolean;
}

export interface EmailPreviewField {
  name: string;
  label: string;
  /** "date", "email" or "url"; anything else means plain text. */
  type: string;
  defaultValue: string;
  hint?: string;
}

export interface EmailPreviewTemplate {
  slug: string;
  label: string;
  fields: EmailPreviewField[];
  defaultSubject: string;
}

export interface EmailPreviewLocale {
  code: string;
  label: string;
  translated: boolean;
}

export interface TestEmailResult {
  message?: string;
}
