import { afterNextRender, Component, computed, DestroyRef, DOCUMENT, inject, Injector, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogClose, MatDialogRef } from '@angular/material/dialog';
import { firstValueFrom } from 'rxjs';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { asText, type Phrase } from '#app/core/display/wording';
import { ConfirmationService } from '#app/core/domain/confirmation.service';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import { withTimeout } from '#app/core/platform/with-timeout';
import { AppStore } from '#app/core/state/app.store';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { AutofocusDirective } from '#app/kit/focus/autofocus.directive';
import { holdPage } from '#app/kit/state/hold-page';
import type { FastSpringCheckoutRequest, SubmitResult } from '#app/commerce/subscriptions/api/purchase-records';
import { SubscriptionApi } from '#app/commerce/subscriptions/api/subscription.api';
import { StoredFormService } from '#app/commerce/subscriptions/form/page/stored-form.service';
import type { SubscriptionForm } from '#app/commerce/subscriptions/model/subscription-form';
import { FastspringService } from './fastspring.service';
import { describeFailure, isAnswered, isOrderRefused, type PaymentFailure, UnansweredError } from './payment-failure';
import { hadAtFirst, hasMore, mailOf, mayBeOfOthers, type SentOrder, SentOrdersService } from './sent-orders.service';

export interface SubmitDialogData {
  form: SubscriptionForm;
  trialOnly: boolean;
  mcode?: string | null;
}

const answerLimitMs = 30_000;

const notSent: Phrase = { key: 'subscriptionSummary.unanswered.notSent' };

const mayHaveArrived = (form: SubscriptionForm): Phrase =>
  form.payment?.type === 'card'
    ? { key: 'subscriptionSummary.unanswered.notPaid' }
    : { key: 'subscriptionSummary.unanswered.mayHaveArrived', params: { email: mailOf(form) } };

/** Class that hides this dialog while the provider's popup is open, because dialogs lie above everything else. */
const outOfSight = 'dialog-out-of-sight';

/**
 * Sends the order once and follows its payment. It closes with a result when the order is placed. Open it with
 * `disableClose`, so that the user can only leave it after a failure.
 */
@Component({
  selector: 'qlv-subscription-submit-dialog',
  imports: [AutofocusDirective, DialogComponent, LoadingComponent, MatButton, MatDialogClose, TranslatePipe],
  templateUrl: './subscription-submit-dialog.component.html',
  styles: `
    .details {
      padding: var(--space-3);
      border-inline-start: 4px solid var(--danger);
      border-radius: var(--radius-sm);
      background: var(--surface-soft);
      font-weight: 700;
    }
    pre {
      margin: 0;
      font-size: var(--text-xs);
      overflow-wrap: anywhere;
      white-space: pre-wrap;
    }
    button {
      flex: 1;
    }
  `,
  host: { '(window:pageshow)': 'returned($event)' },
})
export class SubscriptionSubmitDialogComponent {
  private readonly data = inject<SubmitDialogData>(MAT_DIALOG_DATA);
  private readonly dialog = inject<MatDialogRef<unknown, SubmitResult | true>>(MatDialogRef);
  private readonly api = inject(SubscriptionApi);
  private readonly stored = inject(StoredFormService);
  private readonly orders = inject(SentOrdersService);
  private readonly confirmation = inject(ConfirmationService);
  private readonly fastspring = inject(FastspringService);
  private readonly reports = inject(ErrorReportService);
  private readonly store = inject(AppStore);
  private readonly document = inject(DOCUMENT);
  private readonly translate = inject(TranslateService);
  private readonly life = inject(DestroyRef);
  private readonly injector = inject(Injector);

  protected readonly failure = signal<PaymentFailure | null>(null);
  protected readonly details = computed(() => asText(this.translate, this.failure()?.errorDetails ?? ''));
  /** Key of the heading. */
  protected readonly title = computed(() => {
    const failure = this.failure();
    if (!failure) return 'subscriptionSummary.processing';
    return failure.isUnanswered ? 'subscriptionSummary.unanswered.title' : 'seatPurchase.steps.payment.errorTitle';
  });
  /** True once the payment popup has told of an error. The dialog then stays until it has told the buyer. */
  private hasPopupFailed = false;
  /** True if the service has looked at the order and refused it. */
  isRefused = false;

  constructor() {
    this.submit().catch((error: unknown) => this.fail(error));
  }

  /**
   * The browser's Back button can bring this page back from the card checkout as it was left, with the dialog still
   * open.
   */
  protected returned({ persisted }: PageTransitionEvent): void {
    if (persisted) this.dialog.close();
  }

