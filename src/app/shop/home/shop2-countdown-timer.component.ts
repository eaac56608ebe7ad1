/*
 * Picks three units from the remaining time and joins them with colons. It has no clock of its
 * own, so the display moves on only when the parent passes a new value.
 */
import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { TimeRemaining } from './time-remaining';

/** Shows the time that is left, in three units. Seconds are among them only on the last day. */
@Component({
  selector: 'qlv-shop2-countdown-timer',
  imports: [TranslatePipe],
  template: `
    @for (part of parts(); track part.unit) {
      {{ part.count }} <small>{{ 'SHOP.limitedEdition.' + part.unit | translate }}</small>{{ $last ? '' : ' :' }}
    }
  `,
  styles: `
    :host {
      font-variant-numeric: tabular-nums;
      white-space: nowrap;
    }
  `,
  host: { role: 'timer' },
})
export class Shop2CountdownTimerComponent {
  readonly timeRemaining = input.required<TimeRemaining>();

  protected readonly parts = computed(() => {
    const { days, hours, minutes: mins, seconds: secs } = this.timeRemaining();
    // With 2 days left it shows days, hours and mins; with 0 days, hours, mins and secs. These
    // property names also complete the translation keys, so renaming one changes the text that is
    // looked up.
    return Object.entries(days ? { days, hours, mins } : { hours, mins, secs }).map(([unit, count]) => ({
      unit,
      count,
    }));
  });
}
