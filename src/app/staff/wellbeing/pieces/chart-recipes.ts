import type { ChartConfiguration, ChartDataset, ChartOptions, LegendOptions } from 'chart.js';

/** Colours of the lines and bars, and of the groups compared, in their order. */
const groupColors = ['#6366f1', '#f59e0b', '#10b981', '#e11d48'] as const;

export const colourOf = (place: number): string => groupColors[place % groupColors.length]!;

/** Leaves out labels where an axis has too many of them. */
const fewLabels = { ticks: { autoSkip: true, maxTicksLimit: 20 } };

interface Recipe {
  type: 'bar' | 'line';
  labels: string[];
  datasets: ChartDataset<'bar' | 'line', number[]>[];
  /** Title of the axis with the values. */
  valueTitle?: string;
  manyLabels?: boolean;
  wholeSteps?: boolean;
  stacked?: boolean;
  /**
   * Whether there is a legend. If the bars of a series have several colours, a list gives the colour of each series in
   * the legend.
   */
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

/** Makes a chart with two axes. It fills the element around it, and its values begin at 0. */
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
