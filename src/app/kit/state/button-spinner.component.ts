import { Component } from '@angular/core';
import { MatProgressSpinner } from '@angular/material/progress-spinner';

/** Stands in for the text of a button while its `showProgress` is set: `<qlv-button-spinner progressIndicator />`. */
@Component({
  selector: 'qlv-button-spinner',
  imports: [MatProgressSpinner],
  template: `<mat-progress-spinner mode="indeterminate" [diameter]="24" [strokeWidth]="2" />`,
  styles: `
    :host {
      --mat-progress-spinner-active-indicator-color: currentcolor;
    }
  `,
  host: { 'aria-hidden': 'true' },
})
export class ButtonSpinnerComponent {}
