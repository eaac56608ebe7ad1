/*
 * Edits when an event takes place: start and end, time zone, daily hours and the daily limit in
 * minutes. The fields are bound to the form of the editor handed in, so the component keeps no
 * values of its own and emits nothing. The template reads the editor's current value to decide
 * whether the fields below the two checkboxes are shown. During a save the date and time pickers
 * are inert and the step buttons disabled.
 */
import { Component, input } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatInputModule } from '@angular/material/input';
import { MatSelectModule } from '@angular/material/select';
import { dateFormat } from '#app/events/event-times';
import { DvIconButtonComponent } from '#app/kit/dv/icons/dv-icon-button.component';
import { DatepickerComponent } from '#app/kit/fields/datepicker.component';
import type { EventEditor } from '#app/events/builder/form/event-editor';
import { dailyMinutes } from '#app/events/builder/form/event-form';

/**
 * Each time zone option has the zone object itself as its value, and mat-select compares values by
 * identity unless told otherwise. An option therefore shows as chosen only if timezoneFull holds
 * the very object from choices().zones, not an equal copy. Unticking a checkbox takes the inputs
 * below it off the page, but that alone neither removes their controls from the form nor clears
 * their values.
 */
@Component({
  selector: 'qlv-dates-section',
  imports: [
    DatepickerComponent,
    DvIconButtonComponent,
    MatCheckbox,
    MatInputModule,
    MatSelectModule,
    ReactiveFormsModule,
  ],
  template: `
    @let form = editor().form;
    <div class="stack" [formGroup]="form">
      <!-- The editor disables its fields without an event, so the date pickers don't hear of it. -->
      <div class="auto-columns" [inert]="editor().saving()">
        <qlv-datepicker
          mode="daytime"
          placeholder="Start Date"
          formName="start"
          hint="In this browser's time zone"
          [formGroup]="form"
          [config]="dates"
          [required]="true"
          [allowManualEdit]="true"
        />
        <qlv-datepicker
          mode="daytime"
          placeholder="End Date"
          formName="end"
          hint="In this browser's time zone"
          [formGroup]="form"
          [config]="dates"
          [required]="true"
          [allowManualEdit]="true"
        />
      </div>
      @if (editor().endsTooEarly()) {
        <p class="text-danger" role="alert">The end date is not after the start date.</p>
      }
      <div class="auto-columns">
        <mat-form-field subscriptSizing="dynamic">
          <mat-label>Timezone</mat-label>
          <mat-select formControlName="timezoneFull">
            @for (zone of editor().choices().zones; track zone) {
              <mat-option [value]="zone">{{ zone.text }}</mat-option>
            }
          </mat-select>
        </mat-form-field>
        <mat-form-field subscriptSizing="dynamic">
          <mat-label>Timezone Name</mat-label>
          <input matInput formControlName="timezone" placeholder="e.g. GMT / BST etc" autocomplete="off" />
        </mat-form-field>
      </div>
      <mat-checkbox formControlName="restrictedTimes">Restrict Daily Time</mat-checkbox>
      @if (editor().value().restrictedTimes) {
        <div class="auto-columns" [inert]="editor().saving()">
          <qlv-datepicker
            mode="time"
            placeholder="Daily Start Time"
            formName="startTime"
            [formGroup]="form"
            [minutesInterval]="10"
            [allowManualEdit]="true"
          />
          <qlv-datepicker
            mode="time"
            placeholder="Daily End Time"
            formName="endTime"
            [formGroup]="form"
            [minutesInterval]="10"
            [allowManualEdit]="true"
          />
        </div>
      }
      <mat-checkbox formControlName="dailyLimitSetting">Daily Minutes Limit</mat-checkbox>
      @if (editor().value().dailyLimitSetting) {
        <div class="minutes">
          <dv-icon-button
            fontIcon="arrow_upward"
            ariaLabel="One minute more"
            [disabled]="editor().saving()"
            (onClick)="stepDailyLimit(1)"
          />
          <mat-form-field subscriptSizing="dynamic">
            <mat-label>Minutes</mat-label>
            <input matInput formControlName="dailyLimitMinutes" type="number" placeholder="Minutes" />
            <mat-hint>{{ range }}</mat-hint>
            <mat-error>{{ range }}</mat-error>
          </mat-form-field>
          <dv-icon-button
            fontIcon="arrow_downward"
            ariaLabel="One minute less"
            [disabled]="editor().saving()"
            (onClick)="stepDailyLimit(-1)"
          />
        </div>
      }
      <p class="text-dim">
        Note: changing the daily minutes limit will not automatically update the parent letter or press release — use
        "Re-build letter from server" in those sections after saving.
      </p>
    </div>
  `,
  styles: `
    .minutes {
      display: grid;
      grid-template-columns: auto minmax(0, 8rem) auto;
      justify-content: start;
      gap: var(--space-2);
    }
  `,
})
export class DatesSectionComponent {
  readonly editor = input.required<EventEditor>();

  /**
   * One object made once for both pickers, so their config input keeps the same reference between
   * checks.
   */
  protected readonly dates = { format: dateFormat };
  /**
   * Uses the limits that stepDailyLimit keeps to, so the hint, the error text and the buttons
   * agree.
   */
  protected readonly range = `${dailyMinutes.least} to ${dailyMinutes.most}`;

  protected stepDailyLimit(step: 1 | -1): void {
    const control = this.editor().form.controls.dailyLimitMinutes;
    // Typing marks a control as dirty, but setValue doesn't, so the buttons have to do it. It
    // happens first so that whoever listens to the value already finds the control dirty.
    control.markAsDirty();
    // An empty field counts as 0. The step is added before the limits apply, so a step up from the
    // most stays at the most, and a step up from an empty field gives 1, or the least if that is
    // higher. A typed number outside the range is handled too: with five above the most, a step
    // down gives four above, which is then cut to the most.
    control.setValue(Math.min(dailyMinutes.most, Math.max(dailyMinutes.least, (control.value ?? 0) + step)));
  }
}
