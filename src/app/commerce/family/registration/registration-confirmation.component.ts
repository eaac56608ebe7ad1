/*
 * Shows the chosen plan out of the purchase form and lets the buyer change its seats. A change
 * puts a new plan into the form, and the signals derived from the form bring it back to the
 * template, so the form stays the one place that holds the order. Agreement to the terms is kept
 * only in this component, and the order goes on only with it.
 */
import { Component, computed, input, output, signal } from '@angular/core';
import { MatButton, MatIconButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { rawValueOf } from '#app/kit/state/raw-value-of';
import { type PurchaseForm, seatLimits, taxTypeOf, withSeats } from '#app/commerce/family/plan/family-plan';
import type { PlanType } from '#app/commerce/subscriptions/api/family-subscription.api';
import { MoneyPipe } from '#app/commerce/subscriptions/model/money.pipe';
import { RegistrationTermsComponent } from './registration-terms.component';

/**
 * Shows the order before it is paid for, with the last chance to change its seats, and asks for agreement to the terms.
 */
@Component({
  selector: 'registration-confirmation',
  imports: [DvIconComponent, MatButton, MatIconButton, MoneyPipe, RegistrationTermsComponent, TranslatePipe],
  template: `
    @if (plan(); as plan) {
      @let texts = type() === 'tutor' ? ['info4', 'info5', 'info6'] : ['info1', 'info2', 'info3'];
      <form class="paper stack" (submit)="$event.preventDefault(); tncAgreed() && done.emit()">
        <h2>{{ 'registrationConfirmation.summary' | translate }}</h2>
        <h3>{{ 'registrationConfirmation.' + texts[0] | translate }}</h3>
        <dl>
          <dt>{{ 'registrationConfirmation.' + texts[1] | translate }}</dt>
          <dd>{{ plan.baseTotal | money: plan.currency }}</dd>
          <dt>{{ 'registrationConfirmation.' + texts[2] | translate }}</dt>
          <dd class="seats">
            <button
              type="button"
              matIconButton
              disabledInteractive
              [disabled]="plan.tuteeCount <= limits.min"
              [attr.aria-label]="'registrationConfirmation.fewer' | translate"
              (click)="changeSeats(-1)"
            >
              <dv-icon fontIcon="remove" />
            </button>
            <output>{{ plan.tuteeCount }}</output>
            <button
              type="button"
              matIconButton
              disabledInteractive
              [disabled]="plan.tuteeCount >= limits.max"
              [attr.aria-label]="'registrationConfirmation.more' | translate"
              (click)="changeSeats(1)"
            >
              <dv-icon fontIcon="add" />
            </button>
          </dd>
          <dt>{{ 'registrationConfirmation.total' | translate }}</dt>
          <dd>
            <strong>{{ plan.total | money: plan.currency }}</strong>
            @if (plan.vat) {
              <small>{{ 'registrationSubscriptions.info21' | translate: { vat: plan.vat, taxType: taxType() } }}</small>
            }
          </dd>
        </dl>
        <qlv-registration-terms [country]="countryCode()" [(agreed)]="tncAgreed" />
        <div>
          <button type="submit" matButton="filled" [disabled]="!tncAgreed()">
            {{ 'registrationConfirmation.confirmOrder' | translate }}
          </button>
        </div>
      </form>
    }
  `,
  styles: `
    dl {
      display: grid;
      grid-template-columns: minmax(0, 1fr) auto;
      align-items: center;
      gap: var(--space-3);
      margin: 0;
    }
    dd {
      margin: 0;
      text-align: var(--line-end);
    }
    .seats {
      display: flex;
      align-items: center;
    }
    output {
      min-inline-size: 2ch;
      text-align: center;
      font-weight: 700;
    }
    strong {
      font: 700 var(--text-xl) / 1.2 var(--font-display);
    }
    small {
      display: block;
      color: var(--text-dim);
    }
  `,
})
export class RegistrationConfirmationComponent {
  /**
   * Holds the plan in its `Purchase` group. As long as that plan is null, the template shows
   * nothing at all.
   */
  readonly form = input.required<PurchaseForm>();
  readonly type = input<PlanType>('family');
  /** Country of the company whose terms hold; without it the British company's. */
  readonly countryCode = input<string>();
  /**
   * Name of the tax for the note under the total, which appears only if the plan's `vat` isn't
   * zero or missing.
   */
  readonly taxType = input(taxTypeOf());
  /**
   * Emitted on submit, and only if the terms are agreed to; the template checks this again besides
   * disabling the button.
   */
  readonly done = output();

  protected readonly limits = seatLimits;
  /**
   * Bound both ways to the checkbox of the terms. It starts as false in each new instance, so
   * agreement isn't carried over from an earlier one.
   */
  protected readonly tncAgreed = signal(false);
  private readonly value = rawValueOf(this.form);
  protected readonly plan = computed(() => this.value().Purchase.plan);

  /**
   * The limits are checked here as well as in the template, because `disabledInteractive` buttons
   * still receive clicks. At the upper limit a click on the add button gives one seat too many,
   * and the plan stays as it is.
   */
  protected changeSeats(step: 1 | -1): void {
    // This is the form's control, not the signal of the same name: only the control can be written
    // to.
    const { plan } = this.form().controls.Purchase.controls;
    // The 0 merely stands in for a missing plan, which the next line refuses anyway.
    const seats = (plan.value?.tuteeCount ?? 0) + step;
    // The plan is replaced as a whole, so that count and total change together: with 4 seats and a
    // step of -1, `withSeats` is asked for 3.
    if (plan.value && seats >= seatLimits.min && seats <= seatLimits.max) plan.setValue(withSeats(plan.value, seats));
  }
}
