import { inject, Service } from '@angular/core';
import { defer, from, map, type Observable, of, switchMap, tap } from 'rxjs';
import { TimeService } from '#app/core/display/time.service';
import { countsInGames, sessionGameType } from '#app/core/domain/session-game-type';
import type { SessionRecord, UserSessions } from '#app/core/domain/session-record';
import { SessionService } from '#app/core/domain/session.service';
import { DataService } from '#app/core/net/clients/data.service';
import { PlayDataCache } from '#app/core/net/endpoints/play-data-cache';
import { studioGames } from '#app/core/session/account/build-records';
import { OfflineModeAuth3Service } from '#app/core/session/offline/offline-mode-auth3.service';
import { OfflineModeService } from '#app/core/session/offline/offline-mode.service';
import { StatsCopiesService } from '#app/core/session/offline/stats-copies.service';
import { knownSpeed } from '#app/core/session/account/known-speed';
import type { StudioGameEntry, UserBand, UserRecord } from '#app/core/session/account/session-records';
import { AppStore } from '#app/core/state/app.store';
import { Play2Store } from '#app/core/storage/play2.store';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import type { AnswerRecord, GameTotals } from '#app/game/engine/running/running-game';
import type { SavedAnswer } from '#app/game/engine/saving/game-result';
import { savedAnswers } from '#app/game/engine/saving/saved-answer';
import type { HeatmapMatrix } from '#app/game/stats/facts/heatmap-matrix';
import {
  addAnswerTimes,
  type FlatHeatmap,
  flattenQuestionCache,
  makeEmptyQuestionCache,
  type QuestionCache,
} from '#app/game/stats/facts/question-cache';
import { type HeatmapHistory, UserStatsApi } from './user-stats.api';
import { statusLevel, VorlStatusService } from './vorl-status.service';
import { lowestHeatmapTableFacts, type TableFact } from '#app/game/stats/facts/weakest-facts';

type TablesOfBand = Pick<UserBand, 'type' | 'band_type' | 'tables'>;

/** The pupil's figures, as the legacy API keeps them. */
interface UserGameSettingsRecord {
  highest_vorlspeed?: number;
  basic_stats?: {
    coins: number | string;
    total_coins: number | string;
    baseline_speed: number | null;
    average_time: number | null;
  };
  /** The scores of the last ten Studio games, by Unix seconds. */
  last10_studio?: Record<string, number>;
}

const MAX_TRACKED_GAME_IDS = 50;
/** A pupil gets a speed, and with it a status, from the latest so many Studio games. Older ones aren't kept. */
export const studioGamesForSpeed = 10;
/** Length of a Studio game in seconds. */
const studioLength = 60;

/** The seconds for a question that are expected of each year group. */
const ageVorlspeed: Readonly<Record<string, number>> = {
  'Year 0': 40,
  'Year 1': 20,
  'Year 2': 15,
  'Year 3': 8,
  'Year 4': 4,
  'Year 5': 3,
  'Year 6': 2.8,
  'Year 7': 2.4,
  'Year 8': 2.1,
  'Year 9': 2.1,
  'Year 10': 2.1,
  'Year 11': 2.1,
  'Year 12': 2.1,
};

/** How much a game counts for in a play session that a teacher has set. */
const sessionGameCount = (slug: string, seconds: number): number =>
  countsInGames(slug) ? 1 : Math.round(seconds / 60);

/**
 * Keeps the signed-in pupil's game statistics. A finished game changes them at once, before the service knows of it.
 */
@Service()
export class UserStatsService {
  private readonly store = inject(AppStore);
  private readonly play2Store = inject(Play2Store);
  private readonly userStatsApi = inject(UserStatsApi);
  private readonly statuses = inject(VorlStatusService);
  private readonly time = inject(TimeService);
  private readonly data = inject(DataService);
  private readonly offlineMode = inject(OfflineModeService);
  private readonly offlineAuth3 = inject(OfflineModeAuth3Service);
  private readonly statsCopies = inject(StatsCopiesService);
  private readonly playDataCache = inject(PlayDataCache);
  private readonly sessionService = inject(SessionService);

