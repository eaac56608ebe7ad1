/*
 * Checks the places, the sorting and the sums of play in a class with small figures that can be
 * worked out by hand.
 */
import { describe, expect, it } from 'vitest';
import type { BandMemberStats } from '#app/core/domain/band-record';
import type { EffortClassRow } from '#app/game/stats/class/effort';
import { allTimeEffort, customNumberSort, lastWeekEffort, rankOf, type RankKey } from './band-ranking';

describe('the ranking of a class', () => {
  it.each<[RankKey, (number | string)[], string]>([
    ['coins', [30, 50, 30, 10, 30], 'T2 1 T2 5 T2'],
    ['total_coins', [0, 0], 'T1 T1'],
    ['average_time', ['-', 2.5, '10.00', '2.50', 0], '- T1 3 T1 -'],
  ])('ranks by %s: %j', (key, figures, ranks) => {
    // Only the ranked field is filled in, hence the cast. In the speed row, 2.5 and "2.50" tie as
    // T1, "10.00" comes third, and "-" and 0 get no place.
    const members = figures.map((figure) => ({ [key]: figure }) as unknown as BandMemberStats);
    expect(members.map((member) => rankOf(member, members, key).text).join(' ')).toBe(ranks);
  });

  it.each([
    ['asc', [2, 10, undefined]],
    ['', [2, 10, undefined]],
    ['desc', [10, 2, undefined]],
  ])('puts who has no figure last when sorting "%s"', (direction, order) => {
    // The figures sit in objects because a plain array sort moves bare undefined values to the end
    // without asking the comparer.
    const rows = [{}, { figure: 10 }, { figure: 2 }];
    rows.sort((one, other) => customNumberSort(one.figure, other.figure, direction));
    expect(rows.map(({ figure }) => figure)).toEqual(order);
  });

  it('adds today to the time before, and counts no day without a coin', () => {
    const row = (days: number, seconds_played: number, coins_earned: number) =>
      ({ days, seconds_played, coins_earned, correct_answers: 10 }) as EffortClassRow;
    // The minutes are weighted by days: (180 × 1 + 90 × 2) / 60 / 3 = 2.
    expect(allTimeEffort([row(1, 180, 5), row(2, 90, 20)])).toEqual({ days: 3, minutes: 2, coins: 25, correct: 20 });
    expect(lastWeekEffort(row(3, 90, 0))).toMatchObject({ days: 0, minutes: 0 });
    expect(allTimeEffort([])).toBeUndefined();
  });
});
