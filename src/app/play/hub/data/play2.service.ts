import { computed, inject, Service, signal } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { firstValueFrom, skipWhile } from 'rxjs';
import { AuthUiService } from '#app/auth/auth-ui.service';
import { AppInfoService } from '#app/core/config/app-info.service';
import { namesOfMode } from '#app/core/config/game-mode-names';
import { SessionService } from '#app/core/domain/session.service';
import type { UserSessions } from '#app/core/domain/session-record';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import { type Competition, CompetitionStatus } from '#app/core/net/endpoints/competition/competition-records';
import { MtcApi } from '#app/core/net/endpoints/mtc.api';
import { ViruApi } from '#app/core/net/endpoints/tournament/viru.api';
import type { ViruResults } from '#app/core/net/endpoints/tournament/viru-records';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import { withTimeout } from '#app/core/platform/with-timeout';
import type { UserBand } from '#app/core/session/account/session-records';
import { OfflineModeAuth3Service } from '#app/core/session/offline/offline-mode-auth3.service';
import type { OfflineProductBlock } from '#app/core/session/offline/offline-summary';
import { type ActiveStage, AppStore, type MtcUserStatus } from '#app/core/state/app.store';
import { serverClock } from '#app/core/state/server-clock';
import { Play2Store } from '#app/core/storage/play2.store';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import { VaultlineService } from '#app/game/engine/live/vaultline.service';
import { Play2Api, type PlayData } from '#app/game/engine/saving/play2.api';
import { FAMILY_PRACTICE } from '#app/game/engine/saving/family-practice';
import { checkDone, FinishedCheckService, warmupDone } from '#app/game/screens/check/finished-check.service';
import { AutoScheduleService } from '#app/game/stats/facts/auto-schedule.service';
import { GameApi } from '#app/game/stats/game.api';
import { UserStatsService } from '#app/game/stats/user-stats.service';
import { rolePrefix } from '#app/shell/routes/role-prefix';
import { routePaths } from '#app/shell/routes/route-paths';
import { buildPlayConfig, type PlayGameId } from './play-config';

export interface MultiGameStart {
  game: GameModeSettings;
  stage: ActiveStage;
}

/** Battles from so long ago until so far ahead are shown. */
const battleSpanMs = 3 * 86_400_000;

/** The hub doesn't wait any longer for what is only nice to have. */
const patienceMs = 4000;
/** So long what was asked for at the sign-in is new enough for the hub. */
const askedAheadMs = 10_000;

/** Loads what the play hub shows, says which games are open, and is the one way into a game. */
@Service()
export class Play2Service {
  private readonly store = inject(AppStore);
  private readonly play2Store = inject(Play2Store);
  private readonly play2Api = inject(Play2Api);
  private readonly offlineCopy = inject(OfflineModeAuth3Service);
  private readonly sessionService = inject(SessionService);
  private readonly competitionApi = inject(CompetitionApi);
  private readonly viruApi = inject(ViruApi);
  private readonly mtcApi = inject(MtcApi);
  private readonly qlvoApi = inject(QlvoApi);
  private readonly gameApi = inject(GameApi);
  private readonly userStats = inject(UserStatsService);
  private readonly autoSchedule = inject(AutoScheduleService);
  private readonly vaultline = inject(VaultlineService);
  private readonly authUi = inject(AuthUiService);
  private readonly appInfo = inject(AppInfoService);
  private readonly finishedCheck = inject(FinishedCheckService);
  private readonly reports = inject(ErrorReportService);
  private readonly router = inject(Router);
  private readonly family = inject(FAMILY_PRACTICE, { optional: true });

  /** School hours begin and end while the hub is open; each look at the sessions reads the clock anew. */
  private readonly looked = signal(0);
  private readonly isMtcOrg = signal(false);
  private readonly saving$ = toObservable(computed(() => this.store.savingPendingGames));
  private mtcIdleConfirmedForUserId: number | null = null;
  /** What was asked for before the hub was there. */
  private ahead?: { userId: number; battles: Promise<void>; status?: Promise<MtcUserStatus> };

