/*
 * Turns the server's loosely typed records into the events, groups and leaderboard rows that
 * screens use. Custom events and list entries are built as new objects from chosen fields, while
 * national events are changed in place and keep their further fields. All three kinds end in
 * `withStatus`, which ties their status to the clock instead of storing it. Rows come either from
 * the older leaderboards, through the `clean...Results` functions, or from the newer ones, through
 * the `convertNest...` functions, and both give the same row type. Small helpers at the end hold
 * the rules for names, durations, dates and banners.
 */
import { DateFactory, type Dayjs } from '#app/core/display/date-factory';
import { followClock } from '#app/core/display/ticking-clock';
import { hoursAndMinutes } from '#app/core/state/curfew';
import { serverClock } from '#app/core/state/server-clock';
import {
  STATUS,
  type LeaderboardRow,
  type ViruEvent,
  type ViruGroup,
  type ViruGroupOrg,
  type ViruListEntry,
  type ViruResults,
  type ViruStatus,
  type ViruStyles,
} from './viru-records';

/** A record as the server sends it. Its numbers and flags may be texts. */
export type Raw = Record<string, unknown>;

/**
 * Null and undefined become 0, but a text that isn't a number becomes NaN.
 */
const num = (value: unknown) => Number(value ?? 0);
/**
 * Goes through a number because the text "0" would be true as a plain Boolean.
 */
const flag = (value: unknown) => Boolean(num(value));
/**
 * Without the null check, a missing id on both sides would become 0 twice and count as a match.
 */
const sameId = (first: unknown, second: unknown) => second != null && num(first) === num(second);

/**
 * This and the two defaults below are shared, so they are spread into a new object wherever they
 * are used. Otherwise a change to one event's colours would show in others.
 */
const noStyles: ViruStyles = {
  bgColor: '',
  textColor: '',
  borderColor: '',
  resultsBarBgColor: '',
  resultsBarTextColor: '',
  buttonBgColor: '',
  buttonTextColor: '',
};
const listStyles: ViruStyles = { ...noStyles, bgColor: '#00000000', textColor: 'white' };
const noEmails = { titleExistingOrg: '', bodyExistingOrg: '', titleExpiredOrg: '', bodyExpiredOrg: '' };

/**
 * Whether an event is over, running or still to come.
 * @param start and `end` are in unix seconds
 */
export function viruStatus(start: number, end: number): ViruStatus {
  // The clock counts in milliseconds, the events in seconds. Both limits belong to the event: in
  // the very second of its start or end it is "present".
  const now = serverClock.now() / 1000;
  if (start > now) return 'future';
  return end < now ? 'past' : 'present';
}

/** Gives an event, or a copy of one, a status that follows the clock. */
export function withStatus<T extends Pick<ViruListEntry, 'start' | 'end'>>(event: T): T & { status: ViruStatus } {
  // The dates are read anew at each evaluation, and converted there because national events still
  // hold them as the server sent them. The event itself is changed and returned.
  followClock(event, 'status', () => viruStatus(num(event.start), num(event.end)));
  return event as T & { status: ViruStatus };
}

/** "8:30:00" becomes "08:30". */
export function formatTime(time: unknown): string | null {
  if (!time) return null;
  // Seconds are dropped and missing minutes become "00", so "9" gives "09:00".
  const [hours, minutes = '0'] = String(time).split(':');
  return `${hours.padStart(2, '0')}:${minutes.padStart(2, '0')}`;
}

/** "8:30:00" becomes "8:30". */
export function cleanTime(time: unknown): string | undefined {
  return time ? hoursAndMinutes(String(time)) : undefined;
}

/**
 * Whether the event is closed at this time of day. It is open between `start` and `end`, which may go past midnight.
 */
