/*
 * Loads the custom groups, remembers which of them are unfolded, and opens the dialogs that
 * create, change or delete a group. The dialogs get showGroups as their callback; they call it
 * after a successful write, and it announces the change and renews the list here. The dialogs do
 * the writing themselves. Adding users may first have to fetch the group's present members.
 */
import { Component, DestroyRef, inject, resource, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { CompetitionService } from '#app/competitions/writing/competition.service';
import type { CustomGroup } from '#app/core/net/endpoints/competition/competition-records';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import { AppStore } from '#app/core/state/app.store';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { DvIconButtonComponent } from '#app/kit/dv/icons/dv-icon-button.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { action } from '#app/kit/state/action';
import { Loaded } from '#app/kit/state/loaded.component';
import { showChange } from '#app/kit/state/reload-after-change';
import { AddGroupUsersDialogComponent } from './add-users/add-group-users-dialog.component';
import { CompetitionGroupCreateHeaderComponent } from './competition-group-create-header.component';
import { CompetitionGroupUserListComponent } from './competition-group-user-list.component';
import { CompetitionGroupCreateDialogComponent } from './dialogs/competition-group-create-dialog.component';
import { CompetitionGroupDeleteDialogComponent } from './dialogs/competition-group-delete-dialog.component';
import { CompetitionGroupEditDialogComponent } from './dialogs/competition-group-edit-dialog.component';
import { CompetitionGroupRenameDialogComponent } from './dialogs/competition-group-rename-dialog.component';
import { openGroupDialog, pickerWidth } from './dialogs/group-dialogs';

/** The school's custom groups, and all that can be done with them. */
@Component({
  selector: 'qlv-competition-groups-tree',
  imports: [
    CompetitionGroupCreateHeaderComponent,
    CompetitionGroupUserListComponent,
    DvButtonComponent,
    DvIconButtonComponent,
    DvIconComponent,
    Loaded,
    TranslatePipe,
  ],
  templateUrl: './competition-groups-tree.component.html',
  styleUrl: './competition-groups-tree.component.scss',
  host: { class: 'stack' },
})
export class CompetitionGroupsTreeComponent {
  private readonly api = inject(CompetitionApi);
  private readonly competitions = inject(CompetitionService);
  private readonly dialogs = inject(DialogService);
  private readonly destroyRef = inject(DestroyRef);
  protected readonly store = inject(AppStore);

  /**
   * Without parameters the loader runs once by itself; later changes come in through showGroups.
   */
  protected readonly groups = resource({ loader: () => this.api.getCustomGroups() });
  /**
   * Ids instead of group objects, so a group stays unfolded when a reload brings new objects.
   */
  protected readonly openedIds = signal<readonly number[]>([]);

  protected toggle(id: number): void {
    // Builds a new array, as a signal takes the same reference for no change. With [3, 7],
    // toggling 7 gives [3]; toggling 7 again gives [3, 7].
    this.openedIds.update((ids) => (ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id]));
  }

  /**
   * An arrow function in a field, because it is handed to dialogs as a bare callback and still
   * needs this component as its "this". The promise lets a dialog wait for the renewed list before
   * it closes.
   */
  private readonly showGroups = (): Promise<void> => {
    // Battles name their groups too.
    this.competitions.changed.next();
    return showChange(this.groups, () => this.api.getCustomGroups());
  };

  protected create(): void {
    CompetitionGroupCreateDialogComponent.open(this.dialogs, this.showGroups);
  }

  protected editMembers(group: CustomGroup): void {
    // With disableClose, Escape or a click beside the dialog doesn't throw away the members picked
    // so far.
    const config = { data: { group, saved: this.showGroups }, width: pickerWidth, disableClose: true };
    openGroupDialog(this.dialogs, CompetitionGroupEditDialogComponent, config);
  }

  protected readonly addUsers = action(
    async (group: CustomGroup) => {
      // Only a missing list is fetched. An empty array counts as an answer and costs no request.
      const users = group.users ?? (await this.api.getCustomGroupUsers(group.id));
      // The user may have left this screen while the members were loading; the dialog must not
      // open over another one then.
      if (this.destroyRef.destroyed) return;
      // The ids of present members go along so that the dialog can tell them from new users. They
      // are made numbers here, whichever form they arrive in.
      const data = { group, saved: this.showGroups, userIds: users.map(({ id }) => Number(id)) };
      const config = { data, width: pickerWidth, disableClose: true };
      openGroupDialog(this.dialogs, AddGroupUsersDialogComponent, config);
    },
    { opens: true },
  );

  protected rename(group: CustomGroup): void {
    // No width is given here or for deleting, so openGroupDialog's default of 480px holds.
    // Whatever a config does contain overrides the defaults, as it is spread after them.
    const config = { data: { group, saved: this.showGroups }, autoFocus: 'input' };
    openGroupDialog(this.dialogs, CompetitionGroupRenameDialogComponent, config);
  }

  protected remove(group: CustomGroup): void {
    const config = { data: { group, saved: this.showGroups } };
    openGroupDialog(this.dialogs, CompetitionGroupDeleteDialogComponent, config);
  }
}