  /** The pupil's battles, and the tournaments between schools, as the store keeps them too. */
  readonly battles = signal<readonly Competition[]>([]);
  readonly botws = signal<readonly ViruResults[]>([]);

  /** What the signed-in user may play. It follows the sessions, also when a game that had waited is saved. */
  readonly config = computed(() => {
    this.looked();
    return buildPlayConfig(this.store.userSessions, {
      isFamily: this.store.isFamily,
      isMtc: this.isMtcOrg(),
      countsNow: (session) => this.sessionService.isOutsideSchoolHours(session),
    });
  });

  /** At a sign-in: the answers come while the hub is being opened. One that is long in coming up asks anew. */
  askAhead(): void {
    const userId = Number(this.store.user?.id);
    const status = this.mayHaveCheck(userId) ? this.mtcApi.userStatus(userId) : undefined;
    status?.catch(() => undefined);
    const ahead = { userId, battles: this.setupBattles(), status };
    void this.play2Api.playData().catch(() => undefined);
    this.ahead = ahead;
    setTimeout(() => this.ahead === ahead && (this.ahead = undefined), askedAheadMs);
  }

  /** Done when everything that the hub shows is in place. Without a connection that is what the device knows. */
  async setupData(): Promise<void> {
    const userId = Number(this.store.user?.id);
    const ahead = this.ahead?.userId === userId ? this.ahead : undefined;
    this.ahead = undefined;
    // Read before all that is written below: the database answers in turn.
    const storedIsMtcOrg = this.play2Store.isMtcOrg.catch(() => false);
    const [data, isMtcOrg] = await Promise.all([
      this.resultSent().then(() => this.play2Api.playData()),
      this.setupMtc(ahead?.status),
      ahead?.battles ?? this.setupBattles(),
    ]);
    if (!this.store.isStillHere(userId)) return;
    this.keepPlayData(data);
    this.processUserStats(data);
    if (this.store.org && data.settings) {
      const chart_settings = { ...this.store.org.chart_settings, ...(data.settings as object) };
      this.store.org = { ...this.store.org, chart_settings };
    }
    this.takeAutoSchedule(data.atm);
    if (this.store.user) await this.userStats.updateScheduledTables(this.store.user, data.bands);
    this.autoSchedule.updateAtmProps();
    const sessions = await this.takeSessions(data);
    await this.setupPlayConfig(isMtcOrg ?? (await storedIsMtcOrg));
    this.store.userSessions$.next(sessions);
    this.qlvoApi.retrySaves();
  }

  /**
   * When the data can't be brought up to date, the sessions that this device last knew of the pupil decide what is open.
   * The stored list of games can't: it may be that of somebody else who plays on the device.
   */
  async useLastKnown(): Promise<void> {
    const none = () => null;
    this.store.userSessions ??= await this.play2Store.sessions.catch(none);
    this.battles.set(((await this.play2Store.battles.catch(none)) ?? []) as Competition[]);
    this.botws.set(((await this.play2Store.botws.catch(none)) ?? []) as ViruResults[]);
    await this.setupPlayConfig();
  }

  /** Looks at the sessions and the clock anew. */
  async setupPlayConfig(isMtcOrg?: boolean | null): Promise<void> {
    this.isMtcOrg.set(!!(isMtcOrg === undefined ? await this.play2Store.isMtcOrg.catch(() => false) : isMtcOrg));
    this.looked.update((count) => count + 1);
    this.play2Store.config = { ...this.config() };
  }

