import { DOCUMENT, inject, Service, signal } from '@angular/core';
import { defer, firstValueFrom, Subject, type Observable } from 'rxjs';
import { environment } from '#env';
import { AppInfoService } from '#app/core/config/app-info.service';
import { BandService } from '#app/core/domain/band.service';
import { formatCorrectBandName } from '#app/core/domain/band-list';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { isRenewable, readClaims } from '#app/core/net/clients/jwt-claims';
import { JwtService } from '#app/core/net/clients/jwt.service';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { SummaryCache } from '#app/core/net/clients/summary-cache';
import { jsonWithoutSecrets } from '#app/core/net/clients/without-secrets';
import { AuthApi } from '#app/core/net/endpoints/account/auth.api';
import { LogApi } from '#app/core/net/endpoints/log/log.api';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import { withTimeout } from '#app/core/platform/with-timeout';
import type { UserStatsRecord } from '#app/core/state/app.store';
import { endOfOpenHours } from '#app/core/state/curfew';
import { serverClock } from '#app/core/state/server-clock';
import { FamilyStore } from '#app/core/storage/family.store';
import { Play2Store } from '#app/core/storage/play2.store';
import { StorageService } from '#app/core/storage/storage.service';
import { Auth3Service } from './auth3.service';
import { isFamilyOrg, isTutorOrg, processRoles } from '#app/core/session/account/build-records';
import { type LogoutCode, LogoutService } from './logout.service';
import { OfflineGamesService } from '#app/core/session/offline/offline-games.service';
import { hasProduct, orgProductInfo } from '#app/core/session/account/org-products';
import { SessionAccess } from '#app/core/session/account/session-access';
import { knownSpeed } from '#app/core/session/account/known-speed';
import type { BandType, LegacyLoginReply, OrgRecord, UserBand } from '#app/core/session/account/session-records';

interface LegacyCredentials {
  username?: string;
  email?: string;
  password?: string;
  pin?: string;
  orgId?: number;
}

/** Loads code that the user will need next. */
export type LoginTask = () => unknown;

/** The logout code with which another member of the family goes on. */
const NEXT_MEMBER = 100;

const UNSAVED_GAMES_AFTER_MS = 3000;
const MEMBERS_LIMIT_MS = 10_000;

class UnreadableToken extends Error {}

/** Restores the session at start-up, signs in on the legacy API, and ends sessions. */
@Service()
export class AuthService extends SessionAccess {
  private readonly auth3 = inject(Auth3Service);
  private readonly logoutService = inject(LogoutService);
  private readonly appInfo = inject(AppInfoService);
  private readonly jwt = inject(JwtService);
  private readonly summaries = inject(SummaryCache);
  private readonly storage = inject(StorageService);
  private readonly api = inject(AuthApi);
  private readonly legacyApi = inject(QlvoApi);
  private readonly log = inject(LogApi);
  private readonly reports = inject(ErrorReportService);
  private readonly offlineGames = inject(OfflineGamesService);
  private readonly bands = inject(BandService);
  private readonly family = inject(FamilyStore);
  private readonly play = inject(Play2Store);
  private readonly document = inject(DOCUMENT);

  /**
   * Emits loaders of code to run as soon as the sign-in page knows that a pupil is there; the next stream does it for
   * teachers.
   */
  readonly studentLoginTasks$ = new Subject<LoginTask>();
  readonly teacherLoginTasks$ = new Subject<LoginTask>();
  /** Emits when the back control of the sign-in page is pressed. */
  readonly loginPageBackPressed$ = new Subject<void>();

  /** The user whose session is still to be restored, while the service hasn't been reached. The name may be unknown. */
  readonly waitingSession = signal<{ name?: string } | null>(null);

  /** When the school's hours end, in milliseconds. */
  private endOfHours: number | null = null;

