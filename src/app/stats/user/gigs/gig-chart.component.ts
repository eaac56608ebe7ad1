import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import type { ChartData, ChartOptions } from 'chart.js';
import { DateFactory } from '#app/core/display/date-factory';
import { AppStore } from '#app/core/state/app.store';
import { ChartColoursService } from '#app/kit/charts/chart-colours.service';
import { ChartComponent } from '#app/kit/charts/chart.component';
import type { PlayedGig } from './gig-evaluation';

/**
 * A chart of a pupil's gigs. It shows the number of correct answers, up to a hundred, by date. The gig's own page and
 * the teachers' report have another one, `BaselineChartComponent`.
 */
@Component({
  selector: 'qlv-gig-chart',
  imports: [ChartComponent, TranslatePipe],
  template: `
    @if (games().length) {
      <qlv-chart type="line" [data]="data()" [description]="description()" [options]="options()" [height]="height()" />
    } @else if (store.offline) {
      <h3>{{ 'COMMON.soundcheckChart.startOffline' | translate }}</h3>
    } @else {
      <h3>{{ 'COMMON.soundcheckChart.playFirstGame' | translate }}</h3>
    }
  `,
  styles: `
    :host {
      display: block;
    }
  `,
  host: { '[style.block-size]': 'height()' },
})
export class GigChartComponent {
  protected readonly store = inject(AppStore);
  private readonly translate = inject(TranslateService);
  private readonly chartColours = inject(ChartColoursService);

  readonly games = input<readonly PlayedGig[]>([]);
  /** Whether the background behind the chart is light or dark. No host passes this yet. */
  readonly theme = input<'light' | 'dark'>('light');
  /** A height in CSS, with its unit. */
  readonly height = input<string>();

  /** What the picture shows, for those who don't see it: each date with its score. */
  protected readonly description = computed(() => {
    const { labels = [], datasets } = this.data();
    return `${datasets[0].label}. ${labels.map((date, at) => `${date}: ${datasets[0].data[at]}`).join(', ')}`;
  });
  private readonly colours = computed(() => this.chartColours.on(this.theme()));
  protected readonly data = computed((): ChartData => ({
    labels: this.games().map((game) => DateFactory.unix(Number(game.game_created_at)).format('ll')),
    datasets: [
      {
        label: this.translate.instant('COMMON.score'),
        data: this.games().map((game) => game.correct_answer),
        borderColor: this.colours().line,
        borderWidth: 3,
        pointBackgroundColor: '#fff',
        pointRadius: 6,
        clip: false,
      },
    ],
  }));
  protected readonly options = computed((): ChartOptions => {
    const { text: color, grid, zero } = this.colours();
    // Arabic letters look smaller at the same size.
    const font = { size: this.store.languageSettings.code === 'ar-SA' ? 22 : 18 };
    const title = (key: string) => ({ display: true, text: this.translate.instant(key) as string, color, font });
    const ticks = { autoSkip: false, color };
    const correct: string = this.translate.instant('COMMON.soundcheckChart.correct');
    return {
      maintainAspectRatio: false,
      layout: { padding: { top: 20 } },
      interaction: { mode: 'index', intersect: false },
      plugins: { legend: { display: false }, tooltip: { callbacks: { label: ({ parsed }) => correct + parsed.y } } },
      scales: {
        y: { min: 0, max: 100, ticks: { ...ticks, stepSize: 5 }, grid: { color: grid }, title: title('COMMON.score') },
        x: { ticks, grid: { display: false }, border: { color: zero, width: 2 }, title: title('COMMON.date') },
      },
    };
  });
}
