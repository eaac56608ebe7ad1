import { afterNextRender, Component, DestroyRef, DOCUMENT, inject, Injector, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { MAT_DIALOG_DATA, MatDialogClose, MatDialogRef } from '@angular/material/dialog';
import { firstValueFrom } from 'rxjs';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import { AppStore } from '#app/core/state/app.store';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { AutofocusDirective } from '#app/kit/widgets/autofocus.directive';
import type { FastSpringCheckoutRequest, SubmitResult } from '#app/commerce/subscriptions/api/purchase-records';
import { SubscriptionApi } from '#app/commerce/subscriptions/api/subscription.api';
import { StoredFormService } from '#app/commerce/subscriptions/form/page/stored-form.service';
import type { SubscriptionForm } from '#app/commerce/subscriptions/model/subscription-form';
import { FastspringService } from './fastspring.service';
import { describeFailure, type PaymentFailure } from './payment-failure';

export interface SubmitDialogData {
  form: SubscriptionForm;
  trialOnly: boolean;
  mcode?: string | null;
}

/** Dialogs lie above everything, so also above the provider's popup. */
const outOfSight = 'dialog-out-of-sight';

/**
 * Sends the order once and sees it through its payment. Closes with a result when the order is placed.
 * Open it with `disableClose`: only a failure lets the user out.
 */
@Component({
  selector: 'qlv-subscription-submit-dialog',
  imports: [AutofocusDirective, DialogComponent, LoadingComponent, MatButton, MatDialogClose],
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
  private readonly fastspring = inject(FastspringService);
  private readonly reports = inject(ErrorReportService);
  private readonly store = inject(AppStore);
  private readonly document = inject(DOCUMENT);
  private readonly life = inject(DestroyRef);
  private readonly injector = inject(Injector);

  protected readonly failure = signal<PaymentFailure | null>(null);

  constructor() {
    this.submit().catch((error: unknown) => this.fail(error));
  }

  /** The browser's Back from the card checkout can bring the page back just as it was left. */
  protected returned({ persisted }: PageTransitionEvent): void {
    if (persisted) this.dialog.close();
  }

  private async submit(): Promise<void> {
    const { form, mcode } = this.data;
    const result = (await this.api.submit({ ...form, mcode }, await this.stored.via())) ?? {};
    if (result.stripeCheckout) await this.leaveFor(result.stripeCheckout);
    else if (result.fastSpringCheckout) await this.payInPopup(result.fastSpringCheckout);
    else this.dialog.close(result || true);
  }

  private async leaveFor(checkout: { url: string }): Promise<void> {
    // As it was ordered: the page shows this when the buyer comes back.
    await this.stored.saveFormToStorage(this.data.form);
    await this.stored.saveCheckout(checkout);
    if (!checkout.url) throw new Error('Stripe checkout session is missing a redirect URL');
    this.document.location.assign(checkout.url);
  }

  private async payInPopup(checkout: FastSpringCheckoutRequest): Promise<void> {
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
        if (!this.failure()) this.dialog.close();
      });
    this.fastspring
      .onFastspringError()
      .pipe(takeUntilDestroyed(this.life))
      .subscribe((error) => this.fail(error));

    // Once it stands, a dialog hides all else on the page from screen readers: the popup has to come after that.
    await firstValueFrom(this.dialog.afterOpened());
    await new Promise<void>((resolve) => afterNextRender(() => resolve(), { injector: this.injector }));
    await this.fastspring.initiatePayment(checkout);
    if (!this.failure()) this.dialog.addPanelClass(outOfSight);
  }

  private note(message: string, data?: Record<string, unknown>): void {
    this.reports.addBreadcrumb({ category: 'payment', level: 'info', message, data });
  }

  private fail(error: unknown): void {
    if (this.failure()) return;
    const failure = describeFailure(error);
    this.failure.set(failure);
    this.dialog.removePanelClass(outOfSight);
    this.dialog.disableClose = false;

    const { trialOnly } = this.data;
    const { org, user } = this.store;
    // The body of a refusal may repeat what was typed.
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
