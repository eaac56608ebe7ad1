/*
 * Changes the members of an existing group. The picker reports the full selection after every
 * tick, and the save button is enabled as soon as that holds somebody. Saving first fetches the
 * group afresh and merges the selection with it, because the update replaces the whole member
 * list.
 */
import { Component, inject, signal } from '@angular/core';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { CompetitionsDialogComponent } from '#app/competitions/dialogs/competitions-dialog.component';
import { saveAndClose } from '#app/competitions/dialogs/save-and-close';
import { CompetitionGroupEditComponent } from '#app/competitions/groups/members/competition-group-edit.component';
import type { CustomGroupMember } from '#app/core/net/endpoints/competition/competition-records';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import type { GroupDialogData } from './group-dialogs';

@Component({
  selector: 'qlv-competition-group-edit-dialog',
  imports: [CompetitionGroupEditComponent, CompetitionsDialogComponent, DvButtonComponent, TranslatePipe],
  template: `
    <qlv-competitions-dialog
      [title]="'competitionGroupsTree.manageGroup' | translate"
      [actions]="true"
      [hideCloseBtn]="save.busy()"
    >
      <qlv-competition-group-edit [competitionGroup]="group" (selectionChanged)="userIds.set([...$event])" />
      <dv-button
        actions
        [text]="'COMMON.save' | translate"
        [disabled]="!userIds().length"
        [loading]="save.busy()"
        (onClick)="save()"
      />
    </qlv-competitions-dialog>
  `,
})
export class CompetitionGroupEditDialogComponent {
  private readonly api = inject(CompetitionApi);
  private readonly data = inject<GroupDialogData>(MAT_DIALOG_DATA);
  protected readonly group = this.data.group;

  /** The members as they were changed. Empty until something is changed. */
  protected readonly userIds = signal<number[]>([]);
  protected readonly save = saveAndClose(async () => {
    const { id } = this.group;
    // If the group isn't in the fresh list, the one the dialog was opened with stands in for it.
    const present = (await this.api.getCustomGroups()).find((group) => group.id === id) ?? this.group;
    // An answer may leave the members out. That doesn't mean that there are none.
    const members = present.users ?? (await this.api.getCustomGroupUsers(id));
    // The name is sent along with the members. Taking it from the fresh group keeps a rename made
    // in the meantime.
    await this.api.updateCustomGroupUsers(id, { name: present.name, userIds: this.membersWith(members) });
    await this.data.saved();
  });

  /** All members are sent. Whom a colleague has added or taken out since the dialog opened stays added or out. */
  private membersWith(members: readonly CustomGroupMember[]): number[] {
    // Listed are the members when the dialog opened, present those of now. Say listed is 1, 2, 3,
    // present is 1, 3, 4, and the user unticked 1 and ticked 5, which leaves 2, 3, 5.
    const [listed, present] = [this.group.users ?? [], members].map((users) => new Set(users.map(({ id }) => id)));
    // Drops 2, which was listed but has since been taken out by someone else. 3 is still present
    // and 5 is a new pick, so both stay.
    const chosen = this.userIds().filter((id) => present.has(id) || !listed.has(id));
    // Finds 4, which was added meanwhile. 1 was listed, so it isn't brought back, and the result
    // is 3, 5, 4.
    const added = [...present].filter((id) => !listed.has(id));
    // Somebody whom both the user and a colleague added is in both lists; the set keeps one.
    return [...new Set([...chosen, ...added])];
  }
}
