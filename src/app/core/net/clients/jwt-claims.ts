/** What the client reads of a session token. Ids may arrive as numeric texts. */
export interface JwtClaims {
  /** User. */
  sub?: number | string;
  /** Organisation. */
  oid?: number | string;
  /** Role. */
  rid?: number | string;
  /** Present while a staff member acts as this user. */
  aid?: unknown;
  /** Issued and expiring, in unix seconds. */
  iat?: number;
  exp?: number;
  /** Marks tokens of the legacy sign-in. */
  type_of_school?: unknown;
  admin?: unknown;
  /** When the curfew ends the session, in milliseconds. */
  curfewExpiryTs?: number;
  /** The sibling product's token only: the product organisation it belongs to. */
  orgId?: number | string;
}

/** The claims of a token, read without checking its signature; none when it can't be read. */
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

/** Id of the user whose token it is; none when it doesn't say. */
export const userOfToken = (token: string | null | undefined): number | null => Number(readClaims(token)?.sub) || null;
