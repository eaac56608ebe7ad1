/*
 * Turns parts of a pupil's wellbeing report into chart configurations. Charts with axes go through
 * `axisChart`, the others through `doughnut` at the end. The functions are pure: they read the
 * report, leave it unchanged and keep its order, on which the matching of labels, values and
 * colours by place depends.
 */
import type { ChartConfiguration, ChartOptions, TooltipItem } from 'chart.js';
import type { UserWellbeingReport } from '#app/core/net/endpoints/staff/wellbeing-records';
import { dayPeriods, hourLabel } from '#app/staff/wellbeing/classes/comparison-charts';
import { perWeek } from '#app/staff/wellbeing/classes/comparison-summary';
import { axisChart } from '#app/staff/wellbeing/pieces/chart-recipes';

/** Days with more minutes than this are drawn as heavy play. */
const heavyMinutes = 30;
const colours = {
  inSchool: '#6366f1',
  heavyInSchool: '#eab308',
  outOfSchool: '#f59e0b',
  heavyOutOfSchool: '#dc2626',
  studio: '#e11d48',
};
const sliceColours = ['#6366f1', '#f59e0b', '#10b981', '#94a3b8', '#0ea5e9', '#a855f7', '#64748b'];

/**
 * Starts again after the last colour: with seven colours, place 7 has the same one as place 0.
 */
const sliceColour = (place: number): string => sliceColours[place % sliceColours.length]!;

/**
 * Draws one bar per day, with minutes out of school stacked on those in school. Each part is
 * compared with the limit alone: 20 and 25 minutes make a bar of 45, yet neither part is drawn as
 * heavy. Exactly 30 is still usual, 31 is heavy.
 */
export function playRhythmChart({ dailyPlay }: UserWellbeingReport): ChartConfiguration {
  const series = (label: string, key: 'inSchoolMins' | 'outSchoolMins', usual: string, heavy: string) => ({
    label,
    data: dailyPlay.map((day) => day[key]),
    backgroundColor: dailyPlay.map((day) => (day[key] > heavyMinutes ? heavy : usual)),
  });
  // As the bars of a series differ in colour, the legend gets the usual colour of each, in the
  // order of the datasets.
  return axisChart({
    type: 'bar',
    labels: dailyPlay.map(({ date }) => date),
    datasets: [
      series('In school hours', 'inSchoolMins', colours.inSchool, colours.heavyInSchool),
      series('Out of school hours', 'outSchoolMins', colours.outOfSchool, colours.heavyOutOfSchool),
    ],
    valueTitle: 'Minutes',
    manyLabels: true,
    stacked: true,
    legend: [colours.inSchool, colours.outOfSchool],
  });
}

/**
 * Slices are minutes per week, whereas the percentage in the tooltip comes from the report.
 */
export function periodChart({ timeOfDay }: UserWellbeingReport, windowDays: number): ChartConfiguration {
  // A period that `dayPeriods` doesn't know is shown under its own key.
  const labels = timeOfDay.map(({ period }) => dayPeriods.find((known) => known.period === period)?.label ?? period);
  // Finds the entry by the slice's index, so the values must not be sorted or filtered on their
  // way into the chart.
  const text = ({ label, raw, dataIndex }: TooltipItem<'doughnut'>) =>
    `${label}: ${String(raw)} min/wk (${timeOfDay[dataIndex]?.pctTime}%)`;
  return doughnut(
    labels,
    timeOfDay.map(({ minutes }) => perWeek(minutes, windowDays)),
    timeOfDay.map((_, place) => sliceColour(place)),
    { tooltip: { callbacks: { label: text } } } as ChartOptions['plugins'],
  );
}

export function hourChart({ hourProfile }: UserWellbeingReport): ChartConfiguration {
  // The report may leave out hours. Looking them up here gives such hours a bar of 0, so the axis
  // always runs through all 24 hours, from 0 to 23.
  const minutes = new Map(hourProfile.map((entry) => [entry.hour, entry.minutes]));
  const hours = Array.from({ length: 24 }, (_, hour) => hour);
  return axisChart({
    type: 'bar',
    labels: hours.map(hourLabel),
    datasets: [
      { label: 'Minutes', data: hours.map((hour) => minutes.get(hour) ?? 0), backgroundColor: colours.inSchool },
    ],
    valueTitle: 'Minutes',
    legend: false,
  });
}

export function gameMixChart({ gameMix }: UserWellbeingReport): ChartConfiguration {
  return doughnut(
    gameMix.map(({ label, minutes, pctTime }) => `${label} — ${minutes} min (${pctTime}%)`),
    gameMix.map(({ minutes }) => minutes),
    gameMix.map(({ gameType }, place) => (gameType === 's' ? colours.studio : sliceColour(place))),
  );
}

/**
 * Purchases are counts, so the axis has no fractions between its steps.
 */
export function purchasesChart({ shop: { monthly } }: UserWellbeingReport): ChartConfiguration {
  return axisChart({
    type: 'bar',
    labels: monthly.map(({ month }) => month),
    datasets: [
      { label: 'Purchases', data: monthly.map(({ purchases }) => purchases), backgroundColor: colours.outOfSchool },
    ],
    wholeSteps: true,
    legend: false,
  });
}

/**
 * Builds the configuration directly, since `axisChart` would add scales, which a doughnut doesn't
 * have. The three lists must be equally long and in the same order.
 */
function doughnut(
  labels: string[],
  data: number[],
  backgroundColor: string[],
  plugins?: ChartOptions['plugins'],
): ChartConfiguration {
  const options: ChartOptions = { maintainAspectRatio: false, plugins };
  return { type: 'doughnut', data: { labels, datasets: [{ data, backgroundColor }] }, options };
}
