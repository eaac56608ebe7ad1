import { BreakpointObserver } from '@angular/cdk/layout';
import { NgTemplateOutlet } from '@angular/common';
import {
  afterNextRender,
  booleanAttribute,
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  Injector,
  input,
  linkedSignal,
  model,
  type OnInit,
  output,
  resource,
  signal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { MatButtonToggleModule } from '@angular/material/button-toggle';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { DatePipe } from '#app/core/display/date.pipe';
import { LogApi } from '#app/core/net/endpoints/log/log.api';
import { DownloadCategory } from '#app/core/net/endpoints/log/log-categories';
import { FileSaverService } from '#app/core/platform/file-saver.service';
import { AppStore } from '#app/core/state/app.store';
import { serverClock } from '#app/core/state/server-clock';
import type { FlatHeatmap, QuestionCache } from '#app/game/stats/facts/question-cache';
import { StatsService } from '#app/game/stats/stats.service';
import { MinToolbarComponent } from '#app/kit/tables/min-toolbar.component';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { pictureOf } from '#app/kit/documents/picture-of';
import { DvIconButtonComponent } from '#app/kit/dv/icons/dv-icon-button.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { action } from '#app/kit/state/action';
import { Loaded } from '#app/kit/state/loaded.component';
import { NotLoadedComponent } from '#app/kit/state/not-loaded.component';
import { TablesBreakdownGraphComponent } from './breakdown/tables-breakdown-graph.component';
import { type BandHeatmapData, HeatmapTableComponent } from './grid/heatmap-table.component';
import { HeatmapZoomComponent } from './grid/heatmap-zoom.component';
import type { HeatmapView } from './grid/shown-tables';
import type { HeatmapDay } from './heatmap-day';
import { HeatmapDaysService } from './heatmap-days.service';
import type { HeatmapDownload } from './heatmap-download-dialog.component';
import { HeatmapLegendSmComponent } from './legend/heatmap-legend-sm.component';
import { HeatmapLegendComponent } from './legend/heatmap-legend.component';
import { Playback } from './playback';

const shortestFrameMs = 50;

/**
 * Shows how fast a pupil or a class answers each fact. Around the grid a host may have a toolbar, a graph over the
 * days, a player and the legend. Given a `user` or a `band`, this component fetches the days itself. So far pages
 * only give a `user`, and show the compact toolbar or none.
 */
@Component({
  selector: 'qlv-heatmap',
  imports: [
    DatePipe,
    DvIconButtonComponent,
    DvIconComponent,
    HeatmapLegendComponent,
    HeatmapLegendSmComponent,
    HeatmapTableComponent,
    HeatmapZoomComponent,
    Loaded,
    MatButton,
    MatButtonToggleModule,
    MatProgressSpinner,
    MatTooltip,
    MinToolbarComponent,
    NgTemplateOutlet,
    NotLoadedComponent,
    TablesBreakdownGraphComponent,
    TranslatePipe,
  ],
  templateUrl: './heatmap.component.html',
  styleUrl: './heatmap.component.scss',
})
export class HeatmapComponent implements OnInit {
  protected readonly store = inject(AppStore);
  private readonly stats = inject(StatsService);
  private readonly days = inject(HeatmapDaysService);
  private readonly files = inject(FileSaverService);
  private readonly logApi = inject(LogApi);
  private readonly dialog = inject(DialogService);
  private readonly breakpoints = inject(BreakpointObserver);
  private readonly destroyRef = inject(DestroyRef);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  readonly user = input<{ id?: number; name?: string | null } | null>();
  readonly band = input<{ id: number; name: string; users?: readonly { id: number }[] } | null>();
  /** One day of a class, when the host has it already. Nothing is fetched for the class then. */
  readonly bandHeatmapData = input<BandHeatmapData | null>();
  /** The days of a history, when the host has them already. Nothing is fetched then. */
  readonly fluencyData = input<readonly { ts: number; qch: QuestionCache | FlatHeatmap }[] | null>();
  /** When false, only the pupil's latest answers are shown. */
  readonly history = input(true);

  /** Stands in the title, and in the file name of the picture. */
  readonly name = input<string | null>();
  /** Unix seconds. The last day up to then is shown, and the compact toolbar names it. */
  readonly ts = input<number | null>();
  /** The place of the day to show, where there is no `ts`. When days arrive, the last of them is shown. */
  readonly selectedIndex = input(0);

  readonly showTwentyTables = model(false);
  readonly showAboveTwentyTables = input(false);
  readonly tablesToShow = input<readonly number[] | null>();
  readonly showQuestionOnly = input<boolean>();
  readonly highlightedFacts = input<readonly { left: number; right: number }[] | null>();
  readonly peekedTables = model<readonly number[] | null>();
  readonly headerClass = input('bg-9');
  readonly zoom = model(false);

  /** Shows the compact toolbar in place of the classic one. */
  readonly newToolbar = input(false, { transform: booleanAttribute });
  readonly toolbar = input(true);
  readonly legend = input(true);
  readonly legendSideMargin = input(true);
  readonly breakdown = input(true);
  readonly showBreakdownGraph = input(true);
  readonly showPlay = input(true);
  readonly downloadBtn = input(true);
  /** These five inputs change nothing here. Hosts pass only the first. */
  readonly downloadBandBtn = input(true);
  readonly min = input<unknown>();
  readonly theme = input<unknown>();
  readonly viewed = input<unknown>();
  readonly printCanvas = input<unknown>();

  readonly tablePeeked = output<number | null>();

  private readonly userId = computed(() => Number(this.user()?.id) || null);
  private readonly bandId = computed(() => (this.bandHeatmapData() ? null : (this.band()?.id ?? null)));
  private readonly givenDays = computed(() => {
    const days = this.fluencyData()?.map(({ ts, qch }) => [ts, qch]);
    return days && this.stats.buildHeatmapHistory({ heatmaps: Object.fromEntries(days) });
  });
  protected readonly fetched = resource({
    params: () => {
      const [userId, bandId] = [this.userId(), this.bandId()];
      return this.givenDays() || !(userId || bandId) ? undefined : { userId, bandId, history: this.history() };
    },
    loader: ({ params: { userId, bandId, history } }) => {
      if (bandId) return this.days.ofBand(bandId);
      return history ? this.days.ofUser(Number(userId)) : this.days.live(Number(userId));
    },
  });
  protected readonly heatmapHistory = computed(
    (): readonly HeatmapDay[] => this.givenDays() ?? (this.fetched.hasValue() ? this.fetched.value() : []),
  );
  protected readonly shownIndex = linkedSignal<
    { days: readonly HeatmapDay[]; ts?: number | null; index: number },
    number
  >({
    source: () => ({ days: this.heatmapHistory(), ts: this.ts(), index: this.selectedIndex() }),
    computation: ({ days, ts, index }, before) => {
      const last = days.length - 1;
      if (ts)
        return Math.max(
          0,
          days.findLastIndex((day) => day.ts <= ts),
        );
      return Math.max(0, before?.source.days === days ? Math.min(index, last) : last);
    },
  });
  protected readonly shownDay = computed(() => this.heatmapHistory().at(this.shownIndex()));

  protected readonly view = signal<HeatmapView>('group');
  private readonly maxTable = computed(() => (this.heatmapHistory().length || this.bandHeatmapData() ? 20 : 12));
  protected readonly isTwenty = computed(() => this.showTwentyTables() && this.maxTable() > 12);
  /** True while the picture is taken, when a zoomed grid must show all of its tables. */
  private readonly isPosing = signal(false);
  protected readonly isZoomed = computed(() => this.isTwenty() && this.zoom() && !this.isPosing());
  /** The grids to show: the class's, the chosen day's, or both. Without either there is an empty one. */
  protected readonly grids = computed(() => {
    const [band, day] = [this.bandHeatmapData(), this.shownDay()];
    return [...(band ? [{ band, day: null }] : []), ...(day || !band ? [{ band: null, day }] : [])];
  });
  protected readonly today = new Date(serverClock.now());
  protected readonly playback = new Playback({
    count: () => this.heatmapHistory().length,
    shown: this.shownIndex,
    show: (index) => this.shownIndex.set(index),
  });

  /** Saves a picture of grid, graph and legend, without the controls. */
  readonly print = action(async () => {
    const [user, band] = [this.user(), this.band()];
    const name = this.name() || user?.name || band?.name;
    await this.files.save(await this.wholePicture(), `${name ?? ''}-heatmap.jpg`);
    const ids = band ? (band.users ?? []).map(({ id }) => id) : user?.id ? [user.id] : [];
    this.logApi.noteDownload(DownloadCategory.Heatmap, ids);
  });

  /**
   * Opens the dialog from which an adult downloads the heatmaps of all pupils of the class. No page has a button for it
   * yet.
   */
  readonly downloadHeatmaps = action(async () => {
    const band = this.band();
    if (!band) return;
    const { HeatmapDownloadDialogComponent, HeatmapType } = await import('./heatmap-download-dialog.component');
    const heatmapType = this.view() === 'group' ? HeatmapType.Advanced : HeatmapType.Normal;
    const data: HeatmapDownload = { bandId: band.id, bandName: band.name, heatmapType };
    this.dialog.open(HeatmapDownloadDialogComponent, { data });
  });

  ngOnInit(): void {
    this.zoomOnMobile();
  }

  private async wholePicture(): Promise<Blob> {
    if (this.isZoomed()) {
      this.isPosing.set(true);
      await new Promise<void>((resolve) => afterNextRender({ read: () => resolve() }, { injector: this.injector }));
    }
    try {
      return await pictureOf(this.host);
    } finally {
      this.isPosing.set(false);
    }
  }

  protected peekTable(table: number | null): void {
    this.peekedTables.set(table ? [table] : null);
    this.tablePeeked.emit(table);
  }

  protected playHeatmap(): void {
    this.shownIndex.set(0);
    this.playback.play(shortestFrameMs);
  }

  protected timeSliderDragged(index: number): void {
    this.playback.pause();
    this.shownIndex.set(index);
  }

  /**
   * A heatmap that begins with twenty tables is zoomed for as long as the screen is narrow; any other begins unzoomed.
   */
  private zoomOnMobile(): void {
    if (!this.showTwentyTables()) return this.zoom.set(false);
    this.breakpoints
      .observe('(max-width: 959.98px)')
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe(({ matches }) => this.zoom.set(matches));
  }
}
