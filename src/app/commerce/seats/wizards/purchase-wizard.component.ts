import { NgTemplateOutlet } from '@angular/common';
import {
  afterNextRender,
  booleanAttribute,
  Component,
  computed,
  DestroyRef,
  inject,
  input,
  signal,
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

/** The provider's answers by the word that its own page puts into the address when it leads back. */
const answers: Readonly<Record<string, ProviderAnswer>> = {
  succeeded: 'paid',
  pending: 'underway',
  failed: 'declined',
};

const DAY_MS = 86_400_000;

/**
 * The steps that all seat purchases share; each page adds what is its own. If a payment has begun, the purchase is
 * taken up where it was left, even if nothing else can be loaded.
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
  /** Address to which Back leads from the first step, with its query. */
  readonly backUrl = input<string>();
  readonly fixedHeader = input(false);
  /** True for a new buyer, who has two more steps: country and account. */
  readonly signup = input(false);
  /** True if this buyer can't buy anything; the page then says why in place of the first step. */
  readonly refused = input(false);
  /** Makes the price stand out in the step for the address, too. */
  readonly emphasizeBilling = input(false, { transform: booleanAttribute });
  /**
   * Fills the order for the buyer. It needs to show no failure: the purchase's state holds it, and the wizard shows it.
   */
  readonly load = input.required<() => Promise<unknown>>();

  protected readonly backQuery = computed(() => {
    const address = this.backUrl();
    return address ? this.router.parseUrl(address).queryParams : undefined;
  });

  private readonly wizard = viewChild(DvAdminWizardComponent);
  readonly currentStepIndex = computed(() => this.wizard()?.currentStepIndex() ?? 0);
  protected readonly indexes = computed(() => seatPurchaseStepIndexes(this.signup()));
  protected readonly back = WizardBackNavigation;

  /** True until it is known whether there is a purchase to take up again. */
  private readonly looking = signal(true);
  private readonly resumed = signal(false);
  protected readonly loading = computed(() => !this.resumed() && (this.looking() || this.purchase.configLoading()));
  /** What to tell a buyer who comes back from the provider's own page without having finished. */
  protected readonly returned = signal<'unpaid' | 'unknown' | 'password' | null>(null);
  private loaded = Promise.resolve(false);

  protected readonly loadError = computed(() => !this.refused() && this.purchase.configError());
  /**
   * Name of the organisation's country if nothing is sold there. A new buyer is told in the step that asks for the
   * country.
   */
  protected readonly unavailableIn = computed(() => {
    const country = this.purchase.selectedCountry();
    return !this.signup() && country && !country.purchaseAllowed ? country.name : null;
  });

  /** True while it isn't known what has become of the money, so that nobody may go back and pay again. */
  protected readonly isSettling = computed(
    () =>
      this.purchase.statusPolling() ||
      !!this.purchase.purchaseStatus()?.timedOut ||
      this.purchase.payment()?.progress === 'taken',
  );
  /**
   * Whether the buyer may begin another purchase: a new buyer always, since others may use the device, and everybody a
   * day later.
   */
  protected readonly mayBuyAgain = computed(() => {
    const payment = this.resumed() && this.purchase.payment();
    return payment && (this.signup() || Date.now() - payment.changedAt > DAY_MS);
  });
  /**
   * Whether leaving the page should be confirmed. It shouldn't while the provider's own page opens, nor after the
   * purchase.
   */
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
  }

  goToStep(index: number): void {
    this.forgetReturn();
    this.wizard()?.goToStep(index);
  }

  /** Begins the purchase anew, after asking whether that is wanted. */
  restart(): void {
    this.wizard()?.restart();
  }

  /** Somebody who begins anew after a finished purchase makes another one. */
  protected onReset(): void {
    if (this.purchase.payment()?.progress === 'done') this.buyAgain();
  }

  protected askForPassword(): void {
    this.goToStep(this.indexes().ACCOUNT);
    this.returned.set('password');
  }

  protected open(): void {
    // A failure needs nothing here: the purchase's state holds it.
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
    // The page may still be loading for the purchase that was taken up again.
    void this.loaded.then(() => this.open());
  }

  /** Takes the provider's answer out of the address. Until then a reload shows it again. */
  private forgetReturn(): void {
    this.returned.set(null);
    removeFromAddress(this.router, ['redirect_status']);
  }

  /** @param back what the address says if the buyer comes back from the provider's own page */
  private async resume(back?: WayBack): Promise<void> {
    if (await this.purchase.checkAndResumePendingPurchase(back)) {
      this.resumed.set(true);
      this.goToStep(this.indexes().CONFIRMATION);
    } else if (back && back.answer !== 'declined') this.returned.set('unknown');
    else if ((await this.goOnPaying()) || back) this.returned.set('unpaid');
    this.looking.set(false);
  }

  /**
   * Leads back to the payment for which a card was given last.
   * @returns false if there is no such payment
   */
  private async goOnPaying(): Promise<boolean> {
    const order = (await this.loaded) && this.purchase.restoreOrder();
    if (!order) return false;
    const { ACCOUNT, PAYMENT } = this.indexes();
    // A new payment session needs the new buyer's password, which isn't stored: it has to be typed again.
    this.wizard()?.goToStep(order === 'over' && this.signup() ? ACCOUNT : PAYMENT);
    return true;
  }
}
