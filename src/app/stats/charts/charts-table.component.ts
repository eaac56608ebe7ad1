/*
 * Loads everybody in one organisation, turns each person into a `ChartRow` and offers them as a
 * sorted, paged table. Data runs one way through the signals: `charts` holds the answer for
 * `orgId`, `rows` filters and sorts it, and `pageRows` cuts out the page in view. The group, the
 * teacher filter and the sort are signals of their own, so changing them works on rows that are
 * already here and sends no request. The columns depend on the same answer, so there are none
 * until it has arrived.
 */
import { Component, computed, inject, linkedSignal, resource, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { MatSortModule, type Sort } from '@angular/material/sort';
import { MatTableModule } from '@angular/material/table';
import { TranslatePipe } from '@ngx-translate/core';
import { UserService } from '#app/core/domain/users/user.service';
import { answerOf } from '#app/core/net/clients/answer-of';
import { FamilyApi } from '#app/core/net/endpoints/family.api';
import { AppStore } from '#app/core/state/app.store';
import { ReasonDirective } from '#app/kit/presses/reason.directive';
import { MinToolbarComponent } from '#app/kit/tables/min-toolbar.component';
import { PaginatorComponent } from '#app/kit/tables/paginator.component';
import { TableComponent } from '#app/kit/tables/table.component';
import { CoinsPipe } from '#app/kit/pipes/coins.pipe';
import { VorlspeedPipe } from '#app/kit/pipes/vorlspeed.pipe';
import { VorlstatusPipe } from '#app/kit/pipes/vorlstatus.pipe';
import { Loaded } from '#app/kit/state/loaded.component';
import { type ChartHelp, ChartHelpComponent } from './chart-help.component';
import { type ChartColumn, chartColumns, type ChartRow, chartRow, sortedRows } from './chart-rows';

type Group = 'school' | 'year';

/** The table shows so many rows at once. With all rows of a large school, every press would be slow. */
const PAGE_SIZE = 50;

/**
 * The leaderboard of a school, a family or a tutor's learners. It has speeds, statuses and coins, and begins with the
 * fastest.
 */
@Component({
  selector: 'qlv-charts-table',
  imports: [
    ChartHelpComponent,
    CoinsPipe,
    Loaded,
    MatButton,
    MatSlideToggle,
    MatSortModule,
    MatTableModule,
    ReasonDirective,
    MinToolbarComponent,
    PaginatorComponent,
    TableComponent,
    TranslatePipe,
    VorlspeedPipe,
    VorlstatusPipe,
  ],
  templateUrl: './charts-table.component.html',
  styleUrl: './charts-table.component.scss',
})
export class ChartsTableComponent {
  protected readonly store = inject(AppStore);
  private readonly userService = inject(UserService);
  private readonly familyApi = inject(FamilyApi);

  /**
   * Chosen once, when the component is created, whereas `columns` reads the edition again each
   * time it is computed.
   */
  protected readonly helps = helpsOf(this.store.isMerrowin);
  protected readonly pageSize = PAGE_SIZE;
  protected readonly isSchool = computed(() => !this.store.isFamily && !this.store.isTutor);

  /**
   * Undefined while there is no organisation. The resource then stays idle and `load` isn't
   * called.
   */
  private readonly orgId = computed(() => this.store.org?.id);
  protected readonly charts = resource({ params: this.orgId, loader: ({ params }) => this.load(params) });
  /**
   * Null until an answer is there and also after a failed load. `hasValue()` is asked first
   * because reading the value of a failed resource can throw. Everything below reads this signal,
   * not `charts`.
   */
  private readonly loaded = computed(() => (this.charts.hasValue() ? this.charts.value() : null));

  protected readonly group = signal<Group>('school');
  protected readonly teacherFilter = signal(false);
  protected readonly sort = signal<Sort>({ active: 'average_time', direction: 'asc' });

  protected readonly columns = computed(() => {
    const charts = this.loaded();
    const { isMerrowin, isPhoneView: narrow } = this.store;
    return charts ? chartColumns(charts, { isMerrowin, narrow, isSchool: this.isSchool() }) : [];
  });
  /**
   * The teacher filter adds teachers to the pupils; it doesn't show teachers alone. In a family
   * everybody is shown whatever the filter says, and in the year group the filter has no effect.
   */
  protected readonly rows = computed(() => {
    const { rows = [], userYeargroup } = this.loaded() ?? {};
    const everybody = this.teacherFilter() || this.store.isFamily;
    const shown =
      this.group() === 'year'
        ? rows.filter((row) => row.user_yeargroup === userYeargroup)
        : rows.filter((row) => everybody || !row.is_teacher);
    // A sort that has been cleared has no direction and counts as ascending. `active` must be the
    // name of a `ChartRow` field, since the cast below doesn't check it.
    const { active, direction } = this.sort();
    return sortedRows(shown, active as ChartColumn, direction === 'desc');
  });
  /**
   * Goes back to the first page whenever `rows` gives a new list, so after a filter, a sort or a
   * new load. Otherwise page 4 could lie beyond the end of a shorter list and be empty.
   */
  protected readonly page = linkedSignal({ source: this.rows, computation: () => 1 });
  /**
   * Pages count from 1: page 2 takes the places 50 to 99, and with 120 rows page 3 has the last
   * 20.
   */
  protected readonly pageRows = computed(() =>
    this.rows().slice((this.page() - 1) * PAGE_SIZE, this.page() * PAGE_SIZE),
  );

  /**
   * Rows are tracked by their place. Sorting then fills the same cells with other values, which is much faster than
   * making new ones.
   */
  protected readonly byPlace = (place: number) => place;

  /**
   * Ignores the year group if the user has no year. Rows without a year hold an empty text, so an
   * empty year of the user would match all of those.
   */
  protected selectGroup(group: Group): void {
    if (group === 'school' || this.loaded()?.userYeargroup) this.group.set(group);
  }

  /**
   * `chartRow` has made the row's id a number, so the user's id is converted too. Without a user
   * this compares with NaN, which equals nothing.
   */
  protected isOwn({ id }: ChartRow): boolean {
    return id === Number(this.store.user?.id);
  }

  protected isOwnHidden(row: ChartRow): boolean {
    return this.isOwn(row) && !!this.store.user?.qlvo?.anonymise;
  }

  /**
   * Both requests run at the same time, and if one fails the whole load fails. A family's rows are
   * its adults and then its children, but the settings for the columns still come from the
   * statistics.
   */
  private async load(orgId: number) {
    const [stats, family] = await Promise.all([
      answerOf(this.userService.getUsers$(orgId)),
      this.store.isFamily ? Promise.all([this.familyApi.adults(orgId), this.familyApi.children(orgId)]) : null,
    ]);
    // `rows` stands after the spread so that it wins over a field of that name in the statistics.
    return { ...stats, rows: (family?.flat() ?? stats.users).map(chartRow) };
  }
}

function helpsOf(isMerrowin: boolean): Record<'baseline' | 'speed' | 'status' | 'hidden', ChartHelp> {
  const hidden = { title: 'PLAY.pupilIsHiddenMe', text: 'userPage.charts.anonymousTooltip', toSettings: true };
  return isMerrowin
    ? {
        baseline: { title: 'userPage.charts.statusBaseline', text: 'userPage.charts.statusBaselineInfo' },
        speed: { title: 'gameList.statusSpeed', text: 'gameList.statusSpeedInfo' },
        status: { title: 'gameList.starStatus', text: 'gameList.vorlStatusInfoMrw' },
        hidden,
      }
    : {
        baseline: { title: 'userPage.charts.studioBaseline', text: 'userPage.charts.studioBaselineInfo' },
        speed: { title: 'gameList.studioSpeed', text: 'gameList.studioSpeedInfo' },
        status: { title: 'gameList.vorlStatus', text: 'gameList.vorlStatusInfo' },
        hidden,
      };
}
