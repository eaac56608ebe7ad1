/*
 * Fills the demo school with battles of many kinds, past, running and coming. Small helpers build
 * the parts of a battle, its times, limits and sides, and add merges them and hands them to
 * addBattle in the name of one teacher. All times are milliseconds and hang on the world's clock,
 * so the mixture stays the same whenever the seed runs. The classes, their pupils and the teacher
 * must exist beforehand, as they are looked up by name.
 */
import {
  BattleType,
  type CompetitionGroup,
  type CompetitionPayload,
  RecurringPeriod,
} from '#app/core/net/endpoints/competition/competition-records';
import { RoleId } from '#app/core/state/codes';
import { bandNamed, demoOrg, person } from '#local/demo/builders';
import { addBattle } from '#local/play/battle-series';
import { playerGroups } from '#local/play/battles';
import { dayStart } from '#local/world/clock';
import { type World } from '#local/world/world';

const hour = 3_600_000;
const day = 24 * hour;

/**
 * Kind and groups are kept together because the shape of a group depends on the kind: a class, a
 * year, a role, a gender or a custom group.
 */
type Sides = [BattleType, CompetitionGroup[]];

export function seed(world: World): void {
  const orgId = demoOrg.school;
  const owner = person(world, 'teacher@larkhill.example');
  const now = world.now();
  // dayStart works in seconds, hence the factor. It gets the school's time zone, so that the hours
  // added below are school hours.
  const midnight = dayStart(world.seconds(), world.orgs.get(orgId)!.timezone) * 1000;
  // Counts days from today: days(-1, 3) runs from yesterday at 9:00 to 15:00 in three days.
  const days = (from: number, to: number) => ({
    startTs: midnight + from * day + 9 * hour,
    endTs: midnight + to * day + 15 * hour,
  });
  const weeklyUntil = (lastDay: number) => ({
    recurringPeriod: RecurringPeriod.Week,
    recurringUntilTs: midnight + lastDay * day + 22 * hour,
  });
  const dailyHours = {
    restrictedTimes: true,
    restrictedStartTs: midnight + 8 * hour,
    restrictedEndTs: midnight + 18 * hour,
  };
  const dailyLimit = { dailyLimitEnabled: true, dailyLimitMinutes: 30 };
  // The rest is spread last, so it would win over the fields before it. The battle is returned,
  // which lets two calls below replace its finalScores.
  const add = (name: string, icon: string, [battleType, groups]: Sides, rest: CompetitionPayload) =>
    addBattle(world, orgId, { name, settings: { iconName: `Tournaments${icon}`, battleType }, groups, ...rest }, owner);
  const classes = (...names: string[]) => names.map((name) => ({ bandId: bandNamed(world, name).id, name }));
  const years = (...numbers: number[]): Sides => [
    BattleType.YEARGROUP,
    numbers.map((year) => ({ yeargroup: `Year ${year}` })),
  ];
  // Photo Finish scores pupils by their place in this list: places 0 and 1 get 50 and 550, places
  // 2 and 3 get 70 and 530, so each such pair averages 300.
  const pupilsOf = (name: string) => world.pupilsOf(bandNamed(world, name));

  // Battles in which the demo pupil plays. Whenever the service starts, one ends soon, one begins soon and one has just
  // ended.
  const allMaths: Sides = [BattleType.MATHS, classes('Robins Maths', 'Finches Maths', 'Kites Maths')];
  const allPastoral: Sides = [BattleType.PASTORAL, classes('4R', '3F', '5K')];
  const genders = (['f', 'm'] as const).map((gender) => ({ roleId: RoleId.Student, gender }));
  // Counted from now instead of midnight, so it is running at any hour of the day.
  add('Lightning Round', 'YellowCross', allPastoral, { startTs: now - hour, endTs: now + 2 * hour });
  add('Battle of the Maths Bands', 'BlueBolt', allMaths, { ...days(-2, 5), ...weeklyUntil(40) });
  add('Year Group Showdown', 'PinkCross', years(3, 4, 5), days(-1, 3));
  add('Homework Heroes', 'Tev', years(3, 4, 5), { startTs: now - 4 * day, endTs: now - 5 * hour });
  add('Spring Encore', 'Star', allPastoral, days(2, 5));
  add('Girls and Boys', 'Vibe', [BattleType.GENDERWHOLESCHOOL, genders], days(-12, -7));

  // Battles of other classes, one of every kind.
  const maths: Sides = [BattleType.MATHS, classes('Finches Maths', 'Kites Maths')];
  const pastoral: Sides = [BattleType.PASTORAL, classes('3F', '5K')];
  const teachers: Sides = [BattleType.TEACHERMATHS, [{ roleId: RoleId.Teacher }, ...classes('Kites Maths')]];
  add('Weekly Jam', 'GreenReoccur', maths, { ...days(-15, -12), ...weeklyUntil(20) });
  add('Daylight Duel', 'OrangeCross', years(3, 5), { ...days(-3, 4), ...dailyHours });
  add('Half-Hour Headliners', 'Electra', pastoral, { ...days(-4, 2), ...dailyLimit });
  add('Mystery Tour', 'PurpleBolt', maths, { ...days(-5, 6), hideResults: true });
  add('Teachers Take On Kites', 'Groove', teachers, days(-6, 8));
  add('Festival Week', 'Pop', pastoral, { ...days(7, 11), ...dailyHours, ...dailyLimit });
  const [{ bandId, name }] = classes('Kites Maths') as [CompetitionGroup];
  const boysAndGirls = (['m', 'f'] as const).map((gender) => ({ bandId, name, gender }));
  add('Kites Boys and Girls', 'Alto', [BattleType.GENDERMATHS, boysAndGirls], days(45, 48));
  // Nobody has played in this one.
  add('Silent Disco', 'RedCross', years(3, 5), days(-40, -39)).finalScores = {};
  // Both classes have an average of 300, and their best players have the same score.
  add('Photo Finish', 'Spark', pastoral, days(-30, -26)).finalScores = Object.fromEntries(
    ['3F', '5K'].flatMap((name) =>
      pupilsOf(name).map(({ id }, place) => [id, 300 + (place % 2 ? 1 : -1) * (250 - 20 * Math.floor(place / 2))]),
    ),
  );

  const houses = ['Amplifiers', 'Bass Lines', 'Cymbals'].map((name, house) => {
    // Deals the pupils out in turn: places 0, 3 and 6 go to the first house, 1, 4 and 7 to the
    // second, 2, 5 and 8 to the third.
    const members = [...pupilsOf('3F'), ...pupilsOf('5K')].filter((_, place) => place % 3 === house);
    const id = world.nextId();
    playerGroups(world).set(id, { id, orgId, name, userIds: members.map((user) => user.id) });
    return { customGroupId: id, name };
  });
  // Only the first two houses compete; the third exists as a group without a battle here.
  add('House Bands', 'Dazzle', [BattleType.CUSTOM, houses.slice(0, 2)], days(4, 8));
}
