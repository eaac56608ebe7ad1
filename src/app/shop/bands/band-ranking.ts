import type { BandMemberStats } from '#app/core/domain/band-record';
import type { EffortClassRow } from '#app/game/stats/class/effort';

/** Figures that members are ranked by. */
export type RankKey = 'average_time' | 'coins' | 'total_coins';

interface Rank {
  /** From 1; none without a speed. */
  place?: number;
  /** "3", or "T3" where several share the place; "-" without one. */
  text: string;
}

interface Effort {
  days: number;
  /** Of an average day. */
  minutes: number;
  coins: number;
  correct: number;
}

/** A member's figure; a speed of zero or "-" is none. */
export function figureOf(member: BandMemberStats, key: RankKey): number | undefined {
  const figure = Number(member[key]);
  return key === 'average_time' ? figure || undefined : figure || 0;
}

/** Lower speeds and more coins are better. Equal figures share a place and leave a gap: 1, T2, T2, 4. */
export function rankOf(member: BandMemberStats, members: readonly BandMemberStats[], key: RankKey): Rank {
  const own = figureOf(member, key);
  if (own === undefined) return { text: '-' };
  const figures = members.flatMap((other) => figureOf(other, key) ?? []);
  const place = 1 + figures.filter((figure) => (key === 'average_time' ? figure < own : figure > own)).length;
  return { place, text: `${figures.filter((figure) => figure === own).length > 1 ? 'T' : ''}${place}` };
}

const count = (figure: number | '-') => Number(figure) || 0;
/** A day without a coin was no day of play. */
const daysPlayed = (row: EffortClassRow) => (count(row.coins_earned) ? count(row.days) : 0);

/** @param rows one member's, for spans of time that do not overlap; their seconds are those of an average day played */
export function allTimeEffort(rows: readonly EffortClassRow[]): Effort | undefined {
  if (!rows.length) return undefined;
  const sum = (figure: (row: EffortClassRow) => number) => rows.reduce((total, row) => total + figure(row), 0);
  const days = sum(daysPlayed);
  return {
    days,
    minutes: days && sum((row) => count(row.seconds_played) * count(row.days)) / 60 / days,
    coins: sum((row) => count(row.coins_earned)),
    correct: sum((row) => count(row.correct_answers)),
  };
}

/** @param row its seconds are the average over all seven days */
export function lastWeekEffort(row: EffortClassRow | undefined): Effort | undefined {
  if (!row) return undefined;
  const days = daysPlayed(row);
  const minutes = days && count(row.seconds_played) / 60;
  return { days, minutes, coins: count(row.coins_earned), correct: count(row.correct_answers) };
}

/** Who has no figure comes last in either direction; no direction is upwards. */
export function customNumberSort(one: number | undefined, other: number | undefined, direction: string): number {
  if (one === undefined || other === undefined) return Number(one === undefined) - Number(other === undefined);
  return direction === 'desc' ? other - one : one - other;
}
