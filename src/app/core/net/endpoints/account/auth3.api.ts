import { inject, Service } from '@angular/core';
import type { Effect } from '#app/core/net/clients/effect';
import { NestService } from '#app/core/net/clients/nest.service';
import { withTimeout } from '#app/core/platform/with-timeout';
import type { LoginSummary } from '#app/core/session/account/session-records';

/**
 * How long a sign-in waits for the server. Then the user learns that no answer came and can try again; a later answer
 * is ignored.
 */
const SIGN_IN_LIMIT_MS = 30_000;
const RE_AUTHENTICATE_LIMIT_MS = 10_000;
const withSummary = { includeSummary: true };

/** The token of a new session, without the summary of who has signed in. */
interface TokenReply {
  jwt: string;
}

/**
 * The answer to a sign-in through a school's outside account. Pupils get a token for the legacy sign-in, everybody else
 * gets the whole summary.
 */
export type OutsideSignInReply = { isStudent: true; token: string } | (LoginSummary & { isStudent?: false });

/** The server's answer to a heartbeat, by which a device asks whether it still holds the session. */
interface HeartbeatReply {
  /** Seconds until the next heartbeat. */
  hb: number;
  /** Id of the device that holds the session. */
  did: string;
}

/** The current sign-in API. Every call rejects when it fails. */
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
      // The error reports know this failure by its words, and leave it out.
      timer = setTimeout(() => reject(new Error('reAuthenticate timed out after 10s')), RE_AUTHENTICATE_LIMIT_MS);
    });
    try {
      // The request itself is ended too. Otherwise the browser would let the next call to this address wait for it.
      const query = includeSummary ? withSummary : undefined;
      const reply = this.nest.get<LoginSummary>('auth3/token/refresh', query, RE_AUTHENTICATE_LIMIT_MS);
      return await Promise.race([reply, limit]);
    } finally {
      clearTimeout(timer);
    }
  }

  logout(reason: string): Promise<unknown> {
    return this.nest.post('once', 'auth3/logout', { reason }, undefined, { silent: true });
  }

  loginWithResetKey(key: string): Promise<LoginSummary> {
    return this.signIn(`key/${this.nest.sanitizeUrlSegment(key)}`, {});
  }

  loginWithMagicLink(token: string): Promise<LoginSummary> {
    return this.signIn(`magic-link/${this.nest.sanitizeUrlSegment(token)}`, {});
  }

  classLinkSSOLogin(token: string, did: string | null): Promise<OutsideSignInReply> {
    return limited(this.nest.post('once', 'auth3/token/classLink', { token, did }));
  }

  myLoginSSOLogin(token: string, did: string | null, domain: string): Promise<OutsideSignInReply> {
    return limited(this.nest.post('once', 'auth3/token/myLogin', { token, did, domain }));
  }

  connectByEmail(email: string, password: string, serviceId: number | string, token: string): Promise<LoginSummary> {
    return this.signIn(`service/${serviceId}/connect/email`, { email, password, token });
  }

  connectNewAccount(serviceId: number | string, token: string): Promise<LoginSummary> {
    return this.signIn(`service/${serviceId}/connect/new/teacher`, { token }, 'once');
  }

  unlockAccount(key: string): Promise<unknown> {
    return this.nest.delete('remove', `auth3/locked/${this.nest.sanitizeUrlSegment(key)}`);
  }

  /** @param effect signing in alone changes nothing: where the answer is lost, the user simply tries again */
  private signIn(path: string, entries: Record<string, string>, effect: Effect = 'read'): Promise<LoginSummary> {
    return limited(this.nest.post(effect, `auth3/${path}`, entries, withSummary));
  }

  // No screen asks for what follows yet

  googleLogin(token: string): Promise<TokenReply> {
    return this.nest.post('once', 'auth3/token/google', { token });
  }

  amazonLogin(token: string): Promise<TokenReply> {
    return this.nest.post('once', 'auth3/token/amazon', { token });
  }

  msLogin(token: string): Promise<TokenReply> {
    return this.nest.post('once', 'auth3/token/ms', { token });
  }

  appleLogin(token: string): Promise<TokenReply> {
    return this.nest.post('once', 'auth3/token/apple', { token });
  }

  connectAccount(serviceId: number | string, token: string): Promise<unknown> {
    return this.nest.patch('once', `auth3/service/${serviceId}/connect`, { token });
  }

  disconnectAccount(serviceId: number | string): Promise<unknown> {
    return this.nest.delete('remove', `auth3/service/${serviceId}`);
  }

  connectedServices(): Promise<unknown> {
    return this.nest.get('auth3/connectedServices');
  }
}

const limited = <T>(answer: Promise<T>): Promise<T> => withTimeout(answer, 'sign-in', SIGN_IN_LIMIT_MS);
