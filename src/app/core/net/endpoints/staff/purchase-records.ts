import type { AdminPage } from './admin-records';

export const AdminPurchaseStatus = {
  PENDING: 'pending',
  /** Checkout began, but the payment was never confirmed. */
  PROCESSING: 'processing',
  /** The accounts are still to be made. */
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

/** The price at checkout, in the currency's units. */
export interface PricingSnapshot {
  currency: string;
  unitPrice: number;
  subtotal: number;
  /** 0.2 for 20 %. */
  taxRate: number;
  taxAmount: number;
  discountCode?: string | null;
  discountAmount: number;
  total: number;
}

/** The wizard's form as the purchaser sent it. */
interface SeatPurchaseFormData {
  /** Only for a sign-up. */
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

/** Times are ISO 8601 texts. */
export interface SeatPurchaseRecord {
  id: number;
  email: string;
  status: AdminPurchaseStatus;
  productId: SeatPurchaseProductId;
  orgType: AdminPurchaseOrgType;
  paymentProvider: string;
  /** Where the provider has more than one. */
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
  /** Words joined by underscores. */
  action: string;
  status: string;
  createdAt: string;
  entityType?: string | null;
  entityId?: number | string | null;
  reason?: string | null;
}

/** The purchases of one day in one status. */
export interface PurchaseDailyStat {
  /** Begins with "YYYY-MM-DD". */
  date: string;
  status: AdminPurchaseStatus;
  count: number;
}

/** A family's or tutor's registration that didn't go through. */
export interface FailedFamilyPayment {
  id: number;
  email: string;
  /** Unix seconds. */
  ts: number;
  form: Record<string, unknown>;
}

export interface FailedPaymentOutcome {
  success?: boolean;
  [further: string]: unknown;
}

export interface EmailPreviewField {
  name: string;
  label: string;
  /** "date", "email" or "url"; any other means plain text. */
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
