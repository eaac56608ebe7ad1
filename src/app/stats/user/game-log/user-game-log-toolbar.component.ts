/*
 * Lets the user narrow the game log by dates and download it. The service's filter is the source:
 * an effect copies its dates into the form, and `rangeChosen` sends the form's dates back once
 * they are valid. The filter ends at a moment that is itself left out, while the form shows the
 * last day that is included, so the end is converted on both ways.
 */
import { Component, computed, effect, inject, input, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, type ValidationErrors } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatDatepickerModule } from '@angular/material/datepicker';
import { MatSelectModule } from '@angular/material/select';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { CsvButtonComponent } from '#app/kit/dialogs/frame/csv-button.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { DateErrorPipe } from '#app/kit/fields/date-error.pipe';
import { provideCalendar } from '#app/kit/fields/monday-date-adapter';
import { action } from '#app/kit/state/action';
import { type GameLogFilter, GameLogService, GameLogType } from './game-log.service';

/** The bar above the game log on a phone, with its title, filter and download. */
@Component({
  selector: 'qlv-user-game-log-toolbar',
  imports: [
    CsvButtonComponent,
    DateErrorPipe,
    DvIconComponent,
    MatButton,
    MatDatepickerModule,
    MatSelectModule,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  providers: [provideCalendar()],
  templateUrl: './user-game-log-toolbar.component.html',
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--space-1);
    }
    h3 {
      margin: 0;
      color: inherit;
      font-size: var(--text-md);
    }
    .spacer {
      flex: 1;
    }
    .fields {
      flex-basis: 100%;
      gap: var(--space-2);
      margin-block-end: var(--space-2);
    }
  `,
})
export class UserGameLogToolbarComponent {
  protected readonly store = inject(AppStore);
  protected readonly gameLogService = inject(GameLogService);

  /** Set if no games were found. There is then no button that shows them. */
  readonly isEmpty = input(true);

  protected readonly gameTypes = Object.entries(GameLogType).map(([code, name]) => ({ name, code }));
  /**
   * One millisecond before the filter's end lies in the last day listed: 1 April at 0:00 becomes
   * 31 March. Without this the field would show a day too many. An open end stays null.
   */
  private readonly lastDay = computed(() => {
    const { endTs } = this.gameLogService.filter();
    return endTs && new Date(endTs.getTime() - 1);
  });
  protected readonly range = new FormGroup({
    start: new FormControl<Date | null>(null),
    end: new FormControl<Date | null>(null),
  });
  /**
   * The errors of the start come first; those of the end are kept if the start has none.
   */
  protected readonly error = signal<ValidationErrors | null>(null);
  /**
   * The service sets the page of this filter to 0 itself, so a filter from a later page can be
   * passed as it is.
   */
  protected readonly downloadCsv = action((filter: GameLogFilter) => this.gameLogService.downloadCsv(filter));

  /**
   * `takeUntilDestroyed` without an argument and `effect` both need an injection context, which
   * the constructor gives.
   */
  constructor() {
    const { start, end } = this.range.controls;
    this.range.statusChanges.pipe(takeUntilDestroyed()).subscribe(() => this.error.set(start.errors ?? end.errors));
    effect(() => {
      const shown = { start: this.gameLogService.filter().startTs, end: this.lastDay() };
      // Writing to the form runs its validators and subscribers at once. Signals that they read
      // must not become dependencies of this effect.
      untracked(() => this.range.setValue(shown));
    });
  }

  /** Applies the chosen dates. If a date is wrong, its field says so, and the log stays as it is. */
  protected rangeChosen(): void {
    const { start, end } = this.range.getRawValue();
    // A start is required, but an end isn't: null goes on to the service and leaves the range
    // open.
    if (this.range.invalid || !start) return;
    this.gameLogService.startDateChanged(start);
    // The service moves the end to the start of the next day: 9 January is stored as 10 January at
    // 0:00, and `lastDay` turns it back into the 9th.
    this.gameLogService.endDateChanged(end);
  }
}
