import { inject, Service } from '@angular/core';
import { environment } from '#env';
import { AppInfoService } from '#app/core/config/app-info.service';
import type { ServiceId } from '#app/core/config/product-config';
import { serverClock } from '#app/core/state/server-clock';
import { StorageService } from '#app/core/storage/storage.service';
import { readClaims, userOfToken } from './jwt-claims';

/** Names of the cookies that hold the tokens. Phone apps store the tokens under the same names. */
const keys: Record<ServiceId, string> = { qlvo: 'jwt', cogwick: 'jwt_cw' };

const DAY_SECONDS = 86_400;

/**
 * Keeps the session token, and the sibling product's token. Every client reads them from here for each request.
 *
 * All tabs share the cookies. When another user has signed in in another tab, the cookies are that user's: this page
 * then has no token, and leaves theirs alone.
 */
@Service()
export class JwtService {
  private readonly appInfo = inject(AppInfoService);
  private readonly storage = inject(StorageService);

  /** The session token that this page saved last; live games sign in with it. */
  jwt: string | null = null;

  /**
   * The number of the current session. It changes when a session ends, when a new one begins and when the user changes.
   * A call notes the number when it is sent: what its answer says about the session doesn't concern a later one.
   */
  session = 0;

  private embeddedJwt: string | null = null;
  /** The user whose token this page saved last. */
  private userId: number | null = null;
  /** Tokens that the browser has refused to keep as cookies. They last as long as the page. */
  private readonly unkept = new Map<ServiceId, string>();

  async saveJwt(token: string, service: ServiceId = 'qlvo'): Promise<void> {
    const key = this.serviceKey(service);
    if (service === 'qlvo') {
      const userId = userOfToken(token);
      if (this.userId && (!this.jwt || userId !== this.userId)) this.session++;
      this.jwt = token;
      this.userId = userId;
    }
    if (!this.isWebBuild) return this.storage.setItem(key, token);

    const before = this.unkept.get(service) ?? readCookie(key);
    const { exp } = readClaims(token) ?? {};
    const seconds = exp ? exp - Math.floor(serverClock.now() / 1000) : DAY_SECONDS;
    this.unkept.delete(service);
    writeCookie(key, token, seconds, 'Strict');
    // A browser that refuses a strict cookie may keep a lax one.
    if (readCookie(key) !== token) writeCookie(key, token, seconds, 'Lax');
    if (readCookie(key) !== token) this.unkept.set(service, token);
    // The sibling product's token may be left from a user whose session has run out.
    if (service === 'qlvo' && userOfToken(before) !== this.userId) await this.clearJwt('cogwick');
  }

  /**
   * Saves a token that came with an answer, if the session is still the same, in this tab and in the others.
   * @param session the value of `session` when the call was sent
   */
  async renewJwt(token: string, session: number): Promise<void> {
    serverClock.learnFrom(readClaims(token));
    if (session === this.session && !this.isOver()) await this.saveJwt(token);
  }

  async getJwt(service: ServiceId = 'qlvo'): Promise<string | null> {
    const key = this.serviceKey(service);
    if (this.embeddedJwt) return this.embeddedJwt;
    if (!this.isWebBuild) return this.storage.getItem<string>(key);
    return this.unkept.get(service) ?? (this.isTakenOver() ? null : readCookie(key));
  }

  async clearJwt(service: ServiceId = 'qlvo'): Promise<void> {
    const key = this.serviceKey(service);
    if (service === 'qlvo') {
      this.jwt = null;
      this.session++;
    }
    if (!this.isWebBuild) return this.storage.removeItem(key);
    this.unkept.delete(service);
    if (!this.isTakenOver()) writeCookie(key, '', 0, 'Strict');
  }

  /** Whether this page's session has ended in another tab, or has been replaced there by another user's. */
  isOver(): boolean {
    if (!this.jwt || !this.isWebBuild || this.embeddedJwt || this.unkept.has('qlvo')) return false;
    return userOfToken(readCookie(keys.qlvo)) !== this.userId;
  }

  /** Whether another user has signed in in another tab. What all tabs share is then that user's. */
  isTakenOver(): boolean {
    const holder = userOfToken(readCookie(keys.qlvo));
    return !!this.userId && !!holder && holder !== this.userId;
  }

  /** Takes a token from the page that embeds the client. While it is set, it is used for every service. */
  setEmbeddedJwt(token: string | null): void {
    this.embeddedJwt = token;
  }

  serviceKey(service: ServiceId): string {
    if (!Object.hasOwn(keys, service)) throw new Error(`No session token of a service "${service}"`);
    return keys[service];
  }

  /** The device clock in whole seconds. */
  clientTimestamp(): number {
    return Math.round(Date.now() / 1000);
  }

  /** The device clock in milliseconds, although the name says microseconds. */
  clientTimestampMicro(): number {
    return Date.now();
  }

  private get isWebBuild(): boolean {
    return this.appInfo.appType === 'webApp';
  }
}

/** @param seconds how long the cookie is kept. A date of expiry would be wrong where the device's clock is */
function writeCookie(name: string, value: string, seconds: number, sameSite: 'Strict' | 'Lax'): void {
  const secure = environment.production ? '; Secure' : '';
  document.cookie = `${name}=${encodeURIComponent(value)}; max-age=${seconds}; path=/; SameSite=${sameSite}${secure}`;
}

function readCookie(name: string): string | null {
  const entry = document.cookie.split('; ').find((cookie) => cookie.startsWith(`${name}=`));
  return entry ? decodeURIComponent(entry.slice(name.length + 1)) || null : null;
}
