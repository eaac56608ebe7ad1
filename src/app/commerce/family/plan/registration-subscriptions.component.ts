import { Component, computed, effect, inject, input, output, resource, untracked } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatSliderModule } from '@angular/material/slider';
import { TranslatePipe } from '@ngx-translate/core';
import { environment } from '#env';
import { AppStore } from '#app/core/state/app.store';
import { TranslateHtmlPipe } from '#app/kit/pipes/translate-html.pipe';
import { Loaded } from '#app/kit/state/loaded.component';
import { rawValueOf } from '#app/kit/state/raw-value-of';
import { FamilySubscriptionApi, type PlanType } from '#app/commerce/subscriptions/api/family-subscription.api';
import { MoneyPipe } from '#app/commerce/subscriptions/model/money.pipe';
import { type PlanCountry, pricePlan, type PurchaseForm, seatLimits, taxTypeOf, withSeats } from './family-plan';

/**
 * Shows the plan's price in a country and asks for the number of seats. It writes both into the form of the page around
 * it.
 */
@Component({
  selector: 'registration-subscriptions',
  imports: [Loaded, MatButton, MatSliderModule, MoneyPipe, TranslateHtmlPipe, TranslatePipe],
  templateUrl: './registration-subscriptions.component.html',
  styleUrl: './registration-subscriptions.component.scss',
})
export class RegistrationSubscriptionsComponent {
  private readonly api = inject(FamilySubscriptionApi);
  protected readonly store = inject(AppStore);

  readonly form = input.required<PurchaseForm>();
  readonly countryVat = input<PlanCountry | null>();
  readonly type = input<PlanType>('family');
  /** The button that leads on shows only if this and `showNextBtn` are both true. */
  readonly fullInfo = input(true);
  readonly showNextBtn = input(true);
  /** "DD-MM-YYYY" */
  readonly newExpiryDate = input<string>();
  /** True while the seats are being paid for. */
  readonly locked = input(false);
  readonly done = output();
  readonly seatCountChange = output<number>();

  protected readonly limits = seatLimits;
  protected readonly schoolsPage = environment.schoolsPageUrl;

  /** The organisation that buys. A new buyer has none, and is still treated as new when signed in after paying. */
  private readonly orgId = this.store.org?.id;

  protected readonly loaded = resource({
    params: () => {
      const country = this.countryVat();
      return country ? { country, type: this.type() } : undefined;
    },
    loader: async ({ params: { country, type } }) => {
      const [currencies, plan, held] = await Promise.all([
        this.api.currencies(),
        this.api.plan(type, country.countryCode),
        this.orgId ? this.seatsHeld(this.orgId) : undefined,
      ]);
      const currency = currencies.find(({ best_currency }) => best_currency === country.currency);
      if (!currency) throw new Error(`There is no rate for ${country.currency}`);
      const seats = Math.max(held ?? 0, seatLimits.min);
      // Whoever has more seats than are sold here may renew them all.
      const most = Math.max(seats, seatLimits.max);
      return { held, most, plan: withSeats(pricePlan(plan, country, currency), seats) };
    },
  });

  private readonly value = rawValueOf(this.form);
  protected readonly plan = computed(() => this.value().Purchase.plan);
  /** The price of the fewest seats. */
  protected readonly leastTotal = computed(() => {
    const plan = this.plan();
    return plan && withSeats(plan, seatLimits.min).total;
  });
  protected readonly taxType = computed(() => taxTypeOf(this.countryVat()?.countryCode));

  constructor() {
    effect(() => {
      const plan = this.loaded.hasValue() ? this.loaded.value().plan : null;
      untracked(() => {
        this.form().controls.Purchase.controls.plan.setValue(plan);
        if (plan) this.seatCountChange.emit(plan.tuteeCount);
      });
    });
  }

  protected sliderDragged(seats: number): void {
    const { plan } = this.form().controls.Purchase.controls;
    if (!plan.value) return;
    plan.setValue(withSeats(plan.value, seats));
    this.seatCountChange.emit(seats);
  }

  /** How many seats a tutor has now. If that can't be found out, the plan starts with the fewest seats. */
  private async seatsHeld(orgId: number): Promise<number | undefined> {
    const costs = await this.api.tutorSeatCosts(orgId).catch(() => null);
    return costs?.currentSubscription?.maxTuteesAllowed;
  }
}