  /** Timestamps of the games that have been counted already, the oldest first. */
  private readonly sessionUpdatedGameIds = new Set<number>();

  /** Adds a finished game to the pupil's figures, but never twice. The answer times are added a little later. */
  updateStatsFromGame(answers: AnswerRecord[], game: GameModeSettings, results: GameTotals): void {
    if (!this.track(game.timestamp)) {
      console.warn(`[UserStats] duplicate game update suppressed for timestamp ${game.timestamp}`);
      return;
    }
    if (game.slug === 'studio') this.addStudioGame(results.correct, game.timestamp ?? 0);
    this.addCoins(results.correct * game.coins);
    const sessions = this.updateSessions(game.slug, game.length, this.store.userSessions);
    if (sessions) this.store.userSessions = sessions;
    this.saveCopies();
    this.updateQuestionCacheLocally(answers).catch((failure) => console.warn('Answer times not kept', failure));
  }

  /** Takes the fine for a reckless game off the pupil's coins, but never more than there are. */
  takeFine(): void {
    const { userStats, recklessFine } = this.store;
    const coins = userStats.coins ?? 0;
    this.store.userStats = { ...userStats, coins: coins - Math.min(recklessFine, coins) };
    this.saveCopies();
  }

  async updateQuestionCacheLocally(answers: readonly AnswerRecord[]): Promise<void> {
    const stored = (await this.play2Store.questionCache) as QuestionCache | null;
    const cache = !stored || (Array.isArray(stored) && !stored.length) ? makeEmptyQuestionCache() : stored;
    addAnswerTimes(cache, savedAnswers(answers));
    this.play2Store.questionCache = cache;
  }

  /**
   * Counts a game in all of the pupil's play sessions for its mode, as the service does: an open session comes nearer to
   * its end, a completed one goes further beyond it.
   */
  updateSessions<Sessions extends UserSessions | null | undefined>(
    slug: string,
    seconds: number,
    sessions: Sessions,
  ): Sessions {
    if (!sessions) return sessions;
    const type = sessionGameType(slug);
    const count = sessionGameCount(slug, seconds);
    // A session for outside school hours takes no games that are played within them.
    const counts = (session: SessionRecord) =>
      session.game_type === type && this.sessionService.isOutsideSchoolHours(session);
    const played = (session: SessionRecord, more: number) =>
      counts(session) ? { ...session, number_of_games: Number(session.number_of_games) + more } : session;
    const open = sessions.active.map((session) => played(session, -count));
    const isDone = ({ number_of_games: left }: SessionRecord) => Number(left) <= 0;
    const done = open.filter(isDone).map((session) => ({
      ...session,
      number_of_games: Math.abs(Number(session.number_of_games)),
    }));
    return {
      ...sessions,
      active: open.filter((session) => !isDone(session)),
      completed: [...done, ...sessions.completed.map((session) => played(session, count))],
    };
  }

  /** Takes the pupil's figures over from the service, after games that had waited were sent. */
  updateStatsFromOldSettingsApi(userId: number): Observable<UserGameSettingsRecord> {
    const { coins, total_coins: total } = this.store.userStats;
    return this.getUserGameSettings(userId).pipe(
      tap(({ basic_stats: stats, last10_studio: last10 }) => {
        if (!stats || Number(userId) !== Number(this.store.user?.id)) return;
        // What the pupil has earned or spent since then isn't in the answer.
        if (coins !== this.store.userStats.coins || total !== this.store.userStats.total_coins) return;
        this.store.userStats = {
          ...this.store.userStats,
          coins: Number(stats.coins),
          total_coins: Number(stats.total_coins),
          baseSpeed: knownSpeed(stats.baseline_speed),
          vorlSpeed: knownSpeed(stats.average_time),
          last10: this.convertGameHistoryObjToArr(last10),
        };
        this.saveCopies();
      }),
    );
  }

