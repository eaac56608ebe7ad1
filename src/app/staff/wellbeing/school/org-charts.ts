/*
 * Turns wellbeing records into chart.js configurations: a bar chart with two datasets by year
 * group, and a line chart by week. Each function maps labels and values from the same array, so
 * both line up by index and keep the caller's order. An empty array gives a chart without points.
 */
import type { ChartConfiguration } from 'chart.js';
import type { WeeklyMedianPoint, YearGroupUsage } from '#app/core/net/endpoints/staff/wellbeing-records';
import { axisChart, colourOf } from '#app/staff/wellbeing/pieces/chart-recipes';

const yearGroupLabel = (yeargroup: YearGroupUsage['yeargroup']): string =>
  yeargroup === 'unknown' ? 'Unknown' : `Year ${yeargroup}`;

export function yearGroupChartConfig(years: readonly YearGroupUsage[]): ChartConfiguration {
  // Both bars of a group come from the same years array. For a record with median 20 and p75 45,
  // the first dataset gets 20 and the second 45 at the same index.
  const series = (label: string, colour: string, key: 'medianMinsPerWeek' | 'p75MinsPerWeek') => ({
    label,
    backgroundColor: colour,
    data: years.map((year) => year[key]),
  });
  return axisChart({
    type: 'bar',
    labels: years.map(({ yeargroup }) => yearGroupLabel(yeargroup)),
    datasets: [
      series('Median mins/week', colourOf(0), 'medianMinsPerWeek'),
      series('P75 mins/week', colourOf(1), 'p75MinsPerWeek'),
    ],
    valueTitle: 'Mins/week',
  });
}

export function trendChartConfig(weeks: readonly WeeklyMedianPoint[]): ChartConfiguration {
  const colour = colourOf(0);
  return axisChart({
    type: 'line',
    labels: weeks.map(({ weekStart }) => weekStart),
    datasets: [
      {
        label: 'Median mins/week',
        data: weeks.map(({ medianMinsPerWeek }) => medianMinsPerWeek),
        borderColor: colour,
        backgroundColor: colour,
        pointRadius: 2,
        tension: 0.2,
      },
    ],
    valueTitle: 'Mins/week',
    manyLabels: true,
  });
}
