import { greenHeatmapThreshold, type SpeedStandard, yrGroupStandards } from '#app/core/state/speed-standards';
import { gridSize, longestAnswerDelay } from './question-cache';

/** The mean time of the fact a × b, in milliseconds. */
interface FactTime {
  a: number;
  b: number;
  v: number;
}

export interface TableBreakdownEntry {
  /** Seconds for a question; 0 when the table was never answered. */
  speed: number;
  color: string;
  /**
   * Mean times of the table's facts in both orders, in milliseconds; 0 for a fact never answered. Missing for "all".
   */
  vals?: number[];
  /** The same times with their facts, once for each order. Nothing reads these two yet. */
  passValsH?: FactTime[];
  passValsV?: FactTime[];

  // How the speed compares with the standard of the pupil's year group
  yearGroup?: number;
  /** Seconds for a question that the standard allows. */
  yearStandard?: number;
  yearStandardMet?: boolean;
  speedStr?: string;
  /** Seconds by which the pupil is faster than the standard. */
  yearStandardDiff?: number;
  yearStandardDiffColor?: string;

  // How the speed compares with the pupil's first heat map
  first?: number;
  /** Seconds that the pupil has become faster since then. */
  progress?: number;
  progressColor?: string;
}

/** The speed of each table, and under "all" that of all tables together. */
export type TableBreakdown = Record<string, TableBreakdownEntry>;

export interface BreakdownWords {
  colorOfSpeed(seconds: number): string;
  /** @param position on the scale of colours: 5 for no change, less for a change to the better */
  colorOfChange(position: number): string;
  speedText(seconds: number): string;
}

type FlatMap = Record<string, number> | number[];

export function getSpeedStandard(year: number, table: number | 'all'): number {
  const standard = yrGroupStandards[Math.min(Math.max(year, 0), yrGroupStandards.length - 1)];
  return standard[(table === 'all' ? table : Math.min(table, 12)) as keyof SpeedStandard];
}

/**
 * Works out the speed of each table from a heat map of mean times. Every table within the map is there, with its facts
 * against 2 to 12. Times above 59 s are lowered to that, also in the map itself.
 */
export function tableBreakdown(flat: FlatMap, colorOfSpeed: BreakdownWords['colorOfSpeed']): TableBreakdown {
  const map = flat as Record<number, number>;
  const side = Math.round(Math.sqrt(Math.min(Object.keys(flat).length, gridSize)));
  const timeAt = (row: number, column: number): number => {
    const index = (row - 1) * side + (column - 1);
    if (map[index] > longestAnswerDelay) map[index] = longestAnswerDelay;
    return map[index] || 0;
  };
  const breakdown: TableBreakdown = {};
  for (let table = 2; table <= side; table++) {
    const vals: number[] = [];
    const passValsH: FactTime[] = [];
    const passValsV: FactTime[] = [];
    for (let factor = 2; factor <= Math.min(side, 12); factor++) {
      const across = timeAt(table, factor);
      const down = timeAt(factor, table);
      passValsH.push({ a: table, b: factor, v: across });
      passValsV.push({ a: factor, b: table, v: down });
      vals.push(across);
      if (factor !== table) vals.push(down);
    }
    const speed = Math.round(meanOfAnswered(vals)) / 1000;
    breakdown[table] = { speed, vals, color: colorOfSpeed(speed), passValsH, passValsV };
  }
  const speed = meanOfAnswered(Object.values(breakdown).map((entry) => entry.speed));
  breakdown['all'] = { speed, color: colorOfSpeed(speed) };
  return breakdown;
}

/**
 * Adds to each table how its speed compares with the standard of the year group, and with the pupil's first heat map.
 */
export function measured(
  breakdown: TableBreakdown,
  yearGroup: number,
  words: BreakdownWords,
  first?: TableBreakdown | null,
): TableBreakdown {
  for (const [key, entry] of Object.entries(breakdown)) {
    const yearStandard = getSpeedStandard(yearGroup, key === 'all' ? key : Number(key));
    const yearStandardDiff = difference(yearStandard, entry.speed);
    Object.assign(entry, {
      yearGroup,
      yearStandard,
      yearStandardMet: entry.speed <= yearStandard,
      speedStr: words.speedText(entry.speed),
      yearStandardDiff,
      yearStandardDiffColor: words.colorOfChange(5 - yearStandardDiff),
    });
    const before = first?.[key]?.speed;
    if (before === undefined) continue;
    entry.first = before;
    if (!before) continue;
    entry.progress = difference(before, entry.speed);
    entry.progressColor = words.colorOfChange(5 - entry.progress);
  }
  return breakdown;
}

/** Whether every fact of the tables 2 to 12 has been answered in under 4 seconds, in both orders. */
export const isGreen = (breakdown: TableBreakdown): boolean =>
  Array.from({ length: 11 }, (_, i) => breakdown[i + 2]).every((entry) =>
    entry?.vals?.every((time) => time > 0 && time < greenHeatmapThreshold),
  );

/** The difference in seconds. Up to a tenth of a second counts as none, and more than 100 s become 99. */
function difference(from: number, to: number): number {
  const value = from - to;
  if (Math.abs(value) <= 0.1) return 0;
  return Math.abs(value) > 100 ? Math.sign(value) * 99 : value;
}

function meanOfAnswered(times: readonly number[]): number {
  const answered = times.filter((time) => time);
  return answered.length ? answered.reduce((sum, time) => sum + time, 0) / answered.length : 0;
}
