/*
 * Shows the results of one event as a ranked table, and lets the viewer choose the table, a
 * school, filters and a class. The choices are signals that feed `query`, and a new query makes
 * `page` load. `results` ranks the loaded rows with `presented`, and `visibleRows` then narrows
 * them to one school or class on the device. A choice that leaves `query` as it was therefore
 * costs no request.
 */
import { Component, computed, inject, input, linkedSignal, resource, signal } from '@angular/core';
import { MatSelectModule } from '@angular/material/select';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import type { OrgSearchResult } from '#app/auth/org-search/org-api2';
import { OrgAutocompleteComponent } from '#app/auth/org-search/org-autocomplete.component';
import { plainText } from '#app/auth/org-search/plain-text';
import { DatePipe } from '#app/core/display/date.pipe';
import { tickingClock } from '#app/core/display/ticking-clock';
import { TimeService } from '#app/core/display/time.service';
import { NameDisplayService } from '#app/core/domain/names/name-display.service';
import { TrustService } from '#app/core/domain/trust.service';
import { NameDisplayFormat } from '#app/core/net/endpoints/school/org-records';
import type { LeaderboardRow, ViruSchoolFilter } from '#app/core/net/endpoints/tournament/viru-records';
import { ProcessingPauseService } from '#app/core/platform/processing-pause.service';
import { AppStore } from '#app/core/state/app.store';
import { OrgKind } from '#app/core/state/codes';
import { ResultScoresComponent } from '#app/game/screens/score-bars/result-scores.component';
import { CsvButtonComponent } from '#app/kit/dialogs/frame/csv-button.component';
import { ChoiceComponent } from '#app/kit/dv/chips/choice.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { DvProcessingPauseAlertComponent } from '#app/kit/dv/notices/dv-processing-pause-alert.component';
import { CoinsPipe } from '#app/kit/pipes/coins.pipe';
import { ReasonDirective } from '#app/kit/presses/reason.directive';
import { action } from '#app/kit/state/action';
import { keepFresh } from '#app/kit/state/keep-fresh';
import { Loaded } from '#app/kit/state/loaded.component';
import { ScrollAreaDirective } from '#app/kit/focus/scroll-area.directive';
import { eventColours } from './event-colours';
import {
  filterWords,
  type Measure,
  mostRows,
  presented,
  type RankedEvent,
  type TableType,
  titleCase,
} from './event-tables';
import { EventTablesService, type TableQuery } from './event-tables.service';

/**
 * `type` and `measure` together identify a table, since schools and classes have one for each
 * measure.
 */
interface Table {
  type: TableType;
  measure: Measure;
  /**
   * The key of the button's text. Phones show that of `short`, if there is one; `tooltip` is the key of an explanation.
   */
  label: string;
  short?: string;
  tooltip?: string;
}

/**
 * The order counts: `table` opens the first entry of the wanted type, so 'band' starts with the
 * average and not with the total.
 */
const tables: readonly Table[] = [
  { type: 'school', measure: 'userAvg', label: 'BATTLES.average' },
  { type: 'school', measure: 'total', label: 'BATTLES.schoolScore', tooltip: 'BATTLES.schoolScoreTooltip' },
  {
    type: 'band',
    measure: 'userAvg',
    label: 'BATTLES.classAvg',
    short: 'BATTLES.avg',
    tooltip: 'BATTLES.classAvgTooltip',
  },
  { type: 'band', measure: 'total', label: 'BATTLES.classScore' },
  { type: 'pupil', measure: 'total', label: 'BATTLES.studentScore' },
];

const REFRESH_MS = 120_000;

/** The results of one tournament between schools, in tables of schools, classes and pupils. */
@Component({
  selector: 'qlv-viru-competition-results',
  imports: [
    ChoiceComponent,
    CoinsPipe,
    CsvButtonComponent,
    DatePipe,
    DvIconComponent,
    DvProcessingPauseAlertComponent,
    Loaded,
    MatSelectModule,
    MatSlideToggle,
    ReasonDirective,
    OrgAutocompleteComponent,
    ResultScoresComponent,
    ScrollAreaDirective,
    TranslatePipe,
  ],
  templateUrl: './viru-competition-results.component.html',
  styleUrl: './viru-competition-results.component.scss',
  host: {
    class: 'stack',
    '[class]': 'store.a11yTheme ? "bg-w" : "bg-9"',
    '[class.framed]': 'colours() && showBorder()',
    '[style]': 'colours()',
  },
})
export class ViruCompetitionResultsComponent {
  protected readonly store = inject(AppStore);
  protected readonly paused = inject(ProcessingPauseService).isActive;
  private readonly nameDisplay = inject(NameDisplayService);
  private readonly service = inject(EventTablesService);
  private readonly time = inject(TimeService);
  private readonly trust = inject(TrustService);

