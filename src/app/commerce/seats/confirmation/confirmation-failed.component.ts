/*
 * Draws the screen for a failed purchase from its inputs alone and keeps no state. The message
 * stands in an alert region. A payment in `stranded` adds its reference and time, and puts the
 * support link where the button would be. Without one, the button emits `retry`, and the parent
 * decides what another try means.
 */
import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DatePipe } from '#app/core/display/date.pipe';
import { SupportLinkComponent } from '#app/commerce/subscriptions/form/support-link.component';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import type { PendingPurchaseRecord } from '#app/commerce/seats/purchase/seat-purchase-records';

/**
 * Says what has gone wrong with a purchase. It offers another try, or our support if the money has been taken already.
 */
@Component({
  selector: 'qlv-confirmation-failed',
  imports: [DatePipe, DvButtonComponent, DvIconComponent, SupportLinkComponent, TranslatePipe],
  template: `
    <dv-icon class="text-danger" fontIcon="error" [size]="64" aria-hidden="true" />
    <div role="alert">
      <h2>{{ 'seatPurchase.steps.confirmation.error.title' | translate }}</h2>
      <p>{{ errorMessage() }}</p>
      @if (paid()) {
        <p>{{ 'seatPurchase.steps.confirmation.error.paid' | translate }}</p>
      }
      @if (stranded(); as payment) {
        <p>{{ 'seatPurchase.steps.confirmation.error.stranded' | translate }}</p>
        <p>
          <strong>{{ payment.reference }}, {{ payment.createdAt | qlvDate: 'datetime2' }}</strong>
        </p>
      }
    </div>
    @if (stranded()) {
      <qlv-support-link />
    } @else {
      <dv-button
        [text]="'seatPurchase.steps.confirmation.error.' + (paid() ? 'askAgain' : 'tryAgain') | translate"
        (onClick)="retry.emit()"
      />
    }
  `,
  styles: `
    :host {
      justify-items: center;
      text-align: center;
    }
  `,
  host: { class: 'paper stack' },
})
export class ConfirmationFailedComponent {
  /**
   * Text ready for display, not a key: the template shows it without translating it.
   */
  readonly errorMessage = input.required<string>();
  /**
   * Adds a line about the payment and turns the button's label from `tryAgain` into `askAgain`. It
   * does not remove the button: with `paid` true and `stranded` null, as after a time-out, another
   * try is still offered.
   */
  readonly paid = input(false);
  /** The payment that was taken without anything being delivered; null if no money was taken. */
  readonly stranded = input<PendingPurchaseRecord | null>(null);
  readonly retry = output<void>();
}
