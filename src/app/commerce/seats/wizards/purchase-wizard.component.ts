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
import { SeatPurchaseService } from '#app/commerce/seats/purchase/seat-purchase.service';
import { StepSeatsComponent } from '#app/commerce/seats/seat-count/step-seats.component';
import { SubscriptionInfoComponent } from '#app/commerce/seats/subscription-info.component';
import { seatPurchaseStepIndexes } from './step-indexes';

/** What the card provider's own page adds to the address when it leads back. */
const outcomes: Readonly<Record<string, 'open' | 'taken'>> = { succeeded: 'taken', pending: 'taken', failed: 'open' };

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
  protected readonly returned = signal<'declined' | 'paid' | null>(null);

  protected readonly loadError = computed(() => !this.refused() && this.purchase.configError());
  /** An organisation buys in its own country or not at all; who signs up is told with the choice of the country. */
  protected readonly unavailableIn = computed(() => {
    const country = this.purchase.selectedCountry();
    return !this.signup() && country && !country.purchaseAllowed ? country.name : null;
  });

  /** What has become of the money isn't known yet: nobody goes back to pay again. */
  protected readonly isSettling = computed(
    () => this.purchase.statusPolling() || !!this.purchase.purchaseStatus()?.timedOut,
  );
  /** Neither the provider's own page nor a finished purchase is held up by a question. */
  protected readonly hasChanges = computed(() => {
    const step = this.currentStepIndex();
    return step > 0 && step < this.indexes().CONFIRMATION && !this.purchase.paying() && !this.refused();
  });

  constructor() {
    const { redirect_status } = inject(ActivatedRoute).snapshot.queryParams;
    removeFromAddress(this.router, ['payment_intent', 'payment_intent_client_secret']);
    inject(DestroyRef).onDestroy(() => void this.purchase.reset());
    afterNextRender(() => {
      this.open();
      void this.resume(outcomes[redirect_status]);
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
    this.load()().catch(() => undefined);
  }

  protected async retryPayment(): Promise<void> {
    await this.purchase.clearForPaymentRetry();
    // After a reload, what the buyer had chosen is gone.
    this.goToStep(this.resumed() ? 0 : this.indexes().PAYMENT);
    this.resumed.set(false);
  }

  /** Until then, a reload tells it again. */
  protected forgetReturn(): void {
    this.returned.set(null);
    removeFromAddress(this.router, ['redirect_status']);
  }

  /** @param told how a payment on the provider's own page has gone, where the buyer comes back from there */
  private async resume(told?: 'open' | 'taken'): Promise<void> {
    if (await this.purchase.checkAndResumePendingPurchase(told)) {
      this.resumed.set(true);
      this.goToStep(this.indexes().CONFIRMATION);
    } else if (told) {
      // For money that was taken: the browser has kept no record by which to ask what has become of it.
      this.returned.set(told === 'taken' ? 'paid' : 'declined');
    }
    this.looking.set(false);
  }
}
