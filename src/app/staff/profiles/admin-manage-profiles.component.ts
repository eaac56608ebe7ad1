/*
 * Lists the profiles and offers to create, edit, duplicate, delete or assign them. At most one
 * profile is expanded at a time, since a single signal holds its id, and only that one has its
 * assignments loaded and shown. Duplicating and deleting call the API from here, whereas editing
 * and assigning open dialogs that get a callback. All four ways end in showProfiles, which brings
 * the list up to date. The new profile objects then reach the expanded section, whose assignments
 * load again as a result.
 */
import { Component, computed, inject, resource, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import type { MenuProfile } from '#app/core/net/endpoints/account/profile-records';
import { ProfileApi } from '#app/core/net/endpoints/account/profile.api';
import { TableComponent } from '#app/kit/tables/table.component';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { action } from '#app/kit/state/action';
import { Loaded } from '#app/kit/state/loaded.component';
import { showChange } from '#app/kit/state/reload-after-change';
import { addProfile } from './add-profile';
import { AdminEditProfileComponent, type EditProfileData } from './admin-edit-profile.component';
import { AdminManageProfilesAssignmentComponent } from './admin-manage-profiles-assignment.component';
import { type AssignProfileData, ManageTeacherAssignProfileComponent } from './manage-teacher-assign-profile.component';

/** Lists the profiles, which decide what menus teachers see, and to whom each applies. */
@Component({
  selector: 'qlv-admin-manage-profiles',
  imports: [AdminManageProfilesAssignmentComponent, DvIconComponent, Loaded, MatButton, TableComponent],
  template: `
    <qlv-loaded>
      <ng-template let-profiles [of]="profiles">
        <qlv-table [flat]="true" [margin]="false" [empty]="!profiles.length">
          <h1 toolbar class="heading">Profile List</h1>
          <button toolbar-actions matButton="outlined" type="button" (click)="edit({ name: '', data: [] })">
            <dv-icon matButtonIcon fontIcon="add" />
            New Profile
          </button>
          <div class="profiles">
            @for (profile of profiles; track profile.id) {
              <section class="paper stack" role="group" [attr.aria-label]="profile.name">
                <div class="page-head">
                  <h2>
                    <button
                      type="button"
                      [attr.aria-expanded]="opened() === profile.id"
                      (click)="opened.set(opened() === profile.id ? undefined : profile.id)"
                    >
                      <dv-icon [fontIcon]="opened() === profile.id ? 'expand_less' : 'expand_more'" />
                      {{ profile.name }}
                    </button>
                  </h2>
                  <div class="cluster">
                    <button matButton type="button" (click)="assign(profile)">
                      <dv-icon matButtonIcon fontIcon="arrow_forward" />
                      Assign
                    </button>
                    <button matButton type="button" (click)="edit(profile)">
                      <dv-icon matButtonIcon fontIcon="edit" />
                      Edit
                    </button>
                    <button matButton type="button" [disabled]="isChanging()" (click)="duplicate(profile)">
                      <dv-icon matButtonIcon fontIcon="add" />
                      Duplicate
                    </button>
                    <button matButton type="button" class="remove" [disabled]="isChanging()" (click)="remove(profile)">
                      <dv-icon matButtonIcon fontIcon="delete" />
                      Delete
                    </button>
                  </div>
                </div>
                @if (opened() === profile.id) {
                  <qlv-admin-manage-profiles-assignment [profile]="profile" />
                }
              </section>
            }
          </div>
          <span empty>No profiles</span>
        </qlv-table>
      </ng-template>
    </qlv-loaded>
  `,
  styles: `
    .heading {
      font-size: var(--text-lg);
    }
    .profiles {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-3);
      padding: var(--space-3);
    }
    h2 button {
      display: flex;
      align-items: center;
      gap: var(--space-2);
      min-block-size: var(--touch);
      padding: 0;
      border: 0;
      background: none;
      color: inherit;
      font: 700 var(--text-md) / 1.2 var(--font-display);
      text-align: var(--line-start);
      overflow-wrap: anywhere;
      cursor: pointer;
    }
    .remove {
      --mat-button-text-label-text-color: var(--text-danger);
    }
  `,
  host: { class: 'work-page' },
})
export class AdminManageProfilesComponent {
  private readonly api = inject(ProfileApi);
  private readonly dialog = inject(DialogService);

  /**
   * Has no parameters, so it loads once by itself when the component is created; after that,
   * showProfiles keeps it up to date.
   */
  protected readonly profiles = resource({ loader: () => this.api.getProfileList() });
  /** Id of the profile whose assignments are shown. */
  protected readonly opened = signal<number | undefined>(undefined);

  /**
   * Takes only the name and the menus. Leaving out the id is what makes this a new profile instead
   * of an edit of the old one.
   */
  protected readonly duplicate = action(async ({ name, data }: MenuProfile) => {
    // The copy has the same content as its source, so only the ids of the known profiles tell them
    // apart. Say 1 and 2 are known and the answer gets lost: a profile 3 with this content is then
    // recognised as the copy, while the source isn't mistaken for it.
    await addProfile(this.api, { name, data }, this.profiles.value() ?? []);
    await this.showProfiles();
  });
  /**
   * If the request fails, the list isn't loaded again and stays as it was. The expanded id isn't
   * reset either; once its profile has left the list, it simply matches none.
   */
  protected readonly remove = action(async ({ id }: MenuProfile) => {
    // The id is optional in the type for the sake of new profiles; those with a delete button come
    // from the loaded list.
    await this.api.delete(id!);
    await this.showProfiles();
  });
  /** True until a change is done and the list is loaded again, so that nobody deletes the same profile twice. */
  protected readonly isChanging = computed(
    () => this.duplicate.busy() || this.remove.busy() || this.profiles.isLoading(),
  );

  /**
   * Serves new profiles as well: the button above the list passes an empty name, no menus and no
   * id, and the missing id makes the dialog create one.
   */
  protected edit(profile: MenuProfile): void {
    // A snapshot from the moment the dialog opens. A profile that is added later isn't in it,
    // which is how addProfile can find the one it has just made. Before the first load has
    // finished there is no value, so an empty list is used.
    const known = this.profiles.value() ?? [];
    const data: EditProfileData = { profile, known, saved: () => this.showProfiles() };
    this.dialog.open(AdminEditProfileComponent, { data, width: '480px', autoFocus: 'input' });
  }

  /**
   * Passes no assignment, so the dialog starts with a new one for this profile.
   */
  protected assign(profile: MenuProfile): void {
    // Loads the profiles although only an assignment changes. The fresh objects pass through the
    // profile input of the expanded section and make its table load too, so this component needs
    // no direct access to it.
    const data: AssignProfileData = { profileId: profile.id!, saved: () => this.showProfiles() };
    this.dialog.open(ManageTeacherAssignProfileComponent, { data, width: '600px', autoFocus: 'input' });
  }

  /**
   * Shared by both actions and both dialogs. It returns the promise so that they can wait for the
   * list: the actions stay busy until then, and the edit dialog stays open.
   */
  private showProfiles(): Promise<void> {
    return showChange(this.profiles, () => this.api.getProfileList());
  }
}
