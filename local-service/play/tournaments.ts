/*
 * Stores tournaments and groups of schools in tables of the world and works out who scored what.
 * addTournament fills the table from a client's form, and takesPart tells from the event and its
 * group whether a school is in. playerScores relies on that check, adds up the games of the pupils
 * who take part and appends made-up rivals; ranking folds such rows by a key, and placed numbers
 * them. Scores aren't stored but counted again on each call, so a change of membership or times
 * shows at once.
 */
import { RoleId } from '#app/core/state/codes';
import { dayStart } from '#local/world/clock';
import { eventBanner } from '#local/demo/event-banner';
import { girls, surnames, vorlname, vorlnameParts } from '#local/demo/names';
import { Random } from '#local/demo/random';
import { type User } from '#local/world/records';
import { type World } from '#local/world/world';

/** What the client sends of an event; its builder owns most fields, so they stay as they come. */
export type EventForm = Record<string, unknown> & { id?: number | null; name?: string; start?: number; end?: number };

/** A tournament between schools. Times are unix seconds. */
export interface Tournament extends Record<string, unknown> {
  readonly id: number;
  name: string;
  slug: string;
  start: number;
  end: number;
  /** 0 a draft, 5 open, 10 closed */
  state: number;
  /** built by the service's staff or by a group of schools; the others are the national ones */
  isCustomViru: boolean;
  /** the group of schools that it runs for */
  viru_group: number | null;
  ownerOrgId: number;
  ownerUserId: number;
  /** schools that take part, and classes that don't */
  joined: number[];
  withdrawn: number[];
}

/** Where a school stands with its invitation. */
export const Invitation = { Pending: 0, Rejected: 10, Revoked: 11, Accepted: 20 } as const;
export type Invitation = (typeof Invitation)[keyof typeof Invitation];

/**
 * Invitations live here and not in the tournament, so one answer from a school counts for every
 * event whose viru_group is this id.
 */
export interface SchoolGroup {
  readonly id: number;
  name: string;
  readonly ownerOrgId: number;
  readonly ownerUserId: number;
  /** by school */
  readonly invited: Map<number, Invitation>;
}

const day = 86_400;
const rivals = 60;

export const tournaments = (world: World): Map<number, Tournament> => world.table<Tournament>('tournaments');
export const schoolGroups = (world: World): Map<number, SchoolGroup> => world.table<SchoolGroup>('schoolGroups');

/**
 * The order of the spread matters: the form may replace the defaults above it, such as state,
 * viru_group or joined, but never the id and the owner, which are set after it. An empty name
 * becomes 'Tournament', while an empty slug stays as sent. The form must carry a numeric start and
 * end, as a missing one turns into NaN and no game would compare as inside the event.
 */
export function addTournament(world: World, owner: User, form: EventForm): Tournament {
  const id = world.nextId();
  const event: Tournament = {
    state: 0,
    isCustomViru: true,
    viru_group: null,
    tzLocation: 'Europe/London',
    timezone: 'GMT',
    timezoneOffset: 0,
    startTime: '07:30:00',
    endTime: '19:30:00',
    restrictedTimes: false,
    dailyLimitSetting: false,
    dailyLimitMinutes: null,
    showSchoolResults: true,
    leaderboards: ['school', 'class', 'pupil'].map((type) => ({ type, enabled: true })),
    schoolFilters: '',
    joined: [],
    withdrawn: [],
    ...form,
    id,
    name: form.name || 'Tournament',
    slug: String(form['slug'] ?? `event-${id}`),
    start: Number(form.start),
    end: Number(form.end),
    ownerOrgId: owner.orgId,
    ownerUserId: owner.id,
  };
  tournaments(world).set(id, event);
  return event;
}

/**
 * A school in joined is in, whatever else holds. Otherwise the group decides, and only an accepted
 * invitation counts. Without a group, a national event is open to every school and one with
 * isCustomViru to no other.
 */
export function takesPart(world: World, event: Tournament, orgId: number): boolean {
  if (event.joined.includes(orgId)) return true;
  const group = schoolGroups(world).get(event.viru_group ?? 0);
  return group ? group.invited.get(orgId) === Invitation.Accepted : !event.isCustomViru;
}

