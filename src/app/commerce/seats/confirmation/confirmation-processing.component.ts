/*
 * Draws the progress of a purchase from three flags, which the parent has to set in a sensible
 * order. Until the final tick there are two rows, one for the payment and one for the account, and
 * each row is done or under way; the account's can also be still waiting. The final tick replaces
 * the heading and both rows at once.
 */
import { Component, input } from '@angular/core';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { TranslatePipe } from '@ngx-translate/core';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { ToldDirective } from '#app/kit/focus/told.directive';

/** Shows how far a purchase has come while the service sets up what was bought. */
@Component({
  selector: 'qlv-confirmation-processing',
  imports: [DvIconComponent, LoadingComponent, MatProgressSpinner, ToldDirective, TranslatePipe],
  template: `
    @if (showFinalTick()) {
      <dv-icon class="final done" fontIcon="check_circle" [isSolid]="true" [size]="96" aria-hidden="true" />
      <h2 qlvTold>{{ 'seatPurchase.steps.confirmation.processing.allDone' | translate }}</h2>
    } @else {
      <qlv-loading [sm]="true" />
      <h2>{{ 'seatPurchase.steps.confirmation.processing.title' | translate }}</h2>
      <ul>
        @if (paymentComplete()) {
          <li>
            <dv-icon class="done" fontIcon="check_circle" [isSolid]="true" aria-hidden="true" />
            {{ 'seatPurchase.steps.confirmation.processing.paymentComplete' | translate }}
          </li>
        } @else {
          <li>
            <mat-progress-spinner mode="indeterminate" [diameter]="24" aria-hidden="true" />
            <span role="status">{{ 'seatPurchase.steps.confirmation.processing.completingPayment' | translate }}</span>
          </li>
        }
        @if (accountSetupComplete()) {
          <li>
            <dv-icon class="done" fontIcon="check_circle" [isSolid]="true" aria-hidden="true" />
            {{ 'seatPurchase.steps.confirmation.processing.accountSetUp' | translate }}
          </li>
        } @else if (paymentComplete()) {
          <li>
            <mat-progress-spinner mode="indeterminate" [diameter]="24" aria-hidden="true" />
            <span role="status">{{ 'seatPurchase.steps.confirmation.processing.settingUpAccount' | translate }}</span>
          </li>
        } @else {
          <li class="text-dim">
            <dv-icon fontIcon="radio_button_unchecked" aria-hidden="true" />
            {{ 'seatPurchase.steps.confirmation.processing.accountToSetUp' | translate }}
          </li>
        }
      </ul>
    }
  `,
  styles: `
    :host {
      justify-items: center;
      text-align: center;
    }
    ul {
      display: grid;
      gap: var(--space-3);
      margin: 0;
      padding: 0;
      list-style: none;
    }
    li {
      display: flex;
      align-items: center;
      gap: var(--space-3);
    }
    .done {
      color: var(--success);
    }
    @media (prefers-reduced-motion: no-preference) {
      .final {
        animation: pop 0.6s;
      }
    }
    @keyframes pop {
      from {
        scale: 0;
      }
      70% {
        scale: 1.15;
      }
    }
  `,
  host: { class: 'paper stack' },
})
export class ConfirmationProcessingComponent {
  /**
   * Ticks the first row and, as long as the account is not set up, starts the spinner of the
   * second. While it is false the second row stays dimmed with an empty circle.
   */
  readonly paymentComplete = input.required<boolean>();
  /**
   * The template asks for this before `paymentComplete` in the second row, so it must not come
   * first: the account would be ticked while the payment still spins. The confirmation step sees
   * to that by storing PAYMENT_COMPLETE before it starts the animation.
   */
  readonly accountSetupComplete = input.required<boolean>();
  /**
   * Wins over the other two flags, whatever their values.
   */
  readonly showFinalTick = input.required<boolean>();
}
