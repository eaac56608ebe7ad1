import { type World } from '#local/world/world';
import { type Org, type User } from '#local/world/records';

/** What a call answers when it refuses; the body reaches the client as it stands. */
export class Refusal extends Error {
  readonly status: number;
  readonly body: Record<string, unknown>;

  constructor(status: number, body: Record<string, unknown>) {
    super(`Refused with ${status}`);
    this.status = status;
    this.body = body;
  }
}

/** A binary answer with its content type. */
export class FileReply {
  readonly content: Uint8Array | string;
  readonly type: string;

  constructor(content: Uint8Array | string, type: string) {
    this.content = content;
    this.type = type;
  }
}

export interface Claims {
  readonly sub: number;
  readonly oid: number;
  readonly rid: number;
  /** the staff member who acts as this user */
  readonly aid?: number;
  /** the device that signed in */
  readonly did?: string;
  readonly curfewExpiryTs?: number;
  readonly iat: number;
  readonly exp: number;
}

/** One request, as the function that answers it sees it. `Body` is what the client sends. */
export interface Call<Body = unknown> {
  readonly world: World;
  readonly body: Body;
  readonly params: Readonly<Record<string, string>>;
  readonly query: Readonly<Record<string, string>>;
  readonly headers: Readonly<Record<string, string>>;
  /** this service's own address, without a path */
  readonly origin: string;
  /** who is signed in; refuses with 401 when nobody is */
  readonly me: User;
  readonly claims: Claims;
  /** who is signed in, when that is an adult; refuses pupils with 403 */
  readonly manager: User;
  /** the organisation of the session */
  readonly org: Org;
  /** an organisation that the session may work in: its own, one under its trust, any for the service's staff */
  orgOf(id: number | string): Org;
  /** a user of such an organisation; a pupil reaches nobody but himself */
  userOf(id: number | string): User;
  /** the token of a new session, or of the same session prolonged */
  token(user: User, claims?: Partial<Claims>): Promise<string>;
}

export type Handler = (call: Call<never>) => unknown;

/** Calls of one family, by their name; each needs a signed-in user unless it is marked `open`. */
export type Calls = Readonly<Record<string, Handler>>;

const openHandlers = new WeakSet<Handler>();

/** Marks a call that needs no signed-in user. */
export function open<Body>(handler: (call: Call<Body>) => unknown): Handler {
  openHandlers.add(handler);
  return handler;
}

export function isOpen(handler: Handler): boolean {
  return openHandlers.has(handler);
}
