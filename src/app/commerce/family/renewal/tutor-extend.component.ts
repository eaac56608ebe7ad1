/*
 * Loads the seat costs and the saved billing address, fills the address into the form and hands
 * the whole form to RenewalService once it is paid for. The order matters: begin settles any
 * earlier paid renewal and notes the plan's last day, and renew relies on that note. A missing
 * country or price makes the loading fail, so nothing can be built on an unknown cost. Step, card
 * and error state live in signals here, while the payment component decides whether the page is
 * locked.
 */
import { Component, computed, inject, resource, signal, viewChild } from '@angular/core';
import { FormGroup, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatStepperModule } from '@angular/material/stepper';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { MobileToolbarComponent } from '#app/kit/frames/mobile-toolbar.component';
import { PageComponent } from '#app/kit/frames/page.component';
import { action } from '#app/kit/state/action';
import { Loaded } from '#app/kit/state/loaded.component';
import { rawValueOf } from '#app/kit/state/raw-value-of';
import { RegistrationPaymentComponent } from '#app/commerce/family/payment/registration-payment.component';
import type { PurchaseControls } from '#app/commerce/family/plan/family-plan';
import { RegistrationSubscriptionsComponent } from '#app/commerce/family/plan/registration-subscriptions.component';
import { RegistrationBillingComponent } from '#app/commerce/family/registration/registration-billing.component';
import { bannedRenewalCountryIds } from '#app/commerce/family/registration/registration-countries';
import { type AddressGroup, purchaseGroup } from '#app/commerce/family/registration/registration-form';
import { FamilySubscriptionApi } from '#app/commerce/subscriptions/api/family-subscription.api';
import { textControl } from '#app/commerce/subscriptions/form/address-fields.component';
import { SupportLinkComponent } from '#app/commerce/subscriptions/form/support-link.component';
import { RenewalDebugComponent } from './renewal-debug.component';
import { RenewalService } from './renewal.service';

const { required, maxLength } = Validators;

/** The page on which a tutor buys one more year: the seats, the address on the bill, the card. */
@Component({
  selector: 'qlv-tutor-extend',
  imports: [
    DvIconComponent,
    Loaded,
    MatButton,
    MatStepperModule,
    MobileToolbarComponent,
    PageComponent,
    RegistrationBillingComponent,
    RegistrationPaymentComponent,
    RegistrationSubscriptionsComponent,
    RenewalDebugComponent,
    SupportLinkComponent,
    TranslatePipe,
  ],
  templateUrl: './tutor-extend.component.html',
})
export class TutorExtendComponent {
  private readonly api = inject(FamilySubscriptionApi);
  protected readonly renewal = inject(RenewalService);
  protected readonly store = inject(AppStore);

  /**
   * The control names under OrgDetails double as the list of billing fields that are taken over in
   * the loader, so renaming one here stops its saved value from being filled in.
   */
  protected readonly form = new FormGroup<PurchaseControls & { OrgDetails: AddressGroup }>({
    OrgDetails: new FormGroup({
      org_name: textControl(maxLength(100)),
      first_line: textControl(required),
      second_line: textControl(),
      town: textControl(required),
      region: textControl(),
      postcode: textControl(required),
      country: textControl(required),
      phone_number: textControl(),
    }),
    Purchase: purchaseGroup(),
  });
  private readonly value = rawValueOf(() => this.form);
  protected readonly plan = computed(() => this.value().Purchase.plan);

  protected readonly loaded = resource({
    params: () => this.store.org?.id,
    loader: async ({ params: orgId }) => {
      // Awaited before anything else, since it rejects while a paid renewal is still waiting to be
      // taken. The loader then stops, and the costs aren't even requested.
      await this.renewal.begin(orgId);
      const [countryVats, seatCosts] = await Promise.all([this.api.countries(), this.api.tutorSeatCosts(orgId)]);
      const country = countryVats[this.store.org?.country ?? ''];
      const { dailyCostPerSeat: costs, billing, error } = seatCosts;
      // The comparison with null also catches undefined but lets a price of 0 pass. Throwing puts
      // the resource into its error state, in which hasValue is false.
      if (!country || error || costs?.postVat == null) throw new Error('The costs of a seat are not known');
      // Keeps the entries that have a text and a control of the same name. From a town of Leeds,
      // an empty region and a field the form lacks, only the town is left, and region keeps what
      // it had.
      const known = Object.entries(billing ?? {}).filter(([name, text]) => text && name in this.form.value.OrgDetails!);
      // Runs on each load, so loading again writes the saved address over what has been typed in
      // those fields.
      this.form.controls.OrgDetails.patchValue(Object.fromEntries(known));
      // VAT and currency come from the seat costs, not from the country's entry, which serves here
      // only to find the country's id.
      const price = { vat: costs.vatPercent, currency: costs.currency };
      return { seatCosts, price, subAllowed: !bannedRenewalCountryIds.includes(Number(country.id)) };
    },
  });
  /**
   * Leaves out the country code, which the debug component accepts as optional.
   */
  protected readonly debugCountry = computed(() => {
    if (!this.loaded.hasValue()) return null;
    const { vat, currency } = this.loaded.value().price;
    return { currency, vat_percent: vat, name: this.store.org?.country };
  });

  /**
   * Steps count from 0, so this is the third one, after the seats and the address.
   */
  protected readonly paymentStep = 2;
  protected readonly activeStep = signal(0);
  /**
   * Undefined until the payment component is rendered; locked and isCharging are false until then.
   */
  private readonly card = viewChild(RegistrationPaymentComponent);
  /** True from the press that pays until a failure; after a charge it stays true, so that nobody pays twice. */
  protected readonly locked = computed(() => !!this.card()?.locked());

  /** While this is true, the route doesn't let the user leave the page. */
  readonly isCharging = computed(() => !!this.card()?.charging());

  protected readonly errors = signal('');
  protected readonly purchase = action(async () => {
    this.errors.set('');
    // The address travels with the plan, because the renewal sends the form's complete raw value.
    // An empty text comes back on success and leaves no error showing.
    this.errors.set(await this.renewal.renew(this.form));
  });
}
