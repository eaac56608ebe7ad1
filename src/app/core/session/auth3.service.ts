import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { AppInfoService } from '#app/core/config/app-info.service';
import type { ServiceId } from '#app/core/config/product-config';
import { injectMessages } from '#app/core/display/notices.service';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { readClaims, userOfToken } from '#app/core/net/clients/jwt-claims';
import { JwtService } from '#app/core/net/clients/jwt.service';
import { SummaryCache, type SummaryExtras } from '#app/core/net/clients/summary-cache';
import { Auth3Api } from '#app/core/net/endpoints/account/auth3.api';
import { OrgApi } from '#app/core/net/endpoints/school/org.api';
import { ProfileApi } from '#app/core/net/endpoints/account/profile.api';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import { FeatureService } from '#app/core/platform/feature.service';
import { injectAsync } from '#app/core/platform/inject-async';
import { isMissingCode, isServed } from '#app/core/platform/missing-code';
import { withTimeout } from '#app/core/platform/with-timeout';
import { OrgKind, RoleId } from '#app/core/state/codes';
import { endOfOpenHours, normaliseCurfew } from '#app/core/state/curfew';
import { PermissionId } from '#app/core/state/permission-id';
import { serverClock } from '#app/core/state/server-clock';
import { FamilyStore } from '#app/core/storage/family.store';
import { StorageService } from '#app/core/storage/storage.service';
import { tabMemory } from '#app/core/storage/tab-memory';
import {
  buildOrg,
  buildTeacherClasses,
  buildUser,
  buildUserStats,
  isFamilyOrg,
  isTutorOrg,
} from '#app/core/session/account/build-records';
import { leavePurchasesOfOthers } from './begun-purchases';
import { DeviceHeartbeatService } from './device-heartbeat.service';
import { LogoutService } from './logout.service';
import { OfflineGamesService } from '#app/core/session/offline/offline-games.service';
import { OfflineModeAuth3Service } from '#app/core/session/offline/offline-mode-auth3.service';
import { SessionAccess } from '#app/core/session/account/session-access';
import type { LoginSummary, OrgRecord } from '#app/core/session/account/session-records';

/** Key of the text that replaces the game name of a pupil who has chosen to be hidden. */
const HIDDEN_PUPIL_TEXT = 'PLAY.pupilIsHidden';

type SecretKind = 'pw' | 'pin';
export type SignInOrgKind = 'school' | 'family' | 'tutor';

interface ReAuthenticateOptions {
  /** Asks the server for the summary, even when a fresh one is on the device. */
  forceFreshSummary?: boolean;
  /** Keeps the open page, instead of going to the first screen. */
  stay?: boolean;
}

/** A refused sign-in, in the form that the sign-in pages read. `general` is the key of the text that they show. */
interface SignInRefusal {
  error: { general: string; error: true };
}

const refusal = (general: string): SignInRefusal => ({ error: { general, error: true } });

/** The same refusal that the service gives while the school keeps its pupils out. */
function curfewRefusal(org: OrgRecord) {
  const { startTime, endTime } = normaliseCurfew(org.curfew)!;
  return { error: { error: 'outsideCurfew', errorData: { startTime, endTime } } };
}

/** How long a sign-in waits for steps that only help the next sign-in. */
const COPIES_LIMIT_MS = 2000;
/** How long a sign-in waits for the organisations within reach of staff, without which it fails. */
const STAFF_DATA_LIMIT_MS = 30_000;
/** How long it waits for their menu permissions. */
const PERMISSIONS_LIMIT_MS = 10_000;
/** How long to wait before the name of a hidden pupil is replaced: by then the language's texts have loaded. */
const HIDDEN_NAME_AFTER_MS = 100;

/**
 * Signs users in on the current login API. Every way in ends in `processLoginSuccess`, which turns the server's answer
 * into the session that the store holds.
 */
