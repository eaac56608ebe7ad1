import { Component, computed, inject, input, output } from '@angular/core';
import { MatSliderModule } from '@angular/material/slider';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import type { ChartData, ChartDataset, ChartOptions, ScriptableContext, TooltipItem } from 'chart.js';
import type {} from 'chartjs-plugin-annotation';
import type { ClassDayEntry } from '#app/game/stats/class/class-fluency';
import type { TableBreakdownEntry } from '#app/game/stats/facts/table-breakdown';
import { breakdownOf, type HeatmapDay } from '#app/game/stats/heatmap/heatmap-day';
import { StatsService } from '#app/game/stats/stats.service';
import { ChartColoursService } from '#app/kit/charts/chart-colours.service';
import { ChartComponent } from '#app/kit/charts/chart.component';

type Entry = TableBreakdownEntry & Partial<Pick<ClassDayEntry, 'years'>>;
type Line = ChartDataset<'line', (number | null)[]>;

const expectationColour = '#1814eaa6';
const markerColour = '#e91e63';
const noColour = '#dedede';

const roundSpeed = (seconds: number): number => Math.round(seconds * 100) / 100;

/** Colours a line by the speed of each day: every day's colour lies at the day's place. */
const gradientOf =
  (colours: readonly string[]) =>
  ({ chart: { ctx, chartArea }, type }: ScriptableContext<'line'>) => {
    if (!chartArea || type !== 'dataset') return undefined;
    const gradient = ctx.createLinearGradient(chartArea.left, 0, chartArea.right, 0);
    colours.forEach((colour, day) => gradient.addColorStop(day / colours.length, colour));
    return gradient;
  };

/** Draws how fast the pupil was day by day, over all tables or in the table that is in focus. */
@Component({
  selector: 'qlv-tables-breakdown-graph',
  imports: [ChartComponent, MatSliderModule, TranslatePipe],
  template: `
    <div class="graph" [class.shaded]="timePicker()" [style.block-size.px]="height()">
      <qlv-chart type="line" minHeight="0" [data]="data()" [options]="options()" />
    </div>
    @if (timePicker()) {
      <mat-slider [max]="heatmapDays().length - 1" [displayWith]="dateOf">
        <input
          #thumb
          matSliderThumb
          [attr.aria-label]="'COMMON.date' | translate"
          [value]="selectedIndex() ?? 0"
          (input)="dayHover.emit(+thumb.value)"
        />
      </mat-slider>
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      padding-inline: var(--space-2);
    }
    .shaded {
      border-radius: var(--radius-md);
      background: var(--surface-soft);
    }
    mat-slider {
      margin-inline: 0;
    }
  `,
  host: { dir: 'ltr', '(mouseleave)': 'resetIndex()' },
})
export class TablesBreakdownGraphComponent {
  private readonly stats = inject(StatsService);
  private readonly translate = inject(TranslateService);
  private readonly chartColours = inject(ChartColoursService);

  /** The days from the oldest to the newest. */
  readonly heatmapDays = input<readonly HeatmapDay[]>([]);
  readonly selectedIndex = input<number>();
  /** The tables in focus. The graph shows the first of them. */
  readonly peekedTables = input<readonly number[] | null>();
  /** Also draws the speed that is expected at the end of the year. No host passes this or the inputs below yet. */
  readonly showStandards = input<boolean>();
  /** Pixels. */
  readonly height = input(100);
  /** Leaves out the legend and the expected speed, even when `showStandards` asks for it. */
  readonly mini = input(false);
  readonly name = input('');
  readonly timePicker = input(true);
  readonly showLegendsAndTicks = input(false);

  readonly dayHover = output<number>();

  private readonly table = computed(() => this.peekedTables()?.at(0));
  private readonly entries = computed(() =>
    this.heatmapDays().map((day): Entry | undefined => breakdownOf(day, this.stats)[this.table() ?? 'all']),
  );
  private readonly lineColours = computed(() => this.entries().map((entry) => entry?.color ?? noColour));
  /** The last two digits are the opacity: full, or about half. */
  private readonly fillColours = computed(() =>
    this.lineColours().map((colour) => colour + (this.timePicker() ? 'ff' : '7a')),
  );
  private readonly lines = computed(() => [
    this.speedLine(),
    ...(this.showStandards() && !this.mini() ? [this.expectationLine()] : []),
  ]);

