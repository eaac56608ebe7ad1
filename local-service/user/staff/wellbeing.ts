/*
 * Reports on pupils' play for an organisation, for groups side by side or for one pupil, and shows
 * the limits an organisation has set. For a comparison, bandGroup and yearGroup turn ids and year
 * keys into the same Group shape, which compared then measures with a SchoolClock over the chosen
 * window. Results are worked out on request and nothing in the world is changed here.
 */
import type {
  ClassWellbeingBlock,
  OrgWellbeingControls,
  WellbeingGroups,
} from '#app/core/net/endpoints/staff/wellbeing-records';
import { type Call, type Calls, Refusal, staff } from '#local/http/calls';
import { SchoolClock } from '#local/play/wellbeing/school-clock';
import { orgSummary, pupilsOf, yearOf } from '#local/play/wellbeing/summary';
import { aggregates, reportOn, usageOf } from '#local/play/wellbeing/usage';
import { type Org, type User } from '#local/world/records';
import { type World } from '#local/world/world';

/** A group of pupils that is not a class, such as a house. */
export interface House {
  readonly id: number;
  readonly orgId: number;
  readonly name: string;
  /**
   * Matched against the organisation's pupils before use, so an id that is not among them is
   * neither counted nor compared.
   */
  readonly pupilIds: readonly number[];
}

export const houses = (world: World): Map<number, House> => world.table<House>('houses');

/** In groups of up to this size, pupils are compared one by one. */
const largestGroup = 100;

/**
 * Only three windows are offered. '30' gives 30, while '45' or a missing value, which becomes NaN,
 * gives 90.
 */
const windowOf = ({ query }: Call): number => {
  const days = Number(query['window']);
  return [30, 60, 90].includes(days) ? days : 90;
};
/**
 * Splitting an empty text leaves one empty part, which would be looked up as an id. Dropping such
 * parts makes '12,,15' two ids and a missing parameter none.
 */
const listOf = (text = ''): string[] => text.split(',').filter(Boolean);
/**
 * Keeps hours and minutes, so '18:30:00' becomes '18:30'.
 */
const timeOf = (text: string): string => text.slice(0, 5);

interface Group {
  /**
   * Tells the client which part of its request a block answers, as in 'band:12' or 'year:101:4'.
   */
  readonly ref: string;
  readonly name: string;
  readonly org: Org;
  readonly pupils: readonly User[];
}

/**
 * A class or a house.
 * @param id of either
 */
function bandGroup({ world, bandOf, orgOf }: Call, id: string): Group {
  const ref = `band:${id}`;
  const house = houses(world).get(Number(id));
  // Houses and classes share one parameter. Houses are tried first, and an id that is not a
  // house's is taken for a class.
  if (!house) {
    const band = bandOf(id);
    return { ref, name: band.name, org: orgOf(band.orgId), pupils: world.pupilsOf(band) };
  }
  const pupils = pupilsOf(world, house.orgId).filter((user) => house.pupilIds.includes(user.id));
  return { ref, name: house.name, org: orgOf(house.orgId), pupils };
}

/**
 * A year group.
 * @param key the organisation's id and the year, as in "101:4"
 */
function yearGroup({ world, orgOf }: Call, key: string): Group {
  const [orgId = '', year = ''] = key.split(':');
  const org = orgOf(orgId);
  const pupils = pupilsOf(world, org.id).filter((user) => yearOf(user) === Number(year));
  return { ref: `year:${key}`, name: `Year ${year}`, org, pupils };
}

function compared({ world }: Call, { ref, name, org, pupils }: Group, windowDays: number): ClassWellbeingBlock {
  const pupilCount = pupils.length;
  // Checked before any plays are read: 100 pupils pass, 101 do not. The refusal ends the whole
  // comparison, including the groups that are small enough.
  if (pupilCount > largestGroup) {
    throw new Refusal(422, { code: 'GROUP_TOO_LARGE', ref, pupilCount, maxPupils: largestGroup });
  }
  // One clock serves the group, as its pupils share organisation and window. Each pupil's plays
  // are fetched once and used for both the aggregates and the single rows.
  const clock = new SchoolClock(world, org, windowDays);
  const players = pupils.map((user) => ({ user, plays: clock.playsOf(user) }));
  return {
    group: { ref, name, pupilCount },
    aggregates: aggregates(players, clock),
    perPupil: players.map((player) => usageOf(player)),
  };
}

