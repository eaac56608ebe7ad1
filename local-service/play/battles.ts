/*
 * Decides who plays on which side of a battle and works out the scores. The games that count are
 * picked by the battle's time, hours and daily limit, their correct answers are added up for each
 * user, and the users' totals are averaged for each side. Scores are worked out from the games at
 * each call, unless the battle has final scores. Battles keep times in milliseconds and games in
 * seconds, so a game's start is multiplied by 1000 before the two are compared.
 */
import type {
  Competition,
  CompetitionGroup,
  CompetitionGroupScore,
  CompetitionUserScore,
} from '#app/core/net/endpoints/competition/competition-records';
import { RoleId } from '#app/core/state/codes';
import { dayStart, inZone } from '#local/world/clock';
import type { PlayedGame, User } from '#local/world/records';
import { type World } from '#local/world/world';

/** A battle. If it recurs, each date is a battle of its own, and the series has an id that none of them has. */
export interface Battle extends Competition {
  readonly orgId: number;
  /** The teacher who made a battle of the legacy API. */
  ownerUserId?: number;
  /**
   * The order matters: a user belongs to the first side that fits, and the place in this list is
   * the `groupId` in the scores.
   */
  groups: CompetitionGroup[];
  /** Correct answers by user id, for a battle whose games were never played in this world. */
  finalScores?: Record<number, number>;
}

export interface PlayerGroup {
  readonly id: number;
  readonly orgId: number;
  name: string;
  userIds: number[];
}

export const battles = (world: World): Map<number, Battle> => world.table<Battle>('battles');

export const playerGroups = (world: World): Map<number, PlayerGroup> => world.table<PlayerGroup>('playerGroups');

/**
 * Gender narrows any kind of side, so it is checked first. After it only the first criterion that
 * is set decides: custom group, class, year, then role. A custom group that no longer exists has
 * no members.
 */
function belongs(world: World, user: User, group: CompetitionGroup): boolean {
  if (group.gender && group.gender !== user.gender) return false;
  if (group.customGroupId) {
    return playerGroups(world).get(Number(group.customGroupId))?.userIds.includes(user.id) ?? false;
  }
  if (group.bandId) return user.bandIds.includes(Number(group.bandId));
  if (group.yeargroup) return user.yeargroup === group.yeargroup;
  // Everybody who is not a student counts as a teacher here. A side without a role takes the
  // students.
  const teacher = user.role !== RoleId.Student;
  return group.roleId ? teacher === (Number(group.roleId) === RoleId.Teacher) : !teacher;
}

export const sideOf = (world: World, user: User, battle: Battle): CompetitionGroup | undefined =>
  battle.groups.find((group) => belongs(world, user, group));

/** The games of a player that count: those within the battle's time and hours, up to its daily limit. */
function counted(world: World, user: User, battle: Battle, from = battle.startTs, to = battle.endTs): PlayedGame[] {
  // The end is exclusive: a game that starts exactly at `to` doesn't count. One that starts just
  // before it counts in full.
  const games = user.games.filter(({ start }) => start * 1000 >= from && start * 1000 < to);
  // Finding the local time is slow, and most battles don't need it.
  if (!battle.restrictedTimes && !battle.dailyLimitMinutes) return games;
  const zone = world.orgs.get(battle.orgId)!.timezone;
  const clock = (ms: number) => inZone(ms / 1000, zone).format('HH:mm');
  const [opens, closes] = [battle.restrictedStartTs, battle.restrictedEndTs].map((ts) => clock(Number(ts ?? 0)));
  const limit = battle.dailyLimitMinutes ? battle.dailyLimitMinutes * 60 : Infinity;
  const played = new Map<number, number>();
  return games.filter(({ start, seconds }) => {
    const time = clock(start * 1000);
    // Times are compared as text, which works because `HH:mm` has leading zeros. From 08:00 to
    // 16:00 both conditions must hold. From 22:00 to 06:00 the span crosses midnight, so 23:00 is
    // open by the first condition and 05:00 by the second.
    const isOpen = opens! < closes! ? time >= opens! && time < closes! : time >= opens! || time < closes!;
    if (battle.restrictedTimes && !isOpen) return false;
    const today = dayStart(start, zone);
    const before = played.get(today) ?? 0;
    played.set(today, before + seconds);
    // The game that crosses the limit still counts in full. With a limit of 600 seconds and games
    // of 400, 300 and 100, the first two find 0 and 400 seconds played and count; the third finds
    // 700 and doesn't.
    return before < limit;
  });
}

