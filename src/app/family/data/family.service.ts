import { inject, Service } from '@angular/core';
import { Subject } from 'rxjs';
import { TimeService } from '#app/core/display/time.service';
import type { UserSessions } from '#app/core/domain/session-record';
import { isUnjudged } from '#app/core/net/clients/answer-of';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { FamilyApi } from '#app/core/net/endpoints/family.api';
import type {
  DayMinutes,
  FamilyMember,
  PracticeGoal,
  PracticeGoalResults,
} from '#app/core/net/endpoints/family-records';
import type { LegacyLoginReply, OrgRecord } from '#app/core/session/account/session-records';
import { AuthService } from '#app/core/session/auth.service';
import {
  type OfflineCredentials,
  OfflineModeService,
  type OfflineRefusal,
} from '#app/core/session/offline/offline-mode.service';
import { AppStore } from '#app/core/state/app.store';
import { SharedRun } from '#app/core/state/shared-run';
import { FamilyStore } from '#app/core/storage/family.store';
import { playKey, Play2Store } from '#app/core/storage/play2.store';
import { StorageService } from '#app/core/storage/storage.service';
import type { FamilyPractice } from '#app/game/engine/saving/family-practice';
import { PracticeGoalsService } from '#app/game/engine/saving/practice-goals';
import { GigApi } from '#app/game/stats/gig.api';
import { UserStatsApi } from '#app/game/stats/user-stats.api';
import { ActiveTablesService } from '#app/game/tables/active-tables.service';
import { PlayLobbyService } from '#app/play/hub/data/play-lobby.service';
import { routePaths } from '#app/shell/routes/route-paths';

/** The practice goal of a member for whom none is stored. */
export const noPracticeGoal: PracticeGoal = { enabled: false, mins_per_day: 1 };

/** Milliseconds. The page that starts the copying first loads what it needs itself. */
const FILL_AFTER_MS = 2000;

const warnOf = (what: string) => (failure: unknown) => console.warn(`${what}:`, errorToText(failure));

/**
 * The members of a family or of a tutor's account, and their daily practice. Without a connection, they come from
 * copies on this device. Each member has copies of their own, which never stand in for another member's.
 */
@Service()
export class FamilyService implements FamilyPractice {
  private readonly store = inject(AppStore);
  private readonly api = inject(FamilyApi);
  private readonly gigApi = inject(GigApi);
  private readonly userStatsApi = inject(UserStatsApi);
  private readonly familyStore = inject(FamilyStore);
  private readonly play2Store = inject(Play2Store);
  private readonly storage = inject(StorageService);
  private readonly time = inject(TimeService);
  private readonly tables = inject(ActiveTablesService);
  private readonly lobby = inject(PlayLobbyService);
  private readonly practice = inject(PracticeGoalsService);
  private readonly auth = inject(AuthService);
  private readonly offlineMode = inject(OfflineModeService);

  readonly practiceGoalResults$ = new Subject<void>();
  private readonly replay = new SharedRun<void>();
  /**
   * The members whose tables could not be sent last time. They are remembered here because reading it from the device
   * for every member would slow the list down.
   */
  private readonly unsentTables = new Set<number>();
  private readonly fill = new SharedRun<void>();

  getFamilyUsers(orgId: number): Promise<[adults: FamilyMember[], learners: FamilyMember[]]> {
    return Promise.all([this.api.adults(orgId), this.api.children(orgId)]);
  }

  /**
   * Sends the changes that wait on this device, then loads the members. They are stored on the device too, but without
   * their passwords.
   */
  async initUsers(orgId: number): Promise<void> {
    const askedBy = this.store.user?.id;
    await this.savePendingSettings();
    const askedAt = Date.now();
    const loaded = await this.getFamilyUsers(orgId);
    const [adults, learners] = await Promise.all(
      loaded.map((members) => Promise.all(members.map((member) => this.withNewestTables(member, askedAt)))),
    );
    if (!this.store.isStillHere(askedBy)) return;
    this.familyStore.users = [...adults, ...learners].map(({ password: _password, ...member }) => member);
    this.store.managers = adults;
    this.store.orgStudents = learners;
  }

  /** The members as they were last stored on this device, the adults first. Null if they never were. */
  cachedMembers(): Promise<FamilyMember[] | null> {
    return this.familyStore.users;
  }

  /** Today's date on the server's clock: the month as "202609" and the day as "03". */
  today(): { month: string; day: string } {
    const [year, month, day] = this.time.getYearMonthDaySeparately(this.time.serverNew().toDate());
    return { month: year + month, day };
  }

  /** A member's practice goal. One that was changed on this device and not yet sent is newer than the service's. */
  async getPracticeGoal(memberId: number): Promise<PracticeGoal | null> {
    const fromDevice = this.store.offline || (await this.familyStore.pendingUpdates(memberId, 'practiceSettings'));
    return fromDevice ? this.copyOf(memberId, 'practiceSettings') : this.api.practiceGoal(memberId);
  }

