import { AdminPurchaseStatus, type SeatPurchaseFilter } from '#app/core/net/endpoints/staff/purchase-records';

/** "focus" leaves out what was never finished and what was a test, "failed" shows what the staff have to look into. */
export type PurchaseViewMode = 'all' | 'focus' | 'failed';

interface ChosenFilters {
  viewMode: PurchaseViewMode;
  status: string;
  product: string;
  type: string;
  /** With an account behind a colon where a provider has several. */
  provider: string;
  dateFrom: string;
  dateTo: string;
}

const troubled = [AdminPurchaseStatus.FAILED, AdminPurchaseStatus.PAID, AdminPurchaseStatus.CANCELLED];

/** What the service filters by; the empty text means no filter. */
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
