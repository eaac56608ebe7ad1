import { Component, input, linkedSignal, output, signal } from '@angular/core';
import { DateRange, MatCalendar } from '@angular/material/datepicker';
import { provideCalendar } from '#app/kit/fields/monday-date-adapter';

/** A month that is always open, in which two presses pick a range of days. */
@Component({
  selector: 'qlv-inline-datepicker',
  imports: [MatCalendar],
  providers: [provideCalendar()],
  template: `
    <mat-calendar
      startView="month"
      [selected]="range()"
      [startAt]="startAt() ?? null"
      [minDate]="openStart() ?? minDate() ?? null"
      [maxDate]="maxDate() ?? null"
      [comparisonStart]="compareRange()?.start ?? null"
      [comparisonEnd]="compareRange()?.end ?? null"
      (selectedChange)="pick($event)"
    />
  `,
  styles: `
    :host {
      display: block;
      max-inline-size: 24rem;
      --mat-datepicker-calendar-date-in-comparison-range-state-background-color: var(--surface-strong);
      --mat-datepicker-calendar-date-in-overlap-range-state-background-color: color-mix(
        in srgb,
        var(--accent) 25%,
        transparent
      );
      --mat-datepicker-calendar-date-in-overlap-range-selected-state-background-color: var(--mark);
    }
  `,
})
export class InlineDatepickerComponent {
  readonly selected = input<DateRange<Date> | null>();
  /** When false, each press picks a single day. */
  readonly isRange = input(true);
  /** A day in the month that is shown first. */
  readonly startAt = input<Date | null>();
  readonly minDate = input<Date | null>();
  readonly maxDate = input<Date | null>();
  /** Another range, which is drawn behind the chosen one. */
  readonly compareRange = input<DateRange<Date> | null>();
  /**
   * Emits the range with each press; after the first of two presses it is that day alone. The very first press of a
   * calendar without a range isn't told.
   */
  readonly selectedChange = output<DateRange<Date>>();

  protected readonly range = linkedSignal<DateRange<Date> | null | undefined, DateRange<Date> | null>({
    source: this.selected,
    computation: (given, before) => given ?? before?.value ?? null,
  });
  /** The first day of a range whose last day has not been picked yet. */
  protected readonly openStart = signal<Date | null>(null);

  protected pick(day: Date | null): void {
    if (!day) return;
    const [start, before] = [this.openStart(), this.range()];
    this.openStart.set(start || !this.isRange() ? null : day);
    const range = new DateRange(start ?? day, day);
    if (Number(before?.start) === Number(range.start) && Number(before?.end) === Number(range.end)) return;
    this.range.set(range);
    if (before) this.selectedChange.emit(range);
  }
}
