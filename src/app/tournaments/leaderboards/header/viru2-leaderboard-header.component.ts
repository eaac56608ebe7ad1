import { Component, computed, DestroyRef, DOCUMENT, inject, input, output, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { tickingClock } from '#app/core/display/ticking-clock';
import { DownloadCategory } from '#app/core/net/endpoints/log/log-categories';
import { LogApi } from '#app/core/net/endpoints/log/log.api';
import type { ViruStatus } from '#app/core/net/endpoints/tournament/viru-records';
import type { LeaderboardNameSettings } from '#app/core/net/endpoints/tournament/viru2-records';
import { CsvExport } from '#app/core/platform/csv-export';
import { ProcessingPauseService } from '#app/core/platform/processing-pause.service';
import { serverClock } from '#app/core/state/server-clock';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { DvProcessingPauseAlertComponent } from '#app/kit/dv/notices/dv-processing-pause-alert.component';
import { ReasonDirective } from '#app/kit/presses/reason.directive';
import { action } from '#app/kit/state/action';
import { FullscreenService } from '#app/kit/frames/fullscreen.service';
import type { RankedRow, Viru2LeaderboardFilter } from '#app/tournaments/data/leaderboard-records';
import { Viru2Service } from '#app/tournaments/data/viru2.service';
import type { Viru2LeaderboardKind } from '#app/tournaments/leaderboards/leaderboard-kinds';
import { leaderboardCsv } from './leaderboard-csv';
import { SecondsToTimePipe } from './seconds-to-time.pipe';

/**
 * The head of a leaderboard. It has the title, the time until the next update, and the buttons for certificates,
 * spreadsheet and full screen.
 */
@Component({
  selector: 'qlv-viru2-leaderboard-header',
  imports: [
    DvIconComponent,
    DvProcessingPauseAlertComponent,
    MatButton,
    ReasonDirective,
    SecondsToTimePipe,
    TranslatePipe,
  ],
  templateUrl: './viru2-leaderboard-header.component.html',
  styleUrl: './viru2-leaderboard-header.component.scss',
  host: { '(document:fullscreenchange)': 'isFullscreen.set(fullscreen.isFullScreen())' },
})
export class Viru2LeaderboardHeaderComponent {
  protected readonly fullscreen = inject(FullscreenService);
  private readonly csv = inject(CsvExport);
  private readonly isPaused = inject(ProcessingPauseService).isActive;
  private readonly logApi = inject(LogApi);
  private readonly translate = inject(TranslateService);
  private readonly viru2Service = inject(Viru2Service);

  readonly activeLeaderboard = input.required<Viru2LeaderboardKind>();
  readonly leaderboardSettings = input.required<Viru2LeaderboardFilter>();
  readonly names = input.required<LeaderboardNameSettings>();
  readonly viruStatus = input.required<ViruStatus>();
  /** The rows for the present settings. Missing while they are loading. */
  readonly results = input<readonly RankedRow[]>();
  /** Seconds between two updates. */
  readonly autoRefresh = input<number>();
  /** When the next update is due, in milliseconds since 1970. */
  readonly nextUpdateTs = input<number>();
  readonly isTeacher = input(false);
  readonly adminOverride = input(false);

  readonly openCertificates = output();
  readonly openFullscreen = output();

  private readonly now = tickingClock();
  protected readonly isFullscreen = signal(false);
  /** Phones and the app's web view have no full screen. */
  protected readonly canFillScreen = inject(DOCUMENT).fullscreenEnabled;
  protected readonly title = computed(() => this.viru2Service.buildTitle(this.leaderboardSettings(), this.names()));
  protected readonly isLive = computed(() => !!this.autoRefresh() && !this.isPaused());
  protected readonly nextUpdateString = computed(() => {
    // `now` is updated every second, so it may be a little older than the answer.
    const seconds = Math.floor(((this.nextUpdateTs() ?? 0) - Math.max(this.now(), serverClock.now())) / 1000);
    if (seconds <= 0) return this.translate.instant('viruBoards.refreshing');
    return seconds <= 60
      ? this.translate.instant('viruBoards.refreshingInSeconds', { seconds })
      : this.translate.instant('viruBoards.refreshingInMinutes', { minutes: Math.floor(seconds / 60) });
  });

  protected readonly hasCertificates = computed(() => !!this.results()?.some(({ award }) => award));
  /** Teachers can only download results of their own school, so the filter "Only my school" has to be on. */
  protected readonly wantsMySchool = computed(() => !this.leaderboardSettings().onlyMySchool && !this.adminOverride());
  protected readonly canExport = computed(() => !!this.results() && !this.wantsMySchool());
  protected readonly canPrint = computed(
    () => !!this.results() && (this.viruStatus() === 'past' || this.adminOverride()),
  );

  protected readonly exportCsv = action(async (rows: ReturnType<typeof this.results>) => {
    if (!rows || !this.canExport()) return;
    const { type } = this.activeLeaderboard();
    const { fileName, headers, records } = leaderboardCsv(type, rows);
    await this.csv.downloadCsv(records, this.translate.instant(fileName, { name: this.title() }), headers, headers);
    if (type !== 'pupil') return;
    const userIds = rows.map(({ userId }) => Number(userId));
    this.logApi.noteDownload(DownloadCategory.TopOfTheVorlsPupilResults, userIds);
  });

  constructor() {
    inject(DestroyRef).onDestroy(() => this.certificateMouseOver(false));
  }

  /** Makes the filter "Only my school" stand out while the pointer is over a button that needs it. */
  protected certificateMouseOver(isOver: boolean): void {
    const wouldHelp = isOver && this.wantsMySchool() && this.activeLeaderboard().filters.onlyMySchool;
    this.viru2Service.highlightOnlyMySchool$.next(wouldHelp);
  }
}
