/*
 * Collects users from four kinds of source and adds them to a custom group in one request. The
 * chosen source decides where the list comes from: the results that a name search has left, or one
 * of three resources that load when their parameter is set. The list is then narrowed to rows by
 * gender and text. Picks are held apart from the source, so users found in different ways can be
 * added together. Saving sends the picked ids, waits for the opener's own callback and then closes
 * the dialog.
 */
import { Component, computed, inject, linkedSignal, resource, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatChipsModule } from '@angular/material/chips';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { MatExpansionModule } from '@angular/material/expansion';
import { MatSelectModule } from '@angular/material/select';
import { MatSortModule, type Sort } from '@angular/material/sort';
import { MatTableModule } from '@angular/material/table';
import { TranslatePipe } from '@ngx-translate/core';
import { saveAndClose } from '#app/competitions/dialogs/save-and-close';
import type { GroupDialogData } from '#app/competitions/groups/dialogs/group-dialogs';
import { SortByPipe } from '#app/competitions/groups/sort-by.pipe';
import { answerOf } from '#app/core/net/clients/answer-of';
import { UsersApi } from '#app/core/net/endpoints/account/users.api';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import { BandApi } from '#app/core/net/endpoints/school/band.api';
import { TeacherApi } from '#app/core/net/endpoints/school/teacher.api';
import { AppStore } from '#app/core/state/app.store';
import { TableComponent } from '#app/kit/tables/table.component';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { ChoiceComponent } from '#app/kit/dv/chips/choice.component';
import { DvIconButtonComponent } from '#app/kit/dv/icons/dv-icon-button.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { DvRadioGroupComponent } from '#app/kit/dv/inputs/dv-radio-group.component';
import { DvTextInputComponent } from '#app/kit/dv/inputs/dv-text-input.component';
import { TitleCasePipe } from '#app/kit/pipes/title-case.pipe';
import { TranslateHtmlPipe } from '#app/kit/pipes/translate-html.pipe';
import { Loaded } from '#app/kit/state/loaded.component';
import { AlwaysExpandedPanelDirective } from './always-expanded-panel.directive';
import { GenderPipe } from './gender.pipe';
import { NameFilterPipe } from './name-filter.pipe';
import type { Candidate, FoundClass } from './search-autocomplete.service';
import { ClassSearchComponent, UserSearchComponent } from './search-field.component';

const sources = [
  { value: 'user', label: 'COMMON.user' },
  { value: 'class', label: 'COMMON.class' },
  { value: 'yeargroup', label: 'COMMON.yeargroup' },
  { value: 'teacher', label: 'COMMON.teachers' },
] as const;
/**
 * Derived from the list above, so a new source doesn't compile until the lookup in request has an
 * entry for it.
 */
type Source = (typeof sources)[number]['value'];

/**
 * Adds users to a custom group. They are found by name, by class, by year group or among the teachers. Closes with true
 * once they are in the group.
 */
@Component({
  selector: 'qlv-competition-add-group-users-dialog',
  imports: [
    AlwaysExpandedPanelDirective,
    ChoiceComponent,
    ClassSearchComponent,
    DialogComponent,
    DvButtonComponent,
    DvIconButtonComponent,
    DvIconComponent,
    DvRadioGroupComponent,
    DvTextInputComponent,
    FormsModule,
    GenderPipe,
    Loaded,
    MatChipsModule,
    MatExpansionModule,
    MatSelectModule,
    MatSortModule,
    MatTableModule,
    NameFilterPipe,
    SortByPipe,
    TableComponent,
    TitleCasePipe,
    TranslateHtmlPipe,
    TranslatePipe,
    UserSearchComponent,
  ],
  templateUrl: './add-group-users-dialog.component.html',
  styles: `
    tr[mat-row]:not(.member) {
      cursor: pointer;
    }
    .member td {
      color: var(--text-dim);
    }
    .picked td {
      color: var(--text-danger);
    }
  `,
})
export class AddGroupUsersDialogComponent {
  private readonly api = inject(CompetitionApi);
  private readonly bandApi = inject(BandApi);
  private readonly teacherApi = inject(TeacherApi);
  private readonly usersApi = inject(UsersApi);
  protected readonly store = inject(AppStore);
  /**
   * The member ids are those at the time of opening.
   */
  protected readonly data = inject<GroupDialogData & { userIds: readonly number[] }>(MAT_DIALOG_DATA);

  protected readonly sources = sources;
  protected readonly source = signal<Source>('user');
  protected readonly foundUsers = signal<Candidate[] | null>(null);
  /**
   * Goes back to null whenever another source is chosen, so classes found earlier don't show up
   * again on return.
   */
  protected readonly foundClasses = linkedSignal<Source, FoundClass[] | null>({
    source: this.source,
    computation: () => null,
  });
  protected readonly classId = signal<FoundClass['id'] | undefined>(undefined);
  protected readonly yeargroup = signal<string | undefined>(undefined);
  /**
   * The value all switches the gender filter off; other values must equal the user's gender
   * exactly.
   */
  protected readonly gender = signal<string | undefined>('all');
  protected readonly filterText = signal('');
  protected readonly chipFilter = signal('');
  protected readonly sort = signal<Sort>({ active: '', direction: '' });
  /**
   * Not tied to the source, unlike allPicked, so the picks survive a change of source.
   */
  protected readonly picked = signal<readonly Candidate[]>([]);
  /**
   * Falls back to false when the source changes, since the rows are then different ones. The picks
   * themselves stay.
   */
  protected readonly allPicked = linkedSignal({ source: this.source, computation: () => false });

