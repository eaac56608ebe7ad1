import { NgTemplateOutlet } from '@angular/common';
import {
  afterNextRender,
  booleanAttribute,
  Component,
  computed,
  DestroyRef,
  effect,
  inject,
  input,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { DvButtonOutlinedComponent } from '#app/kit/dv/buttons/dv-button-outlined.component';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { DvContentLayoutComponent } from '#app/kit/dv/pages/dv-content-layout.component';
import { DvAdminWizardComponent } from '#app/kit/dv/wizard/dv-admin-wizard.component';
import { DvWizardStepComponent, WizardBackNavigation } from '#app/kit/dv/wizard/dv-wizard-step.component';
import { MobileToolbarComponent } from '#app/kit/frames/mobile-toolbar.component';
import { PageComponent } from '#app/kit/frames/page.component';
import { LanguagePickerComponent } from '#app/shell/i18n/language-picker.component';
import { StepAccountComponent } from '#app/commerce/seats/account/step-account.component';
import { StepAddressComponent } from '#app/commerce/seats/address/step-address.component';
import { StepConfirmationComponent } from '#app/commerce/seats/confirmation/step-confirmation.component';
import { StepCountryComponent } from '#app/commerce/seats/country/step-country.component';
import { removeFromAddress } from '#app/commerce/seats/embedding/passing-parameters';
import { StepPaymentComponent } from '#app/commerce/seats/payment/step-payment.component';
import { PriceSummaryComponent } from '#app/commerce/seats/price/price-summary.component';
import type { ProviderAnswer } from '#app/commerce/seats/purchase/payment-progress';
import type { WayBack } from '#app/commerce/seats/purchase/pending-purchase.service';
import { SeatPurchaseService } from '#app/commerce/seats/purchase/seat-purchase.service';
import { StepSeatsComponent } from '#app/commerce/seats/seat-count/step-seats.component';
import { SubscriptionInfoComponent } from '#app/commerce/seats/subscription-info.component';
import { seatPurchaseStepIndexes } from './step-indexes';

/** What the card provider's own page adds to the address when it leads back. */
const answers: Readonly<Record<string, ProviderAnswer>> = {
  succeeded: 'paid',
  pending: 'underway',
  failed: 'declined',
};

const DAY_MS = 86_400_000;

/**
 * The steps that every seat purchase is made of; each page brings what is its own. A purchase whose payment has begun
 * is taken up again where it was left, also when nothing else can be loaded.
 */
@Component({
  selector: 'qlv-purchase-wizard',
  imports: [
    DvAdminWizardComponent,
    DvButtonComponent,
    DvButtonOutlinedComponent,
    DvContentLayoutComponent,
    DvWizardStepComponent,
    LanguagePickerComponent,
    MobileToolbarComponent,
    NgTemplateOutlet,
    PageComponent,
    PriceSummaryComponent,
    StepAccountComponent,
    StepAddressComponent,
    StepConfirmationComponent,
    StepCountryComponent,
    StepPaymentComponent,
    StepSeatsComponent,
    SubscriptionInfoComponent,
    TranslatePipe,
  ],
  templateUrl: './purchase-wizard.component.html',
  styleUrl: './purchase-wizard.component.scss',
})
export class PurchaseWizardComponent {
  private readonly router = inject(Router);
  protected readonly store = inject(AppStore);
  protected readonly purchase = inject(SeatPurchaseService);

  readonly title = input.required<string>();
  /** With its query, if it has one. */
  readonly backUrl = input<string>();
  readonly fixedHeader = input(false);
  /** A new buyer says first who and where they are. */
  readonly signup = input(false);
  /** Nothing can be bought; the page says why in place of the first step. */
  readonly refused = input(false);
  readonly emphasizeBilling = input(false, { transform: booleanAttribute });
  /** Fills the purchase for the buyer. What goes wrong is told by the purchase itself. */
  readonly load = input.required<() => Promise<unknown>>();

  protected readonly backQuery = computed(() => {
    const address = this.backUrl();
    return address ? this.router.parseUrl(address).queryParams : undefined;
  });

  private readonly kit = viewChild(DvAdminWizardComponent);
  readonly currentStepIndex = computed(() => this.kit()?.currentStepIndex() ?? 0);
  protected readonly indexes = computed(() => seatPurchaseStepIndexes(this.signup()));
  protected readonly back = WizardBackNavigation;

  /** Whether there is a purchase to be taken up again isn't known yet. */
  private readonly looking = signal(true);
  private readonly resumed = signal(false);
  protected readonly loading = computed(() => !this.resumed() && (this.looking() || this.purchase.configLoading()));
  /** How the payment went on the provider's own page, for a buyer who comes back to the first step. */
  protected readonly returned = signal<'unpaid' | 'unknown' | null>(null);
  private loaded = Promise.resolve(false);

  protected readonly loadError = computed(() => !this.refused() && this.purchase.configError());
  /** An organisation buys in its own country or not at all; who signs up is told with the choice of the country. */
  protected readonly unavailableIn = computed(() => {
    const country = this.purchase.selectedCountry();
    return !this.signup() && country && !country.purchaseAllowed ? country.name : null;
  });

  /** What has become of the money isn't known yet: nobody goes back to pay again. */
  protected readonly isSettling = computed(
    () =>
      this.purchase.statusPolling() ||
      !!this.purchase.purchaseStatus()?.timedOut ||
      this.purchase.payment()?.progress === 'taken',
  );
  /** Others may buy on the same device, and what has gone wrong has been put right in a day. */
  protected readonly mayBuyAgain = computed(() => {
    const payment = this.resumed() && this.purchase.payment();
    return payment && (this.signup() || Date.now() - payment.changedAt > DAY_MS);
  });
  /** Neither the provider's own page nor a finished purchase is held up by a question. */
  protected readonly hasChanges = computed(() => {
    const step = this.currentStepIndex();
    return step > 0 && step < this.indexes().CONFIRMATION && !this.purchase.paying() && !this.refused();
  });

  constructor() {
    const { redirect_status, payment_intent: reference } = inject(ActivatedRoute).snapshot.queryParams;
    const answer = answers[redirect_status];
    removeFromAddress(this.router, ['payment_intent', 'payment_intent_client_secret']);
    inject(DestroyRef).onDestroy(() => void this.purchase.reset());
    afterNextRender(() => {
      this.open();
      void this.resume(answer && { reference, answer });
    });
    // The first step sells what there is now.
    effect(() => {
      const isBack = this.currentStepIndex() === 0;
      untracked(() => isBack && this.purchase.payment()?.progress === 'done' && this.buyAgain());
    });
  }

  goToStep(index: number): void {
    this.forgetReturn();
    this.kit()?.goToStep(index);
  }

  /** Asks first, as the kit does. */
  restart(): void {
    this.kit()?.restart();
  }

  protected open(): void {
    // What fails stands in the purchase.
    this.loaded = this.load()().then(
      () => true,
      () => false,
    );
  }

  protected async retryPayment(): Promise<void> {
    this.purchase.clearForPaymentRetry();
    if (!this.resumed()) this.goToStep(this.indexes().PAYMENT);
    else if (!(await this.goOnPaying())) this.goToStep(0);
    this.resumed.set(false);
  }

  protected buyAgain(): void {
    void this.purchase.leavePurchase();
    this.resumed.set(false);
    this.goToStep(0);
    this.open();
  }

  /** Until then, a reload tells it again. */
  private forgetReturn(): void {
    this.returned.set(null);
    removeFromAddress(this.router, ['redirect_status']);
  }

  /** @param back what the address says of a payment on the provider's own page, where the buyer comes back from there */
  private async resume(back?: WayBack): Promise<void> {
    if (await this.purchase.checkAndResumePendingPurchase(back)) {
      this.resumed.set(true);
      this.goToStep(this.indexes().CONFIRMATION);
    } else if (back && back.answer !== 'declined') this.returned.set('unknown');
    else if ((await this.goOnPaying()) || back) this.returned.set('unpaid');
    this.looking.set(false);
  }

  /** Leads to where the buyer was when a card went to the provider. @returns false where nothing is known of that */
  private async goOnPaying(): Promise<boolean> {
    const order = (await this.loaded) && this.purchase.restoreOrder();
    if (!order) return false;
    const { ACCOUNT, PAYMENT } = this.indexes();
    // Another payment needs the new buyer's password, which is kept nowhere.
    this.kit()?.goToStep(order === 'over' && this.signup() ? ACCOUNT : PAYMENT);
    return true;
  }
}