  constructor() {
    super();
    this.store.isLoggedIn$.subscribe((isLoggedIn) => {
      // The hours of one school don't apply to the next user of a shared device.
      this.endOfHours = null;
      if (!isLoggedIn) return;
      this.waitingSession.set(null);
      void this.noteEndOfHours();
    });
  }

  /** Restores the session of the stored token. Emits once, when it is clear whether somebody is signed in. */
  init(): Observable<void> {
    return this.checkCurrentUser();
  }

  checkCurrentUser(target?: string | null, forceFreshSummary = false): Observable<void> {
    return defer(() => this.restoreSession(target, forceFreshSummary));
  }

  /** Restores the session again, with fresh data, after a change to the account. */
  async reAuthenticate(target?: string | null): Promise<void> {
    this.store.ready = false;
    await this.restoreSession(target, true);
  }

  /**
   * Signs in on the legacy API with the stored token.
   * @param fromApp first checks that the phone app was in use lately, and opens the family's side navigation
   * @param context what the caller knows; it is logged when the sign-in fails
   */
  login2(target?: string | null, fromApp = false, context?: unknown): Observable<LegacyLoginReply | null> {
    return defer(async () => {
      let reply: LegacyLoginReply | null = null;
      try {
        reply = await firstValueFrom(this.api.loginInfo(), { defaultValue: null });
        const isSchool = !isFamilyOrg(reply?.organisation) && !isTutorOrg(reply?.organisation);
        if (fromApp && reply?.organisation && (await this.logoutService.checkInactiveUser(isSchool))) {
          await this.logout(1, 'inactive_user');
          return reply;
        }
        if (!reply?.user) {
          await this.logout(1, 'no_user');
          return reply;
        }
        await this.userLoggedIn(reply, target, false, fromApp);
      } catch (error) {
        this.recordFailure(error, reply, context);
        await this.logoutService.resetV2();
      }
      return reply;
    });
  }

  /** Asks the legacy API to let a user in, in place of whoever is signed in. `userLoggedIn` takes up the answer. */
  async loginUnPw2(credentials: LegacyCredentials): Promise<LegacyLoginReply> {
    await this.initDeviceId();
    const reply = await this.api.login4({
      ...credentials,
      device: this.appInfo.appType,
      did: this.store.loginHeartbeatCheck?.did,
      deviceVersion: this.appInfo.version || 'unknown',
    });
    const { user, org, jwt, error, errorCode, errorData, curfewExpiryTime } = (reply ?? {}) as LegacyLoginReply & {
      org?: OrgRecord;
      jwt?: string;
    };
    if (user && this.store.user) {
      await this.logoutService.logout(17, 'next_user', false);
      // The logout has cleared the new user's token, too.
      if (jwt) await this.jwt.saveJwt(jwt);
      await this.initDeviceId();
    }
    return { user, organisation: org, error, errorCode, errorData, curfewExpiryTime };
  }

  /** Fills the store from a legacy answer, or from its copy on this device, and goes to the first screen. */
  async userLoggedIn(
    reply: LegacyLoginReply,
    target?: string | null,
    fromOffline = false,
    familySidebar = false,
  ): Promise<void> {
    const { store } = this;
    const { user, organisation, config } = reply;
    if (!user) throw new Error('The sign-in answer has no user');
    store.user = { ...user, firstName: user.first_name, lastName: user.last_name };
    store.serverConfig = config ?? null;
    if (environment.production && config?.servers?.api) this.legacyApi.baseUrlOverride = config.servers.api;
    store.org = organisation ?? null;

    // The legacy answer has neither permissions nor features: those of the user before must not stay.
    store.permissions = null;
    store.featureToggles = null;
    store.features = [];
    store.roles = processRoles(user.roles);
    store.isStudent = this.isStudent();
    store.isManager = this.isManager();
    store.isAdmin = this.isAdmin();
    store.allowAtmMode = Boolean(Number(organisation?.atmSwitchBack ?? 0));
    store.isLoggedIn = true;
    store.isLoggedIn$.next(true);

    if (fromOffline) await this.useOfflineTables(reply);
    this.setupBaselineRequired();
    this.noteProducts();
    store.userStats = fromOffline ? this.offlineStats(reply) : this.onlineStats();
    this.applySettings(user.settings, store.showAdminInterface);
    this.host.useUserSettingLanguage('userLoggedIn').catch((error) => console.warn('Language not set', error));
    this.assignOrgTypeProps();
    this.logoutService.init();
    await this.setUpRole(user.bands);

    this.host.remindOfTerms?.();
    this.savePendingGames();
    this.host.bootHelpChat?.(user.id).catch((error) => console.warn('No help chat', errorToText(error)));
    store.fullHeight = false;
    await this.userRedirect(target, familySidebar);
    store.ready = true;
    store.appReady$.next(true);
  }

