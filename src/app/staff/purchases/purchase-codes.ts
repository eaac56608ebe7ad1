import { environment } from '#env';
import { capitalised } from '#app/core/display/capitalised';
import {
  AdminPurchaseOrgType,
  AdminPurchaseStatus,
  SeatPurchaseProductId,
  type SeatPurchaseRecord,
} from '#app/core/net/endpoints/staff/purchase-records';

interface StatusStyle {
  /** Name of the status, if it isn't simply the code in words. */
  displayName?: string;
  colour: string;
  weight?: string;
}

const grey = '#6b7280';

export const purchaseStatusStyles: Readonly<Record<AdminPurchaseStatus, StatusStyle>> = {
  pending: { colour: '#9ca3af' },
  processing: { displayName: 'Not Paid', colour: '#9ca3af' },
  paid: { colour: '#f59e0b', weight: '500' },
  completed: { colour: '#22c55e' },
  failed: { colour: '#ef4444' },
  cancelled: { colour: grey },
};

/** Colour and name of a status; undefined for a code that isn't known here. */
export const styleOf = (status: string): StatusStyle | undefined =>
  (purchaseStatusStyles as Partial<Record<string, StatusStyle>>)[status];

export const statusName = (status: string): string => styleOf(status)?.displayName ?? capitalised(status);

export const purchaseStatuses = Object.values(AdminPurchaseStatus);

/** Names of the products, as shown on the screen and as the list's filter sends them. */
export const PurchaseProductName = { QLVO: 'QLVO', COGWICK: 'Cogwick', UNKNOWN: 'Unknown' } as const;
export type PurchaseProductName = (typeof PurchaseProductName)[keyof typeof PurchaseProductName];

/** Colours of the products' badges, dark enough for white text. */
export const productBadgeColours: Readonly<Record<PurchaseProductName, string>> = {
  [PurchaseProductName.QLVO]: '#7c3aed',
  [PurchaseProductName.COGWICK]: '#2563eb',
  [PurchaseProductName.UNKNOWN]: grey,
};
export const orgTypeBadgeColours: Readonly<Record<AdminPurchaseOrgType, string>> = {
  [AdminPurchaseOrgType.FAMILY]: '#047857',
  [AdminPurchaseOrgType.TUTOR]: '#b45309',
  [AdminPurchaseOrgType.SCHOOL]: '#4f46e5',
};

const { QLVO_FAMILY, QLVO_TUTOR, COGWICK_FAMILY, COGWICK_TUTOR } = SeatPurchaseProductId;
const productNames = new Map<number | null | undefined, PurchaseProductName>([
  [QLVO_FAMILY, PurchaseProductName.QLVO],
  [QLVO_TUTOR, PurchaseProductName.QLVO],
  [COGWICK_FAMILY, PurchaseProductName.COGWICK],
  [COGWICK_TUTOR, PurchaseProductName.COGWICK],
]);

export const productNameFor = (productId: number | null | undefined): PurchaseProductName =>
  productNames.get(productId) ?? PurchaseProductName.UNKNOWN;

/** Addresses of pages on other sites: about an organisation, a user, or a customer of the card provider. */
export const adminExternalLinks = {
  organisation: (orgId: number) => `${environment.staffAdminSiteBase}/admin/organisation/${orgId}`,
  user: (userId: number) => `${environment.staffAdminSiteBase}/admin/user/${userId}/edit`,
  stripeCustomer: (customerId: string, testMode: boolean) =>
    `${environment.cardDashboardBase}${testMode ? '/test' : ''}/customers/${customerId}`,
};

/** Address of the customer's page at the payment provider; only the card provider has such pages. */
export const customerLink = ({ paymentProvider, paymentCustomerId, isTestMode }: SeatPurchaseRecord): string | null =>
  paymentProvider === 'stripe' && paymentCustomerId
    ? adminExternalLinks.stripeCustomer(paymentCustomerId, isTestMode)
    : null;

/** Writes a code of the processing log in words. */
export const formatLogAction = (action: string | null | undefined): string =>
  (action ?? '')
    .split('_')
    .map((word) => capitalised(word.toLowerCase()))
    .join(' ');