  /** For a game that is opened directly: the sessions decide whether it may be, and the Studio adds to the last games. */
  async ensureSessions(): Promise<void> {
    if (this.store.userSessions) return this.setupPlayConfig();
    const userId = Number(this.store.user?.id);
    try {
      const data = await this.play2Api.playData();
      if (!this.store.isStillHere(userId)) return;
      this.keepPlayData(data);
      this.processUserStats(data);
      await this.takeSessions(data);
      await this.setupPlayConfig();
    } catch (failure) {
      this.reports.captureException(failure);
      await this.useLastKnown();
    }
  }

  /** No session keeps the mode closed; modes outside the hub are none of the sessions' business. */
  isOpen(id: string): boolean {
    return this.config().games.find((game) => game.id === id)?.open ?? true;
  }

  /** Whether the game's page has opened. */
  async startGame(game: GameModeSettings, multiplayer = false): Promise<boolean> {
    // The check signs out whose session would end during the game.
    if (!multiplayer && !this.store.offline && (await this.authUi.checkExpiredLoginTime())) return false;
    return this.goToPlayRoute(game);
  }

  /** Whoever is not let into the game leaves its stage: the others would wait for a score that never moves. */
  async startMultiGame({ game, stage }: MultiGameStart): Promise<void> {
    const page = this.router.url;
    this.store.activeStage = stage;
    if (await this.startGame(game, true)) return;
    this.store.activeStage = null;
    this.vaultline.leaveJoined();
    // The page with the stages goes on with their connection.
    if (this.router.url !== page) this.vaultline.disconnect();
  }

  async goToPlayRoute({ slug }: Pick<GameModeSettings, 'slug'>): Promise<boolean> {
    const { activeStage, isManager } = this.store;
    const watches = (slug === 'arena' || slug === 'festival') && isManager && activeStage?.['spectate'];
    const path = watches ? `spectate/${slug}/${activeStage.timestamp}` : namesOfMode(slug).address;
    const address = `${rolePrefix(this.store)}/game/play/${path}`;
    // A guard may also lead elsewhere, which counts as a success to the router.
    return (await this.router.navigateByUrl(address)) && this.router.url === address;
  }

  /** The game just played belongs to the last ones, and to a gig that is done. Never fails. */
  private async resultSent(): Promise<void> {
    if (!this.store.savingPendingGames) return;
    const sent = firstValueFrom(this.saving$.pipe(skipWhile((saving) => saving)));
    await withTimeout(sent, 'result', patienceMs).catch(() => undefined);
  }

  /** Never fails; without an answer there are no battles. A late one still shows them. */
  private async setupBattles(): Promise<void> {
    const userId = Number(this.store.user?.id);
    const now = serverClock.now();
    const filter = { status: CompetitionStatus.Custom, startTs: now - battleSpanMs, endTs: now + battleSpanMs };
    try {
      const found = this.competitionApi.searchForUser(filter).then(({ data }) => this.keepBattles(data ?? [], userId));
      await withTimeout(found, 'battles', patienceMs);
    } catch (failure) {
      this.reports.captureException(failure);
      this.keepBattles([], userId);
    }
  }

  private keepBattles(battles: Competition[], userId: number): void {
    if (!this.store.isStillHere(userId)) return;
    this.battles.set(battles);
    this.play2Store.battles = battles;
  }

  /** The phone app has no check, and one that was not open isn't opened while the pupil plays. */
  private mayHaveCheck(userId: number): boolean {
    return this.appInfo.appType !== 'mobileApp' && this.mtcIdleConfirmedForUserId !== userId;
  }

