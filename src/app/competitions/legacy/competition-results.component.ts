/*
 * Shows the leaderboard of a battle for schools, groups or players, and lets the user switch
 * between them. The chosen view and the school switch decide which set of rows is needed; `answer`
 * takes it from the battle or fetches it, and `rows` adds places, bar widths and names. `drawn`
 * then narrows the rows to one class. Fetched sets are kept in `filled` until the battle changes
 * or a refresh replaces them, so going back to a view needs no new request.
 */
import { Component, computed, inject, input, linkedSignal, resource, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl } from '@angular/forms';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { ClassSelectComponent } from '#app/competitions/class-select.component';
import { DatePipe } from '#app/core/display/date.pipe';
import { TimeService } from '#app/core/display/time.service';
import { NameDisplayService } from '#app/core/domain/names/name-display.service';
import { NameFormatterService } from '#app/core/domain/names/name-formatter.service';
import { CsvExport } from '#app/core/platform/csv-export';
import { DownloadCategory } from '#app/core/net/endpoints/log/log-categories';
import { LogApi } from '#app/core/net/endpoints/log/log.api';
import { NameDisplayFormat } from '#app/core/net/endpoints/school/org-records';
import { ProcessingPauseService } from '#app/core/platform/processing-pause.service';
import { AppStore } from '#app/core/state/app.store';
import { ResultScoresComponent } from '#app/game/screens/score-bars/result-scores.component';
import { CsvButtonComponent } from '#app/kit/dialogs/frame/csv-button.component';
import { ChoiceComponent } from '#app/kit/dv/chips/choice.component';
import { DvProcessingPauseAlertComponent } from '#app/kit/dv/notices/dv-processing-pause-alert.component';
import { TitleCasePipe } from '#app/kit/pipes/title-case.pipe';
import { action } from '#app/kit/state/action';
import { keepFresh } from '#app/kit/state/keep-fresh';
import { Loaded } from '#app/kit/state/loaded.component';
import { ScrollAreaDirective } from '#app/kit/focus/scroll-area.directive';
import type { BandBattle, ResultRow, ResultSet } from './band-battle';
import { BattlesApi } from './battles.api';

/**
 * `set` names the field of the battle that holds the rows, and `display` the field of a row that
 * they are ranked by. The two must fit together.
 */
interface View {
  type: 'school' | 'band' | 'pupil';
  display: 'user_avg' | 'total';
  set: ResultSet;
  /** Key of the button's text. Phones show that of `short`, if there is one. */
  label: string;
  short?: string;
}

/**
 * The order matters: the first entry of a type is the one shown when that type is asked for, so
 * "band" starts with the average.
 */
const views: readonly View[] = [
  { type: 'school', display: 'user_avg', set: 'schoolResultsAvg', label: 'BATTLES.average' },
  { type: 'school', display: 'total', set: 'schoolResultsTotal', label: 'BATTLES.schoolScore' },
  { type: 'band', display: 'user_avg', set: 'bandResultsAvg', label: 'BATTLES.classAvg', short: 'BATTLES.avg' },
  { type: 'band', display: 'total', set: 'bandResultsTotal', label: 'BATTLES.classScore' },
  { type: 'pupil', display: 'total', set: 'userResultsAll', label: 'BATTLES.studentScore' },
];

/** The views whose rows can be fetched anew. The schools' rows come only with the battle itself. */
const fetchedSets = ['bandResultsAvg', 'bandResultsTotal', 'userResultsAll', 'userResultsOrg'] as const;
/**
 * Two minutes, in milliseconds.
 */
const refreshMs = 120_000;

/** The column of each field in the downloaded file. They are always English. */
const playerColumns = {
  first_name: 'First Name',
  last_name: 'Last Name',
  vorlname: 'Vorlname',
  mathsBand: 'Maths Class',
  pastoralBand: 'Pastoral Class',
  user_yeargroup: 'Year Group',
  band_name: 'Battle Group',
  total: 'Score',
};
/**
 * The order of the entries is the order of the columns in the file, and the keys must be fields of
 * the rows that `rows` builds.
 */
const groupColumns = {
  band_name: 'Name',
  position: 'Position',
  user_avg: 'Class Average Correct',
  total: 'Class total',
  user_count: 'Users count',
};

/**
 * The leaderboards of one band battle. Their only host is `BandOfTheWeekDialogComponent`, which passes few of the
 * inputs. No screen opens it with a band battle yet.
 */
