import { Component, inject } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatSelectModule } from '@angular/material/select';
import { ClassSelectComponent } from '#app/competitions/class-select.component';
import { DialogFormComponent } from '#app/kit/dialogs/frame/dialog-form.component';
import type { VorlslamFilter } from './vorlslams.api';

/** Edits the filter of the challenges, and closes with it. */
@Component({
  selector: 'qlv-manage-qlvo-vorlslams-filter-dialog',
  imports: [ClassSelectComponent, DialogFormComponent, MatSelectModule, ReactiveFormsModule],
  template: `
    <qlv-dialog-form white [formGroup]="form" (submit)="dialog.close(form.getRawValue())">
      <span title>Filter</span>
      <div class="stack">
        <qlv-class-select type="maths" label="Maths Bands" [multiple]="true" [control]="form.controls.mathsBands" />
        <qlv-class-select
          type="pastoral"
          label="Pastoral Bands"
          [multiple]="true"
          [control]="form.controls.pastoralBands"
        />
        <mat-form-field subscriptSizing="dynamic">
          <mat-label>Yeargroup</mat-label>
          <mat-select formControlName="yeargroup" canSelectNullableOptions>
            <mat-option [value]="null">Any</mat-option>
            @for (year of years; track year) {
              <mat-option [value]="year">Year {{ year }}</mat-option>
            }
          </mat-select>
        </mat-form-field>
        <mat-form-field subscriptSizing="dynamic">
          <mat-label>Challenge Status</mat-label>
          <mat-select formControlName="status">
            <mat-option value="any">Any</mat-option>
            <mat-option value="pending">Pending</mat-option>
            <mat-option value="completed">Completed</mat-option>
          </mat-select>
        </mat-form-field>
      </div>
      <span save>Filter</span>
    </qlv-dialog-form>
  `,
})
export class ManageQlvoVorlslamsFilterDialogComponent {
  protected readonly dialog = inject<MatDialogRef<unknown, VorlslamFilter>>(MatDialogRef);
  private readonly filter = inject<Partial<VorlslamFilter>>(MAT_DIALOG_DATA);

  protected readonly years = Array.from({ length: 13 }, (_, year) => year);
  protected readonly form = inject(NonNullableFormBuilder).group({
    mathsBands: [this.filter.mathsBands ?? []],
    pastoralBands: [this.filter.pastoralBands ?? []],
    yeargroup: [this.filter.yeargroup ?? null],
    status: [this.filter.status ?? 'any'],
  });
}
