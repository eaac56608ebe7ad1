import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

/** What has gone wrong with a purchase, and another try. */
@Component({
  selector: 'qlv-confirmation-failed',
  imports: [DvButtonComponent, DvIconComponent, TranslatePipe],
  template: `
    <dv-icon class="text-danger" fontIcon="error" [size]="64" aria-hidden="true" />
    <div role="alert">
      <h2>{{ 'seatPurchase.steps.confirmation.error.title' | translate }}</h2>
      <p>{{ errorMessage() }}</p>
    </div>
    <dv-button [text]="'seatPurchase.steps.confirmation.error.tryAgain' | translate" (onClick)="retry.emit()" />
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
  readonly errorMessage = input.required<string>();
  readonly retry = output<void>();
}
