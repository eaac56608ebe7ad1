/*
 * Renders a plan's title, description and feature list from the product's configuration and the
 * kind of buyer. Each of the two is a computed value that prefers the input, then the running
 * purchase, then a default. Together they form the translation keys: a tutor buying `cogwick` gets
 * the title `seatPurchase.product.cogwick.subscriptionInfo.title.tutor`.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { PRODUCT_CONFIG } from './seat-product-config';
import { SeatPurchaseService } from './purchase/seat-purchase.service';
import { PurchaseOrgType, ServiceType } from './seat-purchase-codes';

/** Lists what a year's plan includes. Without inputs it describes the plan that is being bought. */
@Component({
  selector: 'qlv-subscription-info',
  imports: [DvIconComponent, TranslatePipe],
  template: `
    @let root = product().translationRoot + '.subscriptionInfo';
    @let orgLabel = root + '.orgLabel.' + buyer() | translate;
    @let adultLabel = root + '.adultLabel.' + buyer() | translate;
    @let description = root + '.description';
    <h2>{{ root + '.title.' + buyer() | translate }}</h2>
    <p>{{ description | translate: { orgLabel } }}</p>
    <ul class="stack">
      @for (feature of product().subscriptionInfo.features; track feature.key) {
        @let key = root + '.features.' + feature.key;
        <li>
          <dv-icon fontIcon="check_circle" aria-hidden="true" />
          @if (feature.html) {
            <span [innerHTML]="key | translate"></span>
          } @else {
            <span>{{ key | translate: (feature.withAdultLabel ? { adultLabel } : {}) }}</span>
          }
        </li>
      }
    </ul>
  `,
  styles: `
    ul {
      gap: var(--space-3);
      margin: 0;
      padding: 0;
    }
    li {
      display: flex;
      align-items: start;
      gap: var(--space-3);
    }
    dv-icon {
      flex: none;
      color: var(--success);
    }
  `,
  host: { class: 'paper stack' },
})
export class SubscriptionInfoComponent {
  /**
   * Each input works by itself: with only one set, the other value still comes from the purchase.
   */
  readonly serviceType = input<ServiceType>();
  readonly orgType = input<PurchaseOrgType>();

  private readonly purchase = inject(SeatPurchaseService);

  /**
   * Falls back to the family texts while no configuration is loaded, and follows once one arrives.
   * A new kind of buyer needs its own title and labels for every product.
   */
  protected readonly buyer = computed(
    () => this.orgType() ?? this.purchase.config()?.orgType ?? PurchaseOrgType.FAMILY,
  );
  /**
   * Always finds an entry, because the last fallback is a fixed product and the table covers every
   * service type.
   */
  protected readonly product = computed(
    () => PRODUCT_CONFIG[this.serviceType() ?? this.purchase.serviceType() ?? ServiceType.QLVO],
  );
}
