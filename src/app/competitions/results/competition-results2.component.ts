import { Component, computed, DOCUMENT, effect, inject, input, linkedSignal, resource, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { DatePipe } from '#app/core/display/date.pipe';
import { TimeService } from '#app/core/display/time.service';
import { NameDisplayService } from '#app/core/domain/names/name-display.service';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import type { Competition } from '#app/core/net/endpoints/competition/competition-records';
import { NameDisplayFormat } from '#app/core/net/endpoints/school/org-records';
import { ProcessingPauseService } from '#app/core/platform/processing-pause.service';
import { AppStore } from '#app/core/state/app.store';
import { ChoiceComponent } from '#app/kit/dv/chips/choice.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { DvProcessingPauseAlertComponent } from '#app/kit/dv/notices/dv-processing-pause-alert.component';
import { Loaded } from '#app/kit/state/loaded.component';
import { FullscreenService } from '#app/kit/widgets/fullscreen.service';
import { ScrollAreaDirective } from '#app/kit/widgets/scroll-area.directive';
import { CompetitionResultScoresComponent, type ScoreRow } from './competition-result-scores.component';

type Measure = 'userAvg' | 'total';

const REFRESH_MS = 60_000;
const MOST_ROWS = 300;

/** The leaderboard of a battle's sides or of its players. */
@Component({
  selector: 'qlv-competition-results2',
  imports: [
    ChoiceComponent,
    CompetitionResultScoresComponent,
    DatePipe,
    DvIconComponent,
    DvProcessingPauseAlertComponent,
    Loaded,
    MatButton,
    ScrollAreaDirective,
    TranslatePipe,
  ],
  templateUrl: './competition-results2.component.html',
  styleUrl: './competition-results2.component.scss',
  host: { '(document:fullscreenchange)': 'isFullScreen.set(fullscreen.isFullScreen())' },
})
export class CompetitionResults2Component {
  protected readonly store = inject(AppStore);
  protected readonly fullscreen = inject(FullscreenService);
  protected readonly paused = inject(ProcessingPauseService).isActive;
  private readonly api = inject(CompetitionApi);
  private readonly nameDisplay = inject(NameDisplayService);
  private readonly time = inject(TimeService);

  readonly type = input<'band' | 'pupil'>('band');
  readonly competition = input.required<Competition>();
  /** Reloads a minute after each answer, without a sign of waiting. */
  readonly autoRefresh = input(false);

  protected readonly mostRows = MOST_ROWS;
  protected readonly canFillScreen = inject(DOCUMENT).fullscreenEnabled;
  protected readonly isFullScreen = signal(false);
  /** A new record with each press, so that each press loads. */
  protected readonly chosen = signal<{ measure: Measure }>({ measure: 'userAvg' });
  protected readonly display = computed(() => (this.type() === 'pupil' ? 'total' : this.chosen().measure));

  /** What the school lets its pupils see; the game names until that is known, and when it can't be had. */
  private readonly statsName = resource({
    params: () => (this.store.isStudent && this.type() === 'pupil') || undefined,
    loader: () => this.nameDisplay.refresh().catch(() => NameDisplayFormat.Vorl),
    defaultValue: NameDisplayFormat.Vorl,
  });
  protected readonly awaitsNames = this.statsName.isLoading;
  protected readonly choosesNames = computed(() => !this.store.isStudent || this.statsName.value() === 'both');
  protected readonly showRealNames = linkedSignal(() => !this.store.isStudent || this.statsName.value() !== 'vorl');

  protected readonly board = resource({
    params: () => [this.competition(), this.type(), this.chosen()],
    loader: () => this.read(),
  });

  constructor() {
    effect((onCleanup) => {
      if (!this.autoRefresh() || !['resolved', 'local'].includes(this.board.snapshot().status)) return;
      let current = true;
      // After a failure the rows stay, with their time, and the next minute tries again.
      const timer = setInterval(() => {
        this.read()
          .then((board) => current && this.board.set(board))
          .catch((failure) => console.warn('The leaderboard was not updated:', errorToText(failure)));
      }, REFRESH_MS);
      onCleanup(() => {
        current = false;
        clearInterval(timer);
      });
    });
  }

  /** Equal scores stay in the service's order. */
  private async read() {
    const { id, startTs, endTs } = this.competition();
    const measure = this.display();
    const { results } = await (this.type() === 'pupil'
      ? this.api.getRecurringUserScores(id, startTs, endTs)
      : this.api.getRecurringGroupScores(id, startTs, endTs));
    const scoreOf = (row: ScoreRow) => Number(row[measure]) || 0;
    const rows = (results as ScoreRow[]).toSorted((one, other) => scoreOf(other) - scoreOf(one));
    return { rows, top: rows.length && scoreOf(rows[0]), lastUpdate: this.time.unixTimestamp() };
  }
}