@Service()
export class Auth3Service extends SessionAccess {
  private readonly api = inject(Auth3Api);
  private readonly orgApi = inject(OrgApi);
  private readonly profileApi = inject(ProfileApi);
  private readonly appInfo = inject(AppInfoService);
  private readonly jwt = inject(JwtService);
  private readonly summaries = inject(SummaryCache);
  private readonly offlineMode = inject(OfflineModeAuth3Service);
  private readonly familyOfflineMode = injectAsync(() =>
    import('#app/core/session/offline/offline-mode.service').then((module) => module.OfflineModeService),
  );
  private readonly offlineGames = inject(OfflineGamesService);
  private readonly family = inject(FamilyStore);
  private readonly storage = inject(StorageService);
  private readonly features = inject(FeatureService);
  private readonly reports = inject(ErrorReportService);
  private readonly logoutService = inject(LogoutService);
  private readonly heartbeat = inject(DeviceHeartbeatService);
  private readonly translate = inject(TranslateService);
  private readonly message = injectMessages();

  /** What staff fetch at sign-in besides the summary. It is cached together with the summary. */
  private pendingTeacherExtras: SummaryExtras | undefined;
  /** Counts the sign-ins, so that a session that is restored too late doesn't replace what the user has done since. */
  private attempts = 0;
  private latestSignIn: Promise<unknown> | undefined;

  async loginWithEmail(email: string, password: string, service: ServiceId = 'qlvo'): Promise<void> {
    this.refuseOffline();
    await this.enter(await this.unlessLate(this.api.loginEmail(email, password)), service);
    void this.bestEffort(this.keepFamilySignIn(password), 'offline sign-in');
  }

  /**
   * Signs a pupil in. Without a connection, this works for whoever has signed in on this device before.
   * @param secret password or PIN, as `kind` says
   */
  async loginToOrg(
    orgId: number,
    username: string,
    secret: string,
    kind: SecretKind,
    orgKind: SignInOrgKind,
  ): Promise<LoginSummary> {
    let summary: LoginSummary | null;
    if (this.store.offline) {
      summary = await this.unlessLate(this.offlineMode.loginOffline(username, secret, orgId).catch(() => null));
      if (!summary) throw refusal('LOGIN.error.noInternet');
      if (endOfOpenHours(summary.org) === null) throw curfewRefusal(summary.org);
      await this.forgetTokenOfOthers(summary.user.id);
    } else {
      summary = await this.unlessLate(this.api.loginOrg(orgId, username, secret, kind, orgKind));
      void this.bestEffort(this.offlineMode.savePassword(orgId, username, secret), 'password verifier');
    }
    await this.enter(summary);
    return summary;
  }

  /**
   * Signs in by e-mail and connects that account with an outside one, so that the outside sign-in works from now on.
   */
  async loginWithEmailAndConnect(email: string, password: string, serviceId: string, token: string): Promise<void> {
    this.refuseOffline();
    await this.enter(await this.unlessLate(this.api.connectByEmail(email, password, serviceId, token)));
  }

  async createNewTeacherAndLogin(serviceId: string, token: string): Promise<void> {
    await this.enter(await this.unlessLate(this.api.connectNewAccount(serviceId, token)));
  }

  async loginWithMagicLink(token: string): Promise<void> {
    this.attempts++;
    await this.processLoginSuccess(await this.api.loginWithMagicLink(token));
  }

  /** Only gives the answer: the caller saves its token and then restores the session. */
  loginWithResetKey(key: string): Promise<LoginSummary> {
    return this.api.loginWithResetKey(key);
  }

  /** Signs in again with the stored session token. */
  async reAuthenticate(target?: string | null, { forceFreshSummary, stay }: ReAuthenticateOptions = {}): Promise<void> {
    const attempt = ++this.attempts;
    this.reports.addBreadcrumb({
      category: 'auth',
      message: 'auth3_api_call_start',
      data: { platform: this.appInfo.appType },
    });
    const token = await this.jwt.getJwt();
    let summary: LoginSummary | null = null;
    if (token && !forceFreshSummary && (await this.summaries.getForJwt(token))) {
      const { jwt } = await this.api.reAuthenticate(false);
      const cached = jwt && (await this.summaries.getForJwt(jwt));
      if (cached) summary = { ...cached, jwt };
    }
    const summaryFromCache = Boolean(summary);
    summary ??= (await this.api.reAuthenticate()) as LoginSummary;
    const present = await this.jwt.getJwt();
    if (attempt !== this.attempts || !present) return;
    // In another tab, somebody else has signed in meanwhile: the session is theirs.
    if (userOfToken(present) !== userOfToken(token)) {
      return this.reAuthenticate(target, { forceFreshSummary, stay });
    }
    await this.openSession(summary, 'qlvo', target, { summaryFromCache, stay });
  }