  /** Saves a practice goal. Without a connection it holds on this device at once, and is sent later. */
  async savePracticeGoal(memberId: number, goal: PracticeGoal): Promise<void> {
    // An older goal that is on its way must not arrive after this one.
    await this.replay.result;
    try {
      await this.api.practiceGoal(memberId, goal.enabled, goal.mins_per_day);
    } catch (failure) {
      if (!isUnjudged(failure)) throw failure;
      await this.storage.setItem(playKey(memberId, 'practiceSettings'), goal);
      await this.familyStore.pendingUpdates(memberId, 'practiceSettings', true);
    }
  }

  getPracticeGoalResults(
    { id }: Pick<FamilyMember, 'id'>,
    { month }: { month: number | string },
  ): Promise<PracticeGoalResults | null> {
    return this.store.offline ? this.copyOf(id, 'goalResults') : this.api.practiceGoalResults(id, Number(month));
  }

  async getPracticeSessions(): Promise<UserSessions> {
    const { user, offline } = this.store;
    if (!user) return { active: [], completed: [] };
    const { month, day } = this.today();
    const [goal, given] = await Promise.all([
      // If a goal can't be loaded, its copy on this device is used.
      this.getPracticeGoal(user.id).catch(() => this.copyOf<PracticeGoal>(user.id, 'practiceSettings')),
      this.getPracticeGoalResults(user, { month }),
    ]);
    const results = offline ? given : await this.compareCachedResults(given);
    const sessions = this.lobby.practiceSettingsToSessions(goal ?? noPracticeGoal, results, month, day);
    if (!this.store.isStillHere(user.id)) return sessions;
    this.store.userSessions = sessions;
    if (!offline) {
      this.play2Store.goalResults = results ?? {};
      this.practiceGoalResults$.next();
      if (hasMore(results, given)) void this.savePracticeGoalResults2().catch(warnOf('Practice minutes still wait'));
    }
    return sessions;
  }

  /**
   * Puts the service's results together with those on this device, which may keep past months that were never sent. If
   * both know a day, the longer time counts.
   */
  async compareCachedResults(serverResults: PracticeGoalResults | null): Promise<PracticeGoalResults | null> {
    const { month } = this.today();
    const cached = await this.ownResults();
    if (!cached) return serverResults;
    return { ...cached, ...serverResults, [month]: longest(serverResults?.[month], cached[month]) };
  }

  /**
   * Sends the signed-in learner's minutes. The device forgets a past month once the service has it, with what other
   * devices have added there.
   */
  async savePracticeGoalResults2(): Promise<void> {
    const learnerId = this.store.user?.id;
    if (!learnerId) return;
    const { month: present } = this.today();
    const keepPending = false;
    for (const [month, minutes] of Object.entries((await this.ownResults()) ?? {})) {
      const known = month === present ? null : await this.api.practiceGoalResults(learnerId, Number(month));
      if (!this.store.isStillHere(learnerId)) return;
      await this.api.practiceGoalResultsSave(learnerId, month, longest(known?.[month], minutes), keepPending);
      if (month === present || !this.store.isStillHere(learnerId)) continue;
      const { [month]: _sent, ...others } = (await this.ownResults()) ?? {};
      this.play2Store.goalResults = others;
    }
  }

  /**
   * Sends the changes that were made without a connection. An adult sends those of all members, a learner only their
   * own. It never fails: what can't be sent stays for the next time.
   */
  savePendingSettings(): Promise<void> {
    return this.replay.join(this.store.user?.id, () =>
      this.sendWhatWaits().catch(warnOf('Changes made offline still wait')),
    );
  }

  /**
   * Stores on this device what each member needs to play without a connection. It never fails: what can't be loaded is
   * loaded the next time.
   */
  storeFamilyUsersCachesForOfflineMode(): Promise<void> {
    return this.fill.join(this.store.user?.id, () =>
      this.fillCopies().catch(warnOf('The members are not all ready to play offline')),
    );
  }

  /** The key of a member's copy. The general settings of gigs are the same for all members, and stored once. */
  formStoreKey(memberId: number, name: string): string {
    return name === 'gigGameConfig' ? 'play2.gigGameConfig' : playKey(memberId, name);
  }

  cacheExists(key: string): Promise<unknown> {
    return this.storage.getItem(key);
  }

  private async sendWhatWaits(): Promise<void> {
    const { user, offline, isStudent } = this.store;
    if (!user || offline) return;
    const members = isStudent ? [user] : ((await this.cachedMembers()) ?? [user]);
    await Promise.all(
      members.flatMap(({ id }) => [
        this.sendWaitingTables(id).catch(warnOf('Tables still wait')),
        this.sendWaitingGoal(id).catch(warnOf('A practice goal still waits')),
      ]),
    );
  }

  private async sendWaitingTables(memberId: number): Promise<void> {
    this.unsentTables.add(Number(memberId));
    const tables = await this.tables.sendWaiting(memberId);
    this.unsentTables.delete(Number(memberId));
    const { user, userStats } = this.store;
    if (!tables || !user || Number(user.id) !== Number(memberId)) return;
    this.store.user = { ...user, activeTables: tables };
    this.store.userStats = { ...userStats, scheduledTables: tables };
  }

