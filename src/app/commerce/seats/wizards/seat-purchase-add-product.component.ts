/*
 * Wraps the shared wizard for a buyer who already has an organisation. `openForExistingBuyer`
 * prepares the purchase while the fields are initialised, and the wizard calls `load` later, after
 * its first render. Embedded in a host page, the wizard gets no address for Back and a fixed
 * header.
 */
import { Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import { SeatPurchaseService } from '#app/commerce/seats/purchase/seat-purchase.service';
import { PurchaseIntent, PurchaseOrgType } from '#app/commerce/seats/seat-purchase-codes';
import { billingPathFor } from '#app/commerce/seats/seat-purchase-redirects';
import { openForExistingBuyer } from './existing-buyer';
import { PurchaseWizardComponent } from './purchase-wizard.component';

/** The page on which a family or a tutor with one product buys a year of the other. */
@Component({
  selector: 'qlv-seat-purchase-add-product',
  imports: [PurchaseWizardComponent, TranslatePipe],
  template: `
    <qlv-purchase-wizard
      emphasizeBilling
      [title]="titleKey() | translate"
      [backUrl]="buyer.embedded ? undefined : billing"
      [fixedHeader]="buyer.embedded"
      [load]="load"
    />
  `,
})
export class SeatPurchaseAddProductComponent {
  private readonly purchase = inject(SeatPurchaseService);
  private readonly reports = inject(ErrorReportService);

  protected readonly buyer = openForExistingBuyer(PurchaseIntent.ADD_PRODUCT);
  protected readonly billing = billingPathFor();
  /**
   * Builds the translation key from service and organisation type, such as
   * `seatPurchase.product.cogwick.tutor.title`. A purchase without an organisation type counts as
   * a family's.
   */
  protected readonly titleKey = computed(() => {
    const orgType = this.purchase.orgType() ?? PurchaseOrgType.FAMILY;
    return `seatPurchase.product.${this.buyer.serviceType}.${orgType}.title`;
  });

  /**
   * An arrow function, since the wizard calls it detached from this component and `this` must
   * still be bound. If an id is missing, nothing is requested: the ids go into a report, where an
   * absent one shows as 0.
   */
  protected readonly load = async (): Promise<void> => {
    const { orgId, userId, serviceType, isKnown } = this.buyer;
    if (isKnown) return this.purchase.loadAddProductConfig(orgId, userId, serviceType);
    const error = new Error('Add-product wizard opened without orgId/userId in the route');
    const tags = { 'seat-purchase.stage': 'add-product-init' };
    this.reports.captureException(error, { tags, extra: { orgId, userId } });
  };
}