@Component({
  selector: 'qlv-competition-results',
  imports: [
    ChoiceComponent,
    ClassSelectComponent,
    CsvButtonComponent,
    DatePipe,
    DvProcessingPauseAlertComponent,
    Loaded,
    MatSlideToggle,
    ResultScoresComponent,
    ScrollAreaDirective,
    TitleCasePipe,
    TranslatePipe,
  ],
  templateUrl: './competition-results.component.html',
  styles: `
    :host {
      padding: var(--space-4) var(--page-gutter);
    }
    .notice {
      padding-block: var(--space-6);
      font-size: var(--text-lg);
      text-align: center;
    }
    .bounded {
      position: relative;
      max-block-size: calc(100dvh - 200px);
      overflow-y: auto;
    }
  `,
  host: {
    class: 'stack',
    '[class]': 'store.a11yTheme ? "bg-w" : "bg-9"',
    '[style.background-color]': 'ownStyles()?.bgColor',
    '[style.color]': 'ownStyles()?.textColor',
    '[style.border]': 'ownStyles()?.borderColor && showBorder() ? "7px solid " + ownStyles()?.borderColor : null',
  },
})
export class CompetitionResultsComponent {
  private readonly battlesApi = inject(BattlesApi);
  private readonly csv = inject(CsvExport);
  private readonly log = inject(LogApi);
  private readonly nameDisplay = inject(NameDisplayService);
  private readonly names = inject(NameFormatterService);
  private readonly time = inject(TimeService);
  private readonly translate = inject(TranslateService);
  protected readonly store = inject(AppStore);
  protected readonly paused = inject(ProcessingPauseService).isActive;

  readonly competition = input.required<BandBattle>();
  /** The leaderboard that is shown first. */
  readonly type = input<View['type']>('band');
  /** Shows an event's own colours and banner. */
  readonly customComp = input(false);
  /**
   * Has an effect just where `ownStyles` gives a border colour.
   */
  readonly showBorder = input(true);
  /** Lets the rows take all the height that they need, and doesn't put them in a box that scrolls. */
  readonly fullPageScroll = input(false);
  readonly showPupilResultsBtn = input(false);
  /** Adds the buttons for the schools' and the groups' leaderboards. */
  readonly showBandResultsBtn = input(false);
  readonly autoRefresh = input(false);
  readonly showOnlyMySchoolToggle = input(true);
  /** How pupils see each other's names. By default the school's setting decides. */
  readonly statsName = input<NameDisplayFormat>();

  /**
   * Null in the accessible theme, so that an event's colours can't override that theme's own.
   */
  protected readonly ownStyles = computed(() =>
    this.customComp() && !this.store.a11yTheme ? this.competition().styles : null,
  );
  /**
   * Can be set by the buttons, but goes back to the first view of the type when the `type` input
   * changes.
   */
  protected readonly view = linkedSignal(() => views.find(({ type }) => type === this.type()) ?? views[0]);
  /**
   * Without either input, a component that shows the groups offers its two group views. With
   * `showBandResultsBtn` the two school views join them, and with `showPupilResultsBtn` as well
   * there are all five.
   */
  protected readonly offered = computed(() => {
    const shown = this.view().type;
    const has = {
      school: shown === 'school' || this.showBandResultsBtn(),
      band: shown === 'band' || this.showPupilResultsBtn() || this.showBandResultsBtn(),
      pupil: this.showPupilResultsBtn(),
    };
    return views.filter(({ type }) => has[type]);
  });
  protected readonly onlyUserSchool = signal(false);
  protected readonly showRealNames = signal(true);
  /**
   * Pupils don't get the choice between real and other names: for them `showRealNames` is ignored.
   */
  protected readonly nameFormat = computed(() => {
    if (this.store.isStudent) return this.nameDisplay.vorlOrInitial();
    return this.showRealNames() ? NameDisplayFormat.Initial : NameDisplayFormat.Vorl;
  });
  /** The id of the class whose pupils are shown, or 0 for all. */
  protected readonly classFilter = new FormControl(0, { nonNullable: true });
  /**
   * Undefined until the filter changes for the first time, which `drawn` treats like 0.
   */
  private readonly classId = toSignal(this.classFilter.valueChanges);

  /**
   * The school switch keeps its value on the other views but counts for players alone.
   */
  private readonly set = computed(() =>
    this.view().type === 'pupil' && this.onlyUserSchool() ? 'userResultsOrg' : this.view().set,
  );
  /** The battle together with the rows that were fetched for it. */
  private readonly filled = linkedSignal(() => this.competition());
  protected readonly answer = resource({
    // Undefined parameters keep the resource idle, so nothing is requested for a battle that
    // hasn't begun. Otherwise a change of battle or view starts the loader.
    params: () => {
      const battle = this.competition();
      return battle.status === 'future' ? undefined : { battle, set: this.set(), type: this.view().type };
    },
    loader: async ({ params: { battle, set, type } }) => {
      // The loader isn't tracked, so storing rows in `filled` further down doesn't start it again.
      // Rows that are already there, even an empty list, save the request.
      let rows = this.filled()[set];
      if (!rows && type !== 'school') {
        rows = await this.fetch(type, battle.id);
        // Another battle may be shown by now.
        if (this.competition() === battle) this.filled.update((filled) => ({ ...filled, [set]: rows }));
      }
      // Schools' rows are never fetched, so they can be missing here. The list is empty then.
      return { rows: rows ?? [], lastUpdate: this.time.correctedTime };
    },
  });