export function checkRestrictedActive(start: Dayjs, end: Dayjs, now: Dayjs = DateFactory.new()): boolean {
  // A window within one day. The limits themselves are closed, and with equal times the event is
  // closed all day.
  if (!start.isAfter(end)) return !(now.isAfter(start) && now.isBefore(end));
  // Both times carry the same date, so a window such as 22:00-06:00 is tried twice. At 23:00 it
  // counts as running until 06:00 tomorrow.
  const beforeMidnight = now.isAfter(start) && now.isBefore(end.add(1, 'day'));
  // At 03:00 it counts as having begun at 22:00 yesterday.
  const afterMidnight = now.isAfter(start.subtract(1, 'day')) && now.isBefore(end);
  return !beforeMidnight && !afterMidnight;
}

export function getFileExtension(address: string): string {
  // Without a dot the search gives -1, so the whole address comes back. A query after the
  // extension stays part of the result.
  return address.slice(address.lastIndexOf('.') + 1);
}

/**
 * Builds new events and leaves the raw records as they are. Only the fields named here survive, so
 * a new field of the server must be added to be seen. A missing list gives an empty one.
 */
export function cleanCustomCompetitions(events: readonly Raw[] | null | undefined): ViruEvent[] {
  return (events ?? []).map((raw) => {
    const start = num(raw['start']);
    const end = num(raw['end']);
    const group = num(raw['viru_group']);
    const files = raw['files'] as Raw | null | undefined;
    const userResult = raw['userResult'] as Raw | null | undefined;
    const asSent = pick(raw, [
      'name',
      'population',
      'slug',
      'brochureUrl',
      'timezone',
      'tzLocation',
      'slides',
      'competitionType',
      'competitionSubType',
      'orgIds',
      'infopage',
      'infoPage2',
      'schoolFilters',
      'leaderboards',
      'minClassSize',
      'regionName',
    ]);
    // The viewer's result is cleaned without a user id, so its `active` is false. A daily limit of
    // 0 minutes stays 0 here, unlike in the list of events.
    return withStatus({
      ...asSent,
      id: num(raw['id']),
      state: num(raw['state']),
      start,
      end,
      startUtc: DateFactory.unix(start).utc(),
      endUtc: DateFactory.unix(end).utc(),
      isCustomViru: Boolean(raw['isCustomViru']),
      brochureId: num(raw['brochureId']),
      restrictedTimes: flag(raw['restrictedTimes']),
      dailyLimitSetting: flag(raw['dailyLimitSetting']),
      showSchoolResults: flag(raw['showSchoolResults']),
      dailyLimitMinutes: num(raw['dailyLimitMinutes']),
      startTime: formatTime(raw['startTime']),
      endTime: formatTime(raw['endTime']),
      timezoneOffset: num(raw['timezoneOffset']),
      styles: (raw['styles'] as ViruStyles | null) || { ...noStyles },
      emails: (raw['emails'] as ViruEvent['emails'] | null) || { ...noEmails },
      posters: (raw['posters'] as ViruEvent['posters'] | null) || [],
      ...banner(raw['bannerImg']),
      group,
      viru_group: group,
      accepted: Boolean(raw['accepted']),
      parentLetter: files?.['parentLetter'],
      pressRelease: files?.['pressRelease'],
      singleDay: isSingleDay(start, end),
      userResult: userResult ? cleanUserResults([userResult])[0] : null,
    }) as ViruEvent;
  });
}

/**
 * Gives the events of a list their proper types.
 * @param orgId the school that has asked for the list
 */