export interface Score {
  readonly orgId: number;
  readonly orgName: string;
  readonly region: string;
  readonly bandId: number;
  readonly className: string;
  readonly userId: number;
  readonly firstName: string;
  readonly lastName: string;
  readonly vorlname: string;
  readonly avatar: string;
  readonly total: number;
  readonly timePlayed: number;
  readonly anonymise: boolean;
}

/** Every player's correct answers during the event; schools without an account here play with made-up pupils. */
export function playerScores(world: World, event: Tournament): Score[] {
  const own = [...world.orgs.values()]
    .filter((org) => org.type === 's' && takesPart(world, event, org.id))
    .flatMap((org) =>
      world
        .usersOf(org.id)
        .filter((user) => user.role === RoleId.Student && !user.bandIds.some((id) => event.withdrawn.includes(id)))
        .map((user) => {
          // A game belongs to the event by its start alone, so one that runs past the end counts
          // in full. Pupils without such games keep a row with 0, which lowers the averages in
          // ranking.
          const games = user.games.filter(({ start }) => start >= event.start && start < event.end);
          // Only the first maths class counts. Pupils without one share bandId 0, so a ranking by
          // that key puts them into one group.
          const band = user.bandIds.map((id) => world.bands.get(id)).find((band) => band?.type === 'maths');
          return {
            orgId: org.id,
            orgName: org.name,
            region: org.region,
            bandId: band?.id ?? 0,
            className: band?.name ?? '',
            userId: user.id,
            firstName: user.firstName,
            lastName: user.lastName,
            vorlname: user.vorlname,
            avatar: user.avatar,
            total: games.reduce((sum, { correct }) => sum + correct, 0),
            timePlayed: games.reduce((sum, { seconds }) => sum + seconds, 0),
            anonymise: user.anonymise,
          };
        }),
    );
  return [...own, ...rivalScores(world, event)];
}

function rivalScores(world: World, event: Tournament): Score[] {
  // Days played so far: 0 before the start, and fixed once the event is over. After two days, keen
  // 50 and a factor of 1.2 give 2 * 50 * 1.2 = 120 correct answers and 360 seconds.
  const played = Math.max(0, Math.min(world.seconds(), event.end) - event.start) / day;
  // Events of a group get no rivals. For others the id picks the stretch of schools: event 123
  // takes those at places 23 to 82, as far as they exist.
  const schools = event.viru_group ? [] : world.schools.slice(event.id % 50, (event.id % 50) + rivals);
  return schools.flatMap((school) => {
    // The seed holds event and school but not the time. The draws share one sequence, so a new one
    // in between would change the names and totals after it.
    const random = new Random(event.id * 1000 + school.id);
    const keen = random.between(10, 90);
    return Array.from({ length: 8 }, (_, place) => {
      const total = Math.round(played * keen * random.between(0.3, 1.7));
      return {
        orgId: school.id,
        orgName: school.name,
        region: school.region,
        bandId: school.id * 10 + (place % 2),
        className: place % 2 ? 'Year 4 Maths' : 'Year 5 Maths',
        userId: school.id * 100 + place,
        firstName: random.pick(girls),
        lastName: random.pick(surnames),
        vorlname: vorlname(random.whole(1, vorlnameParts.first.length), random.whole(1, vorlnameParts.last.length)),
        avatar: '',
        total,
        timePlayed: total * 3,
        anonymise: false,
      };
    });
  });
}

export type RankBy = 'total' | 'userAvg';

/** Scores put together by a key and ranked; equal scores share a place. */
export function ranking(scores: readonly Score[], key: (score: Score) => number | string, rankBy: RankBy = 'userAvg') {
  const groups = new Map<number | string, Score[]>();
  for (const score of scores) groups.set(key(score), [...(groups.get(key(score)) ?? []), score]);
  const rows = [...groups.values()].map((members) => {
    // A group is made with its first score, so it is never empty. School and class come from that
    // score and fit the whole group only if the key doesn't mix several of them.
    const { orgId, orgName, region, bandId, className } = members[0]!;
    const total = members.reduce((sum, score) => sum + score.total, 0);
    // Rounded before it is ranked, so averages of 4.6 and 5.4 both become 5 and share a place.
    const userAvg = Math.round(total / members.length);
    return {
      ...{ orgId, orgName, org_name: orgName, region, regionName: region },
      ...{ bandId, classId: bandId, id: bandId, className, band_name: className },
      ...{ total, userAvg, user_avg: userAvg },
    };
  });
  return placed(rows, (row) => row[rankBy]);
}

