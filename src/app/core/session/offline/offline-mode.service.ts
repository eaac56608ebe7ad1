import { HttpClient, HttpErrorResponse } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AppInfoService } from '#app/core/config/app-info.service';
import type { UserSessions } from '#app/core/domain/session-record';
import { TimeService } from '#app/core/display/time.service';
import { PhoneService } from '#app/core/platform/phone/phone.service';
import { AppStore, type UserStatsRecord } from '#app/core/state/app.store';
import { RoleId } from '#app/core/state/codes';
import { hoursAndMinutes, normaliseCurfew } from '#app/core/state/curfew';
import { FamilyStore } from '#app/core/storage/family.store';
import { AuthService } from '#app/core/session/auth.service';
import { LogoutService } from '#app/core/session/logout.service';
import { isFamilyOrg, isTutorOrg, studioGames } from '#app/core/session/account/build-records';
import { OfflineAccess } from './offline-access';
import type { OfflineLoginRecord } from './offline-summary';
import type {
  LegacyLoginReply,
  OrgRecord,
  StudioGameEntry,
  UserRecord,
} from '#app/core/session/account/session-records';

export interface OfflineCredentials {
  username?: string;
  email?: string;
  password?: string;
  pin?: string;
  /** The organisation chosen on the sign-in form. */
  sklz?: OrgRecord | null;
  /** The password, where a form calls it so. */
  pw?: string;
  /** The family chosen in the account picker. */
  family?: OrgRecord | null;
}

/** Why somebody was not let in. Whoever was let in gets no such record. */
export interface OfflineRefusal {
  password?: true;
  general?: { status: 0 };
  error?: 'outside_curfew';
  errorData?: { startTime: string; endTime: string };
}

const ASK_AGAIN_MS = 5000;

/** Knows whether there is a connection, and keeps sign-ins of the legacy API for use without one. */
@Service()
export class OfflineModeService extends OfflineAccess {
  private readonly store = inject(AppStore);
  private readonly http = inject(HttpClient);
  private readonly appInfo = inject(AppInfoService);
  private readonly phone = inject(PhoneService);
  private readonly family = inject(FamilyStore);
  private readonly auth = inject(AuthService);
  private readonly logoutService = inject(LogoutService);
  private readonly time = inject(TimeService);

  /** Whether the last record was kept under the user's name or under the e-mail address. */
  private nameTypeIdentifier: 'username' | 'email' = 'username';
  private nextCheck: ReturnType<typeof setTimeout> | undefined;

  /** Follows the phone's network events for as long as the app runs. */
  listenToNetwork(): void {
    this.store.offline = !navigator.onLine;
    void this.phone
      .plugin('Network')
      ?.addListener('networkStatusChange', ({ connected }) => (this.store.offline = !connected));
  }

  /** Asks the server whether it can be reached, until it can. The browser only tells when its own network is back. */
  async checkOfflineState(): Promise<void> {
    clearTimeout(this.nextCheck);
    try {
      await firstValueFrom(
        this.http.get(`${this.appInfo.config.qlvoAPI}/api/microtimestamp`, { responseType: 'text' }),
      );
      this.store.offline = false;
    } catch (error) {
      if (!(error instanceof HttpErrorResponse)) return;
      if (error.status === 0) this.store.offline = true;
      // A gateway may answer before the service behind it is back.
      if (this.store.offline && navigator.onLine)
        this.nextCheck = setTimeout(() => void this.checkOfflineState(), ASK_AGAIN_MS);
    }
  }

  /** Keeps a sign-in for later use. Without a password, only a PIN will open it. */
  async updateOfflineMode(loginInfo: LegacyLoginReply, password: string | null = null): Promise<void> {
    const { config, user, organisation } = loginInfo;
    if (!user) return;
    this.nameTypeIdentifier = user.email ? 'email' : 'username';
    const { pin, password: _password, ...known } = user as UserRecord & { pin?: string; password?: string };
    const record: OfflineLoginRecord = {
      config,
      user: known,
      organisation,
      hash: password ? await this.hashPassword(password) : null,
      pinHash: pin ? await this.hashPassword(pin) : null,
    };
    this.store.offlineData = record;
    await this.storage.storeJson(this.recordKey(user[this.nameTypeIdentifier], this.orgPart(organisation)), record);
    await this.saveOfflineUserStats(this.store.userStats);
    if (this.store.isTutor || this.store.isFamily) return;
    const { name = '', id = '' } = organisation ?? {};
    await firstValueFrom(this.updateUsedOrganisations({ name, id }));
  }

  /**
   * Notes that an adult of the signed-in user's family has another address or password, so that the old ones open
   * nothing any more.
   * @param now the new address and, if it has changed too, the new password
   */
  async changeSignIn(oldEmail: string, now: { email: string; password?: string }): Promise<void> {
    const [oldKey, key] = [oldEmail, now.email].map((name) => this.recordKey(name, this.orgPart(this.store.org)));
    const kept = await this.storage.getJson<OfflineLoginRecord>(oldKey);
    if (!kept?.user) return;
    const hash = now.password ? await this.hashPassword(now.password) : kept.hash;
    const record = { ...kept, user: { ...kept.user, email: now.email }, hash };
    if (Number(this.store.offlineData?.user?.id) === Number(record.user.id)) this.store.offlineData = record;
    await this.storage.storeJson(key, record);
    if (key !== oldKey) await this.storage.removeItem(oldKey);
  }

