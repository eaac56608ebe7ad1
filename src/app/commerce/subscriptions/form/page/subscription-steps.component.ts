import {
  afterRenderEffect,
  Component,
  computed,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  input,
  linkedSignal,
  output,
  untracked,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { SubscriptionCommentsComponent } from '#app/commerce/subscriptions/form/closing/subscription-comments.component';
import { SubscriptionCompleteComponent } from '#app/commerce/subscriptions/form/closing/subscription-complete.component';
import { SubscriptionSummaryComponent } from '#app/commerce/subscriptions/form/closing/subscription-summary.component';
import { SubscriptionTermsComponent } from '#app/commerce/subscriptions/form/closing/subscription-terms.component';
import { SubscriptionTrialSuccessComponent } from '#app/commerce/subscriptions/form/closing/subscription-trial-success.component';
import { noPaymentChoice } from '#app/commerce/subscriptions/form/payment/payment-choice';
import { SubscriptionBillingDetailsComponent } from '#app/commerce/subscriptions/form/payment/subscription-billing-details.component';
import { SubscriptionPaymentSummaryDialogComponent } from '#app/commerce/subscriptions/form/payment/subscription-payment-summary-dialog.component';
import { SubscriptionPaymentComponent } from '#app/commerce/subscriptions/form/payment/subscription-payment.component';
import { SubscriptionNewTeacherComponent } from '#app/commerce/subscriptions/form/people/subscription-new-teacher.component';
import { SubscriptionTeacherDetailsComponent } from '#app/commerce/subscriptions/form/people/subscription-teacher-details.component';
import { SubscriptionProductDetailsComponent } from '#app/commerce/subscriptions/form/products/subscription-product-details.component';
import { SubscriptionCountryComponent } from '#app/commerce/subscriptions/form/school/subscription-country.component';
import { SubscriptionSchoolDetailsComponent } from '#app/commerce/subscriptions/form/school/subscription-school-details.component';
import { SubscriptionSchoolSearchComponent } from '#app/commerce/subscriptions/form/school/subscription-school-search.component';
import { SubscriptionTrialIntroComponent } from '#app/commerce/subscriptions/form/school/subscription-trial-intro.component';
import { FastspringService } from '#app/commerce/subscriptions/form/submit/fastspring.service';
import { SentOrdersService } from '#app/commerce/subscriptions/form/submit/sent-orders.service';
import {
  type SubmitDialogData,
  SubscriptionSubmitDialogComponent,
} from '#app/commerce/subscriptions/form/submit/subscription-submit-dialog.component';
import type {
  CommentsRecord,
  PaymentMethodChoice,
  SubscriptionStage,
} from '#app/commerce/subscriptions/model/subscription-form';
import { SubscriptionService } from '#app/commerce/subscriptions/model/subscription.service';
import { AppStore } from '#app/core/state/app.store';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { guardUnsaved } from '#app/kit/state/unsaved-changes';
import { asShown, type FormSections, processState, wholeForm } from './form-state';
import { StoredFormService } from './stored-form.service';

/**
 * Shows the steps of the form, from its start to the order. It gives each step its part of the answers, and stores what
 * the step changes.
 */
@Component({
  selector: 'qlv-subscription-steps',
  imports: [
    SubscriptionBillingDetailsComponent,
    SubscriptionCommentsComponent,
    SubscriptionCompleteComponent,
    SubscriptionCountryComponent,
    SubscriptionNewTeacherComponent,
    SubscriptionPaymentComponent,
    SubscriptionProductDetailsComponent,
    SubscriptionSchoolDetailsComponent,
    SubscriptionSchoolSearchComponent,
    SubscriptionSummaryComponent,
    SubscriptionTeacherDetailsComponent,
    SubscriptionTermsComponent,
    SubscriptionTrialIntroComponent,
    SubscriptionTrialSuccessComponent,
    TranslatePipe,
  ],
  templateUrl: './subscription-steps.component.html',
  styleUrl: './subscription-steps.component.scss',
})
export class SubscriptionStepsComponent {
  private readonly dialog = inject(DialogService);
  private readonly stored = inject(StoredFormService);
  private readonly orders = inject(SentOrdersService);
  private readonly router = inject(Router);
  private readonly life = inject(DestroyRef);
  private readonly store = inject(AppStore);
  private readonly buyerId = this.store.user?.id;
  private readonly successPage = this.router.createUrlTree(['success'], { relativeTo: inject(ActivatedRoute).parent });

  readonly start = input.required<FormSections>();
  readonly signedIn = input.required<boolean>();
  readonly productType = input.required<string>();
  readonly preCountry = input<string | null>(null);
  /**
   * Says that the service refuses the order at these prices. The form must begin anew with these answers and fresh
   * prices.
   */
  readonly outdated = output<FormSections>();

  private readonly sections = linkedSignal(this.start);
  private readonly whole = computed(() => wholeForm(this.sections()));
  protected readonly state = computed(() => processState(this.whole(), this.signedIn()));
  protected readonly form = computed(() => asShown(this.whole(), this.state()));
  private isOrdered = false;
  private readonly preSummaryDue = computed(() => !!this.state().preSummaryDue);

  constructor() {
    // A visitor's form stays on the device; that of a signed-in user is gone with the page.
    guardUnsaved(() => {
      const { products, comments, submission } = this.sections();
      const isBeingSent = this.isOrdered || submission || !!comments.complete;
      return this.signedIn() && !!products.productsConfirmed && !isBeingSent;
    });
    effect(() => {
      const form = this.whole();
      if (!form.submission && this.isBuyerHere()) void this.stored.saveFormToStorage(form);
    });
    effect((onCleanup) => {
      if (this.preSummaryDue()) onCleanup(untracked(() => this.showSelection()));
    });

    const subscriptions = inject(SubscriptionService);
    const mainHolder = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const reached: SubscriptionStage[] = [];
    let before: SubscriptionStage | undefined;
    afterRenderEffect(() => {
      const { currentStage } = this.state();
      if (before !== undefined && currentStage !== before) goOnFromHere(mainHolder);
      before = currentStage;
      // The page doesn't scroll to the first question, because the text above it should be read as well.
      const isFirst = currentStage === (this.signedIn() ? 'products' : 'location');
      if (!isFirst) subscriptions.processStage(reached, currentStage, mainHolder);
    });

    // The payment popup can stay open after its dialog: the buyer may still pay there after an error.
    inject(FastspringService)
      .onOrderComplete()
      .pipe(takeUntilDestroyed())
      .subscribe(() => void this.finish());
  }

  protected write(change: Partial<FormSections>): void {
    this.sections.update((sections) => ({ ...sections, ...change }));
  }

  /** Both the payment step and the last one ask for the purchase order number: the one typed later counts. */
  protected choosePayment(payment: PaymentMethodChoice): void {
    const { payment: before, comments } = this.sections();
    const isNewNumber = payment.invoice?.purchaseOrderNo !== (before ?? noPaymentChoice).invoice?.purchaseOrderNo;
    this.write({ payment, ...(isNewNumber && { comments: { ...comments, purchaseOrderNumber: undefined } }) });
  }

  protected completeComments(comments: CommentsRecord): void {
    const { payment } = this.form();
    const purchaseOrderNo = comments.purchaseOrderNumber;
    if (payment?.invoice && purchaseOrderNo && comments.complete) {
      this.write({ payment: { ...payment, invoice: { ...payment.invoice, purchaseOrderNo } } });
    }
    this.write({ comments });
    if (comments.complete && this.state().formComplete) void this.completeFormSubmission();
  }

  /** False once the session has ended: a signed-in user's form must not become a visitor's. */
  private isBuyerHere(): boolean {
    return this.store.user?.id === this.buyerId;
  }

  /** @returns a function that closes the dialog, in case the form changes meanwhile */
  private showSelection(): () => void {
    const { products, payment, total } = this.whole();
    const dialog = this.dialog.open(SubscriptionPaymentSummaryDialogComponent, {
      data: { products, payment, total },
      width: '36rem',
      autoFocus: '.actions button',
    });
    const seen = dialog.afterClosed().subscribe(() => this.write({ preSummary: true }));
    return () => {
      seen.unsubscribe();
      dialog.close();
    };
  }

  private async completeFormSubmission(): Promise<void> {
    const form = this.form();
    const data: SubmitDialogData = { form, trialOnly: this.state().trialOnly, mcode: form.mcode };
    const dialog = this.dialog.open(SubscriptionSubmitDialogComponent, {
      data,
      width: '32rem',
      disableClose: true,
      closeOnNavigation: false,
    });
    const sending = dialog.componentInstance;
    if (await firstValueFrom(dialog.afterClosed())) return this.finish();
    this.write({ comments: { ...form.comments, complete: false } });
    if (sending.isRefused && this.isBuyerHere() && !this.life.destroyed) this.outdated.emit(this.sections());
  }

  /**
   * Shows that the order is placed, on a page with an address of its own, which can be loaded again and reached from
   * elsewhere.
   */
  private async finish(): Promise<void> {
    this.isOrdered = true;
    const form = this.form();
    if (this.isBuyerHere()) {
      const sent = (await this.orders.like(form)) ?? { form, before: [], at: Date.now() };
      await this.orders.keep({ ...sent, ...this.orders.owner(), placed: true });
    }
    await this.stored.clear();
    // A buyer who left the form while the order was on its way can go back to the page that they are on now.
    await this.router.navigateByUrl(this.successPage, { replaceUrl: !this.life.destroyed });
  }
}

/** What was pressed has gone, with its step or its dialog: the keyboard goes on in the step that waits. */
function goOnFromHere(steps: HTMLElement): void {
  const waiting = steps.querySelector<HTMLElement>('.active-step');
  if (!waiting || document.activeElement !== document.body) return;
  waiting.tabIndex = -1;
  waiting.focus({ preventScroll: true });
}
