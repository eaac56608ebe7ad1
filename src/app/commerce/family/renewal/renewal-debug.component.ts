/*
 * Gathers the figures behind a renewal's price and puts them into the shape that the general
 * subscription debug panel expects. Nothing is requested until the panel is shown. The inputs
 * supply the plan, the country and a tutor's seat costs, one request adds the pupil counts and
 * discounts, and fields that have no meaning for a renewal are filled with null or empty lists.
 */
import { Component, computed, inject, input, linkedSignal, resource, untracked } from '@angular/core';
import { AdminService } from '#app/core/platform/admin.service';
import { AppStore } from '#app/core/state/app.store';
import type { PricedPlan } from '#app/commerce/family/plan/family-plan';
import type { PlanType, TutorSeatCosts } from '#app/commerce/subscriptions/api/family-subscription.api';
import type { ProductExtras } from '#app/commerce/subscriptions/api/purchase-records';
import { SubscriptionApi } from '#app/commerce/subscriptions/api/subscription.api';
import {
  debugFailure,
  type DebugProduct,
  type SubscriptionDebugData,
} from '#app/commerce/subscriptions/pages/debug/subscription-debug-data';
import { SubscriptionDebugPanelComponent } from '#app/commerce/subscriptions/pages/debug/subscription-debug-panel.component';
import { renewalDays } from './renewal.service';

/**
 * Name and code are optional because the two renewal pages know different amounts: the tutor page
 * builds its country without a code.
 */
interface RenewalCountry {
  name?: string;
  code?: string;
  currency: string;
  vat_percent: number;
}

/** Shows staff how the price of a renewal was reached, while they have the hidden controls switched on. */
@Component({
  selector: 'qlv-renewal-debug',
  imports: [SubscriptionDebugPanelComponent],
  template: `
    @if (shown()) {
      <app-subscription-debug-panel
        [debugData]="debugData.value()"
        [location]="country()"
        (refresh)="debugData.reload()"
        (close)="shown.set(false)"
      />
    }
  `,
})
export class RenewalDebugComponent {
  private readonly api = inject(SubscriptionApi);
  private readonly store = inject(AppStore);

  readonly type = input.required<PlanType>();
  readonly plan = input<PricedPlan | null>();
  readonly country = input<RenewalCountry | null>();
  /** What a tutor's seats cost; a family has none. */
  readonly costs = input<TutorSeatCosts>();

  /**
   * Follows the staff switch but can also be set here, so closing the panel hides it without
   * touching the switch. The next change of the switch takes over again.
   */
  protected readonly shown = linkedSignal(inject(AdminService).enabled);
  /**
   * Reduced to a yes or no on purpose of the resource below: the first plan to arrive triggers a
   * reload, whereas going from one plan to another doesn't. The panel's refresh picks that up.
   */
  private readonly hasPlan = computed(() => !!this.plan());
  protected readonly debugData = resource({
    params: () => (this.shown() ? { hasPlan: this.hasPlan() } : undefined),
    loader: () => untracked(() => this.loadDebugData()).catch(debugFailure),
  });

  private async loadDebugData(): Promise<SubscriptionDebugData> {
    const { org } = this.store;
    // Read together before the request, so that the result describes one moment even if an input
    // changes while waiting.
    const [type, plan, costs, country] = [this.type(), this.plan(), this.costs(), this.country()];
    // If this request fails, the empty object stands in: the pupil counts become null and the
    // discounts an empty list, while the plan and its price are still shown.
    const extras = await this.api
      .getProductExtras(country?.code, org?.id, org?.urn, `${type}-extend`)
      .catch((): ProductExtras => ({}));
    return {
      org: { id: org?.id, urn: org?.urn, name: org?.name || 'Unknown', country: country?.name || 'Unknown' },
      pupils: { mis: extras.misPupilCount ?? null, enrolled: extras.enrolledPupilCount ?? null },
      proRata: {
        canProRata: !!costs,
        days: costs?.currentSubscription?.remainingDays ?? null,
        startDate: null,
        endDate: null,
      },
      autoDiscounts: extras.autoDiscounts ?? [],
      manualDiscount: null,
      products: plan ? [debugProduct(type, plan)] : [],
      priceValidation: [],
      rawResponses: {
        org,
        extras,
        products: plan,
        // The panel doesn't show these, but copies them with the rest.
        ...(costs && { costs: costs.dailyCostPerSeat, billing: costs.billing, subInfo: costs.currentSubscription }),
      },
    };
  }
}

function debugProduct(type: PlanType, { id, name, description, fee, total }: PricedPlan): DebugProduct {
  // A total of 0 or a missing one falls back to the fee. With a fee of 50 and a total of 60,
  // baseCost and costPrediscount are 50 and cost is 60; without a total all of them are 50.
  const cost = total || fee;
  const prices = { baseCost: fee, cost, costMultiplan: cost, costWithVat: null, costPrediscount: fee };
  return {
    name: name || (type === 'tutor' ? 'Tutor Plan' : 'Family Plan'),
    slug: type,
    subscriptions: [
      { id, desc: description || name, ...prices, discountApplied: false, days: renewalDays, enabled: true },
    ],
    boltOns: [],
  };
}
