/*
 * Fills a form from the player it is given, or with blanks for a new one, and sends it through
 * DloApi. Before a known player is saved, the current record is fetched and handed to the form, so
 * the order inside the save matters: lock, refresh, read the form, send, tell the opener, close. A
 * failure ends the sequence early, leaves the dialog open with its message and unlocks the form
 * for another try.
 */
import { Component, inject } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatInputModule } from '@angular/material/input';
import { MatSelectModule } from '@angular/material/select';
import { DialogFormComponent } from '#app/kit/dialogs/frame/dialog-form.component';
import { action } from '#app/kit/state/action';
import { despiteLostAnswer } from '#app/kit/state/despite-lost-answer';
import { takeLatest } from '#app/kit/state/untouched-values';
import type { DloUser } from './dlo-records';
import { DloApi } from './dlo.api';

export interface DloUserData {
  /** The player to edit; undefined to add one. */
  user?: DloUser;
  /** Called once the player is saved, even if the dialog was closed meanwhile. */
  saved: () => Promise<void>;
}

/** Adds or edits a player. It closes with true once the player is saved. */
@Component({
  selector: 'qlv-admin-dlo-user-dialog',
  imports: [DialogFormComponent, MatInputModule, MatSelectModule, ReactiveFormsModule],
  template: `
    <qlv-dialog-form white [formGroup]="form" [loading]="save.busy()" (submit)="save()">
      <!-- The title is the same for a player who is being edited. -->
      <span title>New Duelorn User</span>
      <div class="stack">
        @for (field of fields; track field.name) {
          <mat-form-field subscriptSizing="dynamic">
            <mat-label>{{ field.label }}</mat-label>
            <input matInput autocomplete="off" [formControlName]="field.name" />
          </mat-form-field>
        }
        <mat-form-field subscriptSizing="dynamic">
          <mat-label>Type</mat-label>
          <mat-select formControlName="type">
            <mat-option value="celeb">Celebrity</mat-option>
            <mat-option value="child">Child</mat-option>
          </mat-select>
        </mat-form-field>
        @if (save.failure(); as failure) {
          <p class="text-danger" role="alert">{{ failure.text }}</p>
        }
      </div>
      <span save>Save</span>
    </qlv-dialog-form>
  `,
})
export class AdminDloUserDialogComponent {
  private readonly api = inject(DloApi);
  private readonly dialog = inject(MatDialogRef);
  private readonly data = inject<DloUserData>(MAT_DIALOG_DATA);
  private readonly user: Partial<DloUser> = this.data.user ?? {};

  /**
   * The id has no field on the screen, but it is sent with the rest, and updateUser picks "set" or
   * "once" by it. Missing values become empty strings, which the comparison after a lost answer
   * relies on.
   */
  protected readonly form = inject(NonNullableFormBuilder).group({
    id: [this.user.id],
    user_code: this.user.user_code ?? '',
    type: [this.user.type ?? ('celeb' as const)],
    vorlname: this.user.vorlname ?? '',
    name: this.user.name ?? '',
    image: this.user.image ?? '',
    image2: this.user.image2 ?? '',
  });

  /**
   * Each name has to be a control of the form. The type is left out because it has a select of its
   * own.
   */
  protected readonly fields = [
    { name: 'name', label: 'Real name (for searching users)' },
    { name: 'vorlname', label: 'Vorlname (what will be displayed)' },
    { name: 'image', label: 'Avatar (e.g. avatar_76-1-2-3-5-6-7-8.png)' },
    { name: 'image2', label: 'Avatar2 (shown for incorrect answers)' },
    { name: 'user_code', label: 'Login code (leave blank to auto-generate)' },
  ];

  protected readonly save = action(
    async () => {
      // While saving, the form is locked: anything typed now would be lost.
      this.form.disable();
      try {
        const { id } = this.user;
        // A new player has no id, so nothing is fetched. The comparison is strict: an id of 7
        // doesn't match "7". If the player isn't found, the form goes out as it stands.
        const latest = id && (await this.api.celebList()).find((user) => user.id === id);
        if (latest) takeLatest(this.form, latest);
        // Read only after takeLatest, so that what it changes in the form is sent too.
        const player = this.form.getRawValue();
        // Tells whether a found record holds what was sent. A blank login code isn't compared,
        // since the service makes one: with the code left empty, a record with any code matches if
        // the other fields agree. A null field counts as blank.
        const isSaved = (user: DloUser) =>
          (!player.user_code || user.user_code === player.user_code) &&
          (['name', 'vorlname', 'type', 'image', 'image2'] as const).every(
            (field) => (user[field] ?? '') === player[field],
          );
        // The second function looks for the saved record by its name, because a new player has no
        // id to look for.
        await despiteLostAnswer<unknown>(
          () => this.api.updateUser(player),
          async () => (await this.api.searchUsers(player.name)).find(isSaved),
        );
        await this.data.saved();
        this.dialog.close(true);
      } finally {
        this.form.enable();
      }
    },
    { inline: true },
  );
}