/**
 * Sorts a copy, highest first, so the caller's rows keep their order. The position is that of the
 * first row with an equal score: 30, 20, 20 and 10 get 1, 2, 2 and 4.
 */
export function placed<T>(rows: readonly T[], score: (row: T) => number): (T & { position: number })[] {
  const sorted = rows.toSorted((one, other) => score(other) - score(one));
  return sorted.map((row) => ({ ...row, position: sorted.findIndex((first) => score(first) === score(row)) + 1 }));
}

/**
 * The world must already hold the school with a teacher, a staff user and at least four entries in
 * world.schools, because the lookups below are taken to succeed.
 */
export function addDemoTournaments(world: World, schoolId: number, friendId: number): void {
  const zone = world.orgs.get(schoolId)!.timezone;
  const today = dayStart(world.seconds(), zone);
  const staff = [...world.users.values()].find((user) => user.staff)!;
  const teacher = world.usersOf(schoolId).find((user) => user.role === RoleId.Teacher)!;
  // The end is the last second before the day given by "to", so days(-2, 5) covers seven days,
  // today among them.
  const days = (from: number, to: number) => ({ start: today + from * day, end: today + to * day - 1 });
  const national = { isCustomViru: false, state: 5, population: 'United Kingdom', schoolFilters: 'nearby,schoolType' };
  addTournament(world, staff, {
    ...national,
    name: 'Rad ad ida Vezaz',
    slug: 'rad',
    bannerImg: eventBanner('#261167', '#6f3fd0'),
    ...days(-2, 5),
  });
  addTournament(world, staff, {
    ...national,
    name: 'Nines at Noon',
    slug: 'nines',
    bannerImg: eventBanner('#103b5c', '#3fa9f5'),
    ...days(-5, -1),
  });
  addTournament(world, staff, {
    ...national,
    name: 'The Big Twelve',
    slug: 'twelve',
    bannerImg: eventBanner('#7a1145', '#ffb300'),
    ...days(2, 4),
  });
  addTournament(world, staff, { ...national, name: 'Rad ad ida Vezaz: Autumn', slug: 'rad-autumn', ...days(-60, -53) });
  addTournament(world, staff, {
    name: 'Fenshire Festival of Tables',
    slug: 'fenshire',
    state: 5,
    population: 'Fenshire',
    bannerImg: eventBanner('#4a2984', '#e91e63', 'Fenshire Festival of Tables'),
    styles: {
      bgColor: '#4a2984',
      textColor: '#ffffff',
      borderColor: '#c8d820',
      resultsBarBgColor: '#c8d820',
      resultsBarTextColor: '#170a2b',
      buttonBgColor: '#e91e63',
      buttonTextColor: '#ffffff',
    },
    ...days(-1, 6),
    joined: [schoolId],
  });
  // With no group and nobody in joined, takesPart is false for every school here.
  addTournament(world, staff, { name: 'Summer Encore', slug: 'summer-encore', state: 5, ...days(20, 27) });

  const id = world.nextId();
  const invited = new Map<number, Invitation>([
    [schoolId, Invitation.Accepted],
    [friendId, Invitation.Accepted],
    [world.schools[3]!.id, Invitation.Pending],
  ]);
  const group = { id, name: 'Fenwater neighbours', ownerOrgId: schoolId, ownerUserId: teacher.id, invited };
  schoolGroups(world).set(id, group);
  addTournament(world, teacher, {
    name: 'Neighbours’ Cup',
    viru_group: id,
    state: 5,
    bannerImg: eventBanner('#0b4f6c', '#c8d820', 'Neighbours’ Cup'),
    ...days(-3, 4),
  });
}
