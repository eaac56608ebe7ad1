/*
 * Lets the user add or edit a club in a dialog that does the saving itself. The opener hands in a
 * callback and, for an edit, the club whose values fill the form. Saving is one action: for an
 * existing club it loads the list again and hands the current version to the form, then it sends
 * the form, waits for the callback, closes and reports success. When a step before the closing
 * fails, the failure appears beneath the fields.
 */
import { Component, inject } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatInputModule } from '@angular/material/input';
import { MatSelectModule } from '@angular/material/select';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { DialogFormComponent } from '#app/kit/dialogs/frame/dialog-form.component';
import { MessageService } from '#app/kit/dialogs/message.service';
import { action } from '#app/kit/state/action';
import { takeLatest } from '#app/kit/state/untouched-values';
import { type Club, ClubApi, clubDays } from './club.api';

export interface ClubDialogData {
  /** The club to edit; none for a new one. */
  club?: Club;
  /** Called once the club is saved, even when the dialog was closed meanwhile. The dialog stays until the list shows it. */
  saved: () => Promise<void>;
}

/**
 * The limit takes effect through the max binding in the template, which the forms module turns
 * into a validator; the form group itself sets no upper bound.
 */
const maxPlaces = 60;

/** Saves a club itself, so that after a failure it is still open with all that was typed. */
@Component({
  selector: 'qlv-club-dialog',
  imports: [DialogFormComponent, MatInputModule, MatSelectModule, ReactiveFormsModule, TranslatePipe],
  template: `
    <qlv-dialog-form white [formGroup]="form" [loading]="save.busy()" (submit)="save()">
      <span title>{{
        data.club ? ('clubs.edit' | translate: { name: data.club.name }) : ('clubs.add' | translate)
      }}</span>
      <div class="stack">
        <mat-form-field subscriptSizing="dynamic">
          <mat-label>{{ 'clubs.name' | translate }}</mat-label>
          <input matInput formControlName="name" maxlength="40" autocomplete="off" />
          <mat-error>{{ 'clubs.nameMissing' | translate }}</mat-error>
        </mat-form-field>
        <mat-form-field subscriptSizing="dynamic">
          <mat-label>{{ 'clubs.day' | translate }}</mat-label>
          <mat-select formControlName="day">
            @for (day of days; track day) {
              <mat-option [value]="day">{{ 'clubs.dayName' | translate: { day } }}</mat-option>
            }
          </mat-select>
        </mat-form-field>
        <mat-form-field subscriptSizing="dynamic">
          <mat-label>{{ 'clubs.places' | translate }}</mat-label>
          <input matInput formControlName="places" type="number" min="1" [max]="maxPlaces" />
          <mat-error>{{ 'clubs.placesWrong' | translate: { max: maxPlaces } }}</mat-error>
        </mat-form-field>
        @if (save.failure(); as failure) {
          <p class="text-danger" role="alert">{{ failure.text }}</p>
        }
      </div>
      <span save>{{ 'clubs.save' | translate }}</span>
    </qlv-dialog-form>
  `,
})
export class ClubDialogComponent {
  protected readonly data = inject<ClubDialogData>(MAT_DIALOG_DATA);
  private readonly api = inject(ClubApi);
  private readonly dialog = inject(MatDialogRef);
  private readonly message = inject(MessageService);
  private readonly translate = inject(TranslateService);

  protected readonly days = clubDays;
  protected readonly maxPlaces = maxPlaces;
  /**
   * The rules are split: maxlength, min and max in the template add their validators to these. A
   * name of spaces alone passes the required check but not /\S/. The digits pattern refuses 2.5,
   * while 0 passes it and is stopped by min.
   */
  protected readonly form = inject(NonNullableFormBuilder).group({
    name: [this.data.club?.name ?? '', [Validators.required, Validators.pattern(/\S/)]],
    day: [this.data.club?.day ?? clubDays[0]],
    places: [this.data.club?.places ?? 20, [Validators.required, Validators.pattern(/^\d+$/)]],
  });

  /**
   * There are no arguments, so another press while a save is under way counts as the same call and
   * is dropped.
   */
  protected readonly save = action(
    async () => {
      const { club } = this.data;
      // A new club skips the loading. A club that is no longer in the list gives undefined, and
      // the form stays as it is.
      const latest = club && (await this.api.list()).find(({ id }) => id === club.id);
      // Has to come before the form is read, or the current version could have no effect on what
      // is sent.
      if (latest) takeLatest(this.form, latest);
      const details = this.form.getRawValue();
      const name = details.name.trim();
      await this.api.save({ ...details, name }, club?.id);
      await this.data.saved();
      // Closes without a result, since the opener has already learned of the change through the
      // callback.
      this.dialog.close();
      this.message.success(this.translate.instant('clubs.saved', { name }));
    },
    { inline: true },
  );
}
