import { Component, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { ButtonSpinnerComponent } from '#app/kit/state/button-spinner.component';

/** The last row of a form, with the button that sends it. The button turns while the form is being sent. */
@Component({
  selector: 'qlv-submit-row',
  imports: [ButtonSpinnerComponent, MatButton],
  template: `
    <button
      matButton="filled"
      type="submit"
      [class.warn-button]="warn()"
      [disabled]="disabled() || busy()"
      [showProgress]="busy()"
    >
      <ng-content />
      <qlv-button-spinner progressIndicator />
    </button>
  `,
  styles: `
    :host {
      display: flex;
      justify-content: flex-end;
    }
  `,
})
export class SubmitRowComponent {
  readonly busy = input.required<boolean>();
  readonly disabled = input(false);
  readonly warn = input(false);
}