export function cleanCompetitionListData(events: readonly Raw[], orgId: number): ViruListEntry[] {
  // As for custom events, only named fields survive. A daily limit of 0 or none becomes null, and
  // the default colours are those for lists: white on a transparent ground.
  return events.map((raw) => {
    const start = num(raw['start']);
    const end = num(raw['end']);
    const group = num(raw['viru_group']);
    const asSent = pick(raw, [
      'name',
      'group_name',
      'timezone',
      'tzLocation',
      'ownerOrgName',
      'ownerUserSalutation',
      'ownerUserFirstname',
      'ownerUserLastname',
      'ownerUserAvatar',
      'ownerUserEmail',
      'statusOfThisOrg',
      'isCustomViru',
      'brochureUrl',
    ]);
    return withStatus({
      ...asSent,
      id: num(raw['id']),
      start,
      end,
      group,
      viru_group: group,
      restrictedTimes: flag(raw['restrictedTimes']),
      showSchoolResults: flag(raw['showSchoolResults']),
      dailyLimitSetting: flag(raw['dailyLimitSetting']),
      dailyLimitMinutes: num(raw['dailyLimitMinutes']) || null,
      startTime: formatTime(raw['startTime']),
      endTime: formatTime(raw['endTime']),
      originalStartTime: cleanTime(raw['startTime']),
      originalEndTime: cleanTime(raw['endTime']),
      timezoneOffset: num(raw['timezoneOffset']),
      ownerOrgId: num(raw['ownerOrgId']),
      ownerUserId: num(raw['ownerUserId']),
      ownedByThisOrg: sameId(raw['ownerOrgId'], orgId),
      brochureId: num(raw['brochureId']),
      styles: (raw['styles'] as ViruStyles | null) || { ...listStyles },
      singleDay: isSingleDay(start, end),
    }) as ViruListEntry;
  });
}

/**
 * Gives national events their proper types, in place. An event that has a status was cleaned before: it may come from
 * this device, where its status stood still.
 * @param viewerZone time zone of the viewer's school, for the daily hours of an event that names none
 */
export function cleanViruData(
  events: Raw[] | null | undefined,
  userId: number | null | undefined,
  viewerZone?: string | null,
): ViruResults[] {
  for (const event of events ?? []) {
    // This check has to come before `withStatus`, which sets the very field that marks an event as
    // cleaned.
    if (!event['status']) cleanNationalEvent(event, userId);
    // Read only after the cleaning, when `restrictedTimes` is a real flag; a raw "0" would count
    // as true below.
    const { restrictedTimes, startTime, endTime } = event;
    const zone = (event['tzLocation'] as string | undefined) || viewerZone || undefined;
    // Also replaces a status that was stored with the event, so an old "future" can turn into
    // "past".
    withStatus(event as Raw & ViruResults);
    if (restrictedTimes && startTime && endTime) {
      // Today's date is worked out at each evaluation, so the daily window moves on when the page
      // stays open overnight.
      const isClosed = () => checkRestrictedActive(todayAt(startTime, zone), todayAt(endTime, zone));
      followClock(event, 'restrictedActive', isClosed);
    }
  }
  // These are the caller's own array and objects, not copies.
  return (events ?? []) as unknown as ViruResults[];
}

function cleanNationalEvent(event: Raw, userId: number | null | undefined): void {
  const { startTime, endTime } = event;
  // No school id is passed, so none of these rows is highlighted. The averages are already rounded
  // when they are sorted, and classes with equal averages keep the server's order.
  const results = cleanBandResults(event['results'] as Raw[] | null | undefined) ?? [];
  const userResult = event['userResult'] as Raw | null | undefined;
  const clean: Partial<ViruResults> = {
    results: results.toSorted((first, second) => second.userAvg - first.userAvg),
    restrictedTimes: flag(event['restrictedTimes']),
    showSchoolResults: flag(event['showSchoolResults']),
    startTime: formatTime(startTime),
    endTime: formatTime(endTime),
    originalStartTime: cleanTime(formatTime(startTime)),
    originalEndTime: cleanTime(formatTime(endTime)),
    ...banner(event['bannerImg']),
    styles: (event['styles'] as ViruStyles | null) || { ...noStyles },
    dailyLimitSetting: flag(event['dailyLimitSetting']),
    dailyLimitMinutes: num(event['dailyLimitMinutes']),
  };
  // Without a result the field stays as it was sent.
  if (userResult) clean.userResult = cleanUserResults([userResult], userId)[0];
  // Writes over the raw fields and leaves all others, among them `start` and `end`, untouched.
  Object.assign(event, clean);
}

