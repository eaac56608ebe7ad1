/** The parts of a session token that the client reads. Ids may arrive as numeric texts. */
export interface JwtClaims {
  /** Id of the user. */
  sub?: number | string;
  /** Id of the organisation. */
  oid?: number | string;
  /** Id of the user's role. */
  rid?: number | string;
  /** Only present while a member of the staff acts as this user. */
  aid?: unknown;
  /** When the token was issued, in unix seconds; `exp` is when it expires. */
  iat?: number;
  exp?: number;
  /** Only tokens of the legacy sign-in have it. */
  type_of_school?: unknown;
  admin?: unknown;
  /** When the curfew ends the session, in milliseconds. */
  curfewExpiryTs?: number;
  /** The organisation's id in the sibling product. Only that product's tokens have it. */
  orgId?: number | string;
}

/** Reads a token without checking its signature. Null when it can't be read. */
export function readClaims(token: string | null | undefined): JwtClaims | null {
  if (!token) return null;
  try {
    const payload = token.split('.')[1].replace(/-/g, '+').replace(/_/g, '/');
    const bytes = Uint8Array.from(atob(payload), (character) => character.charCodeAt(0));
    const claims: unknown = JSON.parse(new TextDecoder().decode(bytes));
    return typeof claims === 'object' ? (claims as JwtClaims) : null;
  } catch {
    return null;
  }
}

/** Whether the service gives a new token for this one. For those of the legacy sign-in it doesn't. */
export const isRenewable = ({ sub, type_of_school, admin }: JwtClaims): boolean =>
  !!admin || (!!sub && type_of_school === undefined);

/** Id of the user that a token belongs to; null when the token doesn't say. */
export const userOfToken = (token: string | null | undefined): number | null => Number(readClaims(token)?.sub) || null;
