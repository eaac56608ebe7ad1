import { Component, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';

/** The button that ends a step with a form; its content is the label. It can't be pressed while something is missing or wrong. */
@Component({
  selector: 'qlv-step-continue',
  imports: [MatButton, TranslatePipe],
  template: `
    @if (missing()) {
      <p id="to-complete" class="text-dim">{{ 'seatPurchase.toComplete' | translate: { fields: missing() } }}</p>
    }
    <button
      type="submit"
      matButton="filled"
      disabledInteractive
      [disabled]="!!missing()"
      [attr.aria-describedby]="missing() ? 'to-complete' : null"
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
