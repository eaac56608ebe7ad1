import {
  BattleType,
  type Competition,
  type CompetitionGroup,
  type CompetitionGroupScore,
  type CompetitionPayload,
  type CompetitionUserScore,
  RecurringPeriod,
} from '#app/core/net/endpoints/competition/competition-records';
import { RoleId } from '#app/core/state/codes';
import { dayStart, inZone } from '#local/world/clock';
import { type PlayedGame } from '#local/play/games';
import { type User } from '#local/world/records';
import { type World } from '#local/world/world';

/** A battle, or one occurrence of a recurring one; the first occurrence gives the series its id. */
export interface Battle extends Competition {
  readonly orgId: number;
  groups: CompetitionGroup[];
}

export interface PlayerGroup {
  readonly id: number;
  readonly orgId: number;
  name: string;
  userIds: number[];
}

const hour = 3_600_000;
const day = 24 * hour;
/** So many occurrences of a series without an end are planned ahead. */
const ahead = 10;

export const battles = (world: World): Map<number, Battle> => world.table<Battle>('battles');

export const playerGroups = (world: World): Map<number, PlayerGroup> => world.table<PlayerGroup>('playerGroups');

/** Adds a battle with all its occurrences; the first one is the answer. */
export function addBattle(world: World, orgId: number, payload: CompetitionPayload, owner?: User): Battle {
  const id = world.nextId();
  const recurring = Boolean(payload.recurringPeriod);
  const first: Battle = {
    ...payload,
    id,
    orgId,
    name: payload.name || 'Battle',
    settings: payload.settings ?? {},
    startTs: Number(payload.startTs),
    endTs: Number(payload.endTs),
    groups: payload.groups ?? [],
    recurringParentId: recurring ? id : null,
    parentStartTs: recurring ? Number(payload.startTs) : null,
    ownerUserSalutation: owner?.salutation ?? '',
    ownerUserLastname: owner?.lastName ?? '',
  };
  battles(world).set(id, first);
  if (recurring) planSeries(world, first);
  return first;
}

export function seriesOf(world: World, battle: Battle): Battle[] {
  if (!battle.recurringParentId) return [battle];
  return [...battles(world).values()]
    .filter(({ recurringParentId }) => recurringParentId === battle.recurringParentId)
    .sort((one, other) => one.startTs - other.startTs);
}

function planSeries(world: World, first: Battle): void {
  const zone = world.orgs.get(first.orgId)!.timezone;
  const unit = ({ 1: 'day', 2: 'week', 3: 'month' } as const)[first.recurringPeriod ?? RecurringPeriod.Week];
  const start = inZone(first.startTs / 1000, zone);
  for (let count = 1, planned = 0; planned < ahead && count < 400; count++) {
    const startTs = start.add(count, unit).valueOf();
    if (first.recurringUntilTs && startTs > first.recurringUntilTs) return;
    if (startTs > world.now()) planned++;
    const id = world.nextId();
    const endTs = startTs + first.endTs - first.startTs;
    battles(world).set(id, { ...structuredClone(first), id, startTs, endTs });
  }
}

function belongs(world: World, user: User, group: CompetitionGroup): boolean {
  if (group.gender && group.gender !== user.gender) return false;
  if (group.customGroupId) {
    return playerGroups(world).get(Number(group.customGroupId))?.userIds.includes(user.id) ?? false;
  }
  if (group.bandId) return user.bandIds.includes(Number(group.bandId));
  if (group.yeargroup) return user.yeargroup === group.yeargroup;
  const teacher = user.role !== RoleId.Student;
  return group.roleId ? teacher === (Number(group.roleId) === RoleId.Teacher) : !teacher;
}

export const sideOf = (world: World, user: User, battle: Battle): CompetitionGroup | undefined =>
  battle.groups.find((group) => belongs(world, user, group));

/** A player's games that count: in the battle's time and hours, up to its daily limit. */
function counted(world: World, user: User, battle: Battle, from = battle.startTs, to = battle.endTs): PlayedGame[] {
  const games = user.games.filter(({ start }) => start * 1000 >= from && start * 1000 < to);
  // Reading clocks in a zone is slow, and most battles need none.
  if (!battle.restrictedTimes && !battle.dailyLimitMinutes) return games;
  const zone = world.orgs.get(battle.orgId)!.timezone;
  const clock = (ms: number) => inZone(ms / 1000, zone).format('HH:mm');
  const [opens, closes] = [battle.restrictedStartTs, battle.restrictedEndTs].map((ts) => clock(Number(ts ?? 0)));
  const limit = battle.dailyLimitMinutes ? battle.dailyLimitMinutes * 60 : Infinity;
  const played = new Map<number, number>();
  return games.filter(({ start, seconds }) => {
    const time = clock(start * 1000);
    if (battle.restrictedTimes && (time < opens! || time >= closes!)) return false;
    const today = dayStart(start, zone);
    const before = played.get(today) ?? 0;
    played.set(today, before + seconds);
    return before < limit;
  });
}