  /**
   * Fills the store for the user's role, keeps what the next sign-in needs, and goes to the first screen. If that fails,
   * the user is signed out again, so that the account isn't open to whoever uses the device next.
   * @returns false when meanwhile somebody else has signed in, or the user has signed out: that session stays
   */
  async processLoginSuccess(
    summary: LoginSummary,
    service: ServiceId = 'qlvo',
    target?: string | null,
  ): Promise<boolean> {
    try {
      return await this.openSession(summary, service, target);
    } catch (error) {
      const { user } = this.store;
      if (!user || this.store.isStillHere(summary.user.id)) await this.logoutService.logout(1, 'not_opened', false);
      throw error;
    }
  }

  private async openSession(
    summary: LoginSummary,
    service: ServiceId,
    target?: string | null,
    { summaryFromCache = false, stay = false }: { summaryFromCache?: boolean; stay?: boolean } = {},
  ): Promise<boolean> {
    const { store } = this;
    // On a shared device, somebody may sign up or in while another user's session still runs.
    if (store.user && !store.isStillHere(summary.user.id)) await this.logoutService.logout(17, 'next_user', false);
    this.pendingTeacherExtras = undefined;
    if (summary.jwt) {
      serverClock.learnFrom(readClaims(summary.jwt));
      await this.jwt.saveJwt(summary.jwt, service);
    }

    if (Number(summary.user.role) === RoleId.Student) this.setUpPupil(summary, summaryFromCache);
    else if (isFamilyOrg(summary.org) || isTutorOrg(summary.org)) this.setUpFamily(summary);
    else await this.setUpStaff(summary, summaryFromCache);
    if (!store.isStillHere(summary.user.id)) return false;
    if (store.isManager) void this.bestEffort(this.startHelpChat(summary.user.id), 'help chat');

    if (!store.offline) {
      if (store.isStudent) this.family.noteOwn();
      await Promise.all([
        this.bestEffort(this.offlineMode.saveLoginAuth3Data(summary), 'offline copy'),
        summaryFromCache || this.bestEffort(this.summaries.save(summary, this.pendingTeacherExtras), 'sign-in answer'),
      ]);
    }
    store.fullHeight = false;
    store.isLoggedIn = true;
    store.isLoggedIn$.next(true);
    this.reports.loginReporting();
    if (!stay) await this.userRedirect(target).catch(leaveToReload);
    store.ready = true;
    store.appReady$.next(true);
    return true;
  }

  saveJwt(token: string, service: ServiceId = 'qlvo'): Promise<void> {
    return this.jwt.saveJwt(token, service);
  }

  /** Tells the server of the logout, without waiting for its answer. */
  logout(reason: string): void {
    this.heartbeat.stop();
    this.api.logout(reason).catch((error) => console.warn('The server did not hear of the logout', errorToText(error)));
  }

  /** Lets the save queue send the user's unsaved games. */
  savePendingGames(): void {
    const userId = this.store.user?.id;
    if (userId) this.offlineGames.savePendingGames(userId, this.store).subscribe();
  }

  multiDeviceLoginCheck(): Promise<void> {
    return this.heartbeat.start();
  }

  /**
   * Drops a stored token of another user, whose session could not be restored. With it, this user's games would be
   * saved as that user's.
   */
  private async forgetTokenOfOthers(userId: number): Promise<void> {
    const claims = readClaims(await this.jwt.getJwt().catch(() => null));
    if (Number(claims?.sub) !== Number(userId)) await this.logoutService.clearSession();
  }

