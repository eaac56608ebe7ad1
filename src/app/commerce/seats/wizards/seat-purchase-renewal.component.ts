/*
 * Runs the shared wizard for another year and puts a refusal into it if the organisation may not
 * renew yet. The wizard calls `load`, after which the purchase service holds the eligibility
 * record. The computed values derive everything from that record: whether to refuse, which reason
 * to give, and whether to offer a first year instead. Staff and developers can lift the refusal,
 * which sets a flag that outranks the record.
 */
import { Component, computed, inject, isDevMode, signal } from '@angular/core';
import { Router, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { AdminService } from '#app/core/platform/admin.service';
import { DvButtonOutlinedComponent } from '#app/kit/dv/buttons/dv-button-outlined.component';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { action } from '#app/kit/state/action';
import { isRenewalEligible } from '#app/commerce/seats/purchase/seat-purchase-records';
import { SeatPurchaseService } from '#app/commerce/seats/purchase/seat-purchase.service';
import { PurchaseIntent, PurchaseOrgType } from '#app/commerce/seats/seat-purchase-codes';
import { billingPathFor } from '#app/commerce/seats/seat-purchase-redirects';
import { openForExistingBuyer } from './existing-buyer';
import { PurchaseWizardComponent } from './purchase-wizard.component';

const NO_SUBSCRIPTION = 'no_active_subscription';

/**
 * Maps the reasons in the record to the last part of a translation key. Reasons that aren't listed
 * fall back to the entry for no subscription, so a new one needs an entry here and a text.
 */
const refusals: Readonly<Record<string, string>> = {
  too_early: 'tooEarly',
  renewal_queued: 'renewalQueued',
  [NO_SUBSCRIPTION]: 'noActiveSubscription',
};

/** The page on which a family or a tutor buys another year, or reads why that isn't possible yet. */
@Component({
  selector: 'qlv-seat-purchase-renewal',
  imports: [DvButtonComponent, DvButtonOutlinedComponent, PurchaseWizardComponent, RouterLink, TranslatePipe],
  template: `
    <qlv-purchase-wizard
      emphasizeBilling
      [title]="'seatPurchase.renewal.wizardTitle' | translate"
      [backUrl]="buyer.embedded ? undefined : billing"
      [fixedHeader]="buyer.embedded"
      [refused]="!!eligibilityError()"
      [load]="load"
    >
      @if (eligibilityError(); as refusal) {
        <div refusal class="paper stack">
          <h2>{{ (canSubscribe() ? subscribeTitle() : 'seatPurchase.renewal.notEligible.title') | translate }}</h2>
          <p>{{ 'seatPurchase.renewal.notEligible.' + refusal.message | translate }}</p>
          @if (refusal.currentExpiry) {
            <p>
              {{ 'seatPurchase.renewal.notEligible.currentExpiry' | translate }}: {{ refusal.currentExpiry }} ({{
                refusal.daysRemaining
              }}
              {{ 'seatPurchase.renewal.notEligible.daysRemaining' | translate: { days: refusal.daysRemaining } }})
            </p>
          }
          <div class="cluster">
            @if (canSubscribe()) {
              <dv-button
                [text]="'seatPurchase.renewal.notEligible.subscribeButton' | translate"
                (onClick)="subscribe()"
              />
            } @else if (!buyer.embedded) {
              <a class="dv-button primary" [routerLink]="billing">
                <span class="label">{{ 'seatPurchase.renewal.notEligible.backButton' | translate }}</span>
              </a>
            }
            @if (showDevOverride()) {
              <dv-button-outlined
                [text]="'seatPurchase.renewal.devOverrideButton' | translate"
                [disabled]="overrideEligibility.busy()"
                (onClick)="overrideEligibility()"
              />
            }
          </div>
        </div>
      }
    </qlv-purchase-wizard>
  `,
})
export class SeatPurchaseRenewalComponent {
  private readonly router = inject(Router);
  private readonly purchase = inject(SeatPurchaseService);
  private readonly staffOverride = inject(AdminService).enabled;

  protected readonly buyer = openForExistingBuyer(PurchaseIntent.RENEWAL);
  protected readonly billing = billingPathFor();

  private readonly devOverrideActive = signal(false);
  protected readonly showDevOverride = computed(() => isDevMode() || this.staffOverride());
  /**
   * Null means that the wizard runs as usual. That is also so while no record has arrived, so
   * nothing is refused before the answer is known. Otherwise `too_early` with 126 days left gives
   * the message `tooEarly` and passes on the 126 days and the expiry date.
   */
  protected readonly eligibilityError = computed(() => {
    const record = this.purchase.renewalInfo();
    if (this.devOverrideActive() || !record || isRenewalEligible(record)) return null;
    const { reason = '', currentExpiry, daysRemaining } = record;
    return { message: refusals[reason] ?? refusals[NO_SUBSCRIPTION], currentExpiry, daysRemaining };
  });
  /**
   * Compares the reason itself and not the message. An unknown reason also shows the text for no
   * subscription, but it must not bring up the offer to subscribe. Outside a host page the buyer
   * gets the link back to billing instead.
   */
  protected readonly canSubscribe = computed(
    () => this.buyer.embedded && this.purchase.renewalInfo()?.reason === NO_SUBSCRIPTION,
  );
  /**
   * The record names the organisation type here; without one the title for families is used.
   */
  protected readonly subscribeTitle = computed(() => {
    const orgType = this.purchase.renewalInfo()?.orgType ?? PurchaseOrgType.FAMILY;
    return `seatPurchase.product.${this.buyer.serviceType}.${orgType}.title`;
  });

  /**
   * The flag is set only after the service has finished. If that call fails, the flag stays false
   * and the refusal stays on the page. `busy` keeps the button disabled meanwhile.
   */
  protected readonly overrideEligibility = action(async () => {
    await this.purchase.devOverrideRenewalEligibility(this.buyer.serviceType);
    this.devOverrideActive.set(true);
  });

  /**
   * Bound as an arrow function because the wizard calls it on its own. Without both ids no record
   * is requested, so `eligibilityError` has nothing to refuse.
   */
  protected readonly load = async (): Promise<void> => {
    const { orgId, userId, serviceType, isKnown } = this.buyer;
    if (isKnown) await this.purchase.loadRenewalConfig(orgId, userId, serviceType);
    else console.error('Missing orgId or userId for renewal');
  };

  /** Leads to the page that sells a first year. */
  protected subscribe(): void {
    // The ids go into the path in the order organisation, user. For 201 and 7 it becomes
    // `/register/add-product/201/7/cogwick`.
    const { orgId, userId } = this.buyer;
    void this.router.navigate(['/register/add-product', orgId, userId, 'cogwick']);
  }
}
