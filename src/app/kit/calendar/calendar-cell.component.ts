/*
 * Frames one day of the calendar grid and projects the host's content below its number. Days of
 * neighbouring months get neither number nor border, but their content still shows. The classes on
 * the host element follow the two inputs, so the cell keeps no state of its own.
 */
import { Component, input } from '@angular/core';
import { FromUnixPipe } from '#app/kit/pipes/from-unix.pipe';
import type { CalendarDay } from './calendar-month';

/** A day of `dt-calendar`: its number, then what the host puts into it. */
@Component({
  selector: 'dt-calendar-cell',
  imports: [FromUnixPipe],
  template: `
    @if (day().this_month) {
      <span class="day-number" role="img" [attr.aria-label]="day().date | fromUnix: 'LL'">{{ +day().day }}</span>
    }
    <ng-content />
  `,
  styles: `
    :host {
      display: block;
      position: relative;
      min-block-size: var(--touch);
      block-size: 100%;
      padding: var(--space-1) 6px;
      border-radius: var(--radius-md);
      color: var(--on-surface-dim);
    }
    :host(.this-month) {
      border: 1px solid var(--line);
      color: var(--on-surface);
    }
    :host(.this-month.weekend) {
      background: var(--surface-soft);
    }
    :host(.selected) {
      outline: 3px solid var(--info);
    }
    .day-number {
      font-size: var(--text-sm);
      font-weight: 500;
    }
  `,
  host: {
    '[class.this-month]': 'day().this_month',
    '[class.weekend]': 'day().weekend',
    '[class.selected]': 'selected()',
  },
})
export class CalendarCellComponent {
  /**
   * The number is converted before it is shown, so "07" appears as 7.
   */
  readonly day = input.required<CalendarDay>();
  /**
   * Selection is drawn as an outline, which takes no room and so doesn't shift the grid.
   */
  readonly selected = input(false);
}