/**
 * Keeps the further fields of a row. The average is rounded here, whereas rows of the newer
 * leaderboards keep their fractions.
 */
export function cleanSchoolResults(rows: readonly Raw[], orgId?: number | null): LeaderboardRow[] {
  return rows.map((row) => ({
    ...row,
    type: 'school',
    userAvg: Math.round(num(row['userAvg'])),
    total: num(row['total']),
    orgId: num(row['orgId']),
    highlight: sameId(row['orgId'], orgId),
  }));
}

export function cleanBandResults(
  rows: readonly Raw[] | null | undefined,
  orgId?: number | null,
): LeaderboardRow[] | undefined {
  // A missing list stays undefined, so callers can tell it from an empty one.
  return rows?.map((row) => ({
    ...row,
    type: 'band',
    userAvg: Math.round(num(row['userAvg'])),
    total: num(row['total']),
    bandId: num(row['bandId']),
    orgId: num(row['orgId']),
    id: num(row['id']),
    highlight: sameId(row['orgId'], orgId),
  }));
}

export function cleanUserResults(rows: readonly Raw[], userId?: number | null): LeaderboardRow[] {
  return rows.map((row) => {
    // For a single pupil the total also serves as the average, so that code which reads `userAvg`
    // works for every type of row.
    const total = num(row['total']);
    return {
      ...row,
      type: 'user',
      orgId: num(row['orgId']),
      bandId: num(row['bandId']),
      viruId: num(row['viruId']),
      userId: num(row['userId']),
      total,
      userAvg: total,
      ...played(num(row['timePlayed']) || num(row['time_played'])),
      active: sameId(row['userId'], userId),
    };
  });
}

/** Turns the school rows of the newer leaderboards into rows of the older ones. */
export function convertNestSchoolData(rows: readonly Raw[], orgId?: number | null): LeaderboardRow[] {
  return rows.map((row) => ({ ...schoolFields(row, orgId), type: 'school' }));
}

export function convertNestBandData(rows: readonly Raw[], orgId?: number | null): LeaderboardRow[] {
  // The newer rows speak of a class where the older ones say band, so `classId` and `className`
  // are carried over to the band fields.
  return rows.map((row) => ({
    ...schoolFields(row, orgId),
    // The newer rows have no ids of these kinds.
    id: 1,
    viruId: 1,
    type: 'band',
    bandId: num(row['classId']),
    ...twice('bandName', 'band_name', row['className']),
  }));
}

export function convertNestUserData(rows: readonly Raw[], userId?: number | null): LeaderboardRow[] {
  // Unlike `cleanUserResults`, this copies only the fields named here; anything else in the row is
  // dropped.
  return rows.map((row) => ({
    id: 0,
    type: 'user',
    ...pick(row, ['vorlname', 'avatar', 'position', 'overLimit', 'anonymise']),
    viruId: num(row['viruId']),
    orgId: num(row['orgId']),
    userId: num(row['userId']),
    bandId: num(row['bandId']),
    ...twice('firstName', 'first_name', row['firstName'] ?? ''),
    ...twice('lastName', 'last_name', row['lastName'] ?? ''),
    ...twice('bandName', 'band_name', row['className']),
    name: String(row['nameString'] ?? ''),
    total: num(row['total']),
    userAvg: num(row['total']),
    ...played(num(row['timePlayed'])),
    active: sameId(row['userId'], userId),
  }));
}

/**
 * Puts the schools into their groups, the viewer's own school first.
 * @param members has a row for each school in each group
 */