  /** Ends the session, and tells the service of it. */
  async logout(code: LogoutCode, reason = ''): Promise<boolean> {
    if (code === NEXT_MEMBER && this.store.isFamily) await this.learnFamily();
    const { user, org } = this.store;
    if (user && !isFamilyOrg(org) && !isTutorOrg(org)) this.auth3.logout(reason);
    return this.logoutService.logout(code, reason);
  }

  /**
   * Ends the session when the school's hours are over, or when the service has ended it during a game. Whoever plays
   * may finish the page, so this is asked after every change of page and before a game.
   */
  checkExpiredCurfewTime(): boolean {
    const isClosed = this.endOfHours !== null && this.endOfHours <= serverClock.now();
    const ended = isClosed ? { code: 418, reason: 'curfew' } : this.logoutService.afterPage();
    if (!ended) return false;
    this.endOfHours = null;
    void this.logout(ended.code, ended.reason);
    return true;
  }

  /** Whether the school keeps its pupils out now. Undefined when it has no such hours. */
  checkIfOutsideCurfewInOfflineMode(org: OrgRecord | null | undefined): boolean | undefined {
    const end = endOfOpenHours(org);
    return end === undefined ? undefined : end === null;
  }

  /** Gives up the session that is still to be restored, so that another user can sign in. */
  async forgetWaitingSession(): Promise<void> {
    this.waitingSession.set(null);
    if (!this.store.isLoggedIn) await this.logoutService.clearSession();
  }

  /** Makes the device id that the legacy requests of this session send. */
  async initDeviceId(): Promise<void> {
    this.store.loginHeartbeatCheck ??= { did: await this.appInfo.makeDeviceId() };
  }

  /**
   * Lets the device learn who belongs to the family, because the next member is chosen from those whom it knows. Right
   * after the first sign-in it may know none yet, and once the session is over the service doesn't tell. A child's
   * sign-in isn't enough: the device may be the school's.
   */
  private async learnFamily(): Promise<void> {
    const { store } = this;
    try {
      if (store.offline || store.isStudent || (await this.family.users)) return;
      store.loading = true;
      await withTimeout(Promise.resolve(this.host.learnFamily?.()), 'The list of members', MEMBERS_LIMIT_MS);
    } catch (failure) {
      console.warn('Nobody knows who can go on:', errorToText(failure));
    } finally {
      store.loading = false;
    }
  }