  /** Sends the order, unless it has been sent already: from this page, in another tab or by a colleague. */
  private async submit(): Promise<void> {
    const form = { ...this.data.form, mcode: this.data.mcode };
    const via = await this.stored.via();
    const bodyOf = (ordered: SubscriptionForm) => JSON.stringify(this.api.formatSubmission(ordered, via));
    const body = bodyOf(form);
    const before = await this.orders.whatIsThere(form).catch((error: unknown) => {
      throw isAnswered(error) ? error : new UnansweredError(notSent);
    });
    const earlier = await this.orders.like(form);
    const hasArrived = !!earlier && !earlier.placed && hasMore(before, earlier.before);
    const isSame = !!earlier && bodyOf(earlier.form) === body;
    if (hasArrived && isSame && !mayBeOfOthers(earlier)) return this.dialog.close(true);
    const isUnpaid = earlier?.checkout?.url && !earlier.placed && !hasArrived;
    if (isUnpaid && isSame) {
      // Somebody else may have gone to this checkout before. Whoever pays there is told of it.
      await this.orders.keep({ ...earlier, ...this.orders.owner() });
      return this.leaveFor(earlier.checkout);
    }
    const isAnother = hasArrived || hasMore(before, hadAtFirst(form));
    if (isAnother && !(await this.wantsAnother(form))) return this.dialog.close();

    const order: SentOrder = { form, before, at: Date.now(), ...this.orders.owner() };
    await this.orders.keep(order);
    // Whoever left meanwhile wouldn't learn how it ends.
    const { stripeCheckout, fastSpringCheckout } = await holdPage(() => this.send(order, via));
    if (stripeCheckout) {
      await this.orders.keep({ ...order, checkout: stripeCheckout });
      this.leaveFor(stripeCheckout);
    } else if (fastSpringCheckout) await this.payInPopup(fastSpringCheckout, order);
    else this.dialog.close(true);
  }

  /** Sends the order. If the answer is lost, it looks whether the order has arrived all the same. */
  private async send(order: SentOrder, via: string): Promise<SubmitResult> {
    try {
      return (await withTimeout(this.api.submit(order.form, via), 'The order', answerLimitMs)) ?? {};
    } catch (error) {
      this.isRefused = isOrderRefused(error);
      if (this.isRefused) await this.orders.forget(({ at }) => at === order.at);
      else if (order.form.payment?.type !== 'card' && (await this.orders.arrives(order))) return {};
      throw isAnswered(error) ? error : new UnansweredError(mayHaveArrived(order.form));
    }
  }

  private wantsAnother({ school }: SubscriptionForm): Promise<boolean> {
    return this.confirmation.ask({
      title: { key: 'subscriptionRenew.another.title' },
      message: { key: 'subscriptionRenew.another.text', params: { name: school?.name } },
      action: { key: 'subscriptionRenew.another.order' },
    });
  }

  private leaveFor({ url }: { url: string }): void {
    if (!url) throw new Error('Stripe checkout session is missing a redirect URL');
    this.document.location.assign(url);
  }

  private async payInPopup(checkout: FastSpringCheckoutRequest, sent: SentOrder): Promise<void> {
    const { reference, currency, amount } = checkout;
    const { id: orgId, type: orgType } = this.store.org ?? {};
    this.note('Initiating FastSpring payment', { reference, currency, amount, orgId, orgType });
    this.fastspring
      .onOrderComplete()
      .pipe(takeUntilDestroyed(this.life))
      .subscribe((order) => {
        this.note('FastSpring payment successful', { id: order.id, reference: order.reference });
        this.dialog.close(true);
      });
    this.fastspring
      .onPopupClosed()
      .pipe(takeUntilDestroyed(this.life))
      .subscribe(() => {
        this.note('FastSpring payment canceled by user');
        if (!this.hasPopupFailed) this.dialog.close();
      });
    this.fastspring
      .onFastspringError()
      .pipe(takeUntilDestroyed(this.life))
      .subscribe((error) => void this.failUnlessPaid(error, sent));

    // An open dialog hides the rest of the page from screen readers. The popup must come later, or it would be hidden
    // as well.
    await firstValueFrom(this.dialog.afterOpened());
    await new Promise<void>((resolve) => afterNextRender(() => resolve(), { injector: this.injector }));
    await this.fastspring.initiatePayment(checkout);
    if (!this.hasPopupFailed) this.dialog.addPanelClass(outOfSight);
  }

  private note(message: string, data?: Record<string, unknown>): void {
    this.reports.addBreadcrumb({ category: 'payment', level: 'info', message, data });
  }

  /**
   * The error may be all that has come of an answer to a charged card. The popup has been open for minutes at most, so
   * what the school has got since is this order and no colleague's.
   */
  private async failUnlessPaid(error: unknown, sent: SentOrder): Promise<void> {
    this.hasPopupFailed = true;
    this.dialog.removePanelClass(outOfSight);
    if (await this.orders.hasArrived(sent)) this.dialog.close(true);
    else this.fail(error);
  }

  private fail(error: unknown): void {
    if (this.failure()) return;
    const failure = describeFailure(error);
    this.failure.set(failure);
    this.dialog.removePanelClass(outOfSight);
    this.dialog.disableClose = false;

    const { trialOnly } = this.data;
    const { org, user } = this.store;
    // Only the message is reported: the body of a refusal may repeat what the buyer has typed.
    this.reports.captureCritical(error instanceof Error ? error : new Error(errorToText(error)), {
      tags: {
        paymentType: trialOnly ? 'trial' : 'subscription',
        paymentMethod: failure.code ? 'fastspring' : 'stripe',
      },
      extra: {
        paymentDetails: {
          orgId: org?.id ?? 'unknown',
          orgName: org?.name ?? 'unknown',
          userEmail: user?.email ?? 'unknown',
          formType: trialOnly ? 'trial' : 'payment',
        },
        errorCode: failure.code ?? 'unknown',
        errorMessage: failure.message ?? 'unknown',
      },
    });
  }
}