  /**
   * Keeps what lets a parent or tutor sign in at the family's portal without a connection. Of the password, only a
   * salted hash is kept.
   */
  private async keepFamilySignIn(password: string): Promise<void> {
    const { user, org, isFamily, isTutor, isStudent } = this.store;
    if (!user || !org || isStudent || !(isFamily || isTutor)) return;
    const signIn = { user: { roles: [RoleId.Teacher], ...user }, organisation: org };
    await (await this.familyOfflineMode()).updateOfflineMode(signIn, password);
  }

  /**
   * Gives the answer to a sign-in, unless another one has begun since, as on a shared device: that one counts, and this
   * one is refused.
   */
  private async unlessLate<T>(answer: Promise<T>): Promise<T> {
    this.attempts++;
    this.latestSignIn = answer;
    const summary = await answer;
    if (this.latestSignIn !== answer) throw refusal('LOGIN.error.accountNotOpened');
    return summary;
  }

  private refuseOffline(): void {
    if (this.store.offline) throw refusal('LOGIN.error.noInternet');
  }

  /**
   * Starts the session after the server has let the user in. If anything fails now, the sign-in page must hear of it.
   */
  private async enter(summary: LoginSummary, service?: ServiceId): Promise<void> {
    let isIn: boolean;
    try {
      tabMemory.clear();
      void this.bestEffort(leavePurchasesOfOthers(this.storage, summary.user.email), 'hiding purchases of others');
      isIn = await this.processLoginSuccess(summary, service);
    } catch (error) {
      this.reports.captureCritical(error, { tags: { startup_stage: 'sign_in', app_platform: this.appInfo.appType } });
      throw refusal('LOGIN.error.accountNotOpened');
    }
    if (!isIn) throw refusal('LOGIN.error.accountNotOpened');
  }

  private setUpPupil(summary: LoginSummary, summaryFromCache: boolean): void {
    const { store } = this;
    store.isStudent = true;
    store.isManager = false;
    store.isAdmin = false;
    store.showAdminInterface = false;
    this.setUpUser(summary);
    store.org = { ...summary.org, tzLocation: summary.org.timezone };
    void this.features.detectFeatureChanges();
    this.applyTheme();
    this.setupBaselineRequired();
    this.assignOrgTypeProps();
    setTimeout(() => void this.useLanguageThenHideName(), HIDDEN_NAME_AFTER_MS);
    this.logoutService.init();
    this.savePendingGames();
    void this.multiDeviceLoginCheck();
    if (!summaryFromCache && !store.offline) {
      if (this.setupComplete()) this.host.preparePlay?.();
      const messages = this.message().then((service) => service.checkAndShowPendingMessages());
      // The hub doesn't wait for these messages, because there are mostly none. One that comes opens over the hub.
      void this.bestEffort(messages, 'pending messages');
    }
  }

  private setUpFamily(summary: LoginSummary): void {
    const { store } = this;
    store.isStudent = false;
    store.isManager = true;
    store.showAdminInterface = false;
    this.setUpUser(summary);
    store.org = buildOrg(summary);
    void this.useLanguage();
    void this.features.detectFeatureChanges();
    this.family.org = store.org;
    store.bands = buildTeacherClasses(summary.classes);
    this.applyTheme();
    this.savePendingGames();
    this.assignOrgTypeProps();
    this.setupBaselineRequired();
    this.logoutService.init();
  }

