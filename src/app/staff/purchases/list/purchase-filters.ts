import { AdminPurchaseStatus, type SeatPurchaseFilter } from '#app/core/net/endpoints/staff/purchase-records';

/**
 * Which purchases to show: "focus" leaves out tests and purchases that were never finished, "failed" shows those that
 * staff must look into.
 */
export type PurchaseViewMode = 'all' | 'focus' | 'failed';

interface ChosenFilters {
  viewMode: PurchaseViewMode;
  status: string;
  product: string;
  type: string;
  /** Name of the payment provider. If it has several accounts, a colon and the account follow. */
  provider: string;
  dateFrom: string;
  dateTo: string;
}

const troubled = [AdminPurchaseStatus.FAILED, AdminPurchaseStatus.PAID, AdminPurchaseStatus.CANCELLED];

/** The filters as the service expects them. An empty text means no filter. */
export function serverFilters({ viewMode, status, provider, ...chosen }: ChosenFilters): SeatPurchaseFilter {
  const [name, account] = provider.split(':');
  return {
    statuses: viewMode === 'failed' ? troubled : status ? [status as AdminPurchaseStatus] : undefined,
    product: chosen.product || undefined,
    orgType: chosen.type || undefined,
    provider: name || undefined,
    providerAccount: account || undefined,
    dateFrom: chosen.dateFrom || undefined,
    dateTo: chosen.dateTo || undefined,
  };
}