  /** Forgets how an adult of the signed-in user's family has signed in on this device, because the adult was deleted. */
  forgetSignIn(email: string): Promise<void> {
    return this.storage.removeItem(this.recordKey(email, this.orgPart(this.store.org)));
  }

  /**
   * Signs a user in from the record on this device.
   * @param orgType "family", "tutor", or anything else for a school
   */
  async loginOffline(credentials: OfflineCredentials, orgType: string): Promise<OfflineRefusal | void> {
    const { username, email, pin, family } = credentials;
    this.nameTypeIdentifier = email ? 'email' : 'username';
    const record = await this.getOfflineData(username || email || '', orgType, credentials.sklz);

    const secret = pin || credentials.password || credentials.pw || '';
    const known = pin ? record?.pinHash || record?.user?.pin : record?.hash;
    if (!record || !known) return { general: { status: 0 } };
    const matches = pin && !record.pinHash ? String(known) === pin : await this.verifyPassword(secret, String(known));
    if (!matches) return { password: true };
    if (family && Number(family.id) !== Number(record.organisation?.id)) return { general: { status: 0 } };

    if (this.auth.checkIfOutsideCurfewInOfflineMode(record.organisation)) {
      const window = normaliseCurfew(record.organisation?.curfew);
      const errorData = {
        startTime: hoursAndMinutes(window?.startTime),
        endTime: hoursAndMinutes(window?.endTime),
      };
      return { error: 'outside_curfew', errorData };
    }
    // The next user must not play on with the token of the user before, nor come back with it after a reload.
    if (this.store.isLoggedIn) await this.logoutService.logout(8, 'family', false);
    let target: string | undefined;
    if (orgType === 'family') {
      target = email ? '/family/manage' : '/game/home';
      this.store.redirectUrl = null;
    }
    await this.auth.userLoggedIn(record, target, true);
  }

  /** The stored sign-in. For learners of a family, it is completed by what the parent's device knows of them. */
  async getOfflineData(name: string, orgType: string, org?: OrgRecord | null): Promise<OfflineLoginRecord | null> {
    const shared = orgType === 'family' || orgType === 'tutor';
    const key = this.recordKey(name, shared ? orgType : org?.id);
    const stored = await this.storage.getItem<string | OfflineLoginRecord>(key);
    const own = typeof stored === 'string' ? (JSON.parse(stored) as OfflineLoginRecord) : stored;
    const listed = shared ? await this.recordFromFamily(name) : null;
    // An adult may have changed the learner's PIN, name or settings since the record was stored.
    return own && listed ? { ...own, user: listed.user } : (own ?? listed);
  }

  saveOfflineUserStats(userStats: UserStatsRecord): Promise<void> {
    return this.saveModifiedOfflineData({ userStats });
  }

  saveOfflineUserSessions(userSessions: UserSessions): Promise<void> {
    return this.saveModifiedOfflineData({ userSessions });
  }

  convertGameHistoryObjToArr(history: Record<string, number | string> | null | undefined): StudioGameEntry[] {
    return studioGames(history, (seconds) => this.time.timeFromNow(seconds));
  }

  isFamily(org: OrgRecord | null = this.store.org): boolean {
    return isFamilyOrg(org);
  }

  isTutor(org: OrgRecord | null = this.store.org): boolean {
    return isTutorOrg(org);
  }

  /**
   * Changes the stored record, but only if it is the signed-in user's own: figures must not land in another user's
   * record.
   */
  private async saveModifiedOfflineData(
    change: { userStats: UserStatsRecord } | { userSessions: UserSessions },
  ): Promise<void> {
    const { offlineData, user } = this.store;
    if (!offlineData?.user || !user || Number(offlineData.user.id) !== Number(user.id)) return;
    const record = { ...offlineData, ...change } as OfflineLoginRecord;
    this.store.offlineData = record;
    const name = user[this.nameTypeIdentifier];
    if (name) await this.storage.storeJson(this.recordKey(name, this.orgPart(this.store.org)), record);
  }

  private async recordFromFamily(name: string): Promise<OfflineLoginRecord | null> {
    const member = (await this.family.users)?.find(({ username }) => username === name);
    if (!member || member.email) return null;
    return {
      hash: null,
      organisation: this.family.activeOrg ?? undefined,
      user: {
        roles: [RoleId.Student],
        gameName: member.vorlname,
        gameAvatar: member.image,
        ...member,
      } as UserRecord,
      userStats: {
        baseSpeed: member.baseline_speed,
        coins: member.coins,
        first10: [],
        last10: this.convertGameHistoryObjToArr(member.last10_studio),
        vorlSpeed: member.average_time,
        scheduledTables: member.activeTables,
        total_coins: member.total_coins,
      },
    };
  }

  private orgPart(org: OrgRecord | null | undefined): string | number | undefined {
    if (isFamilyOrg(org)) return 'family';
    return isTutorOrg(org) ? 'tutor' : org?.id;
  }

  private recordKey(name: string | undefined, org: string | number | undefined): string {
    return [name?.toLowerCase(), org].filter((part) => part !== undefined).join('_');
  }

  // No screen asks for what follows yet

  clean(text: string): string {
    return this.time.clean(text);
  }
}
