import { computed, inject, Service, signal } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { firstValueFrom, skipWhile } from 'rxjs';
import { AuthUiService } from '#app/auth/auth-ui.service';
import { AppInfoService } from '#app/core/config/app-info.service';
import { namesOfMode, slugOfGame } from '#app/core/config/game-mode-names';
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
import { OfflineGamesService } from '#app/core/session/offline/offline-games.service';
import type { OfflineProductBlock } from '#app/core/session/offline/offline-summary';
import type { UnsavedGame } from '#app/core/session/offline/pending-game';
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
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { rolePrefix } from '#app/shell/routes/role-prefix';
import { routePaths } from '#app/shell/routes/route-paths';
import { buildPlayConfig } from './play-config';

export interface MultiGameStart {
  game: GameModeSettings;
  stage: ActiveStage;
}

/** How long before its start a battle appears in the hub, and how long after its end it stays there. */
const battleSpanMs = 3 * 86_400_000;

/** How long the hub waits for what it could do without. */
const patienceMs = 4000;
/** How long answers that were asked for at the sign-in are new enough for the hub. */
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
  private readonly offlineGames = inject(OfflineGamesService);
  private readonly router = inject(Router);
  private readonly dialogs = inject(DialogService);
  private readonly family = inject(FAMILY_PRACTICE, { optional: true });

  /**
   * Changes with each look at the sessions, which reads the clock anew: school hours begin and end while the hub is
   * open.
   */
  private readonly looked = signal(0);
  private readonly isMtcOrg = signal(false);
  /** What the service has told of a pupil without a check to take. The store forgets it when the pupil signs out. */
  private idleStatus: MtcUserStatus | null = null;
  private readonly saving$ = toObservable(computed(() => this.store.savingPendingGames));
  /** Calls made at the sign-in, before the hub was there. */
  private ahead?: { userId: number; battles: Promise<void>; status?: Promise<MtcUserStatus> };

  /** The pupil's battles; then the tournaments between schools. The device keeps both, too. */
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

  /**
   * Asks for the hub's data at the sign-in, so that the answers come while the hub is being opened. A hub that is long
   * in opening asks anew.
   */
  askAhead(): void {
    const userId = Number(this.store.user?.id);
    const status = this.mayHaveCheck() ? this.mtcApi.userStatus(userId) : undefined;
    status?.catch(() => undefined);
    const ahead = { userId, battles: this.setupBattles(), status };
    void this.play2Api.playData().catch(() => undefined);
    this.ahead = ahead;
    setTimeout(() => this.ahead === ahead && (this.ahead = undefined), askedAheadMs);
  }

  /** Brings everything up to date that the hub shows. Without a connection, that is what the device knows. */
  async setupData(): Promise<void> {
    const userId = Number(this.store.user?.id);
    const ahead = this.ahead?.userId === userId ? this.ahead : undefined;
    this.ahead = undefined;
    // This is read before all that is written below, since the database answers in turn.
    const storedIsMtcOrg = this.storedIsMtcOrg();
    const [data, isMtcOrg] = await Promise.all([
      this.resultSent().then(() => this.playData()),
      this.setupMtc(ahead?.status),
      ahead?.battles ?? this.setupBattles(),
    ]);
    if (!this.store.isStillHere(userId)) return;
    this.keepPlayData(data);
    this.processUserStats(data);
    // The organisation's choices about charts and names may have changed since the sign-in.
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
   * Takes what this device last knew, when the data can't be brought up to date. The pupil's sessions then decide what
   * is open, not the stored list of games, which may be that of somebody else who plays on the device.
   */
  async useLastKnown(): Promise<void> {
    const none = () => null;
    this.store.userSessions ??= await this.play2Store.sessions.catch(none);
    this.battles.set(((await this.play2Store.battles.catch(none)) ?? []) as Competition[]);
    const botws = (await this.play2Store.botws.catch(none)) as Parameters<ViruApi['cleanViruData']>[0];
    this.botws.set(this.viruApi.cleanViruData(botws, this.store.user?.id));
    await this.setupPlayConfig();
  }

  /**
   * Works out anew, by the sessions and the clock, which games are open.
   * @param isMtcOrg whether the school takes part in the national check; if it isn't given, the device knows
   */
  async setupPlayConfig(isMtcOrg?: boolean): Promise<void> {
    this.isMtcOrg.set(isMtcOrg ?? (await this.storedIsMtcOrg()));
    this.looked.update((count) => count + 1);
    // Nothing reads this copy yet.
    this.play2Store.config = { ...this.config() };
  }

  /**
   * Loads the sessions for a game that is opened directly: they decide whether it may be played. The last games come
   * along, since the Studio adds to them.
   */
  async ensureSessions(): Promise<void> {
    if (this.store.userSessions) return this.setupPlayConfig();
    const userId = Number(this.store.user?.id);
    try {
      const data = await this.playData();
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

  /** Whether the sessions leave a mode open. They have no say in modes that are not in the hub. */
  isOpen(id: string): boolean {
    return this.config().games.find((game) => game.id === id)?.open ?? true;
  }

  /** Opens a game, and tells whether its page has opened. */
  async startGame(game: GameModeSettings, multiplayer = false): Promise<boolean> {
    // This signs out whoever's session would end during the game.
    if (!multiplayer && !this.store.offline && (await this.authUi.checkExpiredLoginTime())) return false;
    return this.goToPlayRoute(game);
  }

  /**
   * Opens a game with others. Who isn't let into it leaves its stage, since the others would wait for a score that
   * never moves.
   */
  async startMultiGame({ game, stage }: MultiGameStart): Promise<void> {
    // Whoever was reading about the game meanwhile would answer into the dialog.
    this.dialogs.closeAll();
    const page = this.router.url;
    this.store.activeStage = stage;
    if (await this.startGame(game, true)) return;
    this.store.activeStage = null;
    this.vaultline.leaveJoined();
    // The page that shows the stages still needs the connection.
    if (this.router.url !== page) this.vaultline.disconnect();
  }

  async goToPlayRoute({ slug }: Pick<GameModeSettings, 'slug'>): Promise<boolean> {
    const { activeStage, isManager } = this.store;
    const watches = (slug === 'arena' || slug === 'festival') && isManager && activeStage?.spectate;
    const path = watches ? `spectate/${slug}/${activeStage.timestamp}` : namesOfMode(slug).address;
    const address = `${rolePrefix(this.store)}/game/play/${path}`;
    // Where a guard leads elsewhere, the router reports success, too.
    return (await this.router.navigateByUrl(address)) && this.router.url === address;
  }

  /** The service's data, with the device's last games for the Studio while the service doesn't know all of them. */
  private async playData(): Promise<PlayData> {
    const isStudio = ({ gameName }: UnsavedGame) => slugOfGame(gameName?.charAt(0) ?? '') === 'studio';
    const [data, isBehind] = await Promise.all([
      this.play2Api.playData(),
      this.offlineGames.hasUnsent(Number(this.store.user?.id), isStudio),
    ]);
    const own = isBehind && (await this.play2Store.last10StudioGames);
    return own ? { ...data, last10StudioGames: own } : data;
  }

  /** Waits until the last game is sent, since it belongs to what the hub shows. Never fails. */
  private async resultSent(): Promise<void> {
    if (!this.store.savingPendingGames) return;
    const sent = firstValueFrom(this.saving$.pipe(skipWhile((saving) => saving)));
    await withTimeout(sent, 'result', patienceMs).catch(() => undefined);
  }

  /** Loads the battles, and never fails: without an answer there are none, and a late one still shows them. */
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

  /**
   * Whether to ask the service for a check. The phone app has none, and a pupil who had none when it was asked first has
   * none until the next sign-in.
   */
  private mayHaveCheck(): boolean {
    const hasNone = !!this.idleStatus && this.store.mtcUserActive === this.idleStatus;
    return this.appInfo.appType !== 'mobileApp' && !hasNone;
  }

  /**
   * Steers a pupil who has a check to take to its page. Never fails.
   * @returns whether the school takes part in the check, if that had to be asked
   */
  private async setupMtc(asked?: Promise<MtcUserStatus>): Promise<boolean | undefined> {
    const userId = Number(this.store.user?.id);
    if (!this.mayHaveCheck()) return undefined;
    if (await this.finishedCheck.hasCompletedMtc(userId)) return undefined;
    let isMtcOrg: boolean | undefined;
    try {
      const told = await withTimeout(asked ?? this.mtcApi.userStatus(userId), 'state of the check', patienceMs);
      const status = await this.finishedCheck.withWarmup(userId, told);
      if (!this.store.isStillHere(userId)) return undefined;
      this.store.mtcUserActive = status;
      this.idleStatus = status.active ? null : status;
      isMtcOrg = this.play2Store.isMtcOrg = status.isMtcOrg ?? false;
      const { playMtc } = routePaths.student.mtc;
      const pending = status.active && status.progress < checkDone;
      // The guide goes on at its step 4 once the warm-up is played, and otherwise begins.
      if (pending && !this.router.url.split('?')[0].includes('mtc')) {
        await this.router.navigate([playMtc], { queryParams: { mtcstage: status.progress >= warmupDone ? 4 : 0 } });
      }
    } catch (failure) {
      this.reports.captureException(failure);
    }
    return isMtcOrg;
  }

  private async storedIsMtcOrg(): Promise<boolean> {
    return !!(await this.play2Store.isMtcOrg.catch(() => false));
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

  /**
   * Keeps the data with the sign-in of staff who play. What an answer leaves empty, as it does without a connection,
   * stays.
   */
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

  /** Takes over whether the tables are set automatically, and how far the pupil has come with them. */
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

  /** The sessions with the games that this device has counted and the service doesn't know yet. */
  private async getSessions(data: PlayData): Promise<UserSessions> {
    const { isFamily, isTutor } = this.store;
    if (isFamily || isTutor) return (await (await this.family?.())?.getPracticeSessions()) ?? noSessions();
    const given = data.sessions as Partial<UserSessions> | null | undefined;
    const sessions = { active: given?.active ?? [], completed: given?.completed ?? [] };
    return (await this.sessionService.setupUserSessions(sessions)) ?? sessions;
  }
}

const noSessions = (): UserSessions => ({ active: [], completed: [] });
