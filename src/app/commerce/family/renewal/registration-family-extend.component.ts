/*
 * Loads what a family needs to renew, collects the chosen plan in a form and hands that form to
 * RenewalService once it is paid for. The organisation's id in the store starts the loading, and
 * the prices, the country list and the new last day all hang on its result. RenewalService.begin
 * has to run before renew, because it notes the plan's last day, by which a lost answer is later
 * judged. The payment component, not this class, knows whether a charge is under way.
 */
import { Component, computed, inject, linkedSignal, resource, signal, viewChild } from '@angular/core';
import { FormGroup } from '@angular/forms';
import { MatSelectModule } from '@angular/material/select';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { MobileToolbarComponent } from '#app/kit/frames/mobile-toolbar.component';
import { PageComponent } from '#app/kit/frames/page.component';
import { action } from '#app/kit/state/action';
import { Loaded } from '#app/kit/state/loaded.component';
import { rawValueOf } from '#app/kit/state/raw-value-of';
import { PurchaseService } from '#app/commerce/family/basket/purchase.service';
import { RegistrationPaymentComponent } from '#app/commerce/family/payment/registration-payment.component';
import type { PurchaseControls } from '#app/commerce/family/plan/family-plan';
import { RegistrationSubscriptionsComponent } from '#app/commerce/family/plan/registration-subscriptions.component';
import { bannedRenewalCountryIds, countryOptions } from '#app/commerce/family/registration/registration-countries';
import { purchaseGroup } from '#app/commerce/family/registration/registration-form';
import { FamilySubscriptionApi } from '#app/commerce/subscriptions/api/family-subscription.api';
import { RenewalDebugComponent } from './renewal-debug.component';
import { RenewalService, renewedUntil } from './renewal.service';

/** The page on which a family buys one more year of its plan. */
@Component({
  selector: 'qlv-family-extend',
  imports: [
    Loaded,
    MatSelectModule,
    MobileToolbarComponent,
    PageComponent,
    RegistrationPaymentComponent,
    RegistrationSubscriptionsComponent,
    RenewalDebugComponent,
    TranslatePipe,
  ],
  templateUrl: './registration-family-extend.component.html',
  styles: `
    mat-form-field {
      inline-size: min(100%, 24rem);
    }
  `,
})
export class RegistrationFamilyExtendComponent {
  private readonly api = inject(FamilySubscriptionApi);
  private readonly purchaseService = inject(PurchaseService);
  private readonly translate = inject(TranslateService);
  protected readonly renewal = inject(RenewalService);
  protected readonly store = inject(AppStore);

  protected readonly form = new FormGroup<PurchaseControls>({ Purchase: purchaseGroup() });
  private readonly value = rawValueOf(() => this.form);
  protected readonly plan = computed(() => this.value().Purchase.plan);

  protected readonly loaded = resource({
    // Without an organisation this is undefined, and the resource then stays idle instead of
    // calling the loader.
    params: () => this.store.org?.id,
    loader: async ({ params: orgId }) => {
      // Must come first and be awaited. It sends a renewal that was paid for earlier, and its
      // rejection leaves the resource without a value, so that the same year isn't paid for twice.
      // The subscription read afterwards already includes a renewal that went out here.
      await this.renewal.begin(orgId);
      const [countryVats, current] = await Promise.all([
        this.api.countries(),
        this.purchaseService.getFamilySubscription(orgId),
      ]);
      const options = await countryOptions(countryVats, this.translate);
      // The year is added to the later of today and the present last day: on 10 June 2025 a plan
      // that ends on 01-09-2025 gets 01-09-2026. Without a known last day it counts from today.
      return { countryVats, options, newExpiryDate: renewedUntil(current?.expiry_date) };
    },
  });
  /** Whether the plan can be renewed. The family's own country decides, not the one chosen for the bill. */
  protected readonly subAllowed = computed(
    () => !bannedRenewalCountryIds.includes(Number(this.entryOf(this.store.org?.country)?.id)),
  );
  /**
   * Starts with the family's own country and can be overwritten for the bill. It falls back to the
   * family's country whenever that changes in the store.
   */
  protected readonly selectedCountry = linkedSignal(() => this.store.org?.country);
  protected readonly selectedCountryVat = computed(() => this.entryOf(this.selectedCountry()));
  protected readonly debugCountry = computed(() => {
    const entry = this.selectedCountryVat();
    if (!entry) return null;
    return { currency: entry.currency, vat_percent: entry.vat, name: this.selectedCountry(), code: entry.countryCode };
  });

  protected readonly seatCount = signal<number | undefined>(undefined);
  /**
   * Undefined until the payment component is rendered, so that locked and isCharging read false up
   * to then.
   */
  private readonly card = viewChild(RegistrationPaymentComponent);
  /** True from the press that pays until a failure; after a charge it stays true, so that nobody pays twice. */
  protected readonly locked = computed(() => !!this.card()?.locked());

  /** While this is true, the route doesn't let the user leave the page. */
  readonly isCharging = computed(() => !!this.card()?.charging());

  protected readonly errors = signal('');
  protected readonly pay = action(async () => {
    this.errors.set('');
    // The renewal resolves to the reason for a failure, or to an empty text on success, so one
    // call covers both outcomes.
    this.errors.set(await this.renewal.renew(this.form));
  });

  /**
   * Gives undefined while nothing is loaded, and for a missing or unknown country. The default of
   * an empty name spares callers the check for an organisation without a country.
   */
  private entryOf(country = '') {
    return this.loaded.hasValue() ? this.loaded.value().countryVats[country] : undefined;
  }
}
