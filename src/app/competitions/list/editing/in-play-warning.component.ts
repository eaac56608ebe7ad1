import { Component } from '@angular/core';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

/** Warns that pupils are playing in a battle that is about to be deleted. */
@Component({
  selector: 'qlv-in-play-warning',
  imports: [DvIconComponent],
  template: '<dv-icon svgIcon="exclamation-mark-red" [size]="24" /><ng-content />',
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: var(--space-2);
      color: var(--text-danger);
      font-weight: 700;
    }
    dv-icon {
      flex: none;
    }
  `,
})
export class InPlayWarningComponent {}
