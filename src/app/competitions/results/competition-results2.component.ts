import {
  Component,
  computed,
  DestroyRef,
  DOCUMENT,
  type ElementRef,
  inject,
  input,
  linkedSignal,
  resource,
  signal,
  viewChild,
} from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { isCompleted, panelKeyOf } from '#app/competitions/battle-rules';
import { BattleClock } from '#app/competitions/list/battle-clock';
import { DatePipe } from '#app/core/display/date.pipe';
import { TimeService } from '#app/core/display/time.service';
import { NameDisplayService } from '#app/core/domain/names/name-display.service';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import type {
  Competition,
  CompetitionGroupScore,
  CompetitionUserScore,
} from '#app/core/net/endpoints/competition/competition-records';
import { NameDisplayFormat } from '#app/core/net/endpoints/school/org-records';
import { ProcessingPauseService } from '#app/core/platform/processing-pause.service';
import { withTimeout } from '#app/core/platform/with-timeout';
import { AppStore } from '#app/core/state/app.store';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { ChoiceComponent } from '#app/kit/dv/chips/choice.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { DvProcessingPauseAlertComponent } from '#app/kit/dv/notices/dv-processing-pause-alert.component';
import { action } from '#app/kit/state/action';
import { keepFresh } from '#app/kit/state/keep-fresh';
import { Loaded } from '#app/kit/state/loaded.component';
import { AutofocusDirective } from '#app/kit/focus/autofocus.directive';
import { FullscreenService } from '#app/kit/frames/fullscreen.service';
import { ScrollAreaDirective } from '#app/kit/focus/scroll-area.directive';
import { CompetitionResultScoresComponent, type ScoreRow } from './competition-result-scores.component';
import { HideResultsSwitchComponent } from './hide-results-switch.component';
import { ResultsCsvService } from './results-csv.service';

interface Board {
  type: 'band' | 'pupil';
  measure: 'userAvg' | 'total';
}

const REFRESH_MS = 60_000;
const MOST_ROWS = 300;
/** Milliseconds. If the school's rule on names takes longer, the players are shown without it. */
const NAMES_PATIENCE_MS = 4000;

