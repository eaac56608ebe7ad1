/*
 * Shows the assignments of one profile in a table, with buttons to edit or delete each. The
 * profile input is the parameter of the resource, so another profile object starts a new load.
 * Editing happens in a dialog that receives a callback, while deleting asks first and then calls
 * the API here; both lead to showAssignments, which brings the table up to date.
 */
import { Component, inject, input, resource } from '@angular/core';
import { MatTableModule } from '@angular/material/table';
import { capitalised } from '#app/core/display/capitalised';
import type { MenuProfile, ProfileAssignment } from '#app/core/net/endpoints/account/profile-records';
import { ProfileApi } from '#app/core/net/endpoints/account/profile.api';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { DvIconButtonComponent } from '#app/kit/dv/icons/dv-icon-button.component';
import { action } from '#app/kit/state/action';
import { Loaded } from '#app/kit/state/loaded.component';
import { showChange } from '#app/kit/state/reload-after-change';
import { type AssignProfileData, ManageTeacherAssignProfileComponent } from './manage-teacher-assign-profile.component';

/**
 * Each name serves three times: as the key of a column, as the property read from an assignment,
 * and, capitalised, as the heading.
 */
const fields = ['productQlvo', 'productMrw', 'orgId', 'userId', 'country', 'typeOfOrgId', 'parentOrgId'] as const;

/** Lists the users to whom a profile applies. */
@Component({
  selector: 'qlv-admin-manage-profiles-assignment',
  imports: [DvIconButtonComponent, Loaded, MatTableModule],
  template: `
    <h3>Assignments</h3>
    <qlv-loaded [small]="true">
      <ng-template let-assignments [of]="assignments">
        <div class="scroll-x">
          <table mat-table aria-label="Assignments" [dataSource]="assignments">
            @for (field of fields; track field) {
              <ng-container [matColumnDef]="field">
                <th *matHeaderCellDef mat-header-cell>{{ capitalised(field) }}</th>
                <td *matCellDef="let assignment" mat-cell>{{ assignment[field] }}</td>
              </ng-container>
            }
            <ng-container matColumnDef="actions">
              <th *matHeaderCellDef mat-header-cell class="row-actions"><span class="sr-only">Actions</span></th>
              <td *matCellDef="let assignment" mat-cell class="row-actions">
                <dv-icon-button fontIcon="edit" ariaLabel="Edit the assignment" (onClick)="edit(assignment)" />
                <dv-icon-button
                  fontIcon="delete"
                  ariaLabel="Delete the assignment"
                  [disabled]="remove.busy()"
                  (onClick)="askToRemove(assignment)"
                />
              </td>
            </ng-container>
            <tr *matHeaderRowDef="columns" mat-header-row></tr>
            <tr *matRowDef="let row; columns: columns" mat-row></tr>
          </table>
        </div>
      </ng-template>
    </qlv-loaded>
  `,
})
export class AdminManageProfilesAssignmentComponent {
  private readonly api = inject(ProfileApi);
  private readonly dialog = inject(DialogService);

  /**
   * The profile. The list around this one passes a new object after each load, which makes the assignments load again
   * as well.
   */
  readonly profile = input.required<MenuProfile>();

  /**
   * The template can reach only members of the class, so the constant and the function are made
   * available here.
   */
  protected readonly fields = fields;
  protected readonly capitalised = capitalised;
  /**
   * Sets which columns are drawn and in what order. Every name needs a matColumnDef in the
   * template, as the table throws an error for one that it can't find.
   */
  protected readonly columns = [...fields, 'actions'];
  protected readonly assignments = resource({
    params: this.profile,
    // The id is optional in the type because a new profile has none yet. This component expects a
    // profile that is already stored.
    loader: ({ params }) => this.api.getAssignmentsForProfile(params.id!),
  });
  /**
   * The table is brought up to date only after the deletion has succeeded; if the request fails,
   * the second step isn't reached. While this runs, busy() disables the delete buttons of all
   * rows.
   */
  protected readonly remove = action(async ({ id }: ProfileAssignment) => {
    await this.api.deleteAssignment(id);
    await this.showAssignments();
  });

  /**
   * Passing the assignment along is what distinguishes this from assigning a profile anew, where
   * the same dialog is opened without one.
   */
  protected edit(assignment: ProfileAssignment): void {
    const data: AssignProfileData = {
      profileId: this.profile().id!,
      assignment,
      saved: () => this.showAssignments(),
    };
    this.dialog.open(ManageTeacherAssignProfileComponent, { data, width: '600px', autoFocus: 'input' });
  }

  protected async askToRemove(assignment: ProfileAssignment): Promise<void> {
    // The browser's confirm blocks until it is answered, and nothing is sent if the user declines.
    if (confirm('Are you sure you want to delete that assignment?')) await this.remove(assignment);
  }

  private showAssignments(): Promise<void> {
    // Reads the profile when it is called, not when the dialog was opened, so it uses the current
    // input even if that was replaced in the meantime.
    return showChange(this.assignments, () => this.api.getAssignmentsForProfile(this.profile().id!));
  }
}
