import type { ContentfulStatusCode } from 'hono/utils/http-status';
import { RoleId } from '#app/core/state/codes';
import { type World } from '#local/world/world';
import { type Band, type Org, type User } from '#local/world/records';

/** Where pages on this machine come from, which alone may use this service. */
export const localOrigin = /^https?:\/\/([\w-]+\.)?(localhost|127\.0\.0\.1)(:\d+)?$/;

/** What a call answers when it refuses; the body reaches the client as it stands. */
export class Refusal extends Error {
  readonly status: ContentfulStatusCode;
  readonly body: Record<string, unknown>;

  constructor(status: ContentfulStatusCode, body: Record<string, unknown>) {
    super(`Refused with ${status}`);
    this.status = status;
    this.body = body;
  }
}

/** Refuses with a code that the client knows, and with words for people. */
export const refusal = (error: string, message: string, status: ContentfulStatusCode = 422): Refusal =>
  new Refusal(status, { error, message });

/** An answer that is no JSON, with its content type. */
export class FileReply {
  readonly content: Uint8Array | string;
  readonly type: string;

  constructor(content: Uint8Array | string, type: string) {
    this.content = content;
    this.type = type;
  }
}

export const htmlReply = (page: string): FileReply => new FileReply(page, 'text/html; charset=utf-8');

/** An answer that also signs somebody in: the session token travels in the envelope of legacy replies. */
export class SignedIn {
  readonly data: unknown;
  readonly token: string;

  constructor(data: unknown, token: string) {
    this.data = data;
    this.token = token;
  }
}

export interface Claims {
  /** The user's id. */
  readonly sub: number;
  /** The organisation in which the session works. For a trust's people that may be one of its schools. */
  readonly oid: number;
  /** The user's role. */
  readonly rid: number;
  /** The staff member who acts as this user. No call here lets anybody do so yet. */
  readonly aid?: number;
  /** The device that signed in. */
  readonly did?: string;
  readonly curfewExpiryTs?: number;
  /** The same as `oid`. Only tokens of the sibling product have it. */
  readonly orgId?: number;
  readonly iat: number;
  readonly exp: number;
}

/** One request, as the function that answers it gets it. `Body` is what the client sends. */
export interface Call<Body = unknown> {
  readonly world: World;
  readonly body: Body;
  readonly params: Readonly<Record<string, string>>;
  readonly query: Readonly<Record<string, string>>;
  readonly headers: Readonly<Record<string, string>>;
  /** This service's own address, without a path. */
  readonly origin: string;
  /** Who is signed in; refuses with 401 when nobody is. */
  readonly me: User;
  readonly claims: Claims;
  /** Reads a token that came in the body; refuses one that is not valid. */
  readToken(token: string): Promise<Claims>;
  /** The organisation of the session. */
  readonly org: Org;
  /**
   * Finds an organisation that the session may work in: its own, one under its trust, or any for the service's staff.
   */
  orgOf(id: number | string): Org;
  /** Finds a user of such an organisation. A pupil can find only himself or herself. */
  userOf(id: number | string): User;
  /** Finds a class of such an organisation. A pupil can find only the own classes. */
  bandOf(id: number | string): Band;
  /** Makes the token of a new session, or of the same session prolonged. */
  token(user: User, claims?: Partial<Claims>): Promise<string>;
}

export type Handler = (call: Call<never>) => unknown;

/** Calls of one family, by their name; each needs a signed-in user unless it is marked otherwise. */
export type Calls = Readonly<Record<string, Handler>>;

type Access = 'anyone' | 'adult' | 'staff';
const access = new WeakMap<Handler, Access>();

function marked(handler: Handler, who: Access): Handler {
  access.set(handler, who);
  return handler;
}

/** A call that needs no signed-in user. */
export const open = <Body>(handler: (call: Call<Body>) => unknown): Handler => marked(handler, 'anyone');

/** A call that refuses pupils. */
export const adult = <Body>(handler: (call: Call<Body>) => unknown): Handler => marked(handler, 'adult');

/** A call for the service's own staff. */
export const staff = <Body>(handler: (call: Call<Body>) => unknown): Handler => marked(handler, 'staff');

/** Refuses whoever may not use this call. */
export function checkAccess(handler: Handler, call: Call): void {
  const who = access.get(handler);
  if (who === 'anyone') return;
  const { me } = call;
  if ((who === 'adult' && me.role === RoleId.Student) || (who === 'staff' && !me.staff)) {
    throw new Refusal(403, { error: 'notAllowed' });
  }
}
