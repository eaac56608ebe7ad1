import type { BandMemberStats } from '#app/core/domain/band-record';
import type { EffortClassRow } from '#app/game/stats/class/effort';

/** The fields by which the members of a class can be ranked. */
export type RankKey = 'average_time' | 'coins' | 'total_coins';

interface Rank {
  /** The place, from 1. Missing if the member has no speed. */
  place?: number;
  /** The place as text: "3", "T3" if several share it, or "-" if there is none. */
  text: string;
}

interface Effort {
  days: number;
  /** Minutes on an average day of play. */
  minutes: number;
  coins: number;
  correct: number;
}

/** A member's figure in a field. A speed of 0 or "-" counts as missing. */
export function figureOf(member: BandMemberStats, key: RankKey): number | undefined {
  const figure = Number(member[key]);
  return key === 'average_time' ? figure || undefined : figure || 0;
}

/**
 * The place of a member. Low speeds and many coins are good. Equal figures share a place, and the next place is left
 * out: 1, T2, T2, 4.
 */
export function rankOf(member: BandMemberStats, members: readonly BandMemberStats[], key: RankKey): Rank {
  const own = figureOf(member, key);
  if (own === undefined) return { text: '-' };
  const figures = members.flatMap((other) => figureOf(other, key) ?? []);
  const place = 1 + figures.filter((figure) => (key === 'average_time' ? figure < own : figure > own)).length;
  return { place, text: `${figures.filter((figure) => figure === own).length > 1 ? 'T' : ''}${place}` };
}

const count = (figure: number | '-') => Number(figure) || 0;
/** Days count only if the member has earned coins on them. */
const daysPlayed = (row: EffortClassRow) => (count(row.coins_earned) ? count(row.days) : 0);

/**
 * Adds up a member's play.
 * @param rows the member's figures for periods that don't overlap, with the seconds of an average day of play
 */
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

/**
 * How much a member has played in the last week.
 * @param row its seconds are the average over all seven days
 */
export function lastWeekEffort(row: EffortClassRow | undefined): Effort | undefined {
  if (!row) return undefined;
  const days = daysPlayed(row);
  const minutes = days && count(row.seconds_played) / 60;
  return { days, minutes, coins: count(row.coins_earned), correct: count(row.correct_answers) };
}

/** Compares two figures. Missing ones come last in both directions. Any direction but "desc" sorts upwards. */
export function customNumberSort(one: number | undefined, other: number | undefined, direction: string): number {
  if (one === undefined || other === undefined) return Number(one === undefined) - Number(other === undefined);
  return direction === 'desc' ? other - one : one - other;
}