/** The leaderboard of a battle's sides or of its players. */
@Component({
  selector: 'qlv-competition-results2',
  imports: [
    AutofocusDirective,
    ChoiceComponent,
    CompetitionResultScoresComponent,
    DatePipe,
    DvIconComponent,
    DvProcessingPauseAlertComponent,
    HideResultsSwitchComponent,
    Loaded,
    MatButton,
    ScrollAreaDirective,
    TranslatePipe,
  ],
  templateUrl: './competition-results2.component.html',
  styleUrl: './competition-results2.component.scss',
  host: { '(document:fullscreenchange)': 'fullscreenChanged()' },
})
export class CompetitionResults2Component {
  protected readonly store = inject(AppStore);
  protected readonly fullscreen = inject(FullscreenService);
  protected readonly paused = inject(ProcessingPauseService).isActive;
  private readonly api = inject(CompetitionApi);
  private readonly dialog = inject(DialogService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly csv = inject(ResultsCsvService);
  private readonly now = inject(BattleClock).now;
  private readonly nameDisplay = inject(NameDisplayService);
  private readonly time = inject(TimeService);

  readonly type = input<Board['type']>('band');
  readonly competition = input.required<Competition>();
  /** Loads the scores anew every minute; nothing on the screen shows that it is loading. */
  readonly autoRefresh = input(false);
  /**
   * Adds a button for the players' leaderboard, for a host without tabs. `showBandResultsBtn` adds those for the sides'.
   * No host passes these two yet.
   */
  readonly showPupilResultsBtn = input(false);
  readonly showBandResultsBtn = input(false);

  protected readonly mostRows = MOST_ROWS;
  private readonly document = inject(DOCUMENT);
  private readonly box = viewChild.required<ElementRef<HTMLElement>>('box');
  private readonly opener = viewChild<ElementRef<HTMLElement>>('opener');
  protected readonly canFillScreen = this.document.fullscreenEnabled;
  protected readonly isFullScreen = signal(false);
  /**
   * The chosen leaderboard. Each press sets a new record, so that pressing the same button again loads the scores anew.
   */
  protected readonly chosen = linkedSignal((): Board => ({
    type: this.type(),
    measure: this.type() === 'pupil' ? 'total' : 'userAvg',
  }));
  protected readonly shownType = computed(() => this.chosen().type);
  protected readonly display = computed(() => this.chosen().measure);
  protected readonly completed = computed(() => isCompleted(this.competition(), this.now()));

  /**
   * How pupils see each other's names. Until the school's rule is known, or if it can't be loaded, they see vorlnames.
   */
  private readonly statsName = resource({
    params: () => (this.store.isStudent && this.shownType() === 'pupil') || undefined,
    loader: () =>
      withTimeout(this.nameDisplay.refresh(), 'rule on names', NAMES_PATIENCE_MS).catch((failure) => {
        console.warn('Error fetching org stats settings:', errorToText(failure));
        return NameDisplayFormat.Vorl;
      }),
    defaultValue: NameDisplayFormat.Vorl,
  });
  protected readonly awaitsNames = this.statsName.isLoading;
  protected readonly choosesNames = computed(
    () => !this.store.isStudent || this.statsName.value() === NameDisplayFormat.Both,
  );
  protected readonly showRealNames = linkedSignal(
    () => !this.store.isStudent || this.statsName.value() !== NameDisplayFormat.Vorl,
  );

  /** The scores stay when a new record of the same battle comes. */
  private readonly battleKey = computed(() => panelKeyOf(this.competition()));
  protected readonly board = resource({
    // The regular updates stop when the battle ends, so the final scores are loaded at that moment.
    params: () => [this.battleKey(), this.chosen(), this.completed()],
    loader: () => this.read(),
  });
  protected readonly rows = computed(() => (this.board.hasValue() ? this.board.value().rows : []));
  protected readonly downloadCsv = action((type: Board['type'], rows: ScoreRow[]) =>
    type === 'pupil'
      ? this.csv.downloadCsv(rows as CompetitionUserScore[])
      : this.csv.downloadClassCsv(rows as CompetitionGroupScore[]),
  );
  protected readonly downloadCertificates = action(async () => {
    const hasScores = this.rows().some(({ total }) => Number(total));
    const { openCertificatesDialog } =
      await import('#app/competitions/certificates/competition-certificates-dialog.component');
    // While the dialog's code was loading, the teacher may have gone on to another page.
    if (this.destroyRef.destroyed) return;
    openCertificatesDialog(this.dialog, { competition: this.competition(), hasScores, type: this.shownType() });
  });

  constructor() {
    keepFresh(
      this.board,
      () => (this.autoRefresh() ? REFRESH_MS : undefined),
      () => this.read(),
    );
  }

  protected fullscreenChanged(): void {
    const wasFull = this.isFullScreen();
    this.isFullScreen.set(this.document.fullscreenElement === this.box().nativeElement);
    if (wasFull) this.opener()?.nativeElement.focus();
  }

  /** Loads the scores and sorts them. Equal scores stay in the service's order. */
  private async read() {
    const { id, startTs, endTs } = this.competition();
    const measure = this.display();
    const { results } = await (this.shownType() === 'pupil'
      ? this.api.getRecurringUserScores(id, startTs, endTs)
      : this.api.getRecurringGroupScores(id, startTs, endTs));
    const scoreOf = (row: ScoreRow) => Number(row[measure]) || 0;
    const rows = (results as ScoreRow[]).toSorted((one, other) => scoreOf(other) - scoreOf(one));
    return { rows, top: rows.length && scoreOf(rows[0]), lastUpdate: this.time.correctedTime };
  }
}