const correct = (games: readonly PlayedGame[]) => games.reduce((sum, game) => sum + game.correct, 0);

/**
 * Final scores ignore `from` and `to`, and a user who is missing from them has 0.
 */
const scoreOf = (world: World, user: User, battle: Battle, from?: number, to?: number): number =>
  battle.finalScores ? (battle.finalScores[user.id] ?? 0) : correct(counted(world, user, battle, from, to));

export function userScores(world: World, battle: Battle, from?: number, to?: number): CompetitionUserScore[] {
  return world
    .usersOf(battle.orgId)
    .flatMap((user) => {
      const group = sideOf(world, user, battle);
      if (!group) return [];
      const total = scoreOf(world, user, battle, from, to);
      const { name, customGroupName, ...identity } = group;
      // The present name of a class or group goes before the stored one, so a renamed class shows
      // its new name. A side without a name falls back to its year, then to its role.
      const side = groupName(world, group) ?? name ?? customGroupName ?? group.yeargroup ?? wholeSchoolName(group);
      return [
        {
          ...identity,
          userId: user.id,
          firstName: user.firstName,
          lastName: user.lastName,
          vorlname: user.vorlname,
          avatar: user.avatar,
          salutation: user.salutation || null,
          roleId: user.role === RoleId.Student ? RoleId.Student : RoleId.Teacher,
          yeargroup: user.yeargroup,
          bandId: user.bandIds[0] ?? null,
          groupName: side,
          customGroupName: group.customGroupId ? side : null,
          groupId: battle.groups.indexOf(group),
          anonymise: user.anonymise,
          total,
        },
      ];
    })
    .sort((one, other) => other.total - one.total);
}

export function groupScores(world: World, battle: Battle, from?: number, to?: number): CompetitionGroupScore[] {
  const users = userScores(world, battle, from, to);
  return battle.groups
    .map((group, index) => {
      // `groupId` is a place in `battle.groups`, so players must be matched before the sides are
      // sorted.
      const players = users.filter(({ groupId }) => groupId === index);
      const total = players.reduce((sum, player) => sum + player.total, 0);
      // Rounded to one decimal: 100 answers from 3 players give 33.3. A side without players gets
      // 0, where the division would give NaN.
      const userAvg = players.length ? Math.round((total / players.length) * 10) / 10 : 0;
      return { ...group, name: groupName(world, group) ?? group.name, userAvg, total, userCount: players.length };
    })
    .sort((one, other) => other.userAvg - one.userAvg);
}

function groupName(world: World, { bandId, customGroupId }: CompetitionGroup): string | undefined {
  if (bandId) return world.bands.get(Number(bandId))?.name;
  return customGroupId ? playerGroups(world).get(Number(customGroupId))?.name : undefined;
}

/** The sides with the names that their classes and groups have now. */
export const sidesOf = (world: World, { groups }: Battle): CompetitionGroup[] =>
  groups.map((group) => ({ ...group, ...(groupName(world, group) && { name: groupName(world, group) }) }));

/** The name of a side that is no class. The client adds "girls" or "boys". */
function wholeSchoolName({ roleId, gender }: CompetitionGroup): string {
  if (Number(roleId) === RoleId.Teacher) return 'All Teachers';
  return gender ? 'All' : 'All Students';
}

export const hidesResults = (battle: Battle, viewer: User): boolean =>
  Boolean(battle.hideResults) && viewer.role === RoleId.Student;

/** A battle as it is listed for this user. Its sides are requested separately. */
export function battleFor(world: World, battle: Battle, viewer: User): Competition {
  const { orgId: _orgId, groups: _groups, finalScores: _scores, ...record } = battle;
  const today = dayStart(world.seconds(), world.orgs.get(battle.orgId)!.timezone);
  // A function, so that the games are searched only for a viewer who gets this figure. Games
  // outside the hours or beyond the daily limit are not in it.
  const playedToday = () =>
    counted(world, viewer, battle)
      .filter(({ start }) => start >= today)
      .reduce((sum, { seconds }) => sum + seconds, 0);
  if (hidesResults(battle, viewer)) return { ...record, results: [], secondsPlayedToday: playedToday() };
  return {
    ...record,
    results: groupScores(world, battle),
    ...(viewer.role === RoleId.Student && {
      score: scoreOf(world, viewer, battle),
      secondsPlayedToday: playedToday(),
    }),
  };
}
