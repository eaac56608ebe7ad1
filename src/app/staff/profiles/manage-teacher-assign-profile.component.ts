/*
 * Runs the dialog that adds assignments to a profile or changes one. The dialog data fills the
 * form through formOf; on saving, requestOf turns the form into a request, or into null if the
 * subgroup names nobody, and then only a warning is set. A request with an id goes straight to the
 * user API, one without goes through add, which compares the profile's assignments before and
 * after. One subscription empties the target fields when the subgroup changes, the other takes
 * back the warning when the form's value changes.
 */
import { CdkTextareaAutosize } from '@angular/cdk/text-field';
import { Component, inject, resource, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder, ReactiveFormsModule, type ValidatorFn } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatInputModule } from '@angular/material/input';
import { MatSelectModule } from '@angular/material/select';
import { ProfileApi } from '#app/core/net/endpoints/account/profile.api';
import type { ProfileAssignment, ProfileAssignmentRequest } from '#app/core/net/endpoints/account/profile-records';
import { UserApi } from '#app/core/net/endpoints/account/user.api';
import { OrgApi } from '#app/core/net/endpoints/school/org.api';
import { OrgType } from '#app/core/state/codes';
import { DialogFormComponent } from '#app/kit/dialogs/frame/dialog-form.component';
import { action } from '#app/kit/state/action';
import { despiteLostAnswer } from '#app/kit/state/despite-lost-answer';
import { Loaded } from '#app/kit/state/loaded.component';
import { takeLatest } from '#app/kit/state/untouched-values';
import { type AssignmentForm, formOf, noTarget, requestOf, targetFields } from './assignment-form';

export interface AssignProfileData {
  profileId: number;
  /** The assignment to change; undefined to add some. */
  assignment?: ProfileAssignment;
  /**
   * Awaited after the request and before the dialog closes, so a rejection here leaves the dialog
   * open although the request has gone through.
   */
  saved: () => Promise<void>;
}

/**
 * SECONDARY has the code 0, so a choice from this list must be compared with null and not tested
 * for truth.
 */
const schoolTypes = [
  { name: 'Secondary', value: OrgType.SECONDARY },
  { name: 'Primary', value: OrgType.PRIMARY },
  { name: 'AllThrough', value: OrgType.ALLTHROUGH },
  { name: 'Family', value: OrgType.FAMILY },
  { name: 'Lea', value: OrgType.LEA },
  { name: 'Post16', value: OrgType.POST16 },
  { name: 'SEN', value: OrgType.SEN },
  { name: 'Tutor', value: OrgType.TUTOR },
  { name: 'Other', value: OrgType.OTHER },
];

/**
 * Belongs on the whole group, since it reads two controls; one ticked product is enough.
 */
const withProduct: ValidatorFn = ({ value }) =>
  value.productQlvo || value.productMrw ? null : { productMissing: true };

/** Asks to whom a profile applies. */
@Component({
  selector: 'qlv-manage-teacher-assign-profile',
  imports: [
    CdkTextareaAutosize,
    DialogFormComponent,
    Loaded,
    MatCheckbox,
    MatInputModule,
    MatSelectModule,
    ReactiveFormsModule,
  ],
  templateUrl: './manage-teacher-assign-profile.component.html',
  styles: `
    fieldset {
      min-inline-size: 0;
      margin: 0;
      padding: var(--space-3) var(--space-4) var(--space-4);
      border: 1px solid var(--line);
      border-radius: var(--radius-md);
    }
    legend {
      padding-inline: var(--space-1);
      font-weight: 700;
    }
  `,
})
export class ManageTeacherAssignProfileComponent {
  /**
   * Must stay above form, whose initialiser reads data.assignment; subgroup in turn reads form.
   */
  protected readonly data = inject<AssignProfileData>(MAT_DIALOG_DATA);
  private readonly dialog = inject(MatDialogRef);
  private readonly orgApi = inject(OrgApi);
  private readonly profileApi = inject(ProfileApi);
  private readonly userApi = inject(UserApi);

  protected readonly schoolTypes = schoolTypes;
  protected readonly choices = resource({ loader: () => this.orgApi.getFilter() });
  protected readonly form = inject(NonNullableFormBuilder).group<AssignmentForm>(formOf(this.data.assignment), {
    validators: withProduct,
  });
  protected readonly subgroup = signal(this.form.controls.subgroup.value);
  /** True if the chosen subgroup names nobody yet. */
  protected readonly isMissing = signal(false);

  protected readonly save = action(
    async () => {
      const { profileId, assignment } = this.data;
      // The assignment may have changed since the dialog got its copy. If it is gone by now,
      // latest is undefined and the form is sent as it stands.
      const latest =
        assignment &&
        (await this.profileApi.getAssignmentsForProfile(profileId)).find(({ id }) => id === assignment.id);
      if (latest) takeLatest(this.form, formOf(latest), [targetFields]);
      const request = requestOf(this.form.getRawValue(), profileId, assignment?.id ?? null);
      // Set only after takeLatest, because a change of the form's value resets this signal to
      // false.
      this.isMissing.set(!request);
      if (!request) return;
      await (request.id ? this.userApi.setProfile(request) : this.add(request));
      await this.data.saved();
      this.dialog.close(true);
    },
    { inline: true },
  );

  /** The profile's assignments before a new one. They tell whether that was made if its answer is lost. */
  private readonly before = resource({
    // With undefined the loader does not run, so the list is fetched only when adding.
    params: () => (this.data.assignment ? undefined : this.data.profileId),
    loader: ({ params }) => this.profileApi.getAssignmentsForProfile(params),
  });

  constructor() {
    // noTarget has no subgroup key, so the patch does not set off this subscription again.
    this.form.controls.subgroup.valueChanges.pipe(takeUntilDestroyed()).subscribe((subgroup) => {
      this.subgroup.set(subgroup);
      this.form.patchValue(noTarget);
    });
    this.form.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => this.isMissing.set(false));
  }

  /** Makes the assignments, one for each id. They are there once, though the answer was lost. */
  private add(request: ProfileAssignmentRequest): Promise<unknown> {
    // Two org ids and one user id make 3. Without ids, as for everybody or a country, the sum is 0
    // and one assignment is expected.
    const wanted = (request.orgIds?.length ?? 0) + (request.userIds?.length ?? 0) || 1;
    return despiteLostAnswer<unknown>(
      () => this.userApi.setProfile(request),
      async () => {
        const before = this.before.value()!.map(({ id }) => id);
        const present = await this.profileApi.getAssignmentsForProfile(request.profileId);
        // With ids 4 and 7 before and 4, 7, 8 and 9 now, two are new: that gives true if wanted is
        // 2 and undefined if it is 3.
        return present.filter(({ id }) => !before.includes(id)).length >= wanted || undefined;
      },
    );
  }
}
