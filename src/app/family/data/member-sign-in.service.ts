import { inject, Service } from '@angular/core';
import { answerOf, isUnreachable } from '#app/core/net/clients/answer-of';
import { FamilyApi } from '#app/core/net/endpoints/family.api';
import type { FamilyMember } from '#app/core/net/endpoints/family-records';
import { LogApi } from '#app/core/net/endpoints/log/log.api';
import { injectAsync } from '#app/core/platform/inject-async';
import { withTimeout } from '#app/core/platform/with-timeout';
import { isFamilyOrg, isTutorOrg } from '#app/core/session/account/build-records';
import type { OrgRecord } from '#app/core/session/account/session-records';
import { Auth3Service } from '#app/core/session/auth3.service';
import { LogoutService } from '#app/core/session/logout.service';
import { OfflineModeService, type OfflineRefusal } from '#app/core/session/offline/offline-mode.service';
import { AppStore } from '#app/core/state/app.store';
import { FamilyStore } from '#app/core/storage/family.store';
import { GoneError } from '#app/kit/state/gone';
import { FamilyService } from './family.service';

/** What a member signs in with: a password or a PIN. */
export type MemberSecret = { password: string; pin?: undefined } | { pin: string; password?: undefined };

/** Milliseconds. The switch to another member waits no longer than this for its entry in the log. */
const LOG_LIMIT_MS = 2000;
const CONNECTION_CHECK_LIMIT_MS = 5000;

/** Lets the members of a family, or of a tutor's account, take turns on a shared device. */
@Service()
export class MemberSignInService {
  private readonly store = inject(AppStore);
  private readonly familyStore = inject(FamilyStore);
  private readonly family = inject(FamilyService);
  private readonly api = inject(FamilyApi);
  private readonly auth = inject(Auth3Service);
  private readonly offlineMode = inject(OfflineModeService);
  private readonly logoutService = inject(LogoutService);
  private readonly log = inject(LogApi);
  private readonly offlineScreens = injectAsync(() =>
    import('./offline-screens.service').then((module) => module.OfflineScreensService),
  );

  /** The family or tutor that this device belongs to. It is still known after everybody has signed out. */
  async organisation(): Promise<OrgRecord | null> {
    const org = this.familyStore.activeOrg ?? (await this.familyStore.org.catch(() => null)) ?? this.store.org;
    return isFamilyOrg(org) || isTutorOrg(org) ? org : null;
  }

  /**
   * Signs a member in. Gives the reason if this device refuses it, and rejects if the service does.
   * @param onDevice what the copy on this device is compared with, if that is something else
   */
  async signIn(member: FamilyMember, secret: MemberSecret, onDevice = secret): Promise<OfflineRefusal | void> {
    if (!this.store.offline) {
      try {
        return await this.signInOnline(member, secret);
      } catch (failure) {
        if (!(await this.isOffline(failure))) throw failure;
      }
    }
    return this.signInOffline(member, onDevice);
  }

  /**
   * Whether a call failed because there is no connection. The browser can't tell: it knows only whether the device is
   * in a network.
   */
  async isOffline(failure: unknown): Promise<boolean> {
    if (!isUnreachable(failure)) return false;
    const check = this.offlineMode.checkOfflineState();
    await withTimeout(check, 'check of the connection', CONNECTION_CHECK_LIMIT_MS).catch(() => undefined);
    return this.store.offline;
  }

  /** Signs a member in by the service. Whoever was signed in before is signed out, even if the service then refuses. */
  private async signInOnline(member: FamilyMember, { password, pin }: MemberSecret): Promise<void> {
    const org = await this.knownOrganisation();
    await this.signOut();
    if (member.email) return this.auth.loginWithEmail(member.email, password ?? '');
    const [secret, kind] = password === undefined ? ([pin, 'pin'] as const) : ([password, 'pw'] as const);
    await this.auth.loginToOrg(org.id, member.username ?? '', secret, kind, kindOf(org));
  }

  /**
   * Signs a member in without a connection, or gives the reason why not. In that case, whoever was signed in stays so.
   */
  private async signInOffline(member: FamilyMember, secret: MemberSecret): Promise<OfflineRefusal | void> {
    const { store } = this;
    const org = await this.knownOrganisation();
    const name = member.email ? { email: member.email } : { username: member.username };
    // When the page is reloaded without a connection, nobody is signed in, but the last user's token is still stored.
    if (!store.isLoggedIn) await this.logoutService.clearSession();
    const refusal = await this.offlineMode.loginOffline({ ...name, ...secret, family: org }, kindOf(org));
    if (refusal) return refusal;

    const { activeTables, setOwnTables } = (await this.familyStore.me) ?? member;
    if (store.user && activeTables?.length) {
      store.user = { ...store.user, activeTables };
      store.userStats = { ...store.userStats, scheduledTables: activeTables };
    }
    store.settings = { ...store.settings, setOwnTables };
  }

  /**
   * Signs a learner in for an adult, who needn't type the learner's password or PIN, as the learner's record has it. The
   * sign of loading covers the page meanwhile; the caller ends it.
   */
  async switchTo(chosen: FamilyMember): Promise<OfflineRefusal | void> {
    const learner = this.store.offline ? chosen : await this.presentRecord(chosen);
    const pin = { pin: learner.pin ?? '' };
    if (!this.store.offline) {
      const data = JSON.stringify({ userId: this.store.user?.id, orgId: this.store.org?.id });
      const logged = answerOf(this.log.record('familySwitch', 'managePage', data));
      await withTimeout(logged, 'log of the switch', LOG_LIMIT_MS).catch(() => undefined);
    }
    // From now on, the adult's page isn't to be seen: it is open until the learner's first page is there.
    this.store.loading = !this.store.offline;
    return this.signIn(learner, learner.password ? { password: learner.password } : pin, pin);
  }

  /**
   * The learner's record as it is now. The password may have been changed in another place, and the switch signs the
   * adult out before it needs that.
   */
  private async presentRecord(learner: FamilyMember): Promise<FamilyMember> {
    const learners = await this.api.children(Number(this.store.org?.id)).catch((failure: unknown) => {
      // The session is over, and the user has been told so.
      if (!this.store.isLoggedIn) throw failure;
      return [learner];
    });
    const present = learners.find(({ id }) => Number(id) === Number(learner.id));
    if (!present) throw new GoneError();
    return present;
  }

  /** Loads, in the background, the data and the code that the members need once there is no connection. */
  prepareForOffline(): void {
    if (this.store.offline || !this.store.isLoggedIn) return;
    this.family
      .storeFamilyUsersCachesForOfflineMode()
      .then(async () => this.store.offline || (await this.offlineScreens()).fetch())
      .catch((failure) => console.warn('The screens for playing offline were not fetched', failure));
  }

  private async signOut(): Promise<void> {
    if (this.store.isLoggedIn) await this.logoutService.logout(8, 'family', false);
    else await this.logoutService.clearSession();
  }

  private async knownOrganisation(): Promise<OrgRecord> {
    const org = await this.organisation();
    if (!org) throw new Error('This device knows no family');
    return org;
  }
}

const kindOf = (org: OrgRecord) => (isTutorOrg(org) ? 'tutor' : 'family');