  getUserGameSettings(userId: number): Observable<UserGameSettingsRecord> {
    const body = { orgid: this.store.org?.id, userid: userId };
    return this.data.post<{ user_game_settings: UserGameSettingsRecord }>('read', body, 'user_game_settings').pipe(
      map((reply) => reply.user_game_settings),
      tap(({ highest_vorlspeed }) => {
        const { user } = this.store;
        if (user && Number(user.id) === Number(userId)) this.store.user = { ...user, highest_vorlspeed };
      }),
    );
  }

  updateFirst10StudioFromStatsApi(history: Record<string, number | string> | null): void {
    this.store.userStats = { ...this.store.userStats, first10: this.convertGameHistoryObjToArr(history) };
    void this.offlineMode.saveOfflineUserStats(this.store.userStats);
  }

  /**
   * Puts the tables to practise into the store: an adult's own, or those set for the pupil's maths class or else the
   * pastoral one.
   */
  async updateScheduledTables(user: UserRecord, bands?: readonly TablesOfBand[] | null): Promise<void> {
    const { isFamily, isTutor, isManager } = this.store;
    let tables = (isFamily || isTutor || isManager) && user.activeTables?.length ? user.activeTables : null;
    if (!tables) {
      const own = bands ?? ((await this.play2Store.bands.catch(() => null)) as typeof bands);
      // Without a copy of the classes on the device, the tables known since the sign-in are kept.
      tables = own ? this.tablesOfBands(own) : this.scheduledTables(this.store.userStats.scheduledTables);
    }
    this.store.userStats = { ...this.store.userStats, scheduledTables: tables };
  }

  /** The tables set for a pupil's maths class or else the pastoral one. */
  tablesOfBands(bands: readonly TablesOfBand[] = []): number[] {
    const bandOf = (wanted: string) => bands.find(({ type, band_type }) => (type ?? band_type) === wanted);
    return this.scheduledTables((bandOf('maths') ?? bandOf('pastoral'))?.tables);
  }

  scheduledTables(tables?: number[] | null): number[] {
    return tables?.length ? tables : Array.from({ length: 12 }, (_, i) => i + 1);
  }

  /**
   * A user's heat map. The signed-in user's is taken from the store where it is there, unless `force` asks for a new
   * one. Null when there is neither a connection nor a copy.
   */
  getHeatmap(userId: number, force = false): Observable<FlatHeatmap | null> {
    return defer((): Observable<FlatHeatmap | null> => {
      const { user, org, userHeatmap, offline } = this.store;
      // Somebody else may be signed in when the answer comes.
      const isOwn = () => Number(userId) === Number(this.store.user?.id);
      if (!force && userHeatmap && isOwn()) return of(userHeatmap);
      if (offline && user?.qlvo) {
        return from(this.offlineAuth3.getAuth3Data(user, org?.id ?? 0)).pipe(
          map((copy) => {
            const heatmap = copy?.user.qlvo?.heatmap ?? null;
            if (heatmap && isOwn()) this.store.userHeatmap = heatmap;
            return heatmap;
          }),
        );
      }
      return this.userStatsApi
        .heatmap(userId)
        .pipe(switchMap(async (heatmap) => (isOwn() ? this.keepHeatmap(heatmap) : heatmap)));
    });
  }

  getHeatmapHistory(userId: number): Promise<HeatmapHistory> {
    return this.userStatsApi.heatmapHistory(userId);
  }

  getLiveQuestionCache(userId: number): Promise<QuestionCache | null> {
    return this.userStatsApi.liveQuestionCache(userId);
  }

  lowestHeatmapTableFacts(
    tables: readonly number[] | null,
    matrix: HeatmapMatrix | null,
    multiplicationOnly = false,
  ): TableFact[] {
    return lowestHeatmapTableFacts(tables, matrix, multiplicationOnly);
  }

