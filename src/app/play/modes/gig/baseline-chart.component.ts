/*
 * Turns a list of gigs into the data and options of a line chart. Both are computed from signals,
 * so a new list or another theme yields a new chart setup, and both take their colours from one
 * shared value. With an empty list no chart is created at all.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { ChartData, ChartOptions } from 'chart.js';
import { TimeService } from '#app/core/display/time.service';
import { ChartColoursService } from '#app/kit/charts/chart-colours.service';
import { ChartComponent } from '#app/kit/charts/chart.component';
import type { BaselineGame } from '#app/game/stats/baseline.service';

/** Draws the correct answers of a pupil's gigs, in the order given. */
@Component({
  selector: 'qlv-baseline-chart',
  imports: [ChartComponent],
  template: `
    @if (games().length) {
      <qlv-chart type="line" [data]="data()" [options]="options()" [height]="height()" />
    }
  `,
})
export class BaselineChartComponent {
  private readonly time = inject(TimeService);
  private readonly translate = inject(TranslateService);
  private readonly chartColours = inject(ChartColoursService);

  /**
   * Points follow the order of this list; nothing here sorts it, so the caller must pass the gigs
   * in the order of time that the axis should show.
   */
  readonly games = input<readonly BaselineGame[]>([]);
  /** The ground on which the chart stands. */
  readonly theme = input<'light' | 'dark'>('light');
  /** A CSS length with its unit. */
  readonly height = input<string>();

  private readonly colours = computed(() => this.chartColours.on(this.theme()));
  /**
   * Labels and values come from the same list, so they match by position. Number() is needed
   * because a time or score may arrive as text: "12" becomes 12.
   */
  protected readonly data = computed((): ChartData => {
    const { line } = this.colours();
    return {
      labels: this.games().map(({ ts }) => this.time.timeFromNow(Number(ts))),
      datasets: [
        {
          label: this.translate.instant('COMMON.score'),
          data: this.games().map(({ correct }) => Number(correct)),
          borderColor: line,
          backgroundColor: line,
          borderWidth: 3,
          pointRadius: 4,
          pointHitRadius: 0,
          fill: false,
        },
      ],
    };
  });
  /**
   * With the aspect ratio released, the chart fills the height it is given. The tooltip goes by
   * the position along the x axis, so it appears without the pointer touching a point, even though
   * the points have no hit radius. Every label is kept, as skipping is off on both axes.
   */
  protected readonly options = computed((): ChartOptions => {
    const { text: color, grid, zero } = this.colours();
    // Put directly before the number in the tooltip, so any space or colon between them has to be
    // part of the translation.
    const correct: string = this.translate.instant('COMMON.soundcheckChart.correct');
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
          beginAtZero: true,
          ticks: { autoSkip: false, color },
          grid: { color: grid },
          title: { display: true, text: this.translate.instant('COMMON.score'), color },
        },
        x: {
          ticks: { autoSkip: false, color },
          grid: { display: false },
          border: { color: zero, width: 2 },
          title: { display: true, text: this.translate.instant('COMMON.date'), color },
        },
      },
    };
  });
}
