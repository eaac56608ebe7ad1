/*
 * Loads the catalogue and the school's holdings, joins them into one card for each product of the
 * catalogue, and leads to the forms for buying. The cards depend on the organisation in the store.
 * What the user picks travels to the next page through the subscription service, not through the
 * address.
 */
import { Component, inject, resource } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import type { ProductSlug } from '#app/core/session/account/org-products';
import { AppStore } from '#app/core/state/app.store';
import { DvAlertComponent } from '#app/kit/dv/notices/dv-alert.component';
import { action } from '#app/kit/state/action';
import { Loaded } from '#app/kit/state/loaded.component';
import { SubscriptionApi } from '#app/commerce/subscriptions/api/subscription.api';
import { type RequestedProduct, SubscriptionService } from '#app/commerce/subscriptions/model/subscription.service';
import { productOverview } from './product-overview';
import { SubscriptionOverviewActiveDetailComponent } from './subscription-overview-active-detail.component';

/** Shows a card for each product, with what the school has of it and buttons to buy. */
@Component({
  selector: 'qlv-subscription-overview-active',
  imports: [DvAlertComponent, Loaded, MatButton, SubscriptionOverviewActiveDetailComponent, TranslatePipe],
  templateUrl: './subscription-overview-active.component.html',
  styleUrl: './subscription-overview-active.component.scss',
})
export class SubscriptionOverviewActiveComponent {
  protected readonly store = inject(AppStore);
  private readonly api = inject(SubscriptionApi);
  private readonly router = inject(Router);
  private readonly subscriptions = inject(SubscriptionService);

  protected readonly overview = resource({
    // While there is no organisation the id is undefined, and a resource then stays idle instead
    // of calling its loader.
    params: () => this.store.org?.id,
    loader: async ({ params: orgId }) => {
      // The two requests don't need each other, so they run side by side. If either fails, the
      // whole overview fails, as a card needs both.
      const [catalogue, details] = await Promise.all([
        this.api.products(this.store.org?.country ?? ''),
        this.api.existingOrgDetails2(orgId),
      ]);
      return {
        allowedSubscription: details.allowedSubs,
        products: catalogue.map((product) => productOverview(product, details, this.store.isMerrowin)),
      };
    },
  });

  protected readonly gotoPurchase = action(
    (slug: ProductSlug, target: 'upgrade' | 'renew', subType?: RequestedProduct['subType']) => {
      // Must be set before navigating, so that the next page finds it. Without a subscription type
      // it is cleared, which also discards an earlier choice; the slug alone isn't passed on.
      this.subscriptions.requestedProducts = subType ? { slug, type: 'sub', subType } : null;
      return this.router.navigateByUrl(`/manage/subscriptions/${target}`);
    },
  );
}