  private async restoreSession(target: string | null | undefined, forceFreshSummary: boolean): Promise<void> {
    const { store, reports } = this;
    const note = (message: string, data: Record<string, unknown>) =>
      reports.addBreadcrumb({ category: 'auth', message, data });
    const trail: string[] = [];
    const wasLoggedIn = store.isLoggedIn;
    let token: string | null = null;
    try {
      note('jwt_fetch_start', { driver: this.storage.getDriver() ?? 'none' });
      token = await this.jwt.getJwt();
      note('jwt_retrieved', { hasJwt: Boolean(token) });
      trail.push(token ? 'token found' : 'no token');
      if (!token) store.isLoggedIn$.next(false);
      if (token && !this.document.location.href.includes('/auth/key')) {
        const claims = readClaims(token);
        if (!claims) throw new UnreadableToken('The stored session token cannot be read');
        if (isRenewable(claims)) {
          note('reauth_start', { path: 'auth3' });
          trail.push('restoring');
          if (!wasLoggedIn) this.noteWaiting(token);
          await this.auth3.reAuthenticate(target, { forceFreshSummary });
        }
      }
    } catch (error) {
      const { status } = error as { status?: unknown };
      reports.addBreadcrumb({
        category: 'auth',
        message: 'reauth_fallback',
        level: 'warning',
        data: { error: errorToText(error), status },
      });
      reports.captureCritical(error, {
        tags: { startup_stage: 'check_current_user', app_platform: this.appInfo.appType },
        extra: { trail },
      });
      // A refused token is refused everywhere, so it goes. Without an answer, the session waits to be restored later.
      if (!wasLoggedIn && isRefusedSession(error)) {
        this.waitingSession.set(null);
        if ((await this.jwt.getJwt()) === token) await this.logoutService.clearSession();
      }
      // Another user may have signed in meanwhile: that session stays.
      if (wasLoggedIn || !store.isLoggedIn) store.isLoggedIn$.next(false);
    }
    store.ready = true;
    store.appReady$.next(true);
  }

  /**
   * Notes that a session is still to be restored. If no answer comes, the client starts all the same and shows whose
   * session waits.
   */
  private noteWaiting(token: string): void {
    this.waitingSession.set({});
    void this.summaries
      .ownerOf(token)
      .then((name) => this.waitingSession.update((waiting) => waiting && { ...waiting, name }));
  }

  /** Logs a failed sign-in, without waiting for the log. It says 1 where no answer had come. */
  private recordFailure(error: unknown, reply: LegacyLoginReply | null, context: unknown): void {
    const text = [errorToText(error), reply ?? 1, context].map(jsonWithoutSecrets).join('\n');
    this.log.recordNoUser('loginError', 'fail', text).subscribe({ error: () => undefined });
  }

  /** Takes up the tables that the pupil has set without a connection: they are newer than those in the copy. */
  private async useOfflineTables(reply: LegacyLoginReply): Promise<void> {
    const { store } = this;
    store.offlineData = reply;
    const tables = await this.play.getUserActiveTables(reply.user!.id).catch(() => null);
    if (!tables) return;
    store.user = { ...store.user!, activeTables: tables };
    store.offlineData = {
      ...reply,
      user: { ...reply.user!, activeTables: tables },
      userStats: { ...reply.userStats, scheduledTables: tables },
    };
  }

  private noteProducts(): void {
    const { org, isAdmin } = this.store;
    if (!org) return;
    if (!org.subscriptions) {
      this.store.org = { ...org, hasQLVO: true };
      return;
    }
    const existingOrg = orgProductInfo(org.subscriptions, org.upgrades);
    const hasQLVO = hasProduct(existingOrg.products, 'qlvo', isAdmin);
    const hasCogwick = hasProduct(existingOrg.products, 'cogwick', isAdmin);
    this.store.org = { ...org, existingOrg, hasQLVO, hasCogwick };
  }

  private onlineStats(): UserStatsRecord {
    const { user, userStats } = this.store;
    return {
      ...userStats,
      last10: this.convertGameHistoryObjToArr(user?.last10_studio),
      coins: Number(user?.coins ?? 0),
      total_coins: Number(user?.total_coins ?? 0),
      vorlSpeed: knownSpeed(user?.average_time),
      baseSpeed: knownSpeed(user?.studio_baseline),
    };
  }

