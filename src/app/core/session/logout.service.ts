import { DOCUMENT, inject, Service, signal } from '@angular/core';
import { Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { A11yService } from '#app/core/display/a11y.service';
import { NoticesService } from '#app/core/display/notices.service';
import { ThemeService } from '#app/core/display/theme/theme.service';
import { JwtService } from '#app/core/net/clients/jwt.service';
import { SummaryCache } from '#app/core/net/clients/summary-cache';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import { AppStore } from '#app/core/state/app.store';
import { hoursAndMinutes, normaliseCurfew } from '#app/core/state/curfew';
import { isPlayAddress } from '#app/core/state/page-address';
import { defaultUserSettings } from '#app/core/state/user-settings';
import { clearDevice } from '#app/core/storage/clear-device';
import { StorageService } from '#app/core/storage/storage.service';
import { tabMemory } from '#app/core/storage/tab-memory';
import { leavePurchasesOfOthers } from './begun-purchases';
import { SessionHost } from './session-host';

/**
 * Says why a session ends. With 15 and 16 the service has ended it, and the sign-in page follows; all others lead to the
 * goodbye page. 100 means that another member of the family goes on, and "multidevice" that another device has taken the
 * session over. The remaining numbers only tell logouts apart, as the reason does that goes with each.
 */
export type LogoutCode = number | 'multidevice';

const isEndedByService = (code: LogoutCode): boolean => code === 15 || code === 16;

const LAST_ACTIVE_KEY = 'last_active';
const ACTIVE_EVERY_MS = 60_000;
const INACTIVE_AFTER_MS = 300_000;

/**
 * Ends sessions: every logout of the client comes through here. It forgets what belongs to the user. What belongs to the
 * device stays: its id, the language that a visitor has chosen, the games that are still to be saved, and what lets its
 * users sign in without a connection.
 */
@Service()
export class LogoutService {
  private readonly store = inject(AppStore);
  private readonly storage = inject(StorageService);
  private readonly jwt = inject(JwtService);
  private readonly summaries = inject(SummaryCache);
  private readonly reports = inject(ErrorReportService);
  private readonly themes = inject(ThemeService);
  private readonly a11y = inject(A11yService);
  private readonly translate = inject(TranslateService);
  private readonly router = inject(Router);
  private readonly host = inject(SessionHost);
  private readonly document = inject(DOCUMENT);
  private readonly notices = inject(NoticesService);
  private tracking = false;

  /**
   * A logout that waits until the user leaves the game's page with its results, because the service has ended the
   * session during a game. `isTold` once the user has read so.
   */
  readonly afterPage = signal<{ code: LogoutCode; reason: string; isTold?: boolean } | null>(null);

  /** Set while somebody reads that the session is over. Others may find out meanwhile, as calls of the same page. */
  private ending?: Promise<boolean>;

  /**
   * Ends the session. If the service has ended it, the user reads so first, over the page with what was being done.
   * @param navigate false keeps the page
   * @param clear false keeps the session's data
   * @returns once no trace of the session's tokens is left, so that a new token may be saved
   */
  async logout(code: LogoutCode, reason = 'default_logout', navigate = true, clear = true): Promise<boolean> {
    const isTold = this.afterPage()?.isTold;
    this.afterPage.set(null);
    if (isTold || !this.isUnasked(code, reason)) return this.end(code, reason, navigate, clear);
    const key = this.isOnlineAgain(code, reason) ? 'LOGIN.onlineAgain' : 'LOGIN.sessionOver';
    const { session } = this.jwt;
    const token = this.jwt.getJwt();
    this.ending ??= this.notices
      .read({ message: { key } })
      .then(async () => {
        // Meanwhile the user may have signed out otherwise, and the next one be signed in; or the same user may have
        // signed in again in another tab, and this page shares that session.
        const present = await this.jwt.getJwt();
        const isRenewed = !!present && present !== (await token);
        return session === this.jwt.session && !isRenewed && this.end(code, reason, navigate, clear);
      })
      .finally(() => (this.ending = undefined));
    return this.ending;
  }

  private async end(code: LogoutCode, reason: string, navigate: boolean, clear: boolean): Promise<boolean> {
    const { store } = this;
    this.reports.resetReporting();
    if (reason === 'curfew') this.showCurfewMessage();
    const cleared = clear ? this.clearSession() : undefined;
    store.isLoggedIn$.next(false);
    store.loginHeartbeatCheck = null;
    this.expireCookie('PHPSESSID');
    // Without a user, the settings are those that a visitor has chosen for the sign-in page: they stay.
    const hadUser = !!store.user;
    if (clear) store.reset();
    if (clear && hadUser) {
      tabMemory.clear();
      this.forgetSettings();
    }
    this.themes.setMaterialTheme(store.defaultTheme, false).catch(() => undefined);
    store.ready = true;
    store.appReady$.next(true);
    this.host.shutDownHelpChat?.();
    const [landed] = await Promise.all([
      navigate ? this.goTo(isEndedByService(code) ? '/auth' : '/auth/logout') : true,
      cleared,
    ]);
    if (navigate) this.host.closeDialogs?.();
    return landed;
  }

  /** Whether the user is in a game or reads its results. If so, the logout follows when that page is left. */
  waitsForPage(code: LogoutCode, reason: string): boolean {
    const isPlaying = this.isPlaying();
    if (isPlaying) this.afterPage.update((logout) => logout ?? { code, reason });
    return isPlaying;
  }

  /**
   * Asks whoever has signed in without a connection to log in once more: the service has just refused their game, since
   * it doesn't know them. Nobody is asked in the middle of the next game.
   */
  askAgainOnline(): void {
    if (this.isOnlineAgain(15, '') && !this.isPlaying()) void this.logout(15, 'online_again');
  }

  /**
   * Forgets both session tokens, and what the tabs share of the session; a failing storage does not stop a logout. If
   * another user has signed in in another tab, all that is theirs and stays.
   */
  async clearSession(): Promise<void> {
    const { jwt, storage, store, summaries } = this;
    const shared = jwt.isTakenOver() ? [] : [summaries.clear(), store.user && leavePurchasesOfOthers(storage)];
    await Promise.allSettled([jwt.clearJwt('qlvo'), jwt.clearJwt('cogwick'), ...shared]);
  }

  /** Says when the school lets its pupils in again. */
  showCurfewMessage(): void {
    const window = normaliseCurfew(this.store.org?.curfew);
    if (!window) return;
    const [startTime, endTime] = [window.startTime, window.endTime].map((time) => hoursAndMinutes(time));
    const title: string = this.translate.instant('userPage.curfew');
    const message: string = this.translate.instant('LOGIN.curfewLogoutMessage', { startTime, endTime });
    void this.notices.alert({ title, message });
  }

  /** In phone apps, notes every minute that a school's app is in use. It runs until the app ends. */
  init(): void {
    const { isMobileBuild, isFamily, isTutor } = this.store;
    if (this.tracking || !isMobileBuild || isFamily || isTutor) return;
    this.tracking = true;
    const note = () => void this.storage.setItem(LAST_ACTIVE_KEY, Date.now()).catch(() => undefined);
    note();
    setInterval(note, ACTIVE_EVERY_MS);
  }

  /** Whether a school's phone app has not been in use for more than five minutes. */
  async checkInactiveUser(isSchool: boolean): Promise<boolean> {
    if (!this.store.isMobileBuild || !isSchool) return false;
    const lastActive = Number(await this.storage.getItem(LAST_ACTIVE_KEY));
    return lastActive > 0 && Date.now() - lastActive > INACTIVE_AFTER_MS;
  }

  /** Forgets everybody who has used this device, before somebody comes in with a token from outside. */
  async asyncLogouts(): Promise<void> {
    await Promise.all([this.jwt.clearJwt('qlvo'), this.jwt.clearJwt('cogwick'), this.reset()]);
  }

  /** Forgets everything that this device knows of its users, except games that still have to be saved. */
  async reset(): Promise<void> {
    this.reports.resetReporting();
    for (const cookie of this.document.cookie.split('; ')) this.expireCookie(cookie.split('=')[0]);
    await clearDevice(this.storage);
  }

  /**
   * Forgets everything after a sign-in that went wrong, and loads the client anew. The address then tells the sign-in
   * page of it.
   */
  async resetV2(): Promise<void> {
    this.store.ready = false;
    await this.reset();
    // This removes what a late write has put back meanwhile.
    await this.reset();
    const { location, history } = this.document.defaultView!;
    const address = new URL(location.href);
    address.searchParams.set('status', address.searchParams.has('status') ? '2' : '1');
    history.replaceState(null, '', address);
    location.reload();
  }

  /**
   * Whether the session ends only because the connection is back. Whoever has signed in without one has no token, so
   * the server doesn't know them.
   */
  private isOnlineAgain(code: LogoutCode, reason: string): boolean {
    return this.isUnasked(code, reason) && !this.store.offline && !this.jwt.jwt;
  }

  /** Whether the service has ended the session, and not its user. */
  private isUnasked(code: LogoutCode, reason: string): boolean {
    return this.store.isLoggedIn && (isEndedByService(code) || reason === 'expiredLogin');
  }

  /** Gives a shared device its first display and game settings back for the next user. */
  private forgetSettings(): void {
    this.store.settings = defaultUserSettings();
    this.a11y.setFontFamily();
    this.a11y.setFontSize();
    this.a11y.setDeclutter();
    this.a11y.setRemSize();
  }

  private isPlaying(): boolean {
    return isPlayAddress(this.router.url);
  }

  /** Opens the page after the logout. It may fail to load without a connection; the session is over all the same. */
  private goTo(address: string): Promise<boolean> {
    return this.router.navigateByUrl(address).catch((error) => {
      console.warn('The page after the logout did not open', error);
      return false;
    });
  }

  private expireCookie(name: string): void {
    if (name) this.document.cookie = `${name}=; path=/; expires=Thu, 01 Jan 1970 00:00:01 GMT`;
  }
}
