import { DateFactory } from '#app/core/display/date-factory';
import type { OrgSubscriptionRow } from '#app/core/session/account/org-products';
import { ProductId } from '#app/core/state/codes';
import { PurchaseOrgType, ServiceType } from '#app/commerce/seats/seat-purchase-codes';
import {
  isRenewalEligible,
  isSubscribed,
  type RenewalEligibility,
} from '#app/commerce/seats/purchase/seat-purchase-records';

export enum SubscriptionDashboardStatus {
  Active = 'active',
  ExpiringSoon = 'expiring-soon',
  Expired = 'expired',
  NeverSubscribed = 'never-subscribed',
}

export interface SubscriptionDashboardState {
  status: SubscriptionDashboardStatus;
  /** Key of the plan's name. */
  planName: string;
  /** Last day of the plan, in the service's own format: see `formatExpiry`. */
  expiryDate: string;
  daysRemaining: number;
  seatCount: number;
  orgType: PurchaseOrgType;
  canRenew: boolean;
  ineligibleReason?: string;
}

const { Active, ExpiringSoon, Expired, NeverSubscribed } = SubscriptionDashboardStatus;
const soonDays = 30;

/**
 * Works out how an organisation's plan stands.
 * @param subscriptions all that it has ever had, of both products
 */
export function buildState(
  eligibility: RenewalEligibility,
  service: ServiceType,
  subscriptions?: readonly Pick<OrgSubscriptionRow, 'service'>[] | null,
): SubscriptionDashboardState {
  const orgType = eligibility.orgType ?? PurchaseOrgType.FAMILY;
  const canRenew = isRenewalEligible(eligibility);
  const plan = { orgType, canRenew, planName: resolvePlanName(orgType, service) };
  const reason = canRenew ? undefined : eligibility.reason;
  if (!isSubscribed(eligibility)) {
    const productId = service === ServiceType.QLVO ? ProductId.Qlvo : ProductId.Cogwick;
    const hadOne = subscriptions?.some((row) => Number(row.service) === productId);
    return { ...plan, status: hadOne ? Expired : NeverSubscribed, expiryDate: '', daysRemaining: 0, seatCount: 0 };
  }
  const days = eligibility.daysRemaining ?? 0;
  const lastDay = dayOf(eligibility.currentExpiry ?? '');
  // On its last day a plan has no days left, but still runs.
  const isOver = days < 0 || (days === 0 && !(lastDay && DateFactory.atService().isSame(lastDay, 'day')));
  return {
    ...plan,
    status: isOver ? Expired : days <= soonDays ? ExpiringSoon : Active,
    expiryDate: eligibility.currentExpiry ?? '',
    daysRemaining: days,
    seatCount: eligibility.seatCount ?? 0,
    ineligibleReason: reason,
  };
}

function resolvePlanName(orgType: PurchaseOrgType, service: ServiceType): string {
  const product = service === ServiceType.QLVO ? 'QLVO' : 'Cogwick';
  return `subscriptionFamily.plans.${product} ${orgType === PurchaseOrgType.FAMILY ? 'Family' : 'Tutor'} Plan`;
}

/** Reads "2026-03-05" and "05-03-2026"; null for any other text. */
function dayOf(text: string): Date | null {
  if (!/^\d+-\d+-\d+$/.test(text)) return null;
  const parts = text.split('-').map(Number);
  const [year, month, day] = parts[0] > 31 ? parts : parts.reverse();
  return new Date(year, month - 1, day);
}

/** Writes "2026-03-05" and "05-03-2026" as "5 March 2026". Any other text stays as it is. */
export function formatExpiry(text: string): string {
  const day = dayOf(text);
  return day ? DateFactory.new(day).format('D MMMM YYYY') : text;
}
