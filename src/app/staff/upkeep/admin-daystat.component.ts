/*
 * Offers a form that turns two dates and a list of organisation ids into one call that fills a
 * queue of the service. The fields write to signals, and the timestamps, the times shown and the
 * state of the button are derived from them. Submitting clears the last outcome, checks the period
 * and the ids, and only then calls the service. A failed check and a rejected call both end the
 * action before a new outcome is set, so the box below the fields shows the failure alone.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatDatepickerModule } from '@angular/material/datepicker';
import { MatInputModule } from '@angular/material/input';
import { DateFactory } from '#app/core/display/date-factory';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import { serverClock } from '#app/core/state/server-clock';
import { CardComponent } from '#app/kit/cards/card.component';
import { provideCalendar } from '#app/kit/fields/monday-date-adapter';
import { CenterPageComponent } from '#app/kit/frames/center-page.component';
import { action } from '#app/kit/state/action';
import { SubmitRowComponent } from '#app/staff/shown/submit-row.component';
import { type CommandOutcome, CommandOutcomeComponent } from './command-outcome.component';

/**
 * Cuts milliseconds down to whole Unix seconds, so 1700000000999 becomes 1700000000. A missing
 * date stays null, which hides its line in the template and keeps the form invalid.
 */
const getTimestamp = (date: Date | null) => (date ? Math.trunc(date.getTime() / 1000) : null);
const formatDate = (ts: number) => DateFactory.unix(ts).format('YYYY-MM-DD HH:mm:ss');

/** Has the service work out the daily statistics of organisations again for a period. */
@Component({
  selector: 'qlv-admin-daystat',
  imports: [
    CardComponent,
    CenterPageComponent,
    CommandOutcomeComponent,
    FormsModule,
    MatDatepickerModule,
    MatInputModule,
    SubmitRowComponent,
  ],
  template: `
    <qlv-center-page align="left" [pad]="true">
      <qlv-card cardTitle="Fill Daystat Queue" [margin]="false">
        <form class="stack" (ngSubmit)="fillQueue()">
          <p>
            Fill the daystat timezone queue for a specific date range and organization(s). This will trigger
            recalculation of daystat data.
          </p>
          <mat-form-field subscriptSizing="dynamic">
            <mat-label>Organization IDs</mat-label>
            <input
              matInput
              autocomplete="off"
              name="orgIds"
              placeholder="Enter comma-separated org IDs (e.g. 123,456,789)"
              [(ngModel)]="orgIds"
            />
            <mat-hint>Enter one or more organization IDs separated by commas</mat-hint>
          </mat-form-field>
          <div class="auto-columns">
            @for (date of dates; track date.name) {
              <mat-form-field subscriptSizing="dynamic">
                <mat-label>{{ date.label }}</mat-label>
                <input
                  matInput
                  [matDatepicker]="picker"
                  [name]="date.name"
                  [placeholder]="'Choose ' + date.label.toLowerCase()"
                  [(ngModel)]="date.value"
                />
                <mat-datepicker-toggle matIconSuffix [for]="picker" />
                <mat-datepicker #picker />
              </mat-form-field>
            }
          </div>
          @if (startTs() || endTs()) {
            <div class="times">
              <strong>Timestamps:</strong>
              @if (startTs(); as ts) {
                <span>Start: {{ ts }} ({{ formatDate(ts) }})</span>
              }
              @if (endTs(); as ts) {
                <span>End: {{ ts }} ({{ formatDate(ts) }})</span>
              }
            </div>
          }
          <qlv-command-outcome
            failed="Failed to fill daystat queue"
            [failure]="fillQueue.failure()"
            [outcome]="outcome()"
          />
          <qlv-submit-row [busy]="fillQueue.busy()" [disabled]="!isValid()">Fill Queue</qlv-submit-row>
        </form>
      </qlv-card>
    </qlv-center-page>
  `,
  styles: `
    .times {
      display: grid;
      padding: var(--space-3);
      border-radius: var(--radius-md);
      background: var(--surface-soft);
    }
  `,
  providers: [provideCalendar()],
})
export class AdminDaystatComponent {
  private readonly adminApi = inject(AdminApi);

  protected readonly orgIds = signal('');
  protected readonly startDate = signal<Date | null>(DateFactory.new().subtract(7, 'day').toDate());
  protected readonly endDate = signal<Date | null>(new Date(serverClock.now()));
  /**
   * These entries hold the signals, not their values, so the two-way binding to date.value in the
   * template writes straight to startDate and endDate. The names are the keys of the loop as well
   * as the names of the form's controls, so they must differ.
   */
  protected readonly dates = [
    { name: 'startDate', label: 'Start Date', value: this.startDate },
    { name: 'endDate', label: 'End Date', value: this.endDate },
  ];
  protected readonly startTs = computed(() => getTimestamp(this.startDate()));
  protected readonly endTs = computed(() => getTimestamp(this.endDate()));
  /**
   * This tells only whether everything is filled in. The order of the dates and the form of the
   * ids are checked on submit, where a message can say what is wrong.
   */
  protected readonly isValid = computed(() => !!this.orgIds() && !!this.startTs() && !!this.endTs());
  /**
   * A template reaches only members of its class, so the function is passed on here.
   */
  protected readonly formatDate = formatDate;

  protected readonly outcome = signal<CommandOutcome | null>(null);
  protected readonly fillQueue = action(
    async () => {
      // Cleared first, so that the success of an earlier run doesn't stand beside the failure of
      // this one.
      this.outcome.set(null);
      const [start, end, orgIds] = [this.startTs() ?? 0, this.endTs() ?? 0, this.orgIds()];
      // Equal times are refused as well, since they span no period.
      if (start >= end) throw new Error('Start date must be before end date');
      // Blank pieces need a test of their own because Number('') is 0, not NaN. So '12,,34' and
      // '12,' are refused, as is '12,x', while '12, 34' passes because Number ignores the space.
      if (orgIds.split(',').some((id) => !id.trim() || Number.isNaN(Number(id)))) {
        throw new Error('Invalid organization IDs. Please enter valid numbers separated by commas.');
      }
      const answer = await this.adminApi.fillDaystatQueue(start, end, orgIds);
      // The answer may be null or its output empty when the command wrote nothing. The fixed
      // sentence then fills the output block.
      this.outcome.set({
        success: 'Daystat queue filled successfully!',
        output: answer?.output || 'Command executed successfully.',
      });
    },
    { inline: true },
  );
}
