import type { DayPeriod } from '#app/core/net/endpoints/staff/wellbeing-records';
import { tournaments } from '#local/tournaments/events';
import { inZone } from '#local/world/clock';
import type { Org, PlayedGame, User } from '#local/world/records';
import { type World } from '#local/world/world';

const day = 86_400;
/** Minutes that count at most on each day of the national event. */
const countedMinutes = 60;
const weekdays = ['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat'];
const usualHours: Org['schoolHours'] = Object.fromEntries(
  weekdays.slice(1, 6).map((name) => [name, ['8:30', '15:30']]),
);

/** A game with its times on the clocks of the pupil's school. */
export interface Play extends Pick<PlayedGame, 'code' | 'start' | 'seconds'> {
  /** "YYYY-MM-DD" */
  readonly date: string;
  readonly hour: number;
  readonly period: DayPeriod;
  minutes: number;
}

/** The last days of a school up to today. A day without school hours counts as one of the weekend. */
export class SchoolClock {
  readonly hasOwnHours: boolean;
  /** Oldest first, "YYYY-MM-DD". */
  readonly dates: readonly string[];
  /** Unix seconds. */
  readonly since: number;
  private readonly zone: string;
  private readonly hours: readonly (readonly [number, number] | undefined)[];
  private readonly eventTimes: readonly { start: number; end: number }[];

  constructor(world: World, { schoolHours, timezone }: Org, windowDays: number) {
    this.zone = timezone;
    this.hasOwnHours = Object.keys(schoolHours).length > 0;
    this.hours = weekdays.map((name) => {
      const [opens, closes] = (this.hasOwnHours ? schoolHours : usualHours)[name] ?? [];
      return opens && closes ? [minutesOf(opens), minutesOf(closes)] : undefined;
    });
    const now = world.seconds();
    const today = this.local(now);
    this.dates = Array.from({ length: windowDays }, (_, place) => dateOf(today - (windowDays - 1 - place) * day));
    this.since = inZone(now, timezone)
      .startOf('day')
      .subtract(windowDays - 1, 'day')
      .unix();
    this.eventTimes = [...tournaments(world).values()].filter((event) => !event.isCustomViru && !event.viru_group);
  }

  /** What a pupil has played in these days. On a day of the national event only the first hour counts. */
  playsOf(user: User): Play[] {
    const plays = user.games.filter(({ start }) => start >= this.since).map((game) => this.read(game));
    const atEvent = plays.filter(({ start }) =>
      this.eventTimes.some((event) => start >= event.start && start < event.end),
    );
    for (const ofDay of groupBy(atEvent, ({ date }) => date).values()) {
      const total = sumOf(ofDay, ({ minutes }) => minutes);
      if (total > countedMinutes) for (const play of ofDay) play.minutes *= countedMinutes / total;
    }
    return plays;
  }

  private read({ code, start, seconds }: PlayedGame): Play {
    const local = this.local(start);
    const minute = Math.floor((local % day) / 60);
    const [opens, closes] = this.hours[new Date(local * 1000).getUTCDay()] ?? [];
    const onSchoolDay = minute < opens! ? 'before_school' : minute < closes! ? 'during_school' : 'after_school';
    return {
      code,
      start,
      seconds,
      date: dateOf(local),
      hour: Math.floor(minute / 60),
      period: opens === undefined ? 'weekend' : onSchoolDay,
      minutes: seconds / 60,
    };
  }

  /** The local time, in seconds as if it were UTC. */
  private local(ts: number): number {
    return ts + offsetAt(ts, this.zone);
  }
}

/** The offsets of each zone from UTC in seconds, by the hour. They are kept because finding one is slow. */
const offsets = new Map<string, Map<number, number>>();

function offsetAt(ts: number, zone: string): number {
  const known = offsets.get(zone) ?? new Map<number, number>();
  offsets.set(zone, known);
  const hour = Math.floor(ts / 3600);
  const offset = known.get(hour) ?? inZone(ts, zone).utcOffset() * 60;
  known.set(hour, offset);
  return offset;
}

const dateOf = (local: number): string => new Date(local * 1000).toISOString().slice(0, 10);

function minutesOf(time: string): number {
  const [hours = 0, minutes = 0] = time.split(':').map(Number);
  return hours * 60 + minutes;
}

export function groupBy<Item, Key>(items: readonly Item[], keyOf: (item: Item) => Key): Map<Key, Item[]> {
  const groups = new Map<Key, Item[]>();
  for (const item of items) {
    const group = groups.get(keyOf(item));
    if (group) group.push(item);
    else groups.set(keyOf(item), [item]);
  }
  return groups;
}

export const sumOf = <Item>(items: readonly Item[], valueOf: (item: Item) => number): number =>
  items.reduce((sum, item) => sum + valueOf(item), 0);
