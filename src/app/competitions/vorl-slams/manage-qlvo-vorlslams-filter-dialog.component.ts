/*
 * Fills a form from the filter that is in use and hands the edited filter back. The dialog's data
 * gives the start values, the two class selects get their controls directly, and the other two
 * fields are bound by name. Submitting closes the dialog with the form's raw value; dismissing it
 * gives no filter, which the opener takes as no change.
 */
import { Component, inject } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatSelectModule } from '@angular/material/select';
import { TranslatePipe } from '@ngx-translate/core';
import { ClassSelectComponent } from '#app/competitions/class-select.component';
import { DialogFormComponent } from '#app/kit/dialogs/frame/dialog-form.component';
import type { VorlslamFilter } from './vorlslams.api';

/** Edits the filter of the challenges, and closes with it. */
@Component({
  selector: 'qlv-manage-qlvo-vorlslams-filter-dialog',
  imports: [ClassSelectComponent, DialogFormComponent, MatSelectModule, ReactiveFormsModule, TranslatePipe],
  template: `
    <qlv-dialog-form white [formGroup]="form" (submit)="dialog.close(form.getRawValue())">
      <span title>{{ 'COMMON.filter' | translate }}</span>
      <div class="stack">
        <qlv-class-select
          type="maths"
          [label]="'vorlslamChallenges.mathsBands' | translate"
          [multiple]="true"
          [control]="form.controls.mathsBands"
        />
        <qlv-class-select
          type="pastoral"
          [label]="'vorlslamChallenges.pastoralBands' | translate"
          [multiple]="true"
          [control]="form.controls.pastoralBands"
        />
        <mat-form-field subscriptSizing="dynamic">
          <mat-label>{{ 'COMMON.yeargroup' | translate }}</mat-label>
          <mat-select formControlName="yeargroup" canSelectNullableOptions>
            <mat-option [value]="null">{{ 'vorlslamChallenges.any' | translate }}</mat-option>
            @for (year of years; track year) {
              <mat-option [value]="year">{{ 'COMMON.yearNum' | translate: { year: year } }}</mat-option>
            }
          </mat-select>
        </mat-form-field>
        <mat-form-field subscriptSizing="dynamic">
          <mat-label>{{ 'vorlslamChallenges.challengeStatus' | translate }}</mat-label>
          <mat-select formControlName="status">
            <mat-option value="any">{{ 'vorlslamChallenges.any' | translate }}</mat-option>
            <mat-option value="pending">{{ 'vorlslamChallenges.pending' | translate }}</mat-option>
            <mat-option value="completed">{{ 'COMMON.completed' | translate }}</mat-option>
          </mat-select>
        </mat-form-field>
      </div>
      <span save>{{ 'COMMON.filter' | translate }}</span>
    </qlv-dialog-form>
  `,
})
export class ManageQlvoVorlslamsFilterDialogComponent {
  /**
   * The form's raw value is the result as it stands, so the controls must keep the names and types
   * of VorlslamFilter's fields.
   */
  protected readonly dialog = inject<MatDialogRef<unknown, VorlslamFilter>>(MatDialogRef);
  /**
   * Any field may be missing, and the form then falls back to a value that doesn't restrict the
   * list. This must stay above the form, whose initializer reads it.
   */
  private readonly filter = inject<Partial<VorlslamFilter>>(MAT_DIALOG_DATA);

  /** The numbers of the year groups, 0 to 12. */
  protected readonly years = Array.from({ length: 13 }, (_, year) => year);
  /**
   * The fallback uses ?? because 0 is a real year group: 0 ?? null stays 0, while || would turn it
   * into null, the value of the "any" option. The non-nullable builder keeps null out of the types
   * of the other three controls.
   */
  protected readonly form = inject(NonNullableFormBuilder).group({
    mathsBands: [this.filter.mathsBands ?? []],
    pastoralBands: [this.filter.pastoralBands ?? []],
    yeargroup: [this.filter.yeargroup ?? null],
    status: [this.filter.status ?? 'any'],
  });
}