  /**
   * Idle while classId is undefined. Each new id starts a load.
   */
  private readonly classPupils = resource({
    params: this.classId,
    loader: async ({ params }): Promise<Candidate[]> => {
      const band = await answerOf(this.bandApi.get(Number(params)));
      // Without this, a missing answer would look like a class without pupils. Throwing puts the
      // resource in its error state, and list then stays null.
      if (!band) throw new Error('The class was not loaded');
      return band.users ?? [];
    },
  });
  private readonly yearPupils = resource({
    params: this.yeargroup,
    loader: ({ params }): Promise<Candidate[]> => this.usersApi.listYeargroupPupils(params),
  });
  private readonly teachers = resource({
    // A resource rests only while its parameter is undefined; false would count as a value and
    // start the request. So the teachers are loaded when their source is chosen, and again when it
    // is chosen anew.
    params: () => this.source() === 'teacher' || undefined,
    loader: (): Promise<Candidate[]> => this.teacherApi.listFromOrg(this.store.org!.id),
  });

  /** The request that fills the list of users. A search by name has none, as its field makes its own. */
  protected readonly request = computed(
    () => ({ user: null, class: this.classPupils, yeargroup: this.yearPupils, teacher: this.teachers })[this.source()],
  );
  /** The users to choose from. Null until they have been asked for and have come. */
  protected readonly list = computed(() => {
    // Null for a search by name, whose results the search field delivers into foundUsers.
    const request = this.request();
    if (!request) return this.foundUsers();
    // Reading the value of a failed resource throws, so hasValue is asked first. The map drops
    // users that come twice: ids 4, 7, 4 give 4, 7, where the first place is kept but the last
    // record wins.
    return request.hasValue() ? [...new Map(request.value().map((user) => [user.id, user])).values()] : null;
  });
  /**
   * The rows that pass both filters; toggleAll works on exactly these.
   */
  protected readonly rows = computed(() => {
    const gender = this.gender();
    // The text filter doesn't apply to a search by name, so a text left over from another source
    // can't hide the users found there.
    const text = this.source() === 'user' ? '' : this.filterText().trim().toLowerCase();
    // Joining first lets a text span several fields: Ann, Smith and Year 4 become "ann smith year
    // 4", which "smith y" matches. A missing field joins as an empty text, not as the word
    // undefined.
    const words = ({ first_name, last_name, user_yeargroup }: Candidate) =>
      [first_name, last_name, user_yeargroup].join(' ').toLowerCase();
    // A list that hasn't come yet gives no rows.
    return (this.list() ?? []).filter(
      (user) => (gender === 'all' || user.gender === gender) && words(user).includes(text),
    );
  });
  protected readonly fields = [
    { name: 'first_name', label: 'COMMON.firstName' },
    { name: 'last_name', label: 'COMMON.lastName' },
    { name: 'gender', label: 'COMMON.gender' },
    { name: 'user_yeargroup', label: 'COMMON.yeargroup' },
  ];
  /**
   * The year column is left out for a year group, where it would repeat the choice, and for
   * teachers. A year group thus gives pick, first_name, last_name and gender. Each name needs a
   * column definition in the template, since a Material table throws for one that it doesn't know.
   */
  protected readonly columns = computed(() => {
    const hasYear = this.source() === 'user' || this.source() === 'class';
    const names = this.fields.map(({ name }) => name);
    return ['pick', ...names.filter((name) => hasYear || name !== 'user_yeargroup')];
  });

  /**
   * Must be set up while the component is being constructed, because saveAndClose injects the
   * dialog. If the request or the callback fails, the dialog stays open with its picks.
   */
  protected readonly add = saveAndClose(async () => {
    const userIds = this.picked().map(({ id }) => Number(id));
    await this.api.addUsersToCustomGroup(this.data.group.id, userIds);
    await this.data.saved();
  });

  /**
   * Compares ids as numbers, so an id that comes as the text "12" matches the member 12.
   */
  protected isMember({ id }: Candidate): boolean {
    return this.data.userIds.includes(Number(id));
  }

  /**
   * Compares by id and not by object, since the same user found through another source is another
   * object.
   */
  protected isPicked({ id }: Candidate): boolean {
    return this.picked().some((user) => Number(user.id) === Number(id));
  }

  /**
   * Adds or removes several users at once. Adding skips members and users who are picked already:
   * with 3 and 5 picked and 8 a member, adding 5, 8 and 9 gives 3, 5, 9. Duplicates within the
   * given users aren't looked for here; list has removed them before. Removing ignores ids that
   * aren't picked.
   */
  protected pick(users: readonly Candidate[], picked: boolean): void {
    const ids = users.map(({ id }) => Number(id));
    this.picked.update((before) =>
      picked
        ? [...before, ...users.filter((user) => !this.isMember(user) && !this.isPicked(user))]
        : before.filter(({ id }) => !ids.includes(Number(id))),
    );
  }

  /**
   * Flips the state first, because pick needs the new value. Only the rows that pass the filters
   * are touched, so picks from other sources or hidden by a filter stay as they are.
   */
  protected toggleAll(): void {
    this.allPicked.update((all) => !all);
    this.pick(this.rows(), this.allPicked());
  }
}
