import type { ChartConfiguration, ChartDataset, ChartOptions, LegendOptions } from 'chart.js';

/** Of series and of the groups that are compared, in their order. */
const groupColors = ['#6366f1', '#f59e0b', '#10b981', '#e11d48'] as const;

export const colourOf = (place: number): string => groupColors[place % groupColors.length]!;

/** On a long axis only some of the labels are written. */
const fewLabels = { ticks: { autoSkip: true, maxTicksLimit: 20 } };

interface Recipe {
  type: 'bar' | 'line';
  labels: string[];
  datasets: ChartDataset<'bar' | 'line', number[]>[];
  /** Of the axis of values, which begins at 0. */
  valueTitle?: string;
  manyLabels?: boolean;
  wholeSteps?: boolean;
  stacked?: boolean;
  /** A list gives each series its colour there, where its bars have several. */
  legend?: boolean | readonly string[];
}

const coloured = (colours: readonly string[]): Partial<LegendOptions<'bar'>['labels']> => ({
  generateLabels: (chart) =>
    chart.data.datasets.map(({ label = '' }, datasetIndex) => ({
      text: label,
      fontColor: chart.options.plugins?.legend?.labels?.color as string,
      fillStyle: colours[datasetIndex],
      lineWidth: 0,
      hidden: !chart.isDatasetVisible(datasetIndex),
      datasetIndex,
    })),
});

/** A chart that fills its area. */
export function axisChart(recipe: Recipe): ChartConfiguration {
  const { type, labels, datasets, valueTitle, manyLabels, wholeSteps, stacked, legend = true } = recipe;
  const options: ChartOptions = {
    maintainAspectRatio: false,
    scales: {
      x: { stacked, ...(manyLabels && fewLabels) },
      y: {
        stacked,
        beginAtZero: true,
        title: { display: !!valueTitle, text: valueTitle ?? '' },
        ...(wholeSteps && { ticks: { precision: 0 } }),
      },
    },
    plugins: { legend: { display: !!legend, ...(typeof legend === 'object' && { labels: coloured(legend) }) } },
  };
  return { type, data: { labels, datasets }, options } as ChartConfiguration;
}
