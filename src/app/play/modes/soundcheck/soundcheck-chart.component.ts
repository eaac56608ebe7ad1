import { Component, computed, effect, inject, input, output } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import type { ChartData, ChartOptions } from 'chart.js';
import { TimeService } from '#app/core/display/time.service';
import { AppStore, type SoundcheckGameRecord } from '#app/core/state/app.store';
import { ChartColoursService } from '#app/kit/charts/chart-colours.service';
import { ChartComponent } from '#app/kit/charts/chart.component';

/** How many questions a Soundcheck has. */
const questions = 25;

/** Draws the scores of a pupil's Soundcheck games, oldest first. */
@Component({
  selector: 'qlv-soundcheck-chart',
  imports: [ChartComponent, TranslatePipe],
  templateUrl: './soundcheck-chart.component.html',
  styleUrl: './soundcheck-chart.component.scss',
})
export class SoundcheckChartComponent {
  protected readonly store = inject(AppStore);
  private readonly time = inject(TimeService);
  private readonly translate = inject(TranslateService);
  private readonly chartColours = inject(ChartColoursService);

  readonly soundCheckGames = input<readonly SoundcheckGameRecord[]>([]);
  /** The ground on which the chart stands. */
  readonly theme = input<'light' | 'dark'>('light');
  /** Shows the first, the best and the latest score below the chart. */
  readonly showDetails = input(false);
  readonly transparent = input(false);
  /** A CSS length with its unit. */
  readonly height = input<string>();

  /** The game to show more of: the latest one, then whichever the pointer is on. */
  readonly selectedDataset = output<SoundcheckGameRecord>();
  readonly onClick = output<SoundcheckGameRecord>();

  protected readonly questions = questions;
  /** The games by their time. Of games at the same time, the later in the list is the more recent. */
  protected readonly games = computed(() => this.soundCheckGames().toSorted((a, b) => a.when_ts - b.when_ts));
  protected readonly figures = computed(() => {
    const games = this.games();
    const best = games.length ? Math.max(...games.map(({ total_score }) => total_score || 0)) : undefined;
    return [
      { label: 'COMMON.soundcheckChart.initial', score: games.at(0)?.total_score },
      { label: 'COMMON.soundcheckChart.highest', score: best },
      { label: 'COMMON.soundcheckChart.latest', score: games.at(-1)?.total_score },
    ];
  });

  private readonly colours = computed(() => this.chartColours.on(this.theme()));
  protected readonly data = computed((): ChartData => ({
    labels: this.games().map(({ when_ts }) => this.time.timeFromNow(when_ts)),
    datasets: [
      {
        label: this.translate.instant('COMMON.soundcheckChart.score'),
        data: this.games().map(({ total_score }) => total_score),
        borderColor: this.colours().line,
        borderWidth: 3,
        pointBackgroundColor: '#fff',
        pointRadius: 6,
        fill: false,
        clip: false,
      },
    ],
  }));
  protected readonly options = computed((): ChartOptions => {
    const { text: color, grid } = this.colours();
    const correct: string = this.translate.instant('COMMON.soundcheckChart.correct');
    const text: string = this.translate.instant('COMMON.soundcheckChart.score');
    return {
      maintainAspectRatio: false,
      layout: { padding: { top: 20 } },
      interaction: { mode: 'index', intersect: false },
      plugins: {
        legend: { display: false },
        tooltip: { callbacks: { label: ({ parsed }) => correct + parsed.y } },
      },
      scales: {
        y: {
          min: 0,
          max: questions,
          ticks: { stepSize: 1, autoSkip: false, color },
          grid: { color: grid },
          // Arabic letters look smaller at the same size.
          title: { display: true, text, color, font: { size: this.store.languageSettings.code === 'ar-SA' ? 22 : 14 } },
        },
        x: { ticks: { autoSkip: false, color }, grid: { display: false } },
      },
    };
  });

  constructor() {
    effect(() => {
      const latest = this.games().at(-1);
      if (latest) this.selectedDataset.emit(latest);
    });
  }
}
