import { afterNextRender, Component, ElementRef, inject, input, output, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, type ValidationErrors } from '@angular/forms';
import { MatDatepickerModule } from '@angular/material/datepicker';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { DateFactory } from '#app/core/display/date-factory';
import { AppStore } from '#app/core/state/app.store';
import { DateErrorPipe } from '#app/kit/fields/date-error.pipe';
import { provideCalendar } from '#app/kit/fields/monday-date-adapter';

/** The chosen days, each at midnight on the device's clock. Null if a field is empty or wrong. */
export interface DateRangeSelection {
  dateFrom: Date | null;
  dateTo: Date | null;
  /** Set if a field has no valid day, or one outside the limits. The field then says so itself. */
  isWrong?: boolean;
}

/** Asks for a first and a last day. The last day can't be later than today. */
@Component({
  selector: 'qlv-date-range',
  imports: [DateErrorPipe, MatDatepickerModule, MatInputModule, ReactiveFormsModule, TranslatePipe],
  template: `
    @let long = width() >= 600;
    <mat-form-field subscriptSizing="dynamic">
      <mat-label>{{ (long ? 'COMMON.fromAndIncluding' : 'COMMON.from') | translate }}</mat-label>
      <input
        matInput
        [formControl]="range.controls.from"
        [matDatepicker]="from"
        [max]="disableFuture() ? today : null"
        (click)="from.open()"
      />
      <mat-datepicker-toggle matIconSuffix [for]="from" />
      <mat-datepicker #from [touchUi]="store.isMobileView" />
      <mat-error>{{ errors().from | dateError }}</mat-error>
    </mat-form-field>
    <mat-form-field subscriptSizing="dynamic">
      <mat-label>{{ (long ? 'COMMON.toAndIncluding' : 'COMMON.to') | translate }}</mat-label>
      <input
        matInput
        [formControl]="range.controls.to"
        [matDatepicker]="to"
        [min]="earliest()"
        [max]="today"
        (click)="to.open()"
      />
      <mat-datepicker-toggle matIconSuffix [for]="to" />
      <mat-datepicker #to [touchUi]="store.isMobileView" />
      <mat-error>{{ errors().to | dateError }}</mat-error>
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
  // No style reads `--container-width` yet.
  host: { '[style.--container-width.px]': 'width()', '(window:resize)': 'measure()' },
})
export class DateRangeComponent {
  protected readonly store = inject(AppStore);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly disableFuture = input(false);
  readonly datesChanged = output<DateRangeSelection>();

  protected readonly today = DateFactory.new().startOf('day').toDate();
  protected readonly range = new FormGroup({
    from: new FormControl<Date | null>(null),
    to: new FormControl<Date | null>(null),
  });
  protected readonly earliest = signal<Date | null>(null);
  protected readonly errors = signal<Record<'from' | 'to', ValidationErrors | null>>({ from: null, to: null });
  protected readonly width = signal(0);

  constructor() {
    afterNextRender(() => this.measure());
    // A change of the first day can make the last day wrong, or right again.
    this.range.statusChanges.pipe(takeUntilDestroyed()).subscribe(() => this.changed());
  }

  protected measure(): void {
    this.width.set(this.host.offsetWidth);
  }

  private changed(): void {
    const { from, to } = this.range.controls;
    this.errors.set({ from: from.errors, to: to.errors });
    this.earliest.set(from.value);
    const dayOf = ({ valid, value }: FormControl<Date | null>) => (valid ? value : null);
    this.datesChanged.emit({ dateFrom: dayOf(from), dateTo: dayOf(to), isWrong: this.range.invalid });
  }
}
