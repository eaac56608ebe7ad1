/*
 * Gathers the figures behind the prices into one record for the debug panel. A resource asks the
 * service for the product extras, then combines them with the pricing, school and store as they
 * stand at that moment. It loads again if the customer changes, if the catalogue appears or
 * disappears, or on request. The code, the location and the multiplan discount also go to the
 * panel directly and follow their inputs at once.
 */
import { Component, computed, inject, input, output, resource } from '@angular/core';
import { DateFactory } from '#app/core/display/date-factory';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { AppStore } from '#app/core/state/app.store';
import type { PurchaseCountry } from '#app/commerce/subscriptions/api/purchase-country';
import { SubscriptionApi } from '#app/commerce/subscriptions/api/subscription.api';
import type { Pricing } from '#app/commerce/subscriptions/model/pricing/pricing';
import type { SubscriptionSchool } from '#app/commerce/subscriptions/model/subscription-form';
import {
  debugFailure,
  type DebugProduct,
  type SubscriptionDebugData,
} from '#app/commerce/subscriptions/pages/debug/subscription-debug-data';
import { SubscriptionDebugPanelComponent } from '#app/commerce/subscriptions/pages/debug/subscription-debug-panel.component';
import type { Customer } from './product-offers';

/**
 * Fills the panel that shows staff how the prices of the product step came about. It keeps the values of the moment
 * until it is refreshed.
 */
@Component({
  selector: 'qlv-product-debug',
  imports: [SubscriptionDebugPanelComponent],
  template: `
    <app-subscription-debug-panel
      [debugData]="debugData.value()"
      [dcode]="dcode()"
      [multiplanDiscount]="pricing().multiplanDiscount"
      [location]="location()"
      (refresh)="debugData.reload()"
      (close)="closed.emit()"
    />
  `,
})
export class ProductDebugComponent {
  private readonly api = inject(SubscriptionApi);
  private readonly store = inject(AppStore);

  readonly customer = input<Customer>();
  readonly school = input<SubscriptionSchool | null>();
  readonly location = input<PurchaseCountry | null>();
  readonly pricing = input.required<Pricing>();
  readonly dcode = input<string>();
  readonly proRataDays = input(0);
  readonly closed = output();

  /**
   * Reduced to a boolean so that a mere change of prices doesn't load the data again, while the
   * arrival of the first products does.
   */
  private readonly hasCatalogue = computed(() => this.pricing().products.length > 0);
  protected readonly debugData = resource({
    params: () => this.customer() && { hasCatalogue: this.hasCatalogue(), customer: this.customer()! },
    // Signals read in a loader aren't tracked, so a new pricing, dcode or school doesn't trigger
    // it. A failure is turned into data that the panel can show, instead of leaving the resource
    // in an error state.
    loader: ({ params }) =>
      this.loadDebugData(params.customer).catch((error: unknown) => {
        console.error('Failed to load debug data:', errorToText(error));
        return debugFailure(error);
      }),
  });

  private async loadDebugData({
    country,
    countryCode,
    orgId,
    urn,
    initType,
  }: Customer): Promise<SubscriptionDebugData> {
    const extras = await this.api.getProductExtras(countryCode, orgId, urn, initType);
    // Read after the wait, so the record shows the products that are present once the extras have
    // arrived.
    const { products } = this.pricing();
    // Both dates are null while proRataDays is 0. With 30 days on 10 March 2027 they are
    // 2027-03-10 and 2027-04-09.
    const day = (ahead: number) =>
      this.proRataDays() ? DateFactory.atService().add(ahead, 'day').format('YYYY-MM-DD') : null;
    // In proRata, canProRata and days come from the extras but the two dates depend on the
    // proRataDays input, so days can be filled while the dates are null.
    return {
      org: { id: orgId, urn, name: this.store.org?.name ?? 'New School', country: country || 'Unknown' },
      pupils: { mis: extras.misPupilCount ?? null, enrolled: extras.enrolledPupilCount ?? null },
      proRata: {
        canProRata: Boolean(extras.canProRata),
        days: extras.proRataDays ?? null,
        startDate: day(0),
        endDate: day(this.proRataDays()),
      },
      autoDiscounts: extras.autoDiscounts ?? [],
      manualDiscount: this.dcode() ?? null,
      products: products.map(buildProductDebugData),
      priceValidation: [],
      rawResponses: { org: this.school()?.existingOrg ?? this.store.org, extras, products },
    };
  }
}

function buildProductDebugData({ name, slug, subscriptions, boltOns = [] }: Pricing['products'][number]): DebugProduct {
  const figures = (offer: (typeof subscriptions | typeof boltOns)[number]) => {
    // Picks only what plans and bolt-ons have in common; the two maps below add the fields that
    // belong to one kind.
    const { id, cost, costWithVat, costPrediscount, discountApplied, days, enabled } = offer;
    return { id, cost, costWithVat, costPrediscount, discountApplied, days, enabled };
  };
  return {
    name,
    slug,
    subscriptions: subscriptions.map((plan) => {
      const { desc, baseCost, costMultiplan } = plan;
      return { ...figures(plan), desc, baseCost, costMultiplan };
    }),
    boltOns: boltOns.map((boltOn) => ({ ...figures(boltOn), name: boltOn.name })),
  };
}
