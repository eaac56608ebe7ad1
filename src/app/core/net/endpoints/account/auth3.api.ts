import { inject, Service } from '@angular/core';
import { NestService } from '#app/core/net/clients/nest.service';
import { withTimeout } from '#app/core/platform/with-timeout';
import type { LoginSummary } from '#app/core/session/account/session-records';

/** Whoever signs in learns that no answer comes, and can try again; one that comes later is left. */
const SIGN_IN_LIMIT_MS = 30_000;
const RE_AUTHENTICATE_LIMIT_MS = 10_000;
const withSummary = { includeSummary: true };

/** A new session without its summary. */
interface TokenReply {
  jwt: string;
  [further: string]: unknown;
}

/**
 * Answer to a school's outside sign-in: a pupil gets a token for the legacy sign-in alone, everybody else the whole
 * summary.
 */
type OutsideSignInReply = { isStudent: true; token: string } | (LoginSummary & { isStudent?: false });

/** What the server says to a heartbeat. */
interface HeartbeatReply {
  /** Seconds until the next one. */
  hb: number;
  /** The device that holds the session. */
  did: string;
}

/** The new login API. Every call rejects on failure. */
@Service()
export class Auth3Api {
  private readonly nest = inject(NestService);

  loginEmail(email: string, password: string): Promise<LoginSummary> {
    return this.signIn('email', { email, password });
  }

  loginOrg(
    orgId: number,
    username: string,
    password: string,
    kind: 'pw' | 'pin',
    orgType: 'school' | 'family' | 'tutor',
  ): Promise<LoginSummary> {
    return this.signIn(`un/${kind}/${orgType}/${orgId}`, { username, password });
  }

  hb(): Promise<HeartbeatReply> {
    return this.nest.get('auth3/hb');
  }

  /** Renews the token; gives up after ten seconds. */
  async reAuthenticate(includeSummary = true): Promise<LoginSummary> {
    let timer: ReturnType<typeof setTimeout> | undefined;
    const limit = new Promise<never>((_, reject) => {
      timer = setTimeout(() => reject(new Error('reAuthenticate timed out after 10s')), RE_AUTHENTICATE_LIMIT_MS);
    });
    try {
      // Ended, too: browsers let the next call of the same address wait for one that is still open.
      const query = includeSummary ? withSummary : undefined;
      const reply = this.nest.get<LoginSummary>('auth3/token/refresh', query, RE_AUTHENTICATE_LIMIT_MS);
      return await Promise.race([reply, limit]);
    } finally {
      clearTimeout(timer);
    }
  }

  logout(reason: string): Promise<unknown> {
    return this.nest.post('auth3/logout', { reason }, undefined, { silent: true });
  }

  loginWithResetKey(key: string): Promise<LoginSummary> {
    return this.signIn(`key/${this.nest.sanitizeUrlSegment(key)}`, {});
  }

  loginWithMagicLink(token: string): Promise<LoginSummary> {
    return this.signIn(`magic-link/${this.nest.sanitizeUrlSegment(token)}`, {});
  }

  classLinkSSOLogin(token: string, did: string | null): Promise<OutsideSignInReply> {
    return limited(this.nest.post('auth3/token/classLink', { token, did }));
  }

  myLoginSSOLogin(token: string, did: string | null, domain: string): Promise<OutsideSignInReply> {
    return limited(this.nest.post('auth3/token/myLogin', { token, did, domain }));
  }

  connectByEmail(email: string, password: string, serviceId: number | string, token: string): Promise<LoginSummary> {
    return this.signIn(`service/${serviceId}/connect/email`, { email, password, token });
  }

  connectNewAccount(serviceId: number | string, token: string): Promise<LoginSummary> {
    return this.signIn(`service/${serviceId}/connect/new/teacher`, { token });
  }

  unlockAccount(key: string): Promise<unknown> {
    return this.nest.delete(`auth3/locked/${this.nest.sanitizeUrlSegment(key)}`);
  }

  private signIn(path: string, entries: Record<string, string>): Promise<LoginSummary> {
    return limited(this.nest.post(`auth3/${path}`, entries, withSummary));
  }

  // No screen asks for what follows yet

  googleLogin(token: string): Promise<TokenReply> {
    return this.nest.post('auth3/token/google', { token });
  }

  amazonLogin(token: string): Promise<TokenReply> {
    return this.nest.post('auth3/token/amazon', { token });
  }

  msLogin(token: string): Promise<TokenReply> {
    return this.nest.post('auth3/token/ms', { token });
  }

  appleLogin(token: string): Promise<TokenReply> {
    return this.nest.post('auth3/token/apple', { token });
  }

  connectAccount(serviceId: number | string, token: string): Promise<unknown> {
    return this.nest.patch(`auth3/service/${serviceId}/connect`, { token });
  }

  disconnectAccount(serviceId: number | string): Promise<unknown> {
    return this.nest.delete(`auth3/service/${serviceId}`);
  }

  connectedServices(): Promise<unknown> {
    return this.nest.get('auth3/connectedServices');
  }
}

const limited = <T>(answer: Promise<T>): Promise<T> => withTimeout(answer, 'sign-in', SIGN_IN_LIMIT_MS);
