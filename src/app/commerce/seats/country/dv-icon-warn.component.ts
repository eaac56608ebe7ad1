import { Component } from '@angular/core';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

/** The warning sign beside a notice that nothing can be bought. */
@Component({
  selector: 'dv-icon-warn',
  imports: [DvIconComponent],
  template: '<dv-icon fontIcon="warning" aria-hidden="true" />',
  styles: `
    :host {
      display: flex;
      align-items: center;
      justify-content: center;
      color: var(--status-waiting);
    }
  `,
})
export class DvIconWarnComponent {}
