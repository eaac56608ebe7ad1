import { CdkTextareaAutosize } from '@angular/cdk/text-field';
import type { HttpErrorResponse } from '@angular/common/http';
import { Component, computed, inject, linkedSignal, resource, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { ConfirmationService } from '#app/core/domain/confirmation.service';
import { failureText } from '#app/core/net/clients/server-text';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import type { FailedFamilyPayment, FailedPaymentOutcome } from '#app/core/net/endpoints/staff/purchase-records';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { action } from '#app/kit/state/action';
import { despiteLostAnswer } from '#app/kit/state/despite-lost-answer';
import { Loaded } from '#app/kit/state/loaded.component';
import { injectTellIfLeft } from '#app/kit/state/tell-if-left';
import { momentText } from '#app/staff/purchases/formats';
import { masked, unmasked } from './masked-form';

type FailureDetails = Pick<HttpErrorResponse, 'name' | 'status' | 'statusText' | 'url' | 'message' | 'error'>;
type Outcome = FailedPaymentOutcome & Partial<FailureDetails> & { failed?: true };

/** Picks what helps staff from a failed call; its headers don't. */
function asOutcome(failure: unknown): Outcome {
  const { name, status, statusText, url, message, error } = failure as HttpErrorResponse;
  return { name, status, statusText, url, message, error, failed: true };
}

const asJson = (value: object) => JSON.stringify(masked(value), null, 2);

/**
 * Lists families and tutors who have paid, but whose account could not be set up. Staff correct the form and send it
 * again.
 */
@Component({
  selector: 'qlv-admin-failed-family-payment',
  imports: [CdkTextareaAutosize, Loaded, LoadingComponent, MatButton],
  templateUrl: './admin-failed-family-payment.component.html',
  styleUrl: './admin-failed-family-payment.component.scss',
})
export class AdminFailedFamilyPaymentComponent {
  private readonly api = inject(AdminApi);
  private readonly confirmation = inject(ConfirmationService);
  private readonly tellIfLeft = injectTellIfLeft();

  private readonly loads = signal(0);
  /** The list disappears while it loads again, so that nobody edits a form that is about to be replaced. */
  protected readonly results = resource({ params: this.loads, loader: () => this.api.getFailedFamilyPayments() });
  /** The payment whose form is being edited. A new list begins without one. */
  protected readonly selected = linkedSignal<unknown, FailedFamilyPayment | null>({
    source: () => (this.results.hasValue() ? this.results.value() : null),
    computation: () => null,
  });
  protected readonly editableContent = linkedSignal(() => asJson(this.selected()?.form ?? {}));
  protected readonly retryResult = linkedSignal<unknown, Outcome | null>({
    source: this.selected,
    computation: () => null,
  });
  protected readonly shownResult = computed(() => {
    const result = this.retryResult();
    return result && asJson(result);
  });
  /** Ids of the registrations that went through. They stay in the list until it is loaded again. */
  private readonly settled = signal<readonly number[]>([]);
  protected readonly canRetry = computed(() => !this.settled().includes(this.selected()?.id ?? 0));

  protected readonly retry = action(async ({ id, form }: FailedFamilyPayment) => {
    this.retryResult.set(null);
    try {
      const edited = JSON.parse(this.editableContent()) as object;
      // A registration that has gone through is no longer in the list.
      const result = await despiteLostAnswer<FailedPaymentOutcome>(
        () => this.api.retryFailedFamilyPayment(id, unmasked(edited, form)),
        async () => {
          const isWaiting = (await this.api.getFailedFamilyPayments()).some((entry) => entry.id === id);
          return isWaiting ? undefined : { success: true };
        },
      );
      if (result.success) this.settled.update((ids) => [...ids, id]);
      this.retryResult.set(result);
    } catch (failure) {
      this.tellFailure(id, failure);
    }
  });

  protected readonly resolve = action(async ({ id }: FailedFamilyPayment) => {
    const sure = await this.confirmation.ask({
      title: 'Mark as resolved',
      message:
        'Are you sure you want to mark this as resolved and remove it from this list? Generally do this if it has ' +
        'been manually resolved on the admin site.',
    });
    if (!sure) return;
    try {
      await this.api.resolveFailedFamilyPayment(id);
      this.init();
    } catch (failure) {
      this.tellFailure(id, failure);
    }
  });

  private tellFailure(id: number, failure: unknown): void {
    this.retryResult.set(asOutcome(failure));
    this.tellIfLeft(failure, `Registration #${id}: ${failureText(failure) ?? 'Failed'}`);
  }

  protected readonly saving = computed(() => this.retry.busy() || this.resolve.busy());

  /** Loads the list again. */
  protected init(): void {
    this.loads.update((loads) => loads + 1);
  }

  protected select(entry: FailedFamilyPayment): void {
    if (!this.saving()) this.selected.set(entry);
  }

  /** @param ts in Unix seconds */
  protected moment(ts: number): string {
    return momentText(ts * 1000);
  }
}
