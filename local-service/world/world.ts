import { type RegisteredSchool } from '#local/demo/names';
import type { LivePlayer } from '#app/game/engine/live/live-player';
import type { Band, BandType, Mail, Org, PlaySession, User } from '#local/world/records';

export interface Fine {
  readonly id: number;
  readonly userId: number;
  /** Name of the reckless game. */
  readonly game: string;
  readonly coins: number;
  /** Unix seconds. */
  readonly ts: number;
  reverted: boolean;
}

export interface LogEntry {
  readonly ts: number;
  /** Null when nobody was signed in; 0 for somebody of whom no more is known. */
  readonly userId: number | null;
  readonly name: string;
  readonly body: unknown;
}

/** Everything that the service knows. It is kept in memory and begins anew with the demo world at each start. */
export class World {
  readonly orgs = new Map<number, Org>();
  readonly bands = new Map<number, Band>();
  readonly users = new Map<number, User>();
  /** Schools that can be found but have no account here. */
  schools: readonly RegisteredSchool[] = [];
  readonly sessions = new Map<number, PlaySession>();
  /** Who plays a live game, by its type and id. */
  readonly stages = new Map<string, Map<number, LivePlayer>>();
  /** Newest last. */
  readonly mails: Mail[] = [];
  /** One-time keys of e-mailed links, with the person they let in. */
  readonly keys = new Map<string, { userId: number; expires: number }>();
  /** One-time codes and connection tokens of the outside sign-in services. */
  readonly outsideCodes = new Map<string, string>();
  /** Who is connected with an outside service: `mylogin/teacher` to the user's id. */
  readonly connections = new Map<string, number>();
  readonly fines: Fine[] = [];
  /** What the client logged, newest last, for whoever looks into it. */
  readonly log: LogEntry[] = [];
  private readonly tables = new Map<string, Map<number, unknown>>();
  private shift = 0;
  private lastId = 900_000;

  /** The service's clock in milliseconds. */
  readonly now = (): number => Date.now() + this.shift;

  /** The same in whole seconds, as most records keep times. */
  readonly seconds = (): number => Math.floor(this.now() / 1000);

  /** Moves the clock, so that sessions expire and days pass at once. */
  advance(ms: number): void {
    this.shift += ms;
  }

  /** A table that only one family of calls uses. It is made when it is first asked for. */
  table<Row>(name: string): Map<number, Row> {
    const table = this.tables.get(name) ?? new Map<number, unknown>();
    this.tables.set(name, table);
    return table as Map<number, Row>;
  }

  readonly nextId = (): number => ++this.lastId;

  /** The people of an organisation who have not been deleted. */
  usersOf(orgId: number): User[] {
    return [...this.users.values()].filter((user) => user.orgId === orgId && !user.deleted);
  }

  bandsOf(orgId: number): Band[] {
    return [...this.bands.values()].filter((band) => band.orgId === orgId && !band.deleted);
  }

  /** The user's class of this type; pupils have at most one of each. */
  classOf({ bandIds }: User, type: BandType): Band | undefined {
    return bandIds.map((id) => this.bands.get(id)).find((band) => band?.type === type);
  }

  pupilsOf(band: Band): User[] {
    return this.usersOf(band.orgId).filter(({ bandIds }) => bandIds.includes(band.id));
  }
}
