import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input, signal } from '@angular/core';
import { MatSortModule } from '@angular/material/sort';
import { MatTableModule } from '@angular/material/table';
import { TranslatePipe } from '@ngx-translate/core';
import { DateFactory } from '#app/core/display/date-factory';
import type { BandRecord, BandStats } from '#app/core/domain/band-record';
import { NameFormatterService } from '#app/core/domain/names/name-formatter.service';
import { AppStore } from '#app/core/state/app.store';
import { ClassStatsApi } from '#app/game/stats/class/class-stats.api';
import type { EffortClassRow } from '#app/game/stats/class/effort';
import { AvatarComponent } from '#app/kit/avatar/avatar.component';
import { PaginatorComponent } from '#app/kit/tables/paginator.component';
import { TableComponent } from '#app/kit/tables/table.component';
import { ChoiceComponent } from '#app/kit/dv/chips/choice.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { CoinsPipe } from '#app/kit/pipes/coins.pipe';
import { VorlspeedPipe } from '#app/kit/pipes/vorlspeed.pipe';
import { VorlstatusPipe } from '#app/kit/pipes/vorlstatus.pipe';
import { action } from '#app/kit/state/action';
import { TableService } from '#app/kit/tables/table.service';
import { HelpDialogDirective } from '#app/kit/dialogs/help/help-dialog.directive';
import { injectLateSound } from '#app/play/hub/home/late-sound';
import { allTimeEffort, figureOf, lastWeekEffort, rankOf, type RankKey } from './band-ranking';
import { BandTableDataSource } from './band-table-data-source';
import { MinutesPipe } from './minutes.pipe';
import { OwnBandService } from './own-band.service';

interface BandTableView {
  label: string;
  /** The figure by which the members are ranked. The views about effort have no ranking. */
  rankKey?: RankKey;
  /** The columns after the names. */
  columns: string[];
}

const effortColumns = ['days', 'minutes', 'coinsEarned', 'correct'];

const views = {
  effortLastWeek: { label: 'bandPage.effortLastWeek', columns: effortColumns },
  effortAllTime: { label: 'bandPage.effortAllTime', columns: effortColumns },
  speed: { label: 'bandPage.speed', rankKey: 'average_time', columns: ['average_time', 'vorlStatus'] },
  coins: { label: 'bandPage.balance', rankKey: 'coins', columns: ['coins'] },
  total_coins: { label: 'bandPage.earnings', rankKey: 'total_coins', columns: ['total_coins'] },
} satisfies Record<string, BandTableView>;

const nameColumns: Readonly<Record<string, string[]>> = {
  both: ['vorlname', 'name'],
  initial: ['name'],
  vorl: ['vorlname'],
};

/** The space that the table needs above it: besides the tabs there are the page's title and the bar of the card. */
const tableRoom = { miniToolbar: true, pageTabs: true, heightPerRow: 54, additionalTopSpace: 140 };
/** On a phone that is held sideways only one row would fit, so the table has at least five, and the page scrolls. */
const fewestRows = 5;

/** Shows a class, ranked by speed or coins. Tutors also see how much each learner has played. */
@Component({
  selector: 'qlv-student-band',
  imports: [
    AvatarComponent,
    ChoiceComponent,
    CoinsPipe,
    DvIconComponent,
    HelpDialogDirective,
    MatSortModule,
    MatTableModule,
    MinutesPipe,
    NgTemplateOutlet,
    PaginatorComponent,
    TableComponent,
    TranslatePipe,
    VorlspeedPipe,
    VorlstatusPipe,
  ],
  templateUrl: './student-band.component.html',
  styleUrl: './student-band.component.scss',
})
export class StudentBandComponent {
  protected readonly store = inject(AppStore);
  private readonly bands = inject(OwnBandService);
  private readonly names = inject(NameFormatterService);
  private readonly stats = inject(ClassStatsApi);
  private readonly playSound = injectLateSound('digitalText');

  readonly band = input.required<BandStats | null>();
  /** The class with its members' real names, which are used if `band` has none. */
  readonly bandWithDistinctNames = input<BandRecord | null>();

  protected readonly offered = Object.values<BandTableView>(views).filter(
    ({ rankKey }) => rankKey || (this.store.isTutor && this.store.isManager),
  );
  protected readonly view = signal<BandTableView>(views.speed);
  /** The view that the user has chosen last. It is shown once its figures are loaded. */
  private wanted = this.view();
  private readonly effort = signal<{ allTime: EffortClassRow[]; lastWeek: EffortClassRow[] } | null>(null);

  protected readonly columns = computed(() => {
    const { rankKey, columns } = this.view();
    return [...(rankKey ? ['rank'] : []), 'avatar', ...(nameColumns[this.band()?.nameFormat ?? ''] ?? []), ...columns];
  });

  private readonly members = computed(() => this.bands.membersOf(this.band()));
  protected readonly rows = computed(() => {
    const { rankKey } = this.view();
    return this.members().map((member) => {
      const rank = rankKey && rankOf(member, this.members(), rankKey);
      const { days, minutes, coins: coinsEarned, correct } = this.effortOf(member.id) ?? {};
      const figures = rankKey
        ? { rank: rank?.place, [rankKey]: figureOf(member, rankKey) }
        : { days, minutes, coinsEarned, correct };
      return { ...member, name: member.name || this.listedName(member.id), rank, figures };
    });
  });

  protected readonly source = new BandTableDataSource(
    this.rows,
    Math.max(fewestRows, inject(TableService).calculatePageSize(tableRoom)),
  );

  protected readonly loadEffort = action(async () => {
    const id = this.band()?.id;
    if (!id) return this.effort.set({ allTime: [], lastWeek: [] });
    const today = DateFactory.new().format('YYYY-MM-DD');
    // A period of 0 is today alone. Null stands for all days before today.
    const [day, before, week] = await Promise.all([
      this.stats.effortStudents(id, today, 0),
      this.stats.effortStudents(id, today, null),
      this.stats.effortStudentsLastWeek(id),
    ]);
    this.effort.set({ allTime: [...(day?.users ?? []), ...(before?.users ?? [])], lastWeek: week?.users ?? [] });
  });

  protected readonly byId = (_: number, { id }: { id: number }) => id;

  constructor() {
    this.show(views.speed);
  }

  protected async choose(view: BandTableView): Promise<void> {
    this.playSound();
    this.wanted = view;
    if (view.rankKey || this.effort()) this.show(view);
    else if ((await this.loadEffort()) && !this.wanted.rankKey) this.show(this.wanted);
  }

  private show(view: BandTableView): void {
    // `step` turns the order round when it gets the same column again, as it does from one view about effort to the
    // other.
    if (view !== this.view()) this.source.sort.set({ active: '', direction: '' });
    this.view.set(view);
    this.source.step(view.rankKey ?? 'correct', view === views.speed ? 'asc' : 'desc');
  }

  private effortOf(id: number) {
    const { allTime = [], lastWeek = [] } = this.effort() ?? {};
    const isOfMember = (row: EffortClassRow) => Number(row.id) === Number(id);
    return this.view() === views.effortAllTime
      ? allTimeEffort(allTime.filter(isOfMember))
      : lastWeekEffort(lastWeek.find(isOfMember));
  }

  private listedName(id: number): string {
    const listed = this.bandWithDistinctNames()?.users?.find((user) => Number(user.id) === Number(id));
    return listed?.first_name && listed.last_name
      ? this.names.initialiseName(listed.first_name, listed.last_name, '')
      : '';
  }
}
