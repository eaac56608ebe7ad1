import type { ViruLeaderboardSetting, ViruPoster } from '#app/core/net/endpoints/tournament/viru-records';
import { Refusal } from '#local/http/calls';
import { milesBetween, schoolOf } from '#local/tournaments/schools';
import { type User } from '#local/world/records';
import { type World } from '#local/world/world';

/** An event as its form sends it. Most fields matter only to the client, so they are kept as they come. */
export type EventForm = Record<string, unknown> & { id?: number | null; name?: string; start?: number; end?: number };

/** A tournament between schools. Times are unix seconds. */
export interface Tournament extends Record<string, unknown> {
  readonly id: number;
  name: string;
  slug: string;
  start: number;
  end: number;
  /** `draft`, `live` or `closed` */
  state: number;
  /** Built by the service's staff or by a group of schools; the others are the national ones. */
  isCustomViru: boolean;
  /** The group of schools that it runs for. */
  viru_group: number | null;
  ownerOrgId: number;
  ownerUserId: number;
  /** Whom an event of the staff invites: locations (everybody without a list) and further schools. */
  competitionSubType?: string[];
  orgIds?: number[];
  /** The schools that have been sent an invitation, and where they stand unless they have joined. */
  invitations?: Record<number, Invitation>;
  /** Schools that take part, and classes that don't. */
  joined: number[];
  withdrawn: number[];
  tzLocation: string;
  /** Only games between these times of day count, "HH:mm:ss" */
  restrictedTimes: boolean;
  startTime: string | null;
  endTime: string | null;
  /** Only so many minutes of a pupil's day count. */
  dailyLimitSetting: boolean;
  dailyLimitMinutes: number | null;
  leaderboards: ViruLeaderboardSetting[];
  /** The types of the filters that it offers, separated by commas. */
  schoolFilters: string;
  /** Addresses that begin with a slash are this service's own. */
  posters?: ViruPoster[];
  brochureUrl?: string;
  /** How much the made-up schools play; 1 unless given. */
  rivalry?: number;
}

/** Where a school stands with its invitation. */
export const Invitation = { Pending: 0, Rejected: 10, Revoked: 11, Accepted: 20 } as const;
export type Invitation = (typeof Invitation)[keyof typeof Invitation];

export interface SchoolGroup {
  readonly id: number;
  name: string;
  readonly ownerOrgId: number;
  readonly ownerUserId: number;
  /** The state of each school's invitation, by the school's id. */
  readonly invited: Map<number, Invitation>;
}

/** The states of a tournament. Schools see only those that are live. */
export const draft = 0;
export const live = 5;
export const closed = 10;

export const tournaments = (world: World): Map<number, Tournament> => world.table<Tournament>('tournaments');
export const schoolGroups = (world: World): Map<number, SchoolGroup> => world.table<SchoolGroup>('schoolGroups');

export function addTournament(world: World, owner: User, form: EventForm, id = world.nextId()): Tournament {
  const event: Tournament = {
    state: draft,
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
    leaderboards: (['school', 'class', 'pupil'] as const).map((type) => ({ type, enabled: true })),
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
 * The group of schools that take part in an event. For an event of the staff, these are the schools that have joined
 * it, under the event's own number.
 */
export function groupIdOf(world: World, event: Tournament): number | null {
  return schoolGroups(world).get(event.viru_group ?? 0)?.id ?? (event.isCustomViru ? event.id : null);
}

export function takesPart(world: World, event: Tournament, orgId: number): boolean {
  if (event.joined.includes(orgId)) return true;
  const group = schoolGroups(world).get(event.viru_group ?? 0);
  return group ? group.invited.get(orgId) === Invitation.Accepted : !event.isCustomViru;
}

/** Whether an event is meant for a school, by its locations or by number. */
export function reaches(world: World, event: Tournament, orgId: number): boolean {
  if (!event.competitionSubType || event.joined.includes(orgId) || event.orgIds?.includes(orgId)) return true;
  const school = schoolOf(world, orgId);
  const areas = [`uk:${school.ukSubCountry}`, `uk-regional:${school.region}`, `country:${school.country}`];
  return event.competitionSubType.some((entry) => {
    if (!entry.startsWith('customLocation:')) return areas.includes(entry);
    const [lat = NaN, lng = NaN, miles = 0] = entry.split(',').slice(-3).map(Number);
    return milesBetween({ lat, lng }, school) <= miles;
  });
}

export function eventWithId(world: World, id: unknown): Tournament {
  const event = tournaments(world).get(Number(id));
  if (!event) throw new Refusal(404, { error: 'eventNotFound', message: 'This tournament does not exist any more.' });
  return event;
}

/** Finds an event that is open to the public, by the last part of its address. */
export function eventWithSlug(world: World, slug: unknown): Tournament {
  const event = [...tournaments(world).values()].find((event) => event.slug === slug && event.state !== draft);
  if (!event) throw new Refusal(404, { error: 'eventNotFound' });
  return event;
}