  /** Sends a practice goal that waits on this device. Once it is saved, `FamilyApi` no longer marks it as waiting. */
  private async sendWaitingGoal(memberId: number): Promise<void> {
    if (!(await this.familyStore.pendingUpdates(memberId, 'practiceSettings'))) return;
    const goal = await this.copyOf<PracticeGoal>(memberId, 'practiceSettings');
    if (goal) await this.api.practiceGoal(memberId, goal.enabled, goal.mins_per_day);
    else await this.familyStore.pendingUpdates(memberId, 'practiceSettings', false);
  }

  /** Puts in the tables that were chosen on this device, if the service can't have had them when it sent the list. */
  private async withNewestTables(member: FamilyMember, askedAt: number): Promise<FamilyMember> {
    const isWaiting = this.unsentTables.has(Number(member.id));
    const waiting = isWaiting ? await this.tables.waiting(member.id).catch(() => null) : null;
    const activeTables = this.tables.chosenSince(askedAt, member.id) ?? waiting;
    return activeTables ? { ...member, activeTables } : member;
  }

  private async fillCopies(): Promise<void> {
    const askedBy = this.store.user?.id;
    await new Promise((resolve) => setTimeout(resolve, FILL_AFTER_MS));
    for (const { id } of (await this.cachedMembers()) ?? []) {
      const { user, offline, isStudent } = this.store;
      if (!user || user.id !== askedBy || offline) return;
      // A learner gets no data of other members from the service.
      if (!isStudent || Number(id) === Number(user.id)) await this.fillCopiesOf(id, user.id);
    }
  }

  private async fillCopiesOf(memberId: number, askedBy: number): Promise<void> {
    const { familyStore } = this;
    const fetches: Record<string, () => Promise<unknown>> = {
      userGigSettings: async () => {
        const settings = await this.gigApi.userGigSettings(memberId);
        if (settings) await familyStore.userGigSettings(memberId, settings);
      },
      questionCache: async () => {
        const cache = await this.userStatsApi.liveQuestionCache(memberId);
        if (cache) familyStore.setQuestionCache(memberId, cache);
      },
      goalResults: async () => {
        const results = await this.api.practiceGoalResults(memberId, Number(this.today().month));
        if (results) familyStore.setGoalResults(memberId, results);
      },
      // These two calls store their answers by themselves.
      gigGameConfig: () => this.gigApi.gigGameConfig(),
      practiceSettings: () => this.api.practiceGoal(memberId),
    };
    await Promise.allSettled(
      Object.entries(fetches).map(async ([name, fetch]) => {
        const isStored = await this.cacheExists(this.formStoreKey(memberId, name));
        if (!isStored && this.store.isStillHere(askedBy)) await fetch();
      }),
    );
  }

  private ownResults(): Promise<PracticeGoalResults | null> {
    return this.play2Store.get('goalResults');
  }

  private copyOf<T>(memberId: number, name: 'practiceSettings' | 'goalResults'): Promise<T | null> {
    return this.storage.getItem<T>(playKey(memberId, name));
  }

  // No screen asks for what follows yet

  isPracticeSessionGame(gameName: string): boolean {
    return this.practice.isPracticeSessionGame(gameName);
  }

  /** Completes a sign-in by the legacy API and loads the members. */
  async userLoggedIn(reply: LegacyLoginReply & { org?: OrgRecord }, redirect: string | null = null): Promise<void> {
    const organisation = reply.org ?? reply.organisation;
    if (organisation) {
      this.familyStore.org = organisation;
      await this.initUsers(organisation.id);
    }
    await this.auth.userLoggedIn({ ...reply, organisation }, redirect);
  }

  async storeFamily(record?: object | null): Promise<void> {
    if (record) await this.storage.setItem('family', record);
  }

  /**
   * Signs a member in without a connection. The password is compared with the copy of their last sign-in. A member
   * without an id is then led to the family's page.
   */
  async loginOffline(member: OfflineCredentials & { id?: number }): Promise<OfflineRefusal | void> {
    const copy = await this.offlineMode.getOfflineData(member.username || member.email || '', 'family', member.sklz);
    if (!copy?.hash) return { general: { status: 0 } };
    if (!(await this.offlineMode.verifyPassword(member.password || member.pw || '', copy.hash))) {
      return { password: true };
    }
    if (!member.id) this.store.redirectUrl = null;
    await this.auth.userLoggedIn(copy, member.id ? null : routePaths.family.root, true);
  }
}

/** The minutes of a month's days; if both know a day, the longer time. */
function longest(served: DayMinutes = {}, own: DayMinutes = {}): DayMinutes {
  const days = { ...served };
  for (const [day, minutes] of Object.entries(own)) days[day] = Math.max(days[day] ?? 0, minutes ?? 0);
  return days;
}

/** Whether this device knows of minutes that the service doesn't have. */
const hasMore = (results: PracticeGoalResults | null, served: PracticeGoalResults | null): boolean =>
  Object.entries(results ?? {}).some(([month, days]) =>
    Object.entries(days).some(([day, minutes]) => minutes > (served?.[month]?.[day] ?? 0)),
  );