  private async setUpStaff(summary: LoginSummary, summaryFromCache: boolean): Promise<void> {
    const { store } = this;
    store.showAdminInterface = this.appInfo.appType === 'webApp' && !store.offline;
    store.isStudent = false;
    store.isManager = true;
    store.isAdmin = summary.user.role === RoleId.Admin;
    this.setUpUser(summary);
    store.org = buildOrg(summary);
    void this.useLanguage();
    store.bands = buildTeacherClasses(summary.classes);
    store.featureToggles = summary.featureToggles ?? null;
    this.applyTheme();
    this.assignOrgTypeProps();
    store.excludedPermissions = summary.qlvo?.mtcOrg === true ? [] : [PermissionId.Mtc];
    const staffData = await this.staffData(summary, summaryFromCache);
    if (!store.isStillHere(summary.user.id)) return;
    Object.assign(store, staffData);
    this.pendingTeacherExtras = staffData;
    this.savePendingGames();

    const isTrust = store.org.type === OrgKind.Trust;
    if (!isTimeZoneLocation(store.org.timezone) && !store.isMobileBuild && !isTrust) this.host.askForTimezone?.();
  }

  /** A colleague who acts as this user needs no help chat. */
  private async startHelpChat(userId: number): Promise<void> {
    if (readClaims(await this.jwt.getJwt())?.aid == null) await this.host.bootHelpChat?.(userId);
  }

  private setUpUser({ user, features }: LoginSummary): void {
    const { store } = this;
    store.user = buildUser(user);
    store.userStats = buildUserStats(user);
    store.features = features ?? [];
    // Only staff have these. Those of the user before must not stay.
    store.permissions = null;
    store.featureToggles = null;
    this.applySettings(user.qlvo?.settings, store.showAdminInterface);
  }

  /**
   * The user's menu permissions and the organisations within reach. They come with a cached summary; otherwise the
   * server is asked. Permissions that don't come keep nobody out: all menus show then, and what staff may do there is
   * the server's to check.
   */
  private async staffData(summary: LoginSummary, summaryFromCache: boolean): Promise<SummaryExtras> {
    const extras = summaryFromCache && summary.jwt && (await this.summaries.getExtrasForJwt(summary.jwt));
    if (extras) return extras;
    const asked = Promise.all([
      this.bestEffort(this.profileApi.getUserProfile(), 'menu permissions', PERMISSIONS_LIMIT_MS),
      this.orgApi.getTrustsAndSchools(),
      summary.org.type === OrgKind.Trust ? this.orgApi.getSchoolsUnderTrust(summary.org.id) : [],
    ]);
    const [profile, schoolsAndTrusts, childOrgs] = await withTimeout(asked, 'staff data', STAFF_DATA_LIMIT_MS);
    return { permissions: profile?.data ?? null, schoolsAndTrusts, childOrgs };
  }

  private useLanguage(source?: string): Promise<unknown> {
    return this.bestEffort(this.host.useUserSettingLanguage(source), 'language');
  }

  private async useLanguageThenHideName(): Promise<void> {
    await this.useLanguage('setupStudentLogin');
    const { user } = this.store;
    if (user?.qlvo?.anonymise) this.store.user = { ...user, gameName: this.translate.instant(HIDDEN_PUPIL_TEXT) };
  }

  /** Waits for something that a sign-in can do without. It doesn't wait long, and a failure is only logged. */
  private async bestEffort<T>(operation: Promise<T>, what: string, limitMs = COPIES_LIMIT_MS): Promise<T | undefined> {
    try {
      return await withTimeout(operation, what, limitMs);
    } catch (error) {
      console.warn(`Signed in without ${what}:`, errorToText(error));
      return undefined;
    }
  }

  // No screen asks for what follows yet

  unlockAccount(key: string): Promise<unknown> {
    return this.api.unlockAccount(key);
  }
}

/**
 * The first screen's code may be gone since a release. The page is then loaded as a whole, and finds the session. Without
 * a connection it isn't, and the sign-in has failed.
 */
async function leaveToReload(failure: unknown): Promise<void> {
  if (!isMissingCode(failure) || !(await isServed(location.href))) throw failure;
}

/**
 * Whether this is a place, as "Europe/London", and not a mere offset such as "UTC". The server writes "Etc/GMT" for an
 * unknown place. The browser isn't asked, because some places are newer than the browser.
 */
const isTimeZoneLocation = (timeZone: string | null | undefined): boolean =>
  timeZone !== 'Etc/GMT' && /^[^/]+(\/[^/]+)+$/.test(timeZone ?? '');