  /** Text key of the status that belongs to a speed, as the edition names it. */
  vorlStatus(seconds: number | null | undefined): string {
    return this.statuses.nameOf(statusLevel(seconds));
  }

  /** Seconds for each correct answer over these Studio games. */
  vorlSpeed(games: readonly StudioGameEntry[]): number {
    const correct = games.reduce((sum, { score }) => sum + score, 0);
    return this.round((studioLength * games.length) / correct);
  }

  convertGameHistoryObjToArr(history: Record<string, number | string> | null | undefined): StudioGameEntry[] {
    return studioGames(history, (seconds) => this.time.timeFromNow(seconds));
  }

  convertGameHistoryArrToObj(games: readonly StudioGameEntry[]): Record<string, number> {
    return Object.fromEntries(games.map(({ timestamp, score }) => [timestamp, score]));
  }

  round(value: number, places = 2): number {
    return Math.round(value * 10 ** places) / 10 ** places;
  }

  /**
   * Notes that a game is counted.
   * @returns false when it had been counted before
   */
  private track(timestamp?: number): boolean {
    if (!timestamp) return true;
    const ids = this.sessionUpdatedGameIds;
    if (ids.has(timestamp)) return false;
    ids.add(timestamp);
    for (const oldest of ids) {
      if (ids.size <= MAX_TRACKED_GAME_IDS) break;
      ids.delete(oldest);
    }
    return true;
  }

  private addStudioGame(score: number, timestamp: number): void {
    const { userStats, user } = this.store;
    const before = userStats.last10 ?? [];
    const entry = { score, when: this.time.timeFromNow(timestamp), timestamp };
    const last10 = [...before, entry].toSorted((a, b) => b.timestamp - a.timestamp).slice(0, studioGamesForSpeed);
    const speed = last10.length === studioGamesForSpeed ? this.vorlSpeed(last10) : null;
    this.store.userStats = {
      ...userStats,
      last10,
      ...(speed && { vorlSpeed: speed }),
      ...(speed && before.length === studioGamesForSpeed - 1 && { baseSpeed: speed }),
    };
    if (speed && user) this.store.user = { ...user, average_time: speed };
    this.play2Store.last10StudioGames = this.convertGameHistoryArrToObj(last10);
  }

  private addCoins(coins: number): void {
    const { userStats } = this.store;
    this.store.userStats = {
      ...userStats,
      coins: (userStats.coins ?? 0) + coins,
      total_coins: (userStats.total_coins ?? 0) + coins,
    };
  }

  private saveCopies(): void {
    const { userSessions } = this.store;
    void this.statsCopies.save();
    if (userSessions) {
      this.play2Store.sessions = userSessions;
      this.offlineMode
        .saveOfflineUserSessions(userSessions)
        .catch((failure) => console.warn('Sessions not kept on the device', failure));
    }
    this.playDataCache.invalidate();
  }

  private async keepHeatmap(heatmap: FlatHeatmap): Promise<FlatHeatmap> {
    this.store.userHeatmap = heatmap;
    try {
      await this.offlineAuth3.saveHeatmap(heatmap);
    } catch (failure) {
      console.warn('Heat map not kept on the device', failure);
    }
    return heatmap;
  }

  // No screen asks for what follows yet

  getAnswers(answers: readonly AnswerRecord[]): SavedAnswer[] {
    return savedAnswers(answers);
  }

  makeEmptyQuestionCache(): QuestionCache {
    return makeEmptyQuestionCache();
  }

  flattenQuestionCache(cache: QuestionCache): FlatHeatmap {
    return flattenQuestionCache(cache);
  }

  /** The colour of a speed: green within the standard of the year group, red when slower. */
  ageRelatedColours(speed?: number | null, year?: string | null): string | undefined {
    if (!speed || !year) return undefined;
    const standard = ageVorlspeed[year];
    if (!standard) return '#fff';
    return speed <= standard ? '#79c579' : '#f38787';
  }
}