  protected readonly data = computed((): ChartData => {
    // The marker follows the chosen day, so the chart must be drawn again with it. New data do that, while new options
    // would build the chart anew.
    this.selectedIndex();
    return { labels: this.heatmapDays().map(({ date }) => date), datasets: this.lines() };
  });
  protected readonly options = computed(() => this.buildOptions() as ChartOptions);

  protected readonly dateOf = (index: number): string => this.heatmapDays()[index]?.date ?? '';

  /** Tells the chosen day once more when the mouse leaves the graph. */
  protected resetIndex(): void {
    const index = this.selectedIndex();
    if (index) this.dayHover.emit(index);
  }

  /** The line of the pupil's speed, with a gap on days without one. */
  private speedLine(): Line {
    return {
      label: this.text(this.table() ? 'nameXTable' : 'nameAllTables'),
      data: this.entries().map((entry) => (entry?.speed ? roundSpeed(entry.speed) : null)),
      fill: true,
      pointRadius: 0,
      pointBackgroundColor: this.lineColours(),
      borderWidth: this.timePicker() ? 0 : 4,
      borderColor: gradientOf(this.lineColours()),
      backgroundColor: gradientOf(this.fillColours()),
    };
  }

  private expectationLine(): Line {
    return {
      label: this.buildYrStandardLabel('endOfYearExpectationName'),
      data: this.entries().map((entry) => entry?.years?.[0]?.speed ?? entry?.yearStandard ?? null),
      pointRadius: 0,
      borderWidth: 2,
      borderColor: expectationColour,
      backgroundColor: 'transparent',
    };
  }

  private buildYrStandardLabel(form: 'endOfYearExpectationName' | 'nameEndOfYearExpectation'): string {
    return this.text(form, this.text(this.table() ? 'xTable' : 'allTables'));
  }

  private buildHoverLabel({ datasetIndex, parsed }: TooltipItem<'line'>): string {
    const series = datasetIndex
      ? this.buildYrStandardLabel('nameEndOfYearExpectation')
      : this.text(this.table() ? 'xTableName' : 'allTablesName');
    return `${this.translate.instant('COMMON.sec', { seconds: parsed.y?.toFixed(2) })} ${series}`;
  }

  private buildOptions(): ChartOptions<'line'> {
    const display = this.showLegendsAndTicks();
    const { text: color, grid } = this.chartColours.on('light');
    const axis = (key: string) => ({
      display,
      title: { display, text: this.translate.instant(key) as string, color, font: { size: 18 } },
      grid: { color: grid },
    });
    const shown = () => this.selectedIndex() ?? 0;
    return {
      animation: false,
      maintainAspectRatio: false,
      scales: {
        x: { ...axis('COMMON.date'), ticks: { color, maxTicksLimit: 20 } },
        y: { ...axis('tablesBreakdownGraph.averageRecallTime'), ticks: { color }, beginAtZero: true },
      },
      plugins: {
        legend: {
          display: this.showStandards() ? !this.mini() : display,
          onClick: () => undefined,
          labels: { boxWidth: 12, padding: 15, color },
        },
        tooltip: {
          enabled: display,
          mode: 'index',
          intersect: false,
          padding: 10,
          boxWidth: 4,
          callbacks: {
            label: (item) => this.buildHoverLabel(item),
            labelColor: ({ datasetIndex, dataIndex }) => ({
              borderColor: datasetIndex ? expectationColour : this.lineColours()[dataIndex],
              backgroundColor: datasetIndex ? 'white' : this.fillColours()[dataIndex],
              borderWidth: 2,
              borderRadius: 0,
            }),
          },
        },
        annotation: {
          annotations: {
            day: {
              type: 'line',
              scaleID: 'x',
              display: () => this.selectedIndex() !== undefined,
              value: shown,
              borderColor: markerColour,
              label: {
                display: true,
                position: 'start',
                content: () => this.dateOf(shown()),
              },
            },
          },
        },
      },
    };
  }

  private text(key: string, name = this.name()): string {
    return this.translate.instant(`tablesBreakdownGraph.${key}`, { name, table: this.table() });
  }
}
