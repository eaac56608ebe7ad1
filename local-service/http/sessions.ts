import { randomBytes } from 'node:crypto';
import { sign, verify } from 'hono/jwt';
import { type Claims, Refusal } from '#local/http/calls';
import { type User } from '#local/world/records';

const sessionSeconds = 12 * 3600;

/** Issues and reads the signed session tokens. The key lives as long as the service runs. */
export class Sessions {
  private readonly key = randomBytes(32).toString('base64url');
  private readonly now: () => number;

  /** @param now the service's clock in milliseconds */
  constructor(now: () => number) {
    this.now = now;
  }

  issue(user: User, claims: Partial<Claims> = {}): Promise<string> {
    const iat = Math.floor(this.now() / 1000);
    // A curfew ends the session of a pupil early.
    const exp = Math.min(iat + sessionSeconds, Math.floor((claims.curfewExpiryTs ?? Infinity) / 1000));
    return sign(
      { ...claims, sub: user.id, oid: claims.oid ?? user.orgId, rid: user.role, iat, exp },
      this.key,
      'HS256',
    );
  }

  /** The claims of a request's bearer token; nothing without a token. */
  async read(authorization: string | undefined): Promise<Claims | undefined> {
    const token = authorization?.match(/^Bearer (.+)$/)?.[1];
    if (!token) return undefined;
    const payload = await verify(token, this.key, { alg: 'HS256', exp: false, iat: false }).catch(() => {
      throw new Refusal(401, { error: 'invalidToken' });
    });
    const claims = payload as unknown as Claims;
    if (claims.exp * 1000 <= this.now()) throw new Refusal(401, { error: 'expired' });
    return claims;
  }

  /** Whether half of the session's time is over. Replies then carry a new token. */
  isAgeing(claims: Claims): boolean {
    return this.now() / 1000 > (claims.iat + claims.exp) / 2;
  }
}
