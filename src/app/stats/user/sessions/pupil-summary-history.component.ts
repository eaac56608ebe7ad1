/*
 * Loads the sessions of one user, turns them into rows and shows these sorted and in pages. The
 * user's id starts the load. Its rows feed the sorting, and the sorted rows feed the cut for the
 * current page, all through signals. A load that isn't aborted also emits its rows with translated
 * headings for a CSV download. Those keep the order of the load, whatever sorting the table has.
 */
import { Component, computed, ElementRef, inject, input, linkedSignal, output, resource, signal } from '@angular/core';
import { MatPaginator } from '@angular/material/paginator';
import { MatSortModule, type Sort } from '@angular/material/sort';
import { MatTableModule } from '@angular/material/table';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { capitalised } from '#app/core/display/capitalised';
import { CountryDateFormat } from '#app/core/display/country-date-format';
import { DatePipe } from '#app/core/display/date.pipe';
import { SessionService } from '#app/core/domain/session.service';
import { answerOf } from '#app/core/net/clients/answer-of';
import { SessionApi } from '#app/core/net/endpoints/session.api';
import { AppStore } from '#app/core/state/app.store';
import { ReasonDirective } from '#app/kit/presses/reason.directive';
import { TableComponent } from '#app/kit/tables/table.component';
import type { CsvDownloadSettings } from '#app/kit/dialogs/frame/csv-download-settings';
import { LocaleService } from '#app/kit/pipes/locale.service';
import { Loaded } from '#app/kit/state/loaded.component';
import { TableService } from '#app/kit/tables/table.service';
import { fullNameOf, type StatsUser } from '#app/stats/user/stats-user';
import { type PupilSession, type SessionHistoryRow, sessionHistoryRow } from './session-history-row';

/** Pixels. From these the table works out how many rows fit. */
const heights = { header: 57, paginator: 40, row: 49 };

/**
 * The keys pick the fields of a row, and the values are the translation keys of their headings.
 * The order of the entries is the order of the exported columns. Dates come from the `Csv` fields,
 * since `start` and `end` hold unix seconds.
 */
const csvHeadings: Partial<Record<keyof SessionHistoryRow, string>> = {
  startCsv: 'COMMON.startDate',
  endCsv: 'COMMON.endDate',
  gameType: 'manageQlvoOnlineSessions.gameType',
  requiredAmount: 'manageQlvoOnlineSessions.requiredAmount',
  completionCsv: 'manageQlvoOnlineSessions.completed',
  avgSpeed: 'manageQlvoOnlineSessions.avgSpeed2',
  accuracyCsv: 'manageQlvoOnlineSessions.accuracyPercent',
};

/** Shows how a pupil did in the sessions that their teachers have set. The latest comes first. */
@Component({
  selector: 'manage-qlvo-online-sessions-pupil-summary-history',
  imports: [
    DatePipe,
    Loaded,
    MatPaginator,
    MatSortModule,
    MatTableModule,
    ReasonDirective,
    TableComponent,
    TranslatePipe,
  ],
  templateUrl: './pupil-summary-history.component.html',
  styleUrl: './pupil-summary-history.component.scss',
  host: { '[class.fitted]': 'adjustHeight()' },
})
export class PupilSummaryHistoryComponent {
  protected readonly store = inject(AppStore);
  private readonly sessionApi = inject(SessionApi);
  private readonly sessionService = inject(SessionService);
  private readonly tables = inject(TableService);
  private readonly locale = inject(LocaleService);
  private readonly translate = inject(TranslateService);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly user = input.required<StatsUser>();
  /** No host passes this or the next two yet. */
  readonly fullContentHeight = input<boolean>();
  readonly stickyTable = input<boolean>();
  /** Shows as many rows as fit into the height that the host gives. Otherwise a page has ten. */
  readonly adjustHeight = input(false);

  /** Tells the rows to a host that offers them as a download. No host listens yet. */
  readonly csvSettingsChanged = output<CsvDownloadSettings>();