  /** The table that is shown first. */
  readonly type = input<TableType>('band');
  readonly viru = input.required<RankedEvent>();
  /** Shows the event's own colours and banner. */
  readonly customComp = input(false);
  readonly showBorder = input(true);
  /** Lets users who belong to no school search for one. No page switches this off yet. */
  readonly showOrgSearch = input(true);
  /** Lets the list take all the height that it needs, and doesn't put it in a box that scrolls. */
  readonly fullPageScroll = input(false);
  readonly showPupilResultsBtn = input(false);
  /** Adds the buttons for the tables of schools and of classes. */
  readonly showBandResultsBtn = input(false);
  /** Loads the table anew every two minutes. No page switches this on yet. */
  readonly autoRefresh = input(false);

  protected readonly now = tickingClock(15_000);
  protected readonly mostRows = mostRows;
  protected readonly titleCase = titleCase;
  /**
   * Null also takes away the frame, because the host's `framed` class needs colours. In the
   * accessible theme `showBorder` has no effect.
   */
  protected readonly colours = computed(() =>
    this.customComp() && !this.store.a11yTheme ? eventColours(this.viru().styles) : null,
  );
  protected readonly isTrust = computed(() => this.store.org?.type === OrgKind.Trust);

  /**
   * The user's choice holds until the `type` input changes; then the first table of the new type
   * is shown again.
   */
  protected readonly table = linkedSignal(() => tables.find(({ type }) => type === this.type()) ?? tables[0]);
  /**
   * With 'band' shown and no extra buttons, the two class tables are offered.
   * `showPupilResultsBtn` adds the pupils' table and keeps those of the classes, so that there is
   * a way back from the pupils.
   */
  protected readonly offered = computed(() => {
    const shown = this.table().type;
    const has = {
      school: shown === 'school' || this.showBandResultsBtn(),
      band: shown === 'band' || this.showBandResultsBtn() || this.showPupilResultsBtn(),
      pupil: this.showPupilResultsBtn(),
    };
    return tables.filter(({ type }) => has[type]);
  });

  /** The school that the user has searched for. */
  protected readonly org = signal<{ id: number; name: string } | null>(null);
  /**
   * Families and tutors count as having no school, even if the store holds an organisation for
   * them. The id becomes a number because the rows are compared with it by `===`.
   */
  private readonly ownSchoolId = computed(() => {
    const { isFamily, isTutor, org } = this.store;
    return isFamily || isTutor ? 0 : Number(org?.id ?? 0);
  });
  protected readonly orgId = computed(() => this.org()?.id ?? this.ownSchoolId());
  /** True if schools can't see each other's results in this event. */
  protected readonly isPrivate = computed(() => !!this.viru().isCustomViru && !this.viru().showSchoolResults);
  protected readonly wantsOwnSchool = signal(false);
  /**
   * In a private event this is true whatever the user has switched.
   */
  protected readonly onlyUserSchool = computed(() => this.isPrivate() || this.wantsOwnSchool());
  /** The id of the class whose pupils are shown, or 0 for all. */
  protected readonly selectedBand = linkedSignal({
    // The array is new whenever one of the two signals changes, so the class goes back to 0. A
    // class left over from the pupils would otherwise still filter the next table.
    source: () => [this.table(), this.onlyUserSchool()],
    computation: () => 0,
  });

  protected readonly schoolFilters = computed((): ViruSchoolFilter[] => {
    const { schoolFilters } = this.viru();
    return this.table().type === 'school' && Array.isArray(schoolFilters) ? schoolFilters : [];
  });
  /**
   * Holds types and not the filters themselves, so a choice outlives a change of table: 'lea' has
   * no effect while classes are shown, and works again once the schools are back.
   */
  private readonly filterTypes = signal<readonly string[]>([]);
  /**
   * Sorting makes the query independent of the order in which the filters were pressed. `filter`
   * has already made a new array, so the event's own list isn't reordered.
   */
  protected readonly activeSchoolFilters = computed(() =>
    this.schoolFilters()
      .filter(({ type }) => this.filterTypes().includes(type))
      .sort((one, other) => (one.type < other.type ? -1 : 1)),
  );
  protected readonly filterWords = computed(() => filterWords(this.activeSchoolFilters()));

  protected readonly showRealNames = signal(true);
  protected readonly visibleTimePlayed = signal(false);

