/*
 * Dialog that creates a profile or changes an existing one, depending on whether the given profile
 * has an id. The form starts with the values from the dialog data, and the menus chosen pass
 * through withConsequences before they are stored in it. On saving, an existing profile is first
 * fetched again and merged into the form, then the content is sent, the caller's saved callback is
 * awaited, and the dialog closes.
 */
import { Component, inject } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatInputModule } from '@angular/material/input';
import { MatSelectModule } from '@angular/material/select';
import type { MenuProfile } from '#app/core/net/endpoints/account/profile-records';
import { ProfileApi } from '#app/core/net/endpoints/account/profile.api';
import type { PermissionId } from '#app/core/state/permission-id';
import { DialogFormComponent } from '#app/kit/dialogs/frame/dialog-form.component';
import { action } from '#app/kit/state/action';
import { takeLatest } from '#app/kit/state/untouched-values';
import { addProfile } from './add-profile';
import { profilePermissionTree, withConsequences } from './profile-permission-tree';

/**
 * What the opener of the dialog has to pass in.
 */
export interface EditProfileData {
  /** The profile to edit; it has no id if it is new. */
  profile: MenuProfile;
  /** The profiles that there are. */
  known: readonly MenuProfile[];
  /**
   * Awaited after a successful save and before the dialog closes, so the opener can bring its list
   * up to date.
   */
  saved: () => Promise<void>;
}

/** Edits a profile's name and the menus that it shows. */
@Component({
  selector: 'qlv-admin-edit-profile',
  imports: [DialogFormComponent, MatInputModule, MatSelectModule, ReactiveFormsModule],
  template: `
    <qlv-dialog-form white [formGroup]="form" [loading]="save.busy()" (submit)="save()">
      <span title>{{ data.profile.id ? 'Edit Profile' : 'New Profile' }}</span>
      <div class="stack">
        <mat-form-field subscriptSizing="dynamic">
          <mat-label>Name</mat-label>
          <input matInput formControlName="name" autocomplete="off" />
        </mat-form-field>
        <mat-form-field subscriptSizing="dynamic">
          <mat-label>Access</mat-label>
          <mat-select multiple disableOptionCentering [value]="form.controls.data.value" (valueChange)="choose($event)">
            @for (row of rows; track row.permission) {
              <mat-option [value]="row.permission">
                <span [style.padding-inline-start.px]="row.level * 15">{{ row.name }}</span>
              </mat-option>
            }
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
export class AdminEditProfileComponent {
  protected readonly data = inject<EditProfileData>(MAT_DIALOG_DATA);
  private readonly api = inject(ProfileApi);
  private readonly dialog = inject(MatDialogRef);

  protected readonly rows = profilePermissionTree;
  /**
   * Reads this.data, so it must stay declared below it. The pattern asks for one visible
   * character, because required alone accepts a name made of spaces.
   */
  protected readonly form = inject(NonNullableFormBuilder).group({
    name: [this.data.profile.name, [Validators.required, Validators.pattern(/\S/)]],
    data: [this.data.profile.data],
  });

  protected readonly save = action(
    async () => {
      const { id } = this.data.profile;
      // Asks for the current state, which may have changed since the dialog opened. A new profile
      // has no id, so no request is made for it.
      const latest = id && (await this.api.getProfileList()).find((profile) => profile.id === id);
      // Must run before the form is read below, or the values it takes over wouldn't be sent.
      if (latest) takeLatest(this.form, latest);
      const { data, name } = this.form.getRawValue();
      const content = { name: name.trim(), data };
      // A new profile goes through addProfile, which needs the known ones to tell it from an older
      // profile with the same name and menus.
      await (id ? this.api.edit({ id, ...content }) : addProfile(this.api, content, this.data.known));
      await this.data.saved();
      this.dialog.close();
    },
    { inline: true },
  );

  protected choose(chosen: PermissionId[]): void {
    const { data } = this.form.controls;
    // The select isn't bound to the form control, so its choice gets there only through this call.
    // Both the previous and the new selection are passed, from which it can be seen what was added
    // or removed.
    data.setValue(withConsequences(data.value, chosen));
  }
}