export const wellbeing: Calls = {
  'GET adm/digital-wellbeing/org/:orgId': staff((call) =>
    orgSummary(call.world, call.orgOf(call.params['orgId']!), windowOf(call)),
  ),
  'GET adm/digital-wellbeing/org/:orgId/controls': staff(({ orgOf, params }): OrgWellbeingControls => {
    const { curfew, settings, timezone, chart_settings: chart } = orgOf(params['orgId']!);
    const limit = settings['dailyLimit'] as { active: boolean; minutes?: number; outOfHoursOnly?: boolean } | undefined;
    // Stays undefined when nothing was chosen. An organisation that chose 'vorl' itself therefore
    // gets the same value as the default, but with isDefault false.
    const names = chart['nameDisplayFormat'] as 'vorl' | 'initial' | 'both' | undefined;
    return {
      curfew: {
        active: curfew?.active ?? false,
        from: timeOf(curfew?.startTime ?? ''),
        to: timeOf(curfew?.endTime ?? ''),
      },
      playCap: {
        active: limit?.active ?? false,
        minutes: limit?.minutes ?? 0,
        outOfHoursOnly: limit?.outOfHoursOnly ?? false,
      },
      timezone: { name: timezone, isDefault: settings['timezoneAssumed'] === true },
      privacy: { leaderboardNames: names ?? 'vorl', isDefault: !names },
    };
  }),
  'GET adm/digital-wellbeing/groups': staff(({ world, orgOf, query }): WellbeingGroups => {
    const org = orgOf(query['orgId']!);
    const pupils = pupilsOf(world, org.id);
    // Pupils without a year are left out here and counted in unspecifiedYearPupils, so that number
    // and the year groups add up to all pupils.
    const years = [...new Set(pupils.map((user) => yearOf(user)))].filter((year) => year !== null);
    return {
      orgId: org.id,
      classes: world
        .bandsOf(org.id)
        .map((band) => ({ id: band.id, name: band.name, pupilCount: world.pupilsOf(band).length })),
      bands: [...houses(world).values()]
        .filter(({ orgId }) => orgId === org.id)
        .map(({ id, name, pupilIds }) => ({
          id,
          name,
          pupilCount: pupils.filter((user) => pupilIds.includes(user.id)).length,
        })),
      yearGroups: years
        .sort((one, other) => one - other)
        .map((year) => ({
          year,
          label: `Year ${year}`,
          pupilCount: pupils.filter((user) => yearOf(user) === year).length,
        })),
      unspecifiedYearPupils: pupils.filter((user) => yearOf(user) === null).length,
    };
  }),
  'GET adm/digital-wellbeing/classes': staff((call) => {
    // Classes and houses come first, then years, each in the order of the query; the reply keeps
    // this order.
    const groups = [
      ...listOf(call.query['bands']).map((id) => bandGroup(call, id)),
      ...listOf(call.query['yearGroups']).map((key) => yearGroup(call, key)),
    ];
    const windowDays = windowOf(call);
    return { windowDays, groups: groups.map((group) => compared(call, group, windowDays)) };
  }),
  'GET adm/digital-wellbeing/user/:userId': staff((call) => {
    const user = call.userOf(call.params['userId']!);
    // The clock and time zone are those of the pupil's organisation, not of the staff member who
    // asks.
    const org = call.orgOf(user.orgId);
    const clock = new SchoolClock(call.world, org, windowOf(call));
    return reportOn({ user, plays: clock.playsOf(user) }, clock, org.timezone);
  }),
};
