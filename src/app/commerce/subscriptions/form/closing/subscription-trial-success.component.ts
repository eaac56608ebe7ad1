/*
 * Ends a trial request with a page of plain text that offers no button to go on. All it works out
 * is which product logos to show, taken from the products section of the form.
 */
import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { ProductSlug } from '#app/core/session/account/org-products';
import { ProductLogosComponent } from '#app/commerce/subscriptions/form/product-logos.component';
import { SubscriptionPartComponent } from '#app/commerce/subscriptions/form/subscription-part.component';
import { SupportLinkComponent } from '#app/commerce/subscriptions/form/support-link.component';
import type { ProductsSection } from '#app/commerce/subscriptions/model/subscription-form';

/** Thanks for a trial request and says what happens next. */
@Component({
  selector: 'qlv-subscription-trial-success',
  imports: [ProductLogosComponent, SubscriptionPartComponent, SupportLinkComponent, TranslatePipe],
  template: `
    <qlv-subscription-part
      [title]="'subscriptionRenew.trial.schoolDetailsReceived' | translate"
      [cardCount]="0"
      [hideContinue]="true"
      [fullWidth]="true"
    >
      <qlv-product-logos banner [products]="slugs()" />
      <p role="status">{{ 'subscriptionRenew.trial.teamWillEmailVerification' | translate }}</p>
      <p>
        {{ 'subscriptionRenew.trial.headToInboxTrialRequest' | translate }} <qlv-support-link />
        {{ 'subscriptionRenew.trial.isSafeSender' | translate }}
      </p>
    </qlv-subscription-part>
  `,
})
export class SubscriptionTrialSuccessComponent {
  readonly products = input.required<ProductsSection>();

  /**
   * Only the keys matter, not what is stored under them, so a product counts as soon as its key is
   * there. Without a selection the list is empty. `Object.keys` returns plain strings, and the
   * cast isn't checked at run time: a key that is no product slug would reach the logos as it is.
   */
  protected readonly slugs = computed(() => Object.keys(this.products().productSelection ?? {}) as ProductSlug[]);
}
