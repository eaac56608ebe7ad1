import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

/**
 * Says that the server hides the figures at the moment, because it is busy. The component's content is the second line.
 */
@Component({
  selector: 'qlv-traffic-notice',
  imports: [DvIconComponent, TranslatePipe],
  template: `
    <dv-icon class="color-5" fontIcon="info" [size]="40" />
    <strong>{{ 'competition.statsHiddenTraffic' | translate }}</strong>
    <p class="text-dim"><ng-content /></p>
  `,
  styles: `
    :host {
      display: grid;
      justify-items: center;
      gap: var(--space-2);
      text-align: center;
    }
  `,
  host: { class: 'paper', role: 'status' },
})
export class TrafficNoticeComponent {}
