/*
 * Turns played games into scores and scores into ranked rows, on which leaderboards, certificates
 * and the best three are built. An event's scores join the pupils of schools with an account,
 * whose games are added up under the event's rules, with invented pupils of other schools. They
 * are worked out anew on each call, and the invented totals grow with the world's clock. Pupils
 * with a total of 0 stay in, so callers that don't want them must filter them out before ranking.
 */
import type { RankBy } from '#app/core/net/endpoints/tournament/viru2-records';
import { OrgKind, OrgType, RoleId } from '#app/core/state/codes';
import { boys, girls, randomVorlname, surnames } from '#local/demo/names';
import { Random } from '#local/demo/random';
import { type Tournament, schoolGroups, takesPart } from '#local/tournaments/events';
import { type School, schoolOf } from '#local/tournaments/schools';
import { inZone } from '#local/world/clock';
import { type World } from '#local/world/world';
import type { PlayedGame } from '#local/world/records';

export type { RankBy };

export interface Score {
  readonly school: School;
  readonly orgId: number;
  readonly orgName: string;
  /**
   * 0 if the pupil has no maths class; className is empty then.
   */
  readonly bandId: number;
  readonly className: string;
  readonly userId: number;
  readonly firstName: string;
  readonly lastName: string;
  readonly vorlname: string;
  readonly avatar: string;
  readonly total: number;
  /** Seconds that counted. */
  readonly timePlayed: number;
  /** Seconds of today, including those beyond the daily limit. */
  readonly playedToday: number;
  /**
   * Only marks the pupil. The names here are still the real ones, and seenBy hides them.
   */
  readonly anonymise: boolean;
}

const day = 86_400;
/** How many schools without an account here take part. */
const rivals = 60;

/** Schools abroad, which take part in events that rank countries. */
const guests: readonly School[] = (
  [
    ['Kilbrack National School', 'Ireland', 'Corrib Vale', 53.3, -8.9],
    ['Ballyfinn National School', 'Ireland', 'Corrib Vale', 53.4, -8.7],
    ['Wattle Creek Public School', 'Australia', 'Wattle Plains', -33.4, 149.6],
    ['Kauri Bay School', 'New Zealand', 'Kauri Coast', -36, 173.9],
    ['Desert Rose Academy', 'United Arab Emirates', 'Pearl Coast', 25.1, 55.2],
  ] as const
).map(([name, country, region, lat, lng], place) => ({
  id: 19_000 + place,
  name,
  type_of_school: OrgType.PRIMARY,
  country,
  region,
  ukSubCountry: '',
  ukSubRegion: '',
  lat,
  lng,
}));

/** The correct answers of every pupil during the event. For schools without an account here, pupils are invented. */
export function playerScores(world: World, event: Tournament): Score[] {
  // The event's rules are worked out once here and then applied to each pupil's games.
  const count = counter(event, world.seconds());
  const own = [...world.orgs.values()]
    .filter((org) => org.type === OrgKind.School && takesPart(world, event, org.id))
    .map((org) => schoolOf(world, org.id))
    .flatMap((school) =>
      world
        .usersOf(school.id)
        .filter((user) => user.role === RoleId.Student && !user.bandIds.some((id) => event.withdrawn.includes(id)))
        .map((user) => {
          const { id, firstName, lastName, vorlname, avatar, anonymise, games } = user;
          const band = world.classOf(user, 'maths');
          return {
            school,
            orgId: school.id,
            orgName: school.name,
            bandId: band?.id ?? 0,
            className: band?.name ?? '',
            userId: id,
            firstName,
            lastName,
            vorlname,
            avatar,
            anonymise,
            ...count(games),
          };
        }),
    );
  // Own schools come first, and sorting keeps the order of equals, so they are listed before
  // rivals with the same score.
  return [...own, ...rivalScores(world, event)];
}

/** Adds up the games that lie within an event's days and hours and began below its daily limit. */
function counter(event: Tournament, now: number) {
  // Seconds to add to a timestamp for local time. The offset at the event's start serves for all
  // its days.
  const offset = inZone(event.start, event.tzLocation || 'UTC').utcOffset() * 60;
  // Numbers the local days. With an offset of 3600, a game at 23:30 UTC already belongs to the
  // next day.
  const dayOf = (ts: number) => Math.floor((ts + offset) / day);
  // '08:30' becomes 30600 seconds after midnight, and a missing time becomes 0.
  const [opens = 0, closes = 0] = [event.startTime, event.endTime].map((time) => {
    const [hours = 0, minutes = 0] = (time ?? '').split(':').map(Number);
    return hours * 3600 + minutes * 60;
  });
  // The hours may go on beyond midnight.
  const sinceOpening = (seconds: number) => (seconds - opens + day) % day;
  // Both sides are measured from the opening. For 22:00 to 06:00 the window is 28800 seconds:
  // 23:00 lies 3600 after opening and is in, 07:00 lies 32400 after it and is out. Equal times
  // give 0, which is read as the whole day.
  const isOpen = (ts: number) => !event.restrictedTimes || sinceOpening(ts + offset) < (sinceOpening(closes) || day);
  // Without the setting, or with 0 minutes, there is no limit.
  const limit = (event.dailyLimitSetting && Number(event.dailyLimitMinutes) * 60) || Infinity;

  return (games: readonly PlayedGame[]) => {
    const played = new Map<number, number>();
    let [total, timePlayed] = [0, 0];
    for (const { start, seconds, correct } of games) {
      // Only the start of a game is checked, so one that runs past the end or the closing time
      // counts in full. Skipped games don't use up the daily limit.
      if (start < event.start || start >= event.end || !isOpen(start)) continue;
      const before = played.get(dayOf(start)) ?? 0;
      // This must come before the limit check, because playedToday includes the games beyond the
      // limit. With a limit of 1800 seconds and games of 1000, 1000 and 500, the first two count
      // in full, as they began at 0 and 1000. The third begins at 2000 and adds only to the day's
      // 2500 seconds.
      played.set(dayOf(start), before + seconds);
      if (before >= limit) continue;
      total += correct;
      timePlayed += seconds;
    }
    return { total, timePlayed, playedToday: played.get(dayOf(now)) ?? 0 };
  };
}

