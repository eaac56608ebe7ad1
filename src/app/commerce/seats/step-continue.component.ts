import { Component, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';

/** The button that ends a step with a form; its content is the label. It can't be pressed while something is missing. */
@Component({
  selector: 'qlv-step-continue',
  imports: [MatButton, TranslatePipe],
  template: `
    @if (missing()) {
      <p id="still-needed" class="text-dim">{{ 'seatPurchase.stillNeeded' | translate: { fields: missing() } }}</p>
    }
    <button
      type="submit"
      matButton="filled"
      disabledInteractive
      [disabled]="!!missing()"
      [attr.aria-describedby]="missing() ? 'still-needed' : null"
    >
      <ng-content />
    </button>
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class StepContinueComponent {
  /** The names of the fields that aren't right yet; empty when all are. */
  readonly missing = input.required<string>();
}