  /**
   * Kept apart from `query` on purpose: as a plain text it stays equal when `onlyUserSchool`
   * changes in the tables of schools and classes, so `query` isn't rebuilt and nothing is loaded.
   * Only the pupils' table changes between 'org' and 'all', and loads anew.
   */
  private readonly scope = computed(() => (this.table().type === 'pupil' && this.onlyUserSchool() ? 'org' : 'all'));
  protected readonly query = computed((): TableQuery => {
    const { type, measure } = this.table();
    const filters = this.activeSchoolFilters();
    return { viru: this.viru(), orgId: this.orgId(), type, measure, filters, scope: this.scope() };
  });
  /**
   * Undefined params keep the resource idle, so nothing is requested for an event that is still to
   * come.
   */
  protected readonly page = resource({
    params: () => (this.viru().status === 'future' ? undefined : this.query()),
    loader: ({ params }) => this.read(params),
  });

  /**
   * `hasValue` must be asked first, because reading the value of a resource that has failed
   * throws. Until there is a value, the table is empty.
   */
  protected readonly results = computed(() =>
    presented(this.page.hasValue() ? this.page.value().results : [], this.table().measure, {
      orgId: this.orgId(),
      showSchoolResults: this.viru().showSchoolResults,
      marksOwnRow: !this.store.a11yTheme,
    }),
  );
  /**
   * The rows are filtered after they were ranked, so the bars still relate to all loaded rows: if
   * the best class has 200, an own class with 50 keeps a bar of 25%.
   */
  protected readonly visibleRows = computed(() => {
    if (!this.onlyUserSchool()) return this.results();
    const band = this.selectedBand();
    return this.results().filter(({ orgId, bandId }) => (band ? bandId === Number(band) : orgId === this.orgId()));
  });

  protected readonly showNameFormatToggle = computed(
    () => !this.isTrust() || this.trust.hasAccessToAnOrg(this.results().map(({ orgId }) => orgId)),
  );
  /**
   * Full access is ruled out first, so the note on partial access is left for trusts that can
   * reach some of their schools but not all.
   */
  protected readonly accessNote = computed(() => {
    if (!this.isTrust() || this.trust.hasAccessToAllChildOrgs()) return null;
    return this.trust.hasAccessToAChildOrg()
      ? 'viruCompetitionResults.partialAccess'
      : 'viruCompetitionResults.noAccess';
  });

  /**
   * Only the pupils' download takes the choice of names; the other two are made from the query
   * alone.
   */
  protected readonly downloadCsv = action((query: TableQuery) => {
    if (query.type === 'pupil') return this.service.downloadCsvPupil(query, this.showRealNames());
    return query.type === 'band' ? this.service.downloadCsvClass(query) : this.service.downloadCsvSchool(query);
  });

  /**
   * Without `autoRefresh` the interval is undefined. A refresh resets the event's results before
   * it reads, and uses the same `read` as the resource, so the new page carries its `lastUpdate`
   * too.
   */
  constructor() {
    keepFresh(
      this.page,
      () => (this.autoRefresh() ? REFRESH_MS : undefined),
      () => {
        this.service.resetResults(this.viru());
        return this.read(this.query());
      },
    );
  }

  /**
   * Switches a filter on or off: 'nearby' turns ['lea'] into ['lea', 'nearby'], and 'lea' then
   * leaves ['nearby']. Each time a new array is made, since a signal doesn't notice a change
   * inside the old one.
   */
  protected filterSchools({ type }: ViruSchoolFilter): void {
    this.filterTypes.update((types) => (types.includes(type) ? types.filter((on) => on !== type) : [...types, type]));
  }

  /** Without an id, the name was only typed, and isn't that of a school. */
  protected orgSelected({ id, name }: OrgSearchResult): void {
    if (id) this.org.set({ id: Number(id), name: plainText(name) });
  }

  /**
   * The switch must go off as well: for a user without a school of their own, the rows would
   * otherwise be filtered by id 0, which stands for no school.
   */
  protected orgClear(): void {
    this.org.set(null);
    this.wantsOwnSchool.set(false);
  }

  /**
   * The time is read after the answer has arrived, and is put into a copy, so the object that the
   * service returned stays unchanged.
   */
  private async read(query: TableQuery) {
    return { ...(await this.service.table(query)), lastUpdate: this.time.correctedTime };
  }

  /**
   * Real names are shown only for pupils of the signed-in user's own school or trust, and not for a school that was
   * searched for.
   */
  protected getNameFormat({ orgId }: LeaderboardRow): NameDisplayFormat {
    // Compares with the store's organisation and not with `orgId()`, which may be a school that
    // was searched for. Without an organisation the number is NaN, which equals no id.
    const isOwn = orgId === Number(this.store.org?.id) || (this.isTrust() && this.trust.hasAccessToAnOrg([orgId]));
    const chosen = this.showRealNames() ? NameDisplayFormat.Initial : NameDisplayFormat.Vorl;
    // For pupils the switch for real names is left aside, and their current format is used.
    return this.nameDisplay.applyCrossSchool(this.store.isStudent ? this.nameDisplay.current() : chosen, isOwn);
  }
}