function rivalScores(world: World, event: Tournament): Score[] {
  if (schoolGroups(world).has(event.viru_group ?? 0)) return [];
  // Days gone by, with fractions: 1.5 after 36 hours, 0 before the start, and no more growth after
  // the end.
  const days = Math.max(0, Math.min(world.seconds(), event.end) - event.start) / day;
  const worldwide = event.leaderboards.some(({ type, enabled }) => type === 'country' && enabled);
  // The event's id shifts the slice, so events can meet different rivals: id 120 starts at index
  // 20.
  const schools = [...world.schools.slice(event.id % 50, (event.id % 50) + rivals), ...(worldwide ? guests : [])];
  const avatars = [...world.users.values()].map(({ avatar }) => avatar).filter(Boolean);
  return schools.flatMap((school) => {
    // Built from the two ids alone, without the clock, so that a school can keep its pupils from
    // call to call while their totals grow.
    const random = new Random(event.id * 1000 + school.id);
    const keen = random.between(10, 90) * (event.rivalry ?? 1);
    // Even and odd places form two classes, whose ids are ten times the school's id, plus 0 or 1.
    return Array.from({ length: 8 }, (_, place) => {
      // For example, 1.5 days at 40 a day and a factor of 1.2 make 72.
      const total = Math.round(days * keen * random.between(0.3, 1.7));
      return {
        school,
        orgId: school.id,
        orgName: school.name,
        bandId: school.id * 10 + (place % 2),
        className: place % 2 ? 'Year 4 Maths' : 'Year 5 Maths',
        userId: school.id * 100 + place,
        firstName: random.pick(place < 4 ? girls : boys),
        lastName: random.pick(surnames),
        vorlname: randomVorlname(random).vorlname,
        avatar: random.pick(avatars),
        total,
        timePlayed: total * 3,
        playedToday: 0,
        anonymise: false,
      };
    });
  });
}

/**
 * Adds scores up by a key and ranks the sums. Averages leave out pupils who didn't play. Older leaderboards know some
 * fields by a second name.
 */
export function ranking(scores: readonly Score[], key: (score: Score) => number | string, rankBy: RankBy = 'userAvg') {
  // Enters each key once with an empty list, so the lookup in the next loop can't fail and no
  // group is without members.
  const groups = new Map(scores.map((score) => [key(score), [] as Score[]]));
  for (const score of scores) groups.get(key(score))!.push(score);
  const rows = [...groups].map(([name, members]) => {
    // The first member speaks for the group. In a group of several schools, such as a region,
    // these fields describe just one of them.
    const { orgId, orgName, school, bandId, className } = members[0]!;
    const total = members.reduce((sum, score) => sum + score.total, 0);
    // Totals of 10, 0 and 5 give 15 / 2, rounded to 8. A sum of 0 stays 0 instead of becoming 0 /
    // 0.
    const userAvg = total && Math.round(total / members.filter((score) => score.total).length);
    return {
      key: name,
      orgId,
      orgName,
      org_name: orgName,
      region: school.region,
      bandId,
      classId: bandId,
      id: bandId,
      className,
      band_name: className,
      total,
      userAvg,
      user_avg: userAvg,
    };
  });
  // Averages are compared after rounding, so 7.6 and 8.4 share a position.
  return placed(rows, (row) => row[rankBy]);
}

/** Sorts rows by their score, the best first, and gives them their positions. Equal scores have the same one. */
export function placed<T>(rows: readonly T[], score: (row: T) => number): (T & { position: number })[] {
  let position = 0;
  // Sorts a copy, so the caller's rows keep their order.
  return rows
    .toSorted((one, other) => score(other) - score(one))
    .map((row, index, sorted) => {
      // Scores of 9, 7, 7 and 4 get positions 1, 2, 2 and 4.
      if (!index || score(row) !== score(sorted[index - 1]!)) position = index + 1;
      return { ...row, position };
    });
}
