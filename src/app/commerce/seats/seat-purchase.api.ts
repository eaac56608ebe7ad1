/*
 * Asks the service whether an organisation may renew its subscription for a product, and describes
 * the answer.
 */
import { inject, Service } from '@angular/core';
import { NestService } from '#app/core/net/clients/nest.service';
import type { PurchaseOrgType, ServiceType } from './seat-purchase-codes';

export interface BillingAddress {
  addressLine1?: string;
  addressLine2?: string;
  town?: string;
  region?: string;
  postcode?: string;
  /** The name, not the code. */
  country?: string;
  phoneNumber?: string;
}

/**
 * Every member is optional, so callers have to cope with an answer that lacks any of them.
 */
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

/**
 * An answer without `eligible` counts as a refusal.
 */
export const isRenewalEligible = (eligibility: RenewalEligibility): boolean => eligibility.eligible === true;

/** Selling seats to families and tutors. */
@Service()
export class SeatPurchaseApi {
  private readonly nest = inject(NestService);

  /**
   * For organisation 201 and `qlvo` the path ends in `renewal-eligibility/201/qlvo`. Failures are
   * left to the caller.
   */
  renewalEligibility(orgId: number, service: ServiceType): Promise<RenewalEligibility> {
    return this.nest.get(`seat-purchase/renewal-eligibility/${orgId}/${service}`);
  }
}
