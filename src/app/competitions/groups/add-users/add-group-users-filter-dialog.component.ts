/*
 * Edits the four dates of a filter in a form and hands the whole filter back as the dialog's
 * result. The filter that the opener passes in fills the form once, with an empty text or an empty
 * list for what is missing. The class lists have no field on the screen; they are controls only so
 * that they travel through to the result.
 */
import { Component, inject } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { MatDatepickerModule } from '@angular/material/datepicker';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { DialogFormComponent } from '#app/kit/dialogs/frame/dialog-form.component';
import { provideCalendar } from '#app/kit/fields/monday-date-adapter';

interface GroupUsersFilter {
  started_before: Date | '';
  started_after: Date | '';
  finished_before: Date | '';
  finished_after: Date | '';
  maths_bands: number[];
  pastoral_bands: number[];
}

/**
 * Asks for the dates of a filter, and closes with `{ filter }`. The filter's classes stay as they were. No screen opens
 * this dialog yet.
 */
@Component({
  selector: 'qlv-competition-add-group-users-filter-dialog',
  imports: [DialogFormComponent, MatDatepickerModule, MatInputModule, ReactiveFormsModule, TranslatePipe],
  template: `
    <qlv-dialog-form
      white
      [formGroup]="form"
      [cancelDescription]="'manageQlvoOnlineSessions.clearFilter' | translate"
      (submit)="save()"
    >
      <span title>{{ 'manageQlvoOnlineSessions.filter' | translate }}</span>
      <div class="auto-columns">
        @for (day of days; track day.name) {
          <mat-form-field subscriptSizing="dynamic">
            <mat-label>{{ day.label | translate }}</mat-label>
            <input
              matInput
              [formControlName]="day.name"
              [matDatepicker]="calendar"
              (focus)="calendar.open()"
              (click)="calendar.open()"
            />
            <mat-datepicker-toggle matIconSuffix [for]="calendar" />
            <mat-datepicker #calendar [touchUi]="store.isMobileView" />
          </mat-form-field>
        }
      </div>
      <span save>{{
        (isSet ? 'manageQlvoOnlineSessions.updateFilter' : 'manageQlvoOnlineSessions.filter') | translate
      }}</span>
    </qlv-dialog-form>
  `,
  providers: [provideCalendar()],
})
export class AddGroupUsersFilterDialogComponent {
  protected readonly store = inject(AppStore);
  private readonly dialog = inject(MatDialogRef);
  /**
   * The dialog data is null when the opener passes none, and may lack a filter; both count as an
   * empty one. The fields below read this while they are initialised, so it has to stay above
   * them.
   */
  private readonly filter = inject<{ filter?: Partial<GroupUsersFilter> } | null>(MAT_DIALOG_DATA)?.filter ?? {};

  /**
   * An empty array is truthy, so lists count by their length: an empty date with an empty list
   * gives false, while a list with one class gives true. Worked out once at opening, so the
   * button's text doesn't change during editing.
   */
  protected readonly isSet = Object.values(this.filter).some((value) => (Array.isArray(value) ? value.length : value));
  /**
   * Drives both the inputs and the controls, so each input finds a control of its name. The const
   * assertion keeps the names literal, which lets them index the filter below.
   */
  protected readonly days = [
    { name: 'started_before', label: 'manageQlvoOnlineSessions.startedBefore' },
    { name: 'started_after', label: 'manageQlvoOnlineSessions.startedAfter' },
    { name: 'finished_before', label: 'manageQlvoOnlineSessions.finishedBefore' },
    { name: 'finished_after', label: 'manageQlvoOnlineSessions.finishedAfter' },
  ] as const;
  /**
   * The class lists are wrapped in a second array because the form builder reads an array as a
   * value followed by its validators. A bare list of 4 and 7 would become the value 4 with 7 as
   * its validator.
   */
  protected readonly form = inject(NonNullableFormBuilder).group({
    ...Object.fromEntries(this.days.map(({ name }) => [name, this.filter[name] ?? ''])),
    maths_bands: [this.filter.maths_bands ?? []],
    pastoral_bands: [this.filter.pastoral_bands ?? []],
  });

  protected save(): void {
    this.form.disable();
    // The raw value includes disabled controls, so disabling the form first loses nothing.
    this.dialog.close({ filter: this.form.getRawValue() });
  }
}
