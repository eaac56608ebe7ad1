/*
 * Tests how series of battles are made, moved, replanned and shortened, with a fresh world for
 * each test. Changes go through one battle of a series, and `starts` then reads the whole series
 * back, the earliest first.
 */
import { beforeEach, expect, it } from 'vitest';
import { RecurringPeriod } from '#app/core/net/endpoints/competition/competition-records';
import { addBattle, changeSeries, removeBattles, seriesOf } from '#local/play/battle-series';
import type { Battle } from '#local/play/battles';
import { World } from '#local/world/world';

/**
 * The year lies far ahead because `changeSeries` moves earlier battles only if they have not
 * begun.
 */
const at = (day: number, hour = 9) => new Date(2099, 0, day, hour).getTime();
const weekly = { recurringPeriod: RecurringPeriod.Week, recurringUntilTs: at(22, 23) };
const lesson = (day: number, hour = 9) => ({ startTs: at(day, hour), endTs: at(day, hour + 1) });

let world: World;
beforeEach(() => void (world = new World()));
const starts = (battle: Battle) => seriesOf(world, battle).map(({ startTs }) => startTs);

it('makes a series of a single battle, with an id of its own', () => {
  const battle = addBattle(world, 1, lesson(1));
  changeSeries(world, battle, { ...lesson(1), ...weekly });
  expect(starts(battle)).toEqual([at(1), at(8), at(15), at(22)]);
  expect(seriesOf(world, battle).map(({ id }) => id)).not.toContain(battle.recurringParentId);
});

it('moves a series from any of its battles, and plans it anew for another period', () => {
  const second = seriesOf(world, addBattle(world, 1, { ...lesson(1), ...weekly }))[1]!;
  // Moves the battle of the 8th by two hours. The one of the 1st is shifted by as much, and the
  // later ones are planned anew.
  changeSeries(world, second, { ...lesson(8, 11), ...weekly });
  expect(starts(second)).toEqual([at(1, 11), at(8, 11), at(15, 11), at(22, 11)]);
  // A daily period up to the 9th leaves one later date, so the battle of the 15th moves there and
  // the last one is deleted.
  changeSeries(world, second, { ...lesson(8, 11), recurringPeriod: RecurringPeriod.Day, recurringUntilTs: at(9, 23) });
  expect(starts(second)).toEqual([at(1, 11), at(8, 11), at(9, 11)]);
});

it('keeps deleted battles away when a series grows, and its bounds at what is left', () => {
  const [first, second, third] = seriesOf(world, addBattle(world, 1, { ...lesson(1), ...weekly })) as [
    Battle,
    Battle,
    Battle,
  ];
  removeBattles(world, [second]);
  // The 8th lies before the old last date and has no battle, so it stays away. The 29th lies after
  // that date and is added.
  changeSeries(world, first, { ...lesson(1), ...weekly, recurringUntilTs: at(29, 23) });
  expect(starts(first)).toEqual([at(1), at(15), at(22), at(29)]);
  removeBattles(world, [first, ...seriesOf(world, first).slice(3)]);
  expect(third).toMatchObject({ parentStartTs: at(15), recurringUntilTs: at(23, 0) - 1 });
  removeBattles(world, seriesOf(world, third).slice(1));
  expect(third).toMatchObject({ recurringPeriod: null, recurringParentId: null });
});
