/*
 * Shows a badge and, if a remaining time is given, the countdown next to it. The time is only
 * passed through to the timer, which chooses the units.
 */
import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Shop2CountdownTimerComponent } from './shop2-countdown-timer.component';
import type { TimeRemaining } from './time-remaining';

/**
 * Badge and time share a line and wrap if need be. From a width of 768 pixels they stand one above
 * the other in larger type.
 */
@Component({
  selector: 'qlv-shop2-limited-edition-banner',
  imports: [Shop2CountdownTimerComponent, TranslatePipe],
  template: `
    <strong>{{ 'SHOP.limitedEdition.badge' | translate }}</strong>
    @if (timeRemaining(); as left) {
      <span
        >{{ 'SHOP.limitedEdition.expiresIn' | translate }}: <qlv-shop2-countdown-timer [timeRemaining]="left"
      /></span>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      justify-content: center;
      gap: 0 var(--space-2);
      padding-block: var(--space-1);
      font: 700 var(--text-xs) / 1.4 var(--font-display);
      text-align: center;

      @media (width >= 768px) {
        flex-direction: column;
        padding: 0;
        font-size: var(--text-sm);
      }
    }
    strong {
      font-weight: 800;

      @media (width >= 768px) {
        font-size: var(--text-lg);
      }
    }
  `,
})
export class Shop2LimitedEditionBannerComponent {
  /**
   * With null or undefined only the badge is left. A time whose units are all 0 is still an
   * object, so it is shown.
   */
  readonly timeRemaining = input<TimeRemaining | null>();
}
