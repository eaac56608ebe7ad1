/*
 * Checks a typed discount code with the service and closes the dialog with the answer if it holds
 * a discount. Submitting the form runs the check; the other outcomes stay in the dialog as a
 * message below the field, which the next input clears. The code signal links the field to the
 * check and holds the trimmed text, so spaces alone count as empty.
 */
import { Component, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatDialogClose, MatDialogRef } from '@angular/material/dialog';
import { MatFormField, MatInput } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import type { Phrase } from '#app/core/display/wording';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { action } from '#app/kit/state/action';
import type { DiscountCodeInfo } from '#app/commerce/subscriptions/api/purchase-records';
import { SubscriptionApi } from '#app/commerce/subscriptions/api/subscription.api';

/**
 * For an answer that names no error but has no id either, so there is no discount to hand over.
 */
const problem: Phrase = { key: 'subscriptionDiscount.errors.problemWithThatCode' };
/**
 * For a request that failed or brought no answer, which says nothing about whether the code is
 * valid.
 */
const notChecked: Phrase = { key: 'subscriptionDiscount.errors.notChecked' };

/** Asks for a discount code. It closes with the discount once the service has accepted the code. */
@Component({
  selector: 'qlv-subscription-discount',
  imports: [DialogComponent, MatButton, MatDialogClose, MatFormField, MatInput, TranslatePipe],
  template: `
    <form (submit)="$event.preventDefault(); check()">
      <qlv-dialog [title]="'subscriptionDiscount.discountCode' | translate" [loading]="check.busy()">
        @let label = 'subscriptionDiscount.code' | translate;
        <mat-form-field subscriptSizing="dynamic">
          <input
            #field
            matInput
            autocomplete="off"
            autocapitalize="characters"
            spellcheck="false"
            [placeholder]="label"
            [attr.aria-label]="label"
            (input)="code.set(field.value.trim()); error.set(null)"
          />
        </mat-form-field>
        @if (error(); as error) {
          <p class="text-danger" role="alert">{{ error.key | translate: error.params }}</p>
        }
        <ng-container actions>
          <button type="button" matButton matDialogClose>{{ 'COMMON.cancel' | translate }}</button>
          <button type="submit" matButton="filled" [disabled]="!code() || check.busy()">
            {{ 'COMMON.apply' | translate }}
          </button>
        </ng-container>
      </qlv-dialog>
    </form>
  `,
  styles: `
    mat-form-field {
      inline-size: 100%;
    }
    p {
      margin-block: var(--space-2) 0;
      overflow-wrap: anywhere;
    }
  `,
})
export class SubscriptionDiscountComponent {
  private readonly api = inject(SubscriptionApi);
  /**
   * The opener gets a DiscountCodeInfo only after an accepted code; Cancel closes without one.
   */
  private readonly dialog = inject<MatDialogRef<unknown, DiscountCodeInfo>>(MatDialogRef);

  protected readonly code = signal('');
  protected readonly error = signal<Phrase | null>(null);

  protected readonly check = action(async () => {
    if (!this.code()) return;
    // A failure is told below the field, like a refusal, and not by `action`.
    const answer = await this.api.discountCode(this.code()).catch((failure) => {
      console.warn('A discount code was not checked:', errorToText(failure));
      return undefined;
    });
    // The order matters: a missing answer has no properties to read, and an error wins over an id,
    // so a refused code can't close the dialog even if the answer carries both.
    if (!answer) this.error.set(notChecked);
    else if (answer.error) {
      // The error becomes the end of the key: 'used' would look up
      // subscriptionDiscount.errors.used, so each error that the service can send needs such a
      // text.
      this.error.set({
        key: `subscriptionDiscount.errors.${answer.error}`,
        params: { code: answer.code ?? this.code() },
      });
    } else if (answer.id) this.dialog.close(answer);
    else this.error.set(problem);
  });
}
