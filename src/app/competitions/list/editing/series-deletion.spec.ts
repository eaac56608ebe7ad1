/*
 * Checks the choices for deleting from a series, and the filter that finds their battles in a
 * list, on ten weekly battles. Most cases look from the fourth week and vary the time.
 */
import { expect, it } from 'vitest';
import { type Competition, RecurringPeriod } from '#app/core/net/endpoints/competition/competition-records';
import { concernedBy, seriesDeletions } from './series-deletion';

/**
 * Week 1 starts on 4 March 2030. Days beyond the month's end roll over, so week 5, day 32, is 1
 * April. Hours are local, so 9 stays 9 when the clocks change.
 */
const at = (week: number, hour: number) => new Date(2030, 2, 4 + 7 * (week - 1), hour).getTime();
/** Of ten weekly battles from 9 to 11. */
const battle = (week: number) => ({
  startTs: at(week, 9),
  endTs: at(week, 11),
  recurringPeriod: RecurringPeriod.Week,
  parentStartTs: at(1, 9),
  recurringUntilTs: at(10, 9),
});

// No list is given, so the dates count: from week 4 to week 10 there are 7.
it('counts this battle, those from it on, and the whole series', () => {
  const counts = (week: number) => seriesDeletions(battle(week), at(1, 0)).map(({ count }) => count);
  expect([counts(4), counts(10)]).toEqual([
    [1, 7, 10],
    [1, 1, 10],
  ]);
});

// By the dates, week 6 would be in play at this time. It is not in the list, so nothing warns of
// it.
it('neither counts nor warns of battles that the series no longer has', () => {
  const choices = seriesDeletions(battle(4), at(6, 10), [1, 3, 4, 5, 10].map(battle));
  expect(choices.map(({ count, warning }) => [count, warning])).toEqual([
    [1, null],
    [3, null],
    [5, null],
  ]);
});

it('calls the whole series "upcoming" only before its first start', () => {
  const label = (now: number) => seriesDeletions(battle(4), now)[2].label;
  expect([label(at(1, 8)), label(at(2, 8))]).toEqual(['competition.allUpcoming', 'competition.allBattles']);
});

// While this battle itself is in play, "all" is not offered, hence two warnings instead of three.
it.each([
  ['an earlier one', at(2, 10), [null, null, 'competition.recurringBattleInPlay']],
  ['this one', at(4, 10), ['competition.battleInPlay', 'competition.battleInPlay']],
  ['a later one', at(6, 10), Array(3).fill('competition.recurringBattleInPlay')],
  ['none', at(6, 12), [null, null, null]],
])('warns as it should while %s is in play', (_which, now, warnings) => {
  expect(seriesDeletions(battle(4), now).map(({ warning }) => warning)).toEqual(warnings);
});

it.each([
  ['current', [2]],
  ['upcoming', [2, 3]],
  ['all', [1, 2, 3]],
] as const)('finds what %s means in a list that has other battles too', (scope, ids) => {
  // Battle 4 starts later than battle 2 but has another parent, so no scope may find it.
  const listed = [1, 2, 3, 4].map((id) => ({ ...battle(id), id, recurringParentId: id < 4 ? 1 : 4 }) as Competition);
  expect(listed.filter(concernedBy(listed[1], scope)).map(({ id }) => id)).toEqual(ids);
});
