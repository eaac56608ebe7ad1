import { Component, input, linkedSignal, output, signal } from '@angular/core';
import { DateRange, MatCalendar } from '@angular/material/datepicker';
import { provideCalendar } from '#app/kit/fields/monday-date-adapter';

/** A month on the page in which two presses pick a range of days. */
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
  /** Else every press picks a single day. */
  readonly isRange = input(true);
  /** A day of the month that is shown first. */
  readonly startAt = input<Date | null>();
  readonly minDate = input<Date | null>();
  readonly maxDate = input<Date | null>();
  /** Drawn behind the range. */
  readonly compareRange = input<DateRange<Date> | null>();
  /** After a first press it is that day alone. The very first range of an empty calendar is not told. */
  readonly selectedChange = output<DateRange<Date>>();

  protected readonly range = linkedSignal<DateRange<Date> | null | undefined, DateRange<Date> | null>({
    source: this.selected,
    computation: (given, before) => given ?? before?.value ?? null,
  });
  /** The first day, while the last is still to be picked. */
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
