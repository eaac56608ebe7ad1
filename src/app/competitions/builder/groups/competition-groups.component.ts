import {
  afterNextRender,
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  Injector,
  input,
  linkedSignal,
  resource,
  untracked,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { CompetitionForm } from '#app/competitions/builder/competition-form';
import { GroupFormatter } from '#app/competitions/group-formatter';
import { CompetitionGroupCreateHeaderComponent } from '#app/competitions/groups/competition-group-create-header.component';
import { CompetitionGroupCreateDialogComponent } from '#app/competitions/groups/dialogs/competition-group-create-dialog.component';
import { openGroupDialog, pickerWidth } from '#app/competitions/groups/dialogs/group-dialogs';
import { SortByPipe } from '#app/competitions/groups/sort-by.pipe';
import { ungenderedOn, UngenderedUsersComponent } from '#app/competitions/groups/ungendered-users.component';
import { BattleClock } from '#app/competitions/list/battle-clock';
import { UserService } from '#app/core/domain/users/user.service';
import type {
  BattleType,
  CompetitionGroup,
  CompetitionPayload,
} from '#app/core/net/endpoints/competition/competition-records';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import { AppStore } from '#app/core/state/app.store';
import { serverClock } from '#app/core/state/server-clock';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { OutsideLinkDirective } from '#app/kit/dv/buttons/outside-link.directive';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { Loaded } from '#app/kit/state/loaded.component';
import { rawValueOf } from '#app/kit/state/raw-value-of';
import { reloadAfterChange, showChange } from '#app/kit/state/reload-after-change';
import { environment } from '#env';
import { battleKinds, fixedSides, keyOf, withoutSide, withSide } from './battle-sides';
import { BattleTypeBarComponent } from './battle-type-bar.component';
import { SideRowComponent } from './side-row.component';

interface Row {
  key: string | undefined;
  name: string;
  side: CompetitionGroup;
  favourite?: boolean;
}

const row = (name: string, side: CompetitionGroup, favourite?: boolean): Row => ({
  key: keyOf(side),
  name,
  side,
  favourite,
});

/**
 * Chooses the type of a battle and its sides. It writes `battle_type`, `groups` and `hasGendersAssigned` of the form.
 */
@Component({
  selector: 'qlv-competition-groups',
  imports: [
    BattleTypeBarComponent,
    CompetitionGroupCreateHeaderComponent,
    DvIconComponent,
    Loaded,
    OutsideLinkDirective,
    SideRowComponent,
    SortByPipe,
    TranslatePipe,
    UngenderedUsersComponent,
  ],
  templateUrl: './competition-groups.component.html',
  styles: `
    h2 {
      font-size: var(--text-lg);
    }
    ul {
      margin: 0;
      padding: 0;
      list-style: none;
    }
    li {
      display: flex;
      align-items: center;
      gap: var(--space-2);
      min-block-size: var(--touch);
      border-block-end: 1px solid var(--line);
    }
    .versus {
      justify-content: center;
      padding-block: var(--space-5);
      font-size: var(--text-lg);
    }
    qlv-competition-group-create-header {
      margin-block-end: var(--space-3);
    }
  `,
  host: { class: 'stack' },
})
export class CompetitionGroupsComponent {
  protected readonly helpUrl = environment.menuLinks.helpCentreHome;
  private readonly api = inject(CompetitionApi);
  private readonly store = inject(AppStore);
  private readonly userService = inject(UserService);
  private readonly dialog = inject(DialogService);
  private readonly injector = inject(Injector);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /** Only the form for a battle that exists has a clock: a new battle can't have begun yet. */
  private readonly clock = inject(BattleClock, { optional: true });
  protected readonly groupFormatter = inject(GroupFormatter);

  readonly form = input.required<CompetitionForm>();
  /** The battle that exists, or the draft of a new one, which has no id. */
  readonly competition = input.required<CompetitionPayload>();
  /** The sides as the host has loaded them. */
  readonly groups = input<CompetitionGroup[]>();

  private readonly value = rawValueOf(this.form);
  protected readonly type = computed(() => this.value().battle_type);
  protected readonly sides = computed(() => this.value().groups);
  protected readonly kind = computed(() => battleKinds[this.type()]);
  protected readonly marked = computed(() => new Set(this.sides().map(keyOf)));
  protected readonly isStarted = computed(() => this.hasPassed(this.competition().startTs));
  protected readonly isCompleted = computed(() => this.hasPassed(this.competition().endTs));

  private readonly isCustom = computed(() => this.kind().source === 'custom');
  /** The number of members of every group and, for a custom battle, the custom groups to choose from. */
  protected readonly offer = resource({
    params: () => (this.isCompleted() ? undefined : { isCustom: this.isCustom() }),
    loader: ({ params }) => this.loadOffer(params.isCustom),
  });
  private readonly needsGenders = computed(() => this.kind().rivalry === 'gender' && !this.isCompleted());
  protected readonly ungendered = resource({
    params: () => this.needsGenders() || undefined,
    loader: () => this.api.getUngenderedUsers(),
  });

  private readonly offeredRows = computed((): Row[] => {
    const { source } = this.kind();
    if (source === 'year')
      return this.userService.yeargroups.map(({ name, db_val }) => row(name, { yeargroup: db_val }));
    if (source === 'custom') {
      return (this.offer.value()?.customGroups ?? []).map(({ id, name }) => row(name, { customGroupId: id, name }));
    }
    const bands = source === 'maths' ? this.store.mathsBands : this.store.pastoralBands;
    return (bands ?? []).map(({ id, name, favourite }) => row(name, { bandId: id, name }, !!favourite));
  });
  /** The rows to choose from. A side whose group has been deleted since has a row too, or nobody could take it out. */
  protected readonly rows = computed((): Row[] => {
    const { groups: own, settings } = this.competition();
    const sides = Number(settings?.battleType) === this.type() ? (this.groups() ?? own ?? []) : [];
    const rows = new Map(this.offeredRows().map((offered) => [offered.key, offered]));
    for (const { gender: _gender, ...side } of sides) {
      const key = keyOf(side);
      if (key && !rows.has(key)) rows.set(key, row(this.groupFormatter.getGroupDisplayName(side), side));
    }
    return [...rows.values()];
  });
  /** The order of the rows. They never move when one is ticked or the battle is saved. */
  protected readonly rank = linkedSignal({ source: this.type, computation: () => this.presentRank() });

  constructor() {
    // New sides come with a new list of battles, as after a custom group was made or renamed.
    effect(() => {
      if (this.groups()) untracked(() => this.offer.hasValue() && reloadAfterChange(this.offer));
    });
    effect(() => {
      this.ungendered.status();
      untracked(() => this.checkGenders(false));
    });
  }

  protected chooseType(type: BattleType): void {
    this.form().patchValue({ battle_type: type, groups: fixedSides(type) ?? [] });
    this.checkGenders();
  }

  protected turn({ side }: Row, isOn: boolean): void {
    const sides = isOn ? withSide(this.sides(), side, this.type()) : withoutSide(this.sides(), side);
    this.form().controls.groups.setValue(sides);
    this.checkGenders();
  }

  /**
   * Boys can't play against girls before it is known who is which.
   * @param scrolls whether to show the pupils without a gender, if there are any
   */
  protected checkGenders(scrolls = true): void {
    const pupils = this.ungendered.hasValue() ? this.ungendered.value() : undefined;
    const isBlocked = pupils
      ? ungenderedOn(pupils, this.sides(), this.type(), this.store.years).length > 0
      : this.needsGenders();
    this.form().controls.hasGendersAssigned.setValue(!isBlocked);
    if (!isBlocked || !scrolls) return;
    const show = () =>
      this.host.querySelector('.ungendered-list')?.scrollIntoView({ behavior: 'smooth', block: 'start' });
    afterNextRender(show, { injector: this.injector });
  }

  protected createGroup(): void {
    const saved = () => {
      this.rank.set(this.presentRank());
      return showChange(this.offer, () => this.loadOffer(this.isCustom()));
    };
    // Here the dialog is as wide from the start as its last step needs; above the list of groups it grows.
    const config = { data: { saved }, width: pickerWidth, disableClose: true };
    openGroupDialog(this.dialog, CompetitionGroupCreateDialogComponent, config);
  }

  private async loadOffer(isCustom: boolean) {
    const [counts, customGroups] = await Promise.all([
      this.api.getOrgGroups(),
      isCustom ? this.api.getCustomGroups() : [],
    ]);
    return {
      counts: new Map(counts.map((count) => [keyOf(count), count])),
      customGroups: customGroups.toSorted((one, other) => other.id - one.id),
    };
  }

  /** Favourites come first, and within each half the sides that are chosen now. */
  private presentRank() {
    const marked = untracked(this.marked);
    return ({ key, favourite }: Row) => (favourite ? 0 : 2) + (marked.has(key) ? 0 : 1);
  }

  protected isFavourite({ bandId }: CompetitionGroup): boolean {
    return !!this.store.bands?.some(({ id, favourite }) => favourite && Number(id) === Number(bandId));
  }

  private hasPassed(ms?: number): boolean {
    return !!this.competition().id && Number(ms) < (this.clock?.now() ?? serverClock.now());
  }
}