  private offlineStats(reply: LegacyLoginReply): UserStatsRecord {
    const kept = (this.store.offlineData?.userStats ?? reply.userStats ?? {}) as Partial<UserStatsRecord>;
    const { user } = this.store;
    return {
      coins: Number(kept.coins) || Number(user?.coins ?? 0),
      total_coins: Number(kept.total_coins) || Number(user?.total_coins ?? 0),
      vorlSpeed: knownSpeed(kept.vorlSpeed) || knownSpeed(user?.average_time),
      baseSpeed: knownSpeed(kept.baseSpeed),
      first10: kept.first10 ?? [],
      last10: kept.last10 ?? this.convertGameHistoryObjToArr(user?.last10_studio),
      scheduledTables: kept.scheduledTables ?? user?.activeTables ?? [],
    };
  }

  private async setUpRole(bands: UserBand[] | undefined): Promise<void> {
    const { store } = this;
    if (store.isStudent) {
      this.applyTheme();
      await this.noteClasses(bands);
    } else if (store.isFamily) {
      this.applyTheme();
      void this.loadClasses();
      if (store.org) this.family.org = store.org;
    } else if (store.isTutor) {
      void this.loadClasses();
    } else {
      store.showAdminInterface = this.appInfo.appType === 'webApp' && (store.isManager || store.isAdmin);
      const zone = store.org?.tzLocation;
      if ((!zone || zone === 'Etc/GMT') && !store.isMobileBuild) this.host.askForTimezone?.();
      await this.loadClasses();
    }
  }

  private async loadClasses(): Promise<void> {
    await firstValueFrom(this.bands.getBands$$(), { defaultValue: [] }).catch((error) =>
      console.warn('Classes not loaded', errorToText(error)),
    );
  }

  /** Notes the pupil's own classes with the tables that they practise. */
  private async noteClasses(bands: UserBand[] | undefined): Promise<void> {
    const known = bands ?? ((await this.family.bands.catch(() => null)) as UserBand[] | null) ?? [];
    const classOf = (type: BandType): UserBand | null => {
      const band = known.find((entry) => (entry.type ?? entry.band_type) === type);
      if (!band) return null;
      const tables = this.store.allowAtmMode ? null : tablesOf(band);
      return { ...band, name: formatCorrectBandName(band.name), ...(tables && { tables }) };
    };
    this.store.studentMaths = classOf('maths');
    this.store.studentPastoral = classOf('pastoral');
  }

  /** Sends the user's waiting games a moment later, so that the first screen has the connection to itself. */
  private savePendingGames(): void {
    const userId = this.store.user?.id;
    setTimeout(() => {
      if (userId && this.store.isStillHere(userId)) this.offlineGames.savePendingGames(userId, this.store).subscribe();
    }, UNSAVED_GAMES_AFTER_MS);
  }

  /**
   * Notes when the school's hours end, as the token says. Without a connection the token is an old one, so the school's
   * record tells.
   */
  private async noteEndOfHours(): Promise<void> {
    const { offline, org } = this.store;
    if (offline) {
      this.endOfHours = endOfOpenHours(org) ?? null;
      return;
    }
    const { session } = this.jwt;
    const claims = readClaims(await this.jwt.getJwt().catch(() => null));
    if (session === this.jwt.session) this.endOfHours = claims?.curfewExpiryTs ?? null;
  }
}

/**
 * Whether the service itself has refused the session, rather than a filter on the way to it. A token that can't be read
 * counts as refused.
 */
function isRefusedSession(error: unknown): boolean {
  const { status, error: body } = error as { status?: unknown; error?: { error?: unknown } | null };
  return error instanceof UnreadableToken || status === 401 || (status === 403 && typeof body?.error === 'string');
}

/** The tables that a class has chosen, which are saved as JSON text within JSON text. Null when it has chosen none. */
function tablesOf({ settings }: UserBand): number[] | null {
  try {
    const own = (typeof settings === 'string' ? JSON.parse(settings) : settings) as { tables?: unknown } | null;
    const tables: unknown = typeof own?.tables === 'string' ? JSON.parse(own.tables) : own?.tables;
    return Array.isArray(tables) && tables.length ? tables : null;
  } catch {
    return null;
  }
}
