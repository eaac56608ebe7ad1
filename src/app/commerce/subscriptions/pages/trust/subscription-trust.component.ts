import { Component, inject, resource } from '@angular/core';
import type { OrgSubscriptionRow } from '#app/core/session/account/org-products';
import { AppStore } from '#app/core/state/app.store';
import { Loaded } from '#app/kit/state/loaded.component';
import type { ExistingOrgDetails } from '#app/commerce/subscriptions/api/purchase-records';
import { SubscriptionApi } from '#app/commerce/subscriptions/api/subscription.api';
import { SubscriptionsHeadComponent } from '#app/commerce/subscriptions/pages/overview/subscriptions-head.component';
import { SubscriptionTrustSchoolsTableComponent } from './subscription-trust-schools-table.component';
import { SubscriptionTrustTableComponent } from './subscription-trust-table.component';

/** Kinds of plans. Only a trust's is looked for, whose number is the plan's id as well. */
const PlanKind = { School: 1, Family: 2, Trust: 3 } as const;

/** The page that shows a trust its own subscription and those of its schools. */
@Component({
  selector: 'qlv-subscription-trust',
  imports: [
    Loaded,
    SubscriptionsHeadComponent,
    SubscriptionTrustSchoolsTableComponent,
    SubscriptionTrustTableComponent,
  ],
  template: `
    <qlv-subscriptions-head />
    <qlv-loaded>
      <ng-template let-details [of]="trustDetails">
        <div class="stack">
          <qlv-subscription-trust-table
            [subscription]="getTrustSubscription(details)"
            [schoolsCount]="details.trustSchools?.length"
          />
          <qlv-subscription-trust-schools-table [schools]="details.trustSchools" />
        </div>
      </ng-template>
    </qlv-loaded>
  `,
  host: { class: 'work-page' },
})
export class SubscriptionTrustComponent {
  private readonly api = inject(SubscriptionApi);
  private readonly store = inject(AppStore);

  protected readonly trustDetails = resource({
    params: () => this.store.org?.id,
    loader: ({ params }) => this.api.existingOrgDetails2(params),
  });

  constructor() {
    this.store.fullHeight = false;
  }

  /** The trust's own subscription; if there are several, the one that ends last. */
  protected getTrustSubscription({ subscriptions }: ExistingOrgDetails): OrgSubscriptionRow | undefined {
    return subscriptions
      ?.filter(({ plan_id }) => Number(plan_id) === PlanKind.Trust)
      .sort((a, b) => Number(b.expiry_date_ts) - Number(a.expiry_date_ts))
      .at(0);
  }
}
