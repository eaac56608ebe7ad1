/*
 * Runs the shared wizard to add seats for an existing buyer. The purchase is prepared during
 * construction; the wizard then calls `load`, which needs the ids found in that first step.
 */
import { Component, computed, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { RETURN_URL_PARAM } from '#app/shell/routes/add-seats-navigation';
import { SeatPurchaseService } from '#app/commerce/seats/purchase/seat-purchase.service';
import { PurchaseIntent } from '#app/commerce/seats/seat-purchase-codes';
import { resolveBackUrl } from '#app/commerce/seats/seat-purchase-redirects';
import { openForExistingBuyer } from './existing-buyer';
import { PurchaseWizardComponent } from './purchase-wizard.component';

/** The page on which a family or a tutor buys more seats for the rest of the year that is paid for. */
@Component({
  selector: 'qlv-seat-purchase-add-seats',
  imports: [PurchaseWizardComponent, TranslatePipe],
  template: `
    <qlv-purchase-wizard
      [title]="'seatPurchase.seatAddition.wizardTitle' | translate"
      [backUrl]="backUrl()"
      [fixedHeader]="buyer.embedded"
      [load]="load"
    />
  `,
})
export class SeatPurchaseAddSeatsComponent {
  private readonly purchase = inject(SeatPurchaseService);
  /**
   * Taken from the snapshot once, so later changes to the query don't alter where Back leads.
   */
  private readonly returnUrl = inject(ActivatedRoute).snapshot.queryParamMap.get(RETURN_URL_PARAM);

  protected readonly buyer = openForExistingBuyer(PurchaseIntent.ADD_SEATS);
  /**
   * Recomputed when the purchase's organisation type changes. Embedded in a host page there is no
   * address for Back.
   */
  protected readonly backUrl = computed(() =>
    this.buyer.embedded ? undefined : resolveBackUrl({ returnUrl: this.returnUrl, orgType: this.purchase.orgType() }),
  );

  /**
   * The wizard may call this again, as it does when the buyer begins another purchase. Without
   * both ids nothing is requested.
   */
  protected readonly load = async (): Promise<void> => {
    const { orgId, userId, serviceType, isKnown } = this.buyer;
    if (isKnown) await this.purchase.loadSeatAdditionConfig(orgId, userId, serviceType);
    else console.error('Missing orgId or userId for seat addition');
  };
}
