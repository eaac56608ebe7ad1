import { type Band, type Org, type User } from '#local/world/records';

/** Everything that the service knows; it lives in memory and starts from the demo world. */
export class World {
  readonly orgs = new Map<number, Org>();
  readonly bands = new Map<number, Band>();
  readonly users = new Map<number, User>();
  /** one-time keys of e-mails: password reset, magic link, unlocking */
  readonly keys = new Map<string, { userId: number; expires: number }>();
  private shift = 0;
  private lastId = 900_000;

  /** The service's clock in milliseconds. */
  readonly now = (): number => Date.now() + this.shift;

  /** Moves the clock, so that sessions expire and days pass at once. */
  advance(ms: number): void {
    this.shift += ms;
  }

  nextId(): number {
    return ++this.lastId;
  }

  usersOf(orgId: number): User[] {
    return [...this.users.values()].filter((user) => user.orgId === orgId);
  }

  bandsOf(orgId: number): Band[] {
    return [...this.bands.values()].filter((band) => band.orgId === orgId);
  }
}