  /**
   * The computed id stays equal when a new object of the same user comes in, so this doesn't load
   * again.
   */
  protected readonly sessions = resource({
    params: computed(() => Number(this.user().id)),
    loader: async ({ params, abortSignal }) => {
      const rows = await this.load(params);
      // `load` isn't given the signal and runs on after an abort. Without this check, the rows of
      // the former user would go out under the name of the current one, which `csvSettings` reads
      // at this moment. A destroyed component must not emit either.
      if (!abortSignal.aborted) this.csvSettingsChanged.emit(this.csvSettings(rows));
      return rows;
    },
  });

  protected readonly columns = computed(() =>
    ['end', 'gameType', 'gamesPlayed', 'completion', 'avgSpeed', 'accuracy'].filter(
      (column) => column !== 'completion' || !this.store.isPhoneView,
    ),
  );
  protected readonly sort = signal<Sort>({ active: '', direction: '' });
  private readonly sorted = computed(() => {
    // `hasValue` comes first because `value()` throws after a failed load. The copy is needed
    // because the rows are sorted in place. The loaded order stays intact, and the table returns
    // to it when the sort has no direction.
    const rows = this.sessions.hasValue() ? [...this.sessions.value()] : [];
    const { active, direction } = this.sort();
    if (direction) this.tables.sortBy2(active, active === 'gameType' ? 'string' : 'number', direction, rows);
    return rows;
  });

  /** The height is measured when the rows are loaded. */
  protected readonly firstPageSize = computed(() => {
    if (!this.adjustHeight() || !this.sessions.hasValue()) return 10;
    // A host 500 pixels high leaves 500 - 57 - 40 = 403 for rows, and 403 / 49 gives 8 whole rows.
    // A host that is too low would give zero or less, and a page of no rows, hence the minimum of
    // 1. `clientHeight` isn't a signal, so resizing alone doesn't measure again.
    return Math.max(1, Math.floor((this.host.clientHeight - heights.header - heights.paginator) / heights.row));
  });
  protected readonly pageSize = linkedSignal(this.firstPageSize);
  /**
   * Every new sorting or load goes back to the first page, since the old index would point at
   * other rows.
   */
  protected readonly pageIndex = linkedSignal({ source: this.sorted, computation: () => 0 });
  /**
   * Page 2 with a size of 10 takes the rows 20 to 29. The last page may be shorter, as `slice`
   * stops at the end.
   */
  protected readonly pageRows = computed(() => {
    const first = this.pageIndex() * this.pageSize();
    return this.sorted().slice(first, first + this.pageSize());
  });

  private async load(userId: number): Promise<SessionHistoryRow[]> {
    const sessions = ((await answerOf(this.sessionApi.userSessionsHistory(userId))) ?? []) as PupilSession[];
    const format = CountryDateFormat.formatByCountry('HH:mm DD/MM/YY', this.store.org?.country, this.locale.current());
    // The shift to local time comes first, because `sessionHistoryRow` expects times in the
    // device's zone. The sorting comes last, because only the finished rows have `end` as a
    // number.
    return this.sessionService
      .toLocalTime(sessions)
      .map((session) => sessionHistoryRow(session, this.modeTitle(session.gameType), format))
      .sort((one, other) => other.end - one.end);
  }

  /** The title of a game mode. If there is none, this is the mode's own name. */
  private modeTitle(mode: string): string {
    // For a missing translation, `instant` gives back the key itself. Comparing the two is how a
    // mode without a title is noticed.
    const key = `PLAY.gameModeTitle.${mode}`;
    const title: string = this.translate.instant(key);
    return title === key ? capitalised(mode) : title;
  }

  /**
   * The texts are translated once, when the rows are emitted. A later change of language doesn't
   * alter settings that a host already has.
   */
  private csvSettings(data: readonly SessionHistoryRow[]): CsvDownloadSettings {
    return {
      cols: Object.keys(csvHeadings),
      colsDisplayNames: Object.values(csvHeadings).map((key) => this.translate.instant(key)),
      title: `${fullNameOf(this.user())} - ${this.translate.instant('manageQlvoOnlineSessions.pupilSummary')}`,
      data,
    };
  }
}
