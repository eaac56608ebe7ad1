/*
 * Loads the school's users, sorts them into groups by class, year or role, and lets them be ticked
 * singly or by group. The displayed rows are derived in a chain of signals: the tab determines the
 * groups, gender and search text thin out their users, and the last stage adds tick marks and
 * which groups are open. The ticks are kept as one set of ids apart from that chain, so changing
 * the tab or a filter doesn't lose them. Each change of the ticks is emitted for the parent to
 * save.
 */
import { Component, computed, DestroyRef, inject, input, linkedSignal, output, resource, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import type { CustomGroup, CustomGroupMember } from '#app/core/net/endpoints/competition/competition-records';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import { AppStore } from '#app/core/state/app.store';
import { RoleId } from '#app/core/state/codes';
import { DvSegmentedButtonComponent } from '#app/kit/dv/chips/dv-segmented-button.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { DvTextInputComponent } from '#app/kit/dv/inputs/dv-text-input.component';
import { Loaded } from '#app/kit/state/loaded.component';

const tabs = [
  { type: 'maths', label: 'COMMON.maths' },
  { type: 'pastoral', label: 'COMMON.pastoral' },
  { type: 'yeargroup', label: 'COMMON.year' },
  { type: 'teachers', label: 'battleEdit.teachers' },
] as const;
type Tab = (typeof tabs)[number]['type'];

const genders = [
  { value: null, label: 'competitionAddGroupUsersDialog.showAll' },
  { value: 'f', label: 'competitionAddGroupUsersDialog.girlsOnly' },
  { value: 'm', label: 'competitionAddGroupUsersDialog.boysOnly' },
] as const;
type Gender = (typeof genders)[number]['value'];

/** Milliseconds between the last typed letter and the opening of the groups with a match. */
const searchDelayMs = 1000;
/**
 * Used both as the key of the one group on the teachers tab and as the key that is open from the
 * start; the two have to agree.
 */
const teachersKey = 'teachers';

interface PickerGroup {
  key: string;
  name: string;
  favourite?: boolean;
  users: CustomGroupMember[];
}

/** The service sends a user once for each of their classes; this keeps one row of each user. */
const once = (users: readonly CustomGroupMember[]) => [...new Map(users.map((user) => [user.id, user])).values()];

/** Picks the members of a custom group from the whole school. It saves nothing itself. */
@Component({
  selector: 'qlv-competition-group-edit',
  imports: [DvIconComponent, DvSegmentedButtonComponent, DvTextInputComponent, FormsModule, Loaded, TranslatePipe],
  templateUrl: './competition-group-edit.component.html',
  styleUrl: './competition-group-edit.component.scss',
})
export class CompetitionGroupEditComponent {
  private readonly api = inject(CompetitionApi);
  private readonly store = inject(AppStore);
  private readonly translate = inject(TranslateService);

  /** The group to edit. Its members are ticked at the start; without one, nobody is. */
  readonly competitionGroup = input<CustomGroup>();
  /** Tells the ids of all picked users after every change. It is always the same set. */
  readonly selectionChanged = output<ReadonlySet<number>>();

  protected readonly tabs = tabs;
  protected readonly genders = genders;
  protected readonly users = resource({ loader: () => this.api.orgUsers() });
  protected readonly tab = signal<Tab>('maths');
  protected readonly gender = signal<Gender>(null);
  protected readonly search = signal('');
  /**
   * Starts anew from the group's members whenever another group is passed in, which drops the
   * ticks made until then. tick alters the set in place and sets the same object again, so without
   * this equal the signal would report no change.
   */
  protected readonly selection = linkedSignal(() => new Set(this.competitionGroup()?.users?.map(({ id }) => id)), {
    equal: () => false,
  });

  /** The groups with a match open only after this. */
  private readonly isTyping = signal(false);
  private searchTimer?: ReturnType<typeof setTimeout>;
  /**
   * Keys of the groups that were unfolded by hand. Switching tabs resets them, so classes and
   * years start closed, while the teachers' single group starts open.
   */
  private readonly openedByHand = linkedSignal<Tab, readonly string[]>({
    source: this.tab,
    computation: () => [teachersKey],
  });

  private readonly groups = computed((): PickerGroup[] => {
    const { store } = this;
    // Reading the value of a failed resource throws, so it is asked first whether there is one.
    // Until then the groups have no users.
    const users = this.users.hasValue() ? this.users.value() : [];
    const tab = this.tab();
    if (tab === 'teachers') {
      const teachers = users.filter(({ roleId }) => Number(roleId) === RoleId.Teacher);
      return [{ key: teachersKey, name: this.translate.instant('competition.allTeachers'), users: once(teachers) }];
    }
    if (tab === 'yeargroup') {
      // A pupil with a maths and a pastoral class has two rows with the same year, hence the
      // single row per user. Years without pupils are left out.
      return store.years
        .map(({ db_val, name }) => ({ key: db_val, name, users: once(users.filter((u) => u.yeargroup === db_val)) }))
        .filter((year) => year.users.length);
    }
    // Favourites come first within each kind. Classes without users stay in the list, unlike
    // years.
    const classes =
      tab === 'maths'
        ? [store.favMathsBands, store.nonfavMathsBands]
        : [store.favPastoralBands, store.nonfavPastoralBands];
    return classes
      .flatMap((bands) => bands ?? [])
      .map(({ id, name, favourite }) => ({
        key: String(id),
        name,
        favourite: !!favourite,
        users: users.filter(({ bandId }) => Number(bandId) === Number(id)),
      }));
  });

  /** The groups, each with those of its users that the filters leave. */
  private readonly filtered = computed(() => {
    const gender = this.gender();
    // An empty search text is contained in every name, so it filters nobody out.
    const text = this.search().toLowerCase();
    // Only first names are searched.
    const matches = (user: CustomGroupMember) =>
      (!gender || user.gender === gender) && (user.firstName ?? '').toLowerCase().includes(text);
    return this.groups().map((group) => ({ ...group, users: group.users.filter(matches) }));
  });

  protected readonly shown = computed(() => {
    const selection = this.selection();
    // The list is thinned out with each letter, but groups open, and those without a match vanish,
    // only when typing has paused.
    const searched = !!this.search() && !this.isTyping();
    return this.filtered()
      .filter(({ users }) => !searched || users.length)
      .map((group) => {
        // Counted among the users that pass the filters. If a class has 12 girls and 15 boys and
        // just the girls are ticked, its box is full under the girls filter and half ticked
        // without it. A group with nobody left gets neither mark.
        const ticked = group.users.filter(({ id }) => selection.has(id)).length;
        return {
          ...group,
          selected: ticked > 0 && ticked === group.users.length,
          indeterminate: ticked > 0 && ticked < group.users.length,
          expanded: searched || this.openedByHand().includes(group.key),
        };
      });
  });

  constructor() {
    // Otherwise a pending timer would still fire after the picker is gone.
    inject(DestroyRef).onDestroy(() => clearTimeout(this.searchTimer));
  }

  protected chooseTab(tab: Tab): void {
    this.tab.set(tab);
    // The gender filter is lifted for teachers and doesn't come back on returning to another tab.
    if (tab === 'teachers') this.gender.set(null);
  }

  protected toggleGender(gender: Gender): void {
    // Choosing the active gender again switches the filter off.
    this.gender.update((before) => (before === gender ? null : gender));
  }

  protected searchFor(text: string): void {
    // Each letter starts the wait over, so the groups open one second after the last one.
    clearTimeout(this.searchTimer);
    this.search.set(text);
    // Clearing the field needs no wait: searched becomes false at once, and the groups opened by
    // the search close again.
    this.isTyping.set(!!text);
    if (text) this.searchTimer = setTimeout(() => this.isTyping.set(false), searchDelayMs);
  }

  protected toggleOpen(key: string): void {
    this.openedByHand.update((keys) => (keys.includes(key) ? keys.filter((open) => open !== key) : [...keys, key]));
  }

  /**
   * Takes a list, so it can serve for one user as well as a whole group. Users outside the list
   * keep their ticks, even if a filter hides them. As ids are stored, a user who is in several
   * groups is ticked in all of them at once.
   */
  protected tick(users: readonly CustomGroupMember[], ticked: boolean): void {
    const selection = this.selection();
    for (const { id } of users) {
      if (ticked) selection.add(id);
      else selection.delete(id);
    }
    this.selection.set(selection);
    // The live set itself goes out, not a copy. A parent that stores it in a signal has to copy
    // it, or later ticks won't register as changes.
    this.selectionChanged.emit(selection);
  }
}
