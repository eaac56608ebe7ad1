/*
 * Builds the chart configurations that compare groups, one function for each chart. They share one
 * path: collect the labels for the axis, work out one value per label for each group, and pass
 * both through bars() or lines() to axisChart. Chart.js pairs values with labels by position, so a
 * group that lacks a category gets a 0 there instead of a shorter list.
 */
import type { ChartConfiguration } from 'chart.js';
import type { ClassWellbeingBlock, DayPeriod } from '#app/core/net/endpoints/staff/wellbeing-records';
import { axisChart, colourOf } from '#app/staff/wellbeing/pieces/chart-recipes';

/**
 * The order here is the order along the axis, whatever order the answer uses.
 */
export const dayPeriods: readonly { period: DayPeriod; label: string }[] = [
  { period: 'before_school', label: 'Before school' },
  { period: 'during_school', label: 'During school' },
  { period: 'after_school', label: 'After school' },
  { period: 'weekend', label: 'Weekend' },
];

type Blocks = readonly ClassWellbeingBlock[];

const tenth = (value: number): number => Math.round(value * 10) / 10;
const share = '% of group play time';

/**
 * valuesOf must give one number for each label, in the same order. What is in "more" is spread
 * last, so it would win over the type, labels and datasets set here.
 */
function bars(blocks: Blocks, labels: string[], valuesOf: (block: ClassWellbeingBlock) => number[], more = {}) {
  const datasets = blocks.map((block, place) => ({
    label: block.group.name,
    data: valuesOf(block),
    backgroundColor: colourOf(place),
  }));
  return axisChart({ type: 'bar', labels, datasets, ...more });
}

/**
 * Like bars(), but with slightly curved lines and no dots on the points.
 */
function lines(blocks: Blocks, labels: string[], valuesOf: (block: ClassWellbeingBlock) => number[], more = {}) {
  const datasets = blocks.map((block, place) => ({
    label: block.group.name,
    data: valuesOf(block),
    borderColor: colourOf(place),
    backgroundColor: colourOf(place),
    pointRadius: 0,
    tension: 0.2,
  }));
  return axisChart({ type: 'line', labels, datasets, ...more });
}

/** The texts without repetitions, in their order. */
const distinct = (texts: string[]): string[] => [...new Set(texts)];

export function dailyPlayChartConfig(blocks: Blocks): ChartConfiguration {
  // Sorting as text puts dates in order of time as long as they begin with the year, like
  // 2026-03-02. Days that no group lists don't appear on the axis.
  const dates = distinct(blocks.flatMap(({ aggregates }) => aggregates.dailyPlay.map(({ date }) => date))).sort();
  const minutes = ({ group, aggregates }: ClassWellbeingBlock) => {
    const days = new Map(aggregates.dailyPlay.map((day) => [day.date, day.inSchoolMins + day.outSchoolMins]));
    // Divides by the whole group, not just by those who played: 10 minutes among 3 pupils give
    // 3.3. A group without pupils gets 0 instead of a division by zero.
    return dates.map((date) => (group.pupilCount ? tenth((days.get(date) ?? 0) / group.pupilCount) : 0));
  };
  return lines(blocks, dates, minutes, { valueTitle: 'Avg mins / pupil', manyLabels: true });
}

export function timeOfDayChartConfig(blocks: Blocks): ChartConfiguration {
  const labels = dayPeriods.map(({ label }) => label);
  const shares = ({ aggregates }: ClassWellbeingBlock) =>
    dayPeriods.map(({ period }) => aggregates.timeOfDay.find((part) => part.period === period)?.pctTime ?? 0);
  return bars(blocks, labels, shares, { valueTitle: share });
}

export function hourProfileChartConfig(blocks: Blocks): ChartConfiguration {
  const hours = Array.from({ length: 24 }, (_, hour) => hour);
  const shares = ({ aggregates: { hourProfile } }: ClassWellbeingBlock) => {
    const total = hourProfile.reduce((sum, { minutes }) => sum + minutes, 0);
    const minutes = new Map(hourProfile.map((entry) => [entry.hour, entry.minutes]));
    // A share of the group's own minutes, so groups of different size can be compared: 1 and 2
    // minutes out of 3 give 33.3 and 66.7. Without any minutes the line stays at 0.
    return hours.map((hour) => (total ? tenth((100 * (minutes.get(hour) ?? 0)) / total) : 0));
  };
  return lines(blocks, hours.map(hourLabel), shares, { valueTitle: share });
}

export const hourLabel = (hour: number): string => `${hour}:00`;

export function gameMixChartConfig(blocks: Blocks): ChartConfiguration {
  // Not sorted: the games of the first group lead, in its order, and later groups add those not
  // seen yet.
  const labels = distinct(blocks.flatMap(({ aggregates }) => aggregates.gameMix.map(({ label }) => label)));
  const shares = ({ aggregates }: ClassWellbeingBlock) =>
    labels.map((label) => aggregates.gameMix.find((game) => game.label === label)?.pctTime ?? 0);
  return bars(blocks, labels, shares, { valueTitle: share });
}

export function shopChartConfig(blocks: Blocks): ChartConfiguration {
  const months = distinct(blocks.flatMap(({ aggregates }) => aggregates.shop.monthly.map(({ month }) => month))).sort();
  // These are numbers of purchases, not shares, so a larger group can have higher bars merely by
  // its size.
  const purchases = ({ aggregates }: ClassWellbeingBlock) =>
    months.map((month) => aggregates.shop.monthly.find((entry) => entry.month === month)?.purchases ?? 0);
  return bars(blocks, months, purchases, { wholeSteps: true });
}