export function cleanGroups(groups: readonly Raw[], members: readonly Raw[], orgId: number): ViruGroup[] {
  return groups.map((group) => {
    // Ids are compared as numbers, so a group "1" finds the rows of group 1.
    const orgs = members.filter((row) => sameId(row['group'], group['id'])).map(groupOrg);
    const own = orgs.find((org) => org.id === Number(orgId));
    // Leaves out the own school by identity; if the viewer's school isn't a member, everyone
    // stays. Names are compared by character code, which puts capitals before small letters.
    const others = orgs.filter((org) => org !== own).toSorted((first, second) => (first.name < second.name ? -1 : 1));
    const ownerOrgId = num(group['ownerOrgId']);
    return {
      ...group,
      id: num(group['id']),
      name: String(group['name'] ?? ''),
      ownerOrgId,
      ownerUserId: num(group['ownerUserId']),
      ownedByThisOrg: ownerOrgId === Number(orgId),
      ownerOrgName: orgs.find((org) => org.id === ownerOrgId)?.name ?? 'Unknown',
      orgs: own ? [own, ...others] : others,
      statusOfThisOrg: own?.status ?? 'pending',
    };
  });
}

/**
 * A missing or unknown status code counts as "pending". A missing coordinate becomes NaN and not
 * 0, which would be a real place.
 */
function groupOrg(row: Raw): ViruGroupOrg {
  return {
    id: num(row['id']),
    name: String(row['name'] ?? ''),
    status: STATUS[num(row['status']) as keyof typeof STATUS] ?? 'pending',
    lat: Number.parseFloat(String(row['lat'])),
    lng: Number.parseFloat(String(row['lng'])),
  };
}

/**
 * The part that school rows and class rows of the newer leaderboards share. Callers add `type` and
 * the fields of their own kind.
 */
function schoolFields(row: Raw, orgId: number | null | undefined) {
  return {
    orgId: num(row['orgId']),
    ...twice('orgName', 'org_name', row['orgName']),
    position: num(row['position']),
    userAvg: num(row['userAvg']),
    user_avg: num(row['userAvg']),
    total: num(row['total']),
    highlight: sameId(row['orgId'], orgId),
  };
}

/** Gives a field under both of its names, because screens read either. */
function twice(camel: string, snake: string, value: unknown): Raw {
  return { [camel]: value, [snake]: value };
}

function played(seconds: number): { timePlayed: number; timePlayedStr: string } {
  // Rounded before it is split: 119.6 seconds become 120 and give "2m 0s", where rounding the rest
  // alone would give "1m 60s".
  const whole = Math.round(seconds);
  return { timePlayed: seconds, timePlayedStr: `${Math.floor(whole / 60)}m ${whole % 60}s` };
}

function isSingleDay(start: number, end: number): boolean {
  // The difference is cut to full days: 47 hours give 1 and count as a single day, 48 hours give 2
  // and don't.
  return DateFactory.unix(end).diff(DateFactory.unix(start), 'day') <= 1;
}

function todayAt(time: unknown, zone: string | undefined): Dayjs {
  // The date is taken in the event's zone, because around midnight the device may already be on
  // another day. The time is then read in that same zone.
  const today = DateFactory.now(zone).format('YYYY-MM-DD');
  return DateFactory.new(`${today} ${formatTime(time)}`, null, zone);
}

/** Gives the address of a banner also as a CSS value. It is encoded, so that it can't add other styles. */
function banner(address: unknown) {
  const url = address ? String(address) : null;
  // Only characters that could end or break the quoted value are replaced, so a `%20` in the
  // address isn't encoded twice. Without an address, the fields are null.
  const quoted = url?.replace(/["\\\n\r\f]/g, (character) => encodeURIComponent(character));
  return { bannerImg: url, safeBannerImg: url && `url("${quoted}")`, safeBannerImgUrl: url };
}

function pick(raw: Raw, fields: readonly string[]): Raw {
  // Fields that the record lacks are left out altogether, while those sent as null are kept as
  // null.
  return Object.fromEntries(fields.filter((field) => field in raw).map((field) => [field, raw[field]]));
}
