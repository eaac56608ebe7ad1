/*
 * Marks games as suspicious and adds a weekly series of battles of which two are an hour late. The
 * flags go on games that pupils already have, so the pupils and their games must be in the world
 * before this runs. With `large`, the first 6,000 games of the demo school are flagged as well,
 * for long lists.
 */
import { BattleType, RecurringPeriod } from '#app/core/net/endpoints/competition/competition-records';
import { RoleId } from '#app/core/state/codes';
import { demoOrg, person } from '#local/demo/builders';
import { type WorldOptions } from '#local/demo/demo';
import { type Random } from '#local/demo/random';
import { flag, signs } from '#local/play/anti-cheat';
import { addBattle, seriesOf } from '#local/play/battle-series';
import { type World } from '#local/world/world';

/**
 * In milliseconds, to match world.now().
 */
const hour = 3_600_000;
const day = 24 * hour;

/** Adds games and battles that the staff's tools have to correct. */
export function seed(world: World, random: Random, { large }: WorldOptions): void {
  addFlaggedGames(world, random);
  addShiftedSeries(world);
  if (large) {
    const games = world.usersOf(demoOrg.school).flatMap((pupil) => pupil.games.map((game) => ({ pupil, game })));
    for (const { pupil, game } of games.slice(0, 6000))
      flag(world, random, pupil, game, random.whole(0, signs.length - 1));
  }
}

/** Records pupils with suspicious games. Most were noticed once or twice, three of them again and again. */
function addFlaggedGames(world: World, random: Random): void {
  // With more than 60 games each, the slices below are never short: the last 32 are a full 32, and
  // the last 80 hold at least 61.
  const pupils = [demoOrg.school, demoOrg.secondSchool]
    .flatMap((id) => world.usersOf(id))
    .filter(({ role, games }) => role === RoleId.Student && games.length > 60);
  const own = ['mila.tarn', 'otto.finch', 'new.pupil'];
  // The pupils named above are kept out, so this step never flags their games.
  const suspects = random.shuffle(pupils.filter(({ username }) => !own.includes(username))).slice(0, 30);
  for (const [place, pupil] of suspects.entries()) {
    const games =
      place < 3 ? pupil.games.slice(-32) : random.shuffle(pupil.games.slice(-80)).slice(0, random.whole(1, 3));
    // Each suspect has a usual sign, chosen by place, which about 70% of the flags use. The rest
    // draw from all signs and may hit the usual one too.
    const usual = place % signs.length;
    for (const game of games)
      flag(world, random, pupil, game, random.chance(0.7) ? usual : random.whole(0, signs.length - 1));
  }
}

/** Adds a series of battles, two of which a change of the clocks has moved by an hour. */
function addShiftedSeries(world: World): void {
  // Today's midnight in UTC, 20 days back, at 10:00. The series runs until 50 days after that, so
  // it reaches about 30 days into the future.
  const startTs = Math.floor(world.now() / day) * day - 20 * day + 10 * hour;
  const series = { recurringPeriod: RecurringPeriod.Week, recurringUntilTs: startTs + 50 * day };
  const groups = [{ yeargroup: 'Year 4' }, { yeargroup: 'Year 5' }];
  const first = addBattle(
    world,
    demoOrg.secondSchool,
    {
      name: 'Otter Fridays',
      settings: { iconName: 'TournamentsTev', battleType: BattleType.YEARGROUP },
      groups,
      startTs,
      endTs: startTs + 4 * hour,
      ...series,
    },
    person(world, 'trust@fenwater.example'),
  );
  // Start and end move together, so a battle from 10:00 to 14:00 becomes 11:00 to 15:00 and still
  // lasts four hours.
  for (const late of seriesOf(world, first).slice(-2)) {
    late.startTs += hour;
    late.endTs += hour;
  }
}