const correct = (games: readonly PlayedGame[]) => games.reduce((sum, game) => sum + game.correct, 0);

export function userScores(world: World, battle: Battle, from?: number, to?: number): CompetitionUserScore[] {
  return world
    .usersOf(battle.orgId)
    .flatMap((user) => {
      const group = sideOf(world, user, battle);
      if (!group) return [];
      const total = correct(counted(world, user, battle, from, to));
      const { name, customGroupName, ...identity } = group;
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
          groupName: groupName(world, group) ?? name ?? customGroupName ?? group.yeargroup ?? 'All',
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
      const players = users.filter(({ groupId }) => groupId === index);
      const total = players.reduce((sum, player) => sum + player.total, 0);
      const userAvg = players.length ? Math.round((total / players.length) * 10) / 10 : 0;
      return { ...group, name: groupName(world, group) ?? group.name, userAvg, total, userCount: players.length };
    })
    .sort((one, other) => other.userAvg - one.userAvg);
}

function groupName(world: World, { bandId, customGroupId }: CompetitionGroup): string | undefined {
  if (bandId) return world.bands.get(Number(bandId))?.name;
  return customGroupId ? playerGroups(world).get(Number(customGroupId))?.name : undefined;
}

export const hidesResults = (battle: Battle, viewer: User): boolean =>
  Boolean(battle.hideResults) && viewer.role === RoleId.Student;

/** The battle as a list shows it to somebody. */
export function battleFor(world: World, battle: Battle, viewer: User): Competition {
  const { orgId: _orgId, ...record } = battle;
  const today = dayStart(world.seconds(), world.orgs.get(battle.orgId)!.timezone);
  const playedToday = () =>
    counted(world, viewer, battle)
      .filter(({ start }) => start >= today)
      .reduce((sum, { seconds }) => sum + seconds, 0);
  if (hidesResults(battle, viewer)) return { ...record, results: [], secondsPlayedToday: playedToday() };
  return {
    ...record,
    results: groupScores(world, battle),
    ...(viewer.role === RoleId.Student && {
      score: correct(counted(world, viewer, battle)),
      secondsPlayedToday: playedToday(),
    }),
  };
}

export function addDemoBattles(world: World, orgId: number): void {
  const owner = world.usersOf(orgId).find(({ role }) => role === RoleId.Teacher);
  const now = world.now();
  const morning = dayStart(world.seconds(), world.orgs.get(orgId)!.timezone) * 1000;
  const classes = (type: 'maths' | 'pastoral') =>
    world
      .bandsOf(orgId)
      .filter((band) => band.type === type)
      .map(({ id, name }) => ({ bandId: id, name }));
  const years = ['Year 3', 'Year 4', 'Year 5'].map((yeargroup) => ({ yeargroup }));
  const genders = (['f', 'm'] as const).map((gender) => ({ roleId: RoleId.Student, gender }));
  const days = (from: number, to: number): [number, number] => [
    morning + from * day + 9 * hour,
    morning + to * day + 15 * hour,
  ];
  const maths = { battleType: BattleType.MATHS, groups: classes('maths') };
  const yearGroups = { battleType: BattleType.YEARGROUP, groups: years };
  const pastoral = { battleType: BattleType.PASTORAL, groups: classes('pastoral') };
  const all = { battleType: BattleType.GENDERWHOLESCHOOL, groups: genders };
  // Whenever the world begins, one ends soon, one begins soon and one has just ended.
  type Sides = { battleType: BattleType; groups: CompetitionGroup[] };
  const demo: [string, string, Sides, [number, number], RecurringPeriod?][] = [
    ['Lightning Round', 'TournamentsYellowCross', pastoral, [now - hour, now + 2 * hour]],
    ['Battle of the Maths Bands', 'TournamentsBlueBolt', maths, days(-2, 5), RecurringPeriod.Week],
    ['Year Group Showdown', 'TournamentsPinkCross', yearGroups, days(-1, 3)],
    ['Homework Heroes', 'TournamentsTev', yearGroups, [now - 4 * day, now - 5 * hour]],
    ['Spring Encore', 'TournamentsStar', pastoral, days(2, 5)],
    ['Girls and Boys', 'TournamentsVibe', all, days(-12, -7)],
  ];
  for (const [name, iconName, { battleType, groups }, [startTs, endTs], recurringPeriod] of demo) {
    addBattle(
      world,
      orgId,
      { name, settings: { iconName, battleType }, groups, startTs, endTs, recurringPeriod },
      owner,
    );
  }
}
