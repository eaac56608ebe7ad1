import { afterNextRender, Component, ElementRef, inject, input, output, signal } from '@angular/core';
import { MatDatepickerModule } from '@angular/material/datepicker';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { DateFactory } from '#app/core/display/date-factory';
import { AppStore } from '#app/core/state/app.store';
import { provideCalendar } from '#app/kit/fields/monday-date-adapter';

/** Days at 00:00 on the device's clock; null for an empty field. */
export interface DateRangeSelection {
  dateFrom: Date | null;
  dateTo: Date | null;
}

/** A first and a last day, the last no later than today. */
@Component({
  selector: 'qlv-date-range',
  imports: [MatDatepickerModule, MatInputModule, TranslatePipe],
  template: `
    @let long = width() >= 600;
    <mat-form-field subscriptSizing="dynamic">
      <mat-label>{{ (long ? 'COMMON.fromAndIncluding' : 'COMMON.from') | translate }}</mat-label>
      <input
        matInput
        [matDatepicker]="from"
        [max]="disableFuture() ? today : null"
        (click)="from.open()"
        (dateChange)="change({ dateFrom: $event.value })"
      />
      <mat-datepicker-toggle matIconSuffix [for]="from" />
      <mat-datepicker #from [touchUi]="store.isMobileView" />
    </mat-form-field>
    <mat-form-field subscriptSizing="dynamic">
      <mat-label>{{ (long ? 'COMMON.toAndIncluding' : 'COMMON.to') | translate }}</mat-label>
      <input
        matInput
        [matDatepicker]="to"
        [min]="range().dateFrom"
        [max]="today"
        (click)="to.open()"
        (dateChange)="change({ dateTo: $event.value })"
      />
      <mat-datepicker-toggle matIconSuffix [for]="to" />
      <mat-datepicker #to [touchUi]="store.isMobileView" />
    </mat-form-field>
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(150px, 1fr));
      gap: var(--space-2);
    }
  `,
  providers: [provideCalendar()],
  host: { '[style.--container-width.px]': 'width()', '(window:resize)': 'measure()' },
})
export class DateRangeComponent {
  protected readonly store = inject(AppStore);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly disableFuture = input(false);
  readonly datesChanged = output<DateRangeSelection>();

  protected readonly today = DateFactory.new().startOf('day').toDate();
  protected readonly range = signal<DateRangeSelection>({ dateFrom: null, dateTo: null });
  protected readonly width = signal(0);

  constructor() {
    afterNextRender(() => this.measure());
  }

  protected measure(): void {
    this.width.set(this.host.offsetWidth);
  }

  protected change(part: Partial<DateRangeSelection>): void {
    this.range.update((range) => ({ ...range, ...part }));
    this.datesChanged.emit(this.range());
  }
}