  /**
   * Steers a pupil who has a check to take to its page. Never fails.
   * @returns whether the school takes part in the check, if that had to be asked
   */
  private async setupMtc(asked?: Promise<MtcUserStatus>): Promise<boolean | undefined> {
    const userId = Number(this.store.user?.id);
    if (!this.mayHaveCheck(userId)) return undefined;
    if (await this.finishedCheck.hasCompletedMtc(userId)) return undefined;
    let isMtcOrg: boolean | undefined;
    try {
      const told = await withTimeout(asked ?? this.mtcApi.userStatus(userId), 'state of the check', patienceMs);
      const status = await this.finishedCheck.withWarmup(userId, told);
      if (!this.store.isStillHere(userId)) return undefined;
      this.store.mtcUserActive = status;
      isMtcOrg = this.play2Store.isMtcOrg = status.isMtcOrg ?? false;
      if (!status.active) this.mtcIdleConfirmedForUserId = userId;
      const { playMtc } = routePaths.student.mtc;
      const pending = status.active && status.progress < checkDone;
      if (pending && !this.router.url.split('?')[0].includes('mtc')) {
        await this.router.navigate([playMtc], { queryParams: { mtcstage: status.progress >= warmupDone ? 4 : 0 } });
      }
    } catch (failure) {
      this.reports.captureException(failure);
    }
    return isMtcOrg;
  }

  private keepPlayData(data: PlayData): void {
    const { play2Store } = this;
    const events = data.botws as Parameters<ViruApi['cleanViruData']>[0];
    const botws = this.viruApi.cleanViruData(events, this.store.user?.id);
    this.botws.set(botws);
    play2Store.botws = botws;
    play2Store.bands = data.bands ?? [];
    play2Store.last10StudioGames = data.last10StudioGames ?? {};
    play2Store.settings = (data.settings as Record<string, unknown> | null) ?? {};
    if (data.gameServerUrl) play2Store.gameServerUrl = data.gameServerUrl;
    if (this.store.isManager) this.keepStaffCopy(data);
  }

  /** Staff who play keep the data with their sign-in. What an answer leaves empty, as one without a connection does, stays. */
  private keepStaffCopy(data: PlayData): void {
    const kept = (this.store.user?.qlvo as OfflineProductBlock | undefined)?.playData ?? {};
    this.offlineCopy
      .savePlayData(this.offlineCopy.copyOverKeys({ ...data }, kept))
      .catch((failure) => console.warn('The play data were not kept', failure));
  }

  private processUserStats({ last10StudioGames, bands }: PlayData): void {
    const last10 = this.userStats.convertGameHistoryObjToArr(last10StudioGames);
    this.store.userStats = { ...this.store.userStats, last10 };
    for (const { type, tables } of (bands ?? []) as Pick<UserBand, 'type' | 'tables'>[]) {
      const { studentMaths, studentPastoral } = this.store;
      if (!tables) continue;
      if (type === 'maths' && studentMaths) this.store.studentMaths = { ...studentMaths, tables };
      if (type === 'pastoral' && studentPastoral) this.store.studentPastoral = { ...studentPastoral, tables };
    }
  }

  /** Whether the tables are automatic, and how far the pupil has come with them. */
  private takeAutoSchedule(atm: PlayData['atm']): void {
    const { user } = this.store;
    if (!user || !atm) return;
    const changed = { ...user, autoSchedule: { ...user.autoSchedule } };
    this.gameApi.takeAutoSchedule(changed, atm);
    this.store.user = changed;
  }

  private async takeSessions(data: PlayData): Promise<UserSessions> {
    const userId = Number(this.store.user?.id);
    const sessions = await this.getSessions(data);
    if (this.store.isStillHere(userId)) {
      this.store.userSessions = sessions;
      this.play2Store.sessions = sessions;
    }
    return sessions;
  }

  /** Games that this device has counted stay counted while the service doesn't know them yet. */
  private async getSessions(data: PlayData): Promise<UserSessions> {
    const { isFamily, isTutor } = this.store;
    if (isFamily || isTutor) return (await (await this.family?.())?.getPracticeSessions()) ?? noSessions();
    const given = data.sessions as Partial<UserSessions> | null | undefined;
    const sessions = { active: given?.active ?? [], completed: given?.completed ?? [] };
    return (await this.sessionService.setupUserSessions(sessions)) ?? sessions;
  }
}

const noSessions = (): UserSessions => ({ active: [], completed: [] });

export type { PlayGameId };