  /** The rows, best first. Equal values share a place, and the next value takes the place right after it. */
  protected readonly rows = computed(() => {
    // Totals of 50, 40, 40 and 30 give the values 50, 40 and 30, so the places are 1, 2, 2 and 3.
    // The widths are shares of the best value: 100%, 80%, 80% and 60%. If the best value is 0, the
    // bars are empty, which avoids a division by zero.
    const { display } = this.view();
    const valueOf = (row: ResultRow) => row[display] ?? 0;
    // `hasValue` comes first because reading the value of a resource that has failed throws.
    // `toSorted` makes a copy, so the rows kept in `filled` aren't reordered.
    const rows = (this.answer.hasValue() ? this.answer.value().rows : []).toSorted((a, b) => valueOf(b) - valueOf(a));
    const values = [...new Set(rows.map(valueOf))];
    return rows.map((row) => ({
      ...row,
      // The row needs this id to show signed-in pupils their own name even if it is hidden from others.
      id: row.user_id ?? row.id,
      name: this.names.initialiseName(row.first_name, row.last_name, ''),
      band_name: row.band_name ?? '',
      position: values.indexOf(valueOf(row)) + 1,
      width: `${values[0] > 0 ? (100 * valueOf(row)) / values[0] : 0}%`,
      theme: row.active && !this.store.a11yTheme ? ('bg-accent-5' as const) : ('bg-warn-8' as const),
    }));
  });
  /**
   * Filters after the places are given, so a pupil who is fifth in the battle stays fifth when one
   * class is shown.
   */
  protected readonly drawn = computed(() =>
    this.rows().filter(({ band_id }) => !this.classId() || band_id === Number(this.classId())),
  );

  /**
   * The keys of the columns pick the fields and the values become the headings. Fields that aren't
   * listed don't get into the file.
   */
  protected readonly downloadCsv = action(async (rows: ReturnType<typeof this.rows>, { type }: View) => {
    const ofPlayers = type === 'pupil';
    const columns = ofPlayers ? playerColumns : groupColumns;
    const name = this.translate.instant('competition.battleResults');
    await this.csv.downloadCsv(rows, name, Object.keys(columns), Object.values(columns));
    // Files about groups aren't logged. The log for players follows the download, so a failed one
    // leaves no entry.
    if (!ofPlayers) return;
    const userIds = rows.map(({ user_id }) => Number(user_id));
    this.log.noteDownload(DownloadCategory.BattlesPlayerResults, userIds);
  });

  constructor() {
    keepFresh(
      this.answer,
      () => (this.autoRefresh() ? refreshMs : undefined),
      () => this.readAnew(),
    );
  }

  protected show(view: View): void {
    // The filter works on every view, so a class chosen for the players would go on hiding rows
    // elsewhere. Resetting gives 0, which means all.
    this.classFilter.reset();
    this.view.set(view);
  }

  protected onlyUserSchoolChanged(only: boolean): void {
    this.classFilter.reset();
    this.onlyUserSchool.set(only);
  }

  private async readAnew() {
    // Read before the request, so that the rows are stored under the set they were fetched for,
    // even if the user switches the view in the meantime.
    const [battle, set, { type }] = [this.competition(), this.set(), this.view()];
    const rows = type === 'school' ? battle[set] : await this.fetch(type, battle.id);
    // Empties the other sets, so that a view opened after this fetches its rows again instead of
    // showing older ones beside the new ones.
    const others = Object.fromEntries(fetchedSets.map((other) => [other, undefined]));
    // The order of the spreads matters: the cleared sets must override those of the battle, and
    // the new rows must come after both. If another battle has been chosen by now, its rows are
    // left alone.
    if (this.competition() === battle) this.filled.set({ ...battle, ...others, [set]: rows });
    return { rows: rows ?? [], lastUpdate: this.time.correctedTime };
  }

  private fetch(type: 'band' | 'pupil', battleId: number): Promise<ResultRow[]> {
    // The id is 0 when no user is signed in.
    const userId = this.store.user?.id ?? 0;
    return type === 'band'
      ? this.battlesApi.groupResults(userId, battleId)
      : this.battlesApi.pupilResults(this.store.isStudent, userId, battleId);
  }
}
