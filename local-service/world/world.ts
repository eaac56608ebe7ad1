import { type RegisteredSchool } from '#local/world/names';
import { type Band, type Org, type User } from '#local/world/records';

/** Everything that the service knows; it lives in memory and starts from the demo world. */
export class World {
  readonly orgs = new Map<number, Org>();
  readonly bands = new Map<number, Band>();
  readonly users = new Map<number, User>();
  /** schools that can be found but have no account here */
  schools: readonly RegisteredSchool[] = [];
  /** one-time keys of e-mails: password reset, magic link, unlocking */
  readonly keys = new Map<string, { userId: number; expires: number }>();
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

  readonly nextId = (): number => ++this.lastId;

  /** The people of an organisation who have not been deleted. */
  usersOf(orgId: number): User[] {
    return [...this.users.values()].filter((user) => user.orgId === orgId && !user.deleted);
  }

  bandsOf(orgId: number): Band[] {
    return [...this.bands.values()].filter((band) => band.orgId === orgId && !band.deleted);
  }

  pupilsOf(band: Band): User[] {
    return this.usersOf(band.orgId).filter(({ bandIds }) => bandIds.includes(band.id));
  }
}
