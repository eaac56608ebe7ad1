/*
 * Runs the dialog in which a group gets its name and its schools. The search and, for a trust, the
 * checkboxes inside the picker change the same `schoolsToAdd`, so a box is ticked however its
 * school came into the list. `save` sends the trimmed name with the ids, has the opener's
 * `refresh` show the result and then closes the dialog. After a failure the dialog stays open with
 * what was entered and shows the text of the failure.
 */
import { Component, inject, signal } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { Viru2Api } from '#app/core/net/endpoints/tournament/viru2.api';
import { AppStore } from '#app/core/state/app.store';
import { DialogFormComponent } from '#app/kit/dialogs/frame/dialog-form.component';
import { action } from '#app/kit/state/action';
import { despiteLostAnswer } from '#app/kit/state/despite-lost-answer';
import { injectActor } from './actor';
import { groupsOf, hasSchools } from './groups-of';
import { type ChosenSchool, chosenSchool, SchoolPickerComponent } from './school-picker.component';

/**
 * Makes a group of schools or, if its data has an id, changes one; no page gives an id yet. Closes with true once the
 * group is saved.
 */
@Component({
  selector: 'qlv-viru-group-edit',
  imports: [
    DialogFormComponent,
    MatCheckbox,
    MatInputModule,
    ReactiveFormsModule,
    SchoolPickerComponent,
    TranslatePipe,
  ],
  template: `
    <qlv-dialog-form
      [formGroup]="form"
      [loading]="save.busy()"
      [customValidator]="!save.busy()"
      [cancelDisabled]="save.busy()"
      [removeClose]="save.busy()"
      (submit)="save()"
    >
      <span title>{{ 'viruGroups.title' | translate }}</span>
      <div class="stack">
        <div class="paper stack">
          <mat-form-field subscriptSizing="dynamic">
            <mat-label>{{ 'viruGroups.name' | translate }}</mat-label>
            <input matInput formControlName="name" autocomplete="off" />
          </mat-form-field>
        </div>
        <div class="paper">
          <h3>{{ 'viruGroups.add' | translate }}</h3>
          <p>{{ 'viruGroups.addHint' | translate }}</p>
          <qlv-school-picker #picker [(schools)]="schoolsToAdd">
            @if (actor.isTrust) {
              <h3>{{ 'viruGroups.trustSchools' | translate }}</h3>
              <div class="auto-columns">
                @for (school of trustSchools; track school.id) {
                  <mat-checkbox
                    [checked]="picker.addedIds().includes(school.id)"
                    (change)="picker.choose(school, $event.checked)"
                    >{{ school.name }}</mat-checkbox
                  >
                }
              </div>
            }
          </qlv-school-picker>
        </div>
        @if (save.failure(); as failure) {
          <p class="text-danger" role="alert">{{ 'viruEdit.error' | translate }} {{ failure.text }}</p>
        }
      </div>
      <span save>{{ (schoolsToAdd().length ? 'viruGroups.saveAndInvite' : 'COMMON.save') | translate }}</span>
    </qlv-dialog-form>
  `,
  styles: `
    h3 {
      margin: 0;
    }
    .auto-columns {
      gap: 0;
      max-block-size: 350px;
      overflow-y: auto;
    }
  `,
})
export class ViruGroupEditComponent {
  protected readonly actor = injectActor();
  private readonly api = inject(Viru2Api);
  /**
   * `refresh` belongs to the opener, and `save` waits for its promise. For a new group `id` is
   * absent and goes to the service as undefined.
   */
  private readonly data = inject<{ id?: number; name: string | null; refresh: () => Promise<void> }>(MAT_DIALOG_DATA);
  private readonly dialog = inject<MatDialogRef<ViruGroupEditComponent, true>>(MatDialogRef);
  private readonly store = inject(AppStore);

  /**
   * Read once, when the dialog is made. A store without child organisations gives an empty list.
   */
  protected readonly trustSchools = (this.store.childOrgs ?? []).map(chosenSchool);
  /**
   * A trust starts with no school, a single school with itself. The picker offers no button to
   * take out the school whose id is the actor's `orgId`. This reads `actor` and `store`, so both
   * fields must be declared above it.
   */
  protected readonly schoolsToAdd = signal<readonly ChosenSchool[]>(
    this.actor.isTrust || !this.store.org ? [] : [chosenSchool(this.store.org)],
  );
  /**
   * `required` alone accepts a name made of spaces, which `save` would trim to nothing. The
   * pattern asks for one character that isn't white space: '  ' fails, while ' A ' passes and is
   * sent as 'A'.
   */
  protected readonly form = inject(NonNullableFormBuilder).group({
    name: [this.data.name ?? '', [Validators.required, Validators.pattern(/\S/)]],
  });

  protected readonly save = action(
    async () => {
      // The trimmed name serves both the request and the search for the saved group below, which
      // compares names exactly.
      const name = this.form.getRawValue().name.trim();
      const orgIds = this.schoolsToAdd().map(({ id }) => id);
      // If the dialog was closed now, the list would not hear of the new group. It closes once the list shows the group.
      this.dialog.disableClose = true;
      const { userId, orgId } = this.actor;
      // A new group has no id to look for, so the second function goes by the name and the
      // schools. `finally` lets the dialog be closed again after a failure too, and passes the
      // failure on, so that the line that closes the dialog isn't reached.
      await despiteLostAnswer<unknown>(
        () => this.api.groupEdit(userId, orgId, { id: this.data.id, name, orgIds }),
        async () =>
          (await groupsOf(this.api, this.actor)).find((group) => group.name === name && hasSchools(group, orgIds)),
      )
        .then(() => this.data.refresh())
        .finally(() => (this.dialog.disableClose = false));
      this.dialog.close(true);
    },
    { inline: true },
  );
}
