/*
 * Sends the calls about games to the service and turns the answers into the shapes that the
 * callers use. Most methods pass through the private `post`, which adds the name 'Game' to the
 * function asked for; calls with messages go through `say` or straight to the Qlvo client, and a
 * few use the Nest client or local storage. Answers often carry numbers and flags as texts, so
 * they are converted here before anyone compares or sorts them. Class results are handed on to the
 * summarising functions. Some calls also change shared state: the app store, the check mode
 * settings, or the user record that the caller passes in.
 */
import { inject, Service } from '@angular/core';
import { defer, map, type Observable, tap } from 'rxjs';
import { DateFactory } from '#app/core/display/date-factory';
import { TimeService } from '#app/core/display/time.service';
import { answerOf } from '#app/core/net/clients/answer-of';
import type { Effect } from '#app/core/net/clients/effect';
import { NestService } from '#app/core/net/clients/nest.service';
import { type DialogText, QlvoApi } from '#app/core/net/clients/qlvo.api';
import { PlayDataCache, playDataCacheKey } from '#app/core/net/endpoints/play-data-cache';
import { type CallTexts, WordedCallsService } from '#app/core/net/endpoints/worded-calls.service';
import type { AutoSchedule, UserRecord } from '#app/core/session/account/session-records';
import { AppStore, type SoundcheckGameRecord } from '#app/core/state/app.store';
import { Play2Store } from '#app/core/storage/play2.store';
import { StorageService } from '#app/core/storage/storage.service';
import type { GameResult, SoundcheckGame } from '#app/game/engine/saving/game-result';
import {
  type ClassGigRow,
  type ClassSoundcheckRow,
  type GigRow,
  summariseGigs,
  summariseSoundchecks,
} from './game-summaries';

/**
 * A record whose fields have no known type. Many methods take it as the default of `T`; a caller
 * who names a narrower type merely asserts it, since nothing here checks the answer against it.
 */
type Row = Record<string, unknown>;

interface AppReviewStatus {
  daysPlayed: number;
  atmPassed: boolean;
}

/** What the service says of automatic tables to a client that already has the pupil's gig settings. */
type MinimalAtm = Pick<AutoSchedule, 'enabled' | 'currentLevel'> & {
  /**
   * Copied into the user's record without being read here.
   */
  pass_rate?: unknown;
  /**
   * Holds just these two fields and not the settings of the gig, which is why it is merged into
   * the record's gig rather than put in its place.
   */
  gig?: { bounced_level?: number; force?: boolean };
};

/** A class's standing in a battle of the week, or the pupil's own. */
interface ViruStanding {
  bandId: number;
  total: number;
  /**
   * For a class, the average rounded to a whole number; for the pupil's own standing, the same
   * number as `total`.
   */
  userAvg: number;
  type: 'band' | 'user';
  /**
   * `id` and `orgId` are filled for a class, `viruId` and `userId` for the pupil, so check `type`
   * before reading any of the four.
   */
  id?: number;
  orgId?: number;
  viruId?: number;
  userId?: number;
}

/** A class in the baseline report. */
export interface BaselineBand {
  id: number;
  name: string;
  /** One of the signed-in teacher's favourite classes. */
  favourite: boolean;
  /** Whether the gigs of this class are collected for the report. */
  enabled: boolean;
}

interface AutoScheduleVersion {
  id?: number;
  /**
   * Goes to the service under the name `levels`, still as text; it is neither parsed nor checked
   * on the way.
   */
  name: string;
  /** JSON text. */
  json_levels: string;
}

/** The calls about games: play data, gigs, automatic tables, Soundcheck history, Vorl Slam challenges, logs. */
@Service()
export class GameApi {
  private readonly qlvoApi = inject(QlvoApi);
  private readonly worded = inject(WordedCallsService);
  private readonly nest = inject(NestService);
  /**
   * Read at the time of a call for the ids of the user and the organisation. The one method that
   * writes to it directly is `soundCheckGames`.
   */
  private readonly store = inject(AppStore);
  private readonly time = inject(TimeService);
  private readonly cache = inject(PlayDataCache);
  private readonly play2Store = inject(Play2Store);
  private readonly storage = inject(StorageService);

  // The pupil's play data and automatic tables

  /**
   * Fetches the play data. Calls within a minute share one request, and each caller gets a copy of its own.
   * @param minimalAtm the pupil's gig settings, if they are known: the answer about automatic tables is short then
   */
  playData<T = Row>(minimalAtm: unknown): Observable<T> {
    // Waiting for the subscription means that the ids are read then, and not when the method is
    // called. An observable that was kept while another pupil signed in thus asks for the pupil
    // who is there now.
    return defer(() => {
      const userId = this.store.user?.id;
      const orgId = this.store.org?.id;
      // The key tells only whether gig settings were given, not which ones. Short and full answers
      // are therefore kept apart, while two calls with different settings for the same pupil and
      // organisation share one entry.
      return this.cache.fetch(playDataCacheKey(userId, orgId, !!minimalAtm), () =>
        answerOf(this.post<T>('read', 'playData', { minimalAtm, userId, orgId })),
      );
    });
  }

  /** Takes a short answer about automatic tables over into the user's record, which it changes. */
  copyMinimalAtmDetails(user: UserRecord, minimal: MinimalAtm): AutoSchedule {
    // Works on the record's own schedule, so whoever holds that object sees the change. A user
    // without a schedule gets an empty one first.
    const schedule = (user.autoSchedule ??= {});
    schedule.enabled = minimal.enabled;
    // When automatic tables are off, only the flag is taken over. The level, pass rate and gig
    // from before stay in the record.
    if (minimal.enabled) {
      const { currentLevel, pass_rate, gig } = minimal;
      Object.assign(schedule, { currentLevel, pass_rate });
      // The spread keeps `settings`, which the short answer lacks; without it the next refresh
      // would find no settings and ask for the full answer again. The other two fields are
      // overwritten even when the answer has no gig, and become undefined then.
      schedule.gig = { ...schedule.gig, bounced_level: gig?.bounced_level, force: gig?.force };
    }
    return schedule;
  }

  /**
   * Takes an answer about automatic tables over into the user's record. The answer is short when the record has the gig
   * settings already.
   */
  takeAutoSchedule(user: UserRecord, reply: AutoSchedule): AutoSchedule {
    // The choice depends on the record as it is when the answer arrives, not on what the request
    // contained. With settings present, only the fields of the short answer are merged; otherwise
    // the reply object itself becomes the user's schedule, and later merges change that same
    // object.
    return user.autoSchedule?.gig?.settings ? this.copyMinimalAtmDetails(user, reply) : (user.autoSchedule = reply);
  }

  /** Asks anew about the automatic tables, and changes the user's record accordingly. */
  autoScheduleRefresh(user: UserRecord, orgId: number): Observable<AutoSchedule> {
    // The settings themselves are sent, and not just a flag. For a user without them this is
    // undefined, and the answer is then stored whole by `takeAutoSchedule`.
    const minimal = user.autoSchedule?.gig?.settings;
    return this.post<AutoSchedule>('read', 'autoScheduleRefresh', { userId: user.id, orgId, minimal }).pipe(
      map((reply) => this.takeAutoSchedule(user, reply)),
    );
  }

  userAutoscheduleData(): Observable<unknown> {
    return this.post('read', 'userAutoscheduleData', {});
  }

  setOwnTablesEnabled(userId: number, enabled: boolean): Observable<unknown> {
    return this.post('set', 'setOwnTablesEnabled', { userId, enabled });
  }

  pastoralTables<T = number[]>(userId: number, bandId: number): Observable<T> {
    return this.post('read', 'pastoralTables', { bandId, userId });
  }

  // Gigs

  forceGigGame(userIds: readonly number[]): Promise<unknown> {
    return answerOf(
      this.say(
        'set',
        'forceGigGame',
        { userIds },
        {
          success: 'serviceMessage.forceGigGame',
          title: 'serviceMessage.forceGigGameError',
          error: 'serviceMessage.forceGigGameErrorMessage',
        },
      ),
    );
  }

  baselineStudentHistory<T = Row & { ts: number }>(userId: number): Observable<T[]> {
    return this.post('read', 'baselineStudentHistory', { userId });
  }

  baselineStudentsInBand<T = Row>(bandId: number): Observable<T[]> {
    return this.post('read', 'baselineStudentsInBand', { bandId });
  }

  /**
   * The service gives `enabled` as a text, and only '1' counts as true; a missing value gives
   * false. The flag is written after the spread, since otherwise the raw text would win, and '0'
   * is truthy.
   */
  baselineBands(orgId: number): Observable<BaselineBand[]> {
    return this.post<(Omit<BaselineBand, 'enabled'> & Row)[]>('read', 'baselineBands', { orgId }).pipe(
      map((bands) => bands.map((band) => ({ ...band, enabled: band['enabled'] === '1' }))),
    );
  }

  baselineSetBandEnabled(bandId: number, enabled: boolean): Observable<unknown> {
    return this.post('set', 'baselineSetBandEnabled', { bandId, enabled });
  }

  /**
   * Keeps `correct_count` as it came and adds the same figure as a number, so that '17' becomes 17
   * under `correct_answer`, the name that the entries of `summariseGigs` use too.
   */
  baselineGames(userId: number): Observable<(GigRow & { correct_answer: number })[]> {
    return this.post<GigRow[]>('read', 'baselineGames', { userId }).pipe(
      map((games) => games.map((game) => ({ ...game, correct_answer: Number(game.correct_count) }))),
    );
  }

  baselineAnswers<T = Row>(gamelogId: number): Observable<T[]> {
    return this.post('read', 'baselineAnswers', { gamelogId });
  }

  // What the engine records

  appReviewStatus(gameType: string): Observable<AppReviewStatus> {
    return this.post('read', 'appReviewStatus', { gameType });
  }

  /**
   * Only the id of the user is sent, so a partial record is enough.
   */
  logCheat(user: Pick<UserRecord, 'id'>, questions: unknown): Observable<unknown> {
    return this.post('once', 'logCheat', { userId: user.id, questions });
  }

  saveVoiceAnswers(voiceAnswers: unknown, gameCreatedAt: string, platform: string | null): Observable<unknown> {
    return this.post('once', 'saveVoiceAnswers', { voiceAnswers, gameCreatedAt, platform });
  }

  logVoiceRecognitionGame(gameLog: unknown, platform: string, gameCreatedAt: unknown): Observable<unknown> {
    return this.post('once', 'logVoiceRecognitionGame', { gameLog, platform, gameCreatedAt });
  }

  /**
   * Needs a signed-in pupil, because the id from the store becomes part of the path. The score is
   * the whole body.
   */
  saveMtcWarmupGame(score: number): Promise<unknown> {
    return this.nest.post('once', `mtc/student/${this.store.user?.id}/warmup`, { score }, undefined, { silent: true });
  }

  /** Deletes a Studio game, and gives the pupil's first and last Studio games without it. */
  deleteGame<T = { first10_studio: Record<string, number>; last10_studio: Record<string, number> }>(
    userId: number,
    gameTimestamp: number,
  ): Observable<T> {
    // The game is identified by its pupil and its timestamp; no game id is sent.
    return this.post('remove', 'deleteGame', { userId, gameTimestamp });
  }

  // Soundcheck and multiplication check

  /**
   * A pupil's Soundcheck games, the oldest first. For the signed-in pupil, the store gets them too, with the best
   * score.
   */
  soundCheckGames(userId: number): Observable<SoundcheckGameRecord[]> {
    // The time is worked out before sorting because the order rests on `when_ts`. Games of the
    // same second keep the order of the service, as the sort is stable. A text in `answers` that
    // is not valid JSON makes the whole observable fail, not just the one row.
    return this.post<(Row & { answers: unknown; total_score: number; timestamp: string })[]>(
      'read',
      'soundCheckGames2',
      {
        userId,
      },
    ).pipe(
      map((rows) =>
        rows
          .map((row) => ({
            ...row,
            answers: typeof row.answers === 'string' ? JSON.parse(row.answers) : row.answers,
            total_score: Number(row.total_score),
            when_ts: this.time.serverUtc(row.timestamp, null, this.store.org?.timezone).unix(),
          }))
          .toSorted((a, b) => a.when_ts - b.when_ts),
      ),
      tap((soundCheckGames) => {
        // Ids are compared as numbers because one of them may be a text. With nobody signed in,
        // the right side is NaN, which differs from every number, so the store stays untouched.
        // The same holds when a teacher looks at a pupil's games.
        if (Number(userId) !== Number(this.store.user?.id)) return;
        // The leading 0 is the result for a pupil without games, where `Math.max` would otherwise
        // give -Infinity.
        const soundCheckHighscore = Math.max(0, ...soundCheckGames.map((game) => game.total_score));
        Object.assign(this.store, { soundCheckGames, soundCheckHighscore });
        // `userGame2` is replaced by a new object that keeps its other fields. Its list is the
        // same array as the one in the store, so changing one in place would change both.
        this.store.userGame2 = { ...this.store.userGame2, soundCheckGames, soundCheckHighscore };
      }),
    );
  }

  /** Asks whether the school is in check mode. It never fails: without an answer the last known settings hold. */
  async initializeMtcModeSettings(): Promise<void> {
    // Remembered before the wait, and compared with the store afterwards. If somebody else has
    // signed in meanwhile, the answer belongs to the former user and is dropped. An empty answer
    // also leaves the known settings alone.
    const userId = this.store.user?.id;
    try {
      const settings = await this.nest.get<Play2Store['mtcModeSettings'] | null>('game/mtc-mode-settings');
      if (settings && userId === this.store.user?.id) this.play2Store.mtcModeSettings = settings;
    } catch (failure) {
      console.warn('Failed to fetch MTC mode settings:', failure);
    }
  }

  // Vorl Slam challenges

  newVorlslam<T = Row>(
    userId: number,
    orgId: number,
    opponentId: readonly string[],
    data: readonly string[],
  ): Observable<T[]> {
    return this.post('once', 'newVorlslam', { userId, orgId, data, opponentId });
  }

  userUpdateVorlslams<T = Row>(
    userId: number,
    orgId: number,
    data: readonly string[],
    vorlslamIds: readonly number[],
  ): Observable<T[]> {
    return this.post('once', 'userUpdateVorlslams', { userId, orgId, data, vorlslamIds });
  }

  vorlslam<T = Row>(userId: number, orgId: number, vorlslamId: number): Promise<T> {
    return answerOf(this.post<T>('read', 'vorlslam', { userId, orgId, vorlslamId }));
  }

  userNewChallenges<T = Row>(userId: number, orgId: number): Promise<T[]> {
    return answerOf(this.post<T[]>('read', 'userNewChallenges', { userId, orgId }));
  }

  /** The organisation's rules for challenges; an empty record where it has none of its own. */
  vorlslamOrgRestriction<T = Row>(userId: number, orgId: number): Observable<T> {
    // Only null and undefined are replaced, so callers can read a field without checking the
    // record first.
    return this.post<T>('read', 'vorlslamOrgRestriction', { userId, orgId }).pipe(map((rules) => rules ?? ({} as T)));
  }

  vorlslamBands<T = Row>(userId: number, orgId: number): Observable<T[]> {
    return this.post('read', 'vorlslamBands', { userId, orgId });
  }

  vorlslamCompetitors<T = Row>(userId: number, orgId: number): Observable<T[]> {
    return this.post('read', 'vorlslamCompetitors', { userId, orgId });
  }

  vorlslamCompetitorsInBand<T = Row>(userId: number, bandId: number): Observable<T[]> {
    return this.post('read', 'vorlslamCompetitorsInBand', { userId, bandId });
  }

  vorlslamTeachers<T = Row>(userId: number, orgId: number): Observable<T[]> {
    return this.post('read', 'vorlslamTeachers', { userId, orgId });
  }

  /**
   * `page` is passed on as given, so whether pages count from 0 or 1 is for the caller and the
   * service to agree on. `limit` is the number of entries for each page.
   */
  vorlslamsPaginated<T = Row>(userId: number, orgId: number, page: number, filter: unknown, limit = 5): Observable<T> {
    return this.post('read', 'vorlslamsPaginated', { userId, orgId, limit, page, filter });
  }

  deleteVorlslams(orgId: number, vorlslamIds: readonly number[]): Observable<unknown> {
    return this.post('remove', 'deleteVorlslams', { orgId, vorlslamIds });
  }

  getPaginatedVorlslamsForOrganisation<T = Row>(
    orgId: number,
    page: number,
    pageSize: number,
    filters: Row,
  ): Promise<T> {
    // The filters are spread last, so one called `page` or `pageSize` would override the argument
    // of that name.
    return this.nest.get(`vorlslam/${orgId}`, { page, pageSize, ...filters });
  }

  /**
   * Unlike `vorlslamOrgRestriction`, it hands on the answer as it comes, with no empty record in
   * place of null.
   */
  vorlslamRestriction(userId: number, orgId: number): Observable<unknown> {
    return this.post('read', 'vorlslamRestriction', { userId, orgId });
  }

  /** The classes of a battle from the highest average to the lowest, and the pupil's own result. */
  viru(userId: number, viruId: number): Observable<{ results: ViruStanding[]; userResult: ViruStanding }> {
    // Only the fields named here survive; everything else in a row is dropped. Averages are
    // rounded before sorting, so classes with 12.4 and 11.6 both count as 12 and keep the order in
    // which the service sent them. The pupil's own average is simply the total, since it covers
    // one person.
    return this.post<{ results: Row[]; userResult: Row }>('read', 'viru', { userId, viruId }).pipe(
      map(({ results, userResult }) => ({
        results: results
          .map((row): ViruStanding => ({
            ...numbers(row, ['bandId', 'orgId', 'id', 'total']),
            userAvg: Math.round(Number(row['userAvg'])),
            type: 'band',
          }))
          .toSorted((a, b) => b.userAvg - a.userAvg),
        userResult: {
          ...numbers(userResult, ['bandId', 'viruId', 'userId', 'total']),
          userAvg: Number(userResult['total']),
          type: 'user',
        },
      })),
    );
  }

  viruEdit(userId: number, viru: unknown): Observable<unknown> {
    return this.post('once', 'viruEdit', { userId, viru });
  }

  /**
   * `func` must be the service's own name for the function, which need not equal the name of the
   * method: `soundCheckGames` asks for 'soundCheckGames2'. `T` is asserted and not checked.
   */
  private post<T>(effect: Effect, func: string, body: unknown): Observable<T> {
    return this.qlvoApi.post<T>(effect, body, 'Game', func);
  }

  /**
   * The counterpart of `post` for calls that report their outcome to the user. `texts` holds keys
   * such as 'serviceMessage.forceGigGame', not finished sentences.
   */
  private say(effect: Effect, func: string, body: unknown, texts: CallTexts): Observable<unknown> {
    return this.worded.post(effect, body, 'Game', func, texts);
  }

  // No screen asks for what follows yet

  resetMtc(): Promise<unknown> {
    return answerOf(this.post('set', 'resetMtc', {}));
  }

  submitAnswers(
    result: Omit<GameResult, 'atmLevel' | 'offline' | 'scGame'> & Partial<GameResult>,
  ): Observable<unknown> {
    // The defaults come first, so whatever the result contains replaces them. That includes a
    // field explicitly set to undefined, which would remove its default.
    return this.post('once', 'submitAnswers', { atmLevel: null, offline: false, scGame: null, ...result });
  }

  submitSoundCheck(soundcheckGame: SoundcheckGame, userId: number, offline = false): Observable<unknown> {
    // Calls the client directly because `post` cannot pass on the further arguments. The two nulls
    // stand where `setUsersAutoSchedule` gives its failure and success texts.
    return this.qlvoApi.post('once', { soundcheckGame, userId, offline }, 'Game', 'submitSoundCheck', null, null, 1);
  }

  baselineSettings(): Promise<unknown> {
    return answerOf(this.post('read', 'baselineSettings', {}));
  }

  classSoundcheckResults(bandId: number): Observable<ClassSoundcheckRow[]> {
    return this.post<ClassSoundcheckRow[]>('read', 'classSoundcheckResults', { bandId }).pipe(
      map((rows) =>
        rows.map((row) => {
          // Must run before the sort. It sets the `when_ts` by which the games are sorted, and it
          // takes the first, last and mean scores from the order of the service. If that sends
          // scores 15 and 9 with the later game first, `first_score` is 15, although the sorted
          // list then begins with 9.
          summariseSoundchecks(row);
          // Sorts the row's own array in place, so the row returned is the same object that came
          // with the answer.
          row.soundcheck.sort((a, b) => (a.when_ts ?? 0) - (b.when_ts ?? 0));
          return row;
        }),
      ),
    );
  }

  soundCheckPilotResults(bandId: number): Observable<unknown> {
    return this.post('read', 'soundCheckPilotResults', { bandId });
  }

  soundCheckPilotResultsSave(results: readonly (Row & { score?: unknown })[]): Observable<unknown> {
    return this.say(
      'set',
      'soundCheckPilotResultsSave',
      { results: results.filter(({ score }) => score) },
      {
        success: 'serviceMessage.soundCheckPilotResultsSave',
        title: 'serviceMessage.soundCheckPilotResultsSaveError',
        error: 'serviceMessage.soundCheckPilotResultsSaveErrorMessage',
      },
    );
  }

  async classGigResults(bandId: number): Promise<ClassGigRow[]> {
    const rows = await answerOf(this.post<(Row & { games: GigRow[] })[]>('read', 'classGigResults', { bandId }));
    // `map` also passes the index and the array, which `summariseGigs` ignores as it has one
    // parameter. A second parameter added there would receive the index. Each result is a new row,
    // unlike those of `summariseSoundchecks`.
    return rows.map(summariseGigs);
  }

  async classAtmResults(bandId: number): Promise<{ students: Row[]; schedules: unknown }> {
    type Student = Row & { atm?: { level?: number; stats?: { levelAttempts?: Record<number, { c: number }> } } };
    const reply = await answerOf(
      this.post<{ students: Student[]; schedules: unknown }>('read', 'classAtmResults', { bandId }),
    );
    const students = reply.students.map((student) => {
      const level = student.atm?.level ?? null;
      // Null means that the pupil has no level, and 0 that no attempts are recorded at the present
      // one. At level 14, with `levelAttempts` of { 14: { c: 3 } }, the result is 3. Level 0
      // counts as a level, because only null and undefined are treated as missing.
      const levelAttempts = level === null ? null : (student.atm?.stats?.levelAttempts?.[level]?.c ?? 0);
      return { ...student, level, levelAttempts };
    });
    return { students, schedules: reply.schedules };
  }

  setRequiredGigStatsInfo(userIds: readonly number[]): Observable<unknown> {
    return this.post('set', 'setRequiredGigStatsInfo', { userIds });
  }

  studioGamesHistory(userId: number): Observable<unknown> {
    return this.post('read', 'studioGamesHistory', { userId });
  }

  autoSchedules(userid: number): Observable<unknown> {
    return this.post('read', 'autoSchedules', { userid });
  }

  /**
   * Differs from `saveAutoSchedule` in the function asked for and in the effect, 'once' instead of
   * 'set'. An `id` that is present is sent in both cases.
   */
  addAutoSchedule({ id, name, json_levels: levels }: AutoScheduleVersion, userId: number): Observable<unknown> {
    return this.post('once', 'addAutoSchedule', { id, name, levels, userId });
  }

  saveAutoSchedule({ id, name, json_levels: levels }: AutoScheduleVersion, userId: number): Observable<unknown> {
    return this.post('set', 'saveAutoSchedule', { id, name, levels, userId });
  }

  deleteAutoScheduleVersion(id: number, userId: number): Observable<unknown> {
    return this.post('remove', 'deleteAutoSChedule', { id, userId });
  }

  setAutoScheduleUserLevel(userId: number, level: number): Observable<unknown> {
    return this.post('set', 'setAutoScheduleUserLevel', { userId, level });
  }

  autoScheduleUserEnabled(userId: number, enabled: boolean): Observable<unknown> {
    return this.post('set', 'autoScheduleUserEnabled', { userId, enabled });
  }

  setUsersAutoSchedule(userIds: readonly number[], autoScheduleId: number): Observable<unknown> {
    // These texts are finished sentences containing the id, so the call goes to the client
    // directly instead of through `say`, which takes keys.
    const failure: DialogText = {
      title: `Failed to set auto schedule to id: ${autoScheduleId}`,
      message: 'Please try again later.',
    };
    const success = `You've successfully set the users' auto schedule to id: ${autoScheduleId}.`;
    return this.qlvoApi.post('set', { userIds, autoScheduleId }, 'Game', 'setUsersAutoSchedule', failure, success);
  }

  recreateAutoScheduleUser(userIds: readonly number[]): Observable<unknown> {
    return this.post('set', 'recreateAutoScheduleUser', { userIds });
  }

  saveLocalAutoSchedule(id: number, schedule: unknown): Observable<void> {
    // Stays with the storage service and makes no call to the game service. The id is part of the
    // key, as in 'autoschedule_7', so schedules with different ids do not overwrite each other.
    return this.storage.setItem$(`autoschedule_${id}`, schedule);
  }

  vorlslams(userId: number, orgId: number): Observable<unknown> {
    return this.post('read', 'vorlslams', { userId, orgId });
  }

  vorlslamCompetitors2(userId: number, orgId: number): Observable<unknown> {
    return this.post('read', 'vorlslamCompetitors2', { userId, orgId });
  }

  setVorlslamOrgRestriction(userId: number, orgId: number, settings: unknown): Observable<unknown> {
    const body = { userId, orgId, settings };
    // Null stands in the place of the failure text; only the success message is given here.
    return this.qlvoApi.post('set', body, 'Game', 'setVorlslamOrgRestriction', null, 'Setting has been saved.');
  }

  /**
   * Adds `date` as a text for display. `date_created` stays in the row and is the one to use for
   * sorting or calculating.
   */
  orgVorlslams(orgId: number, userId: number): Observable<(Row & { date: string })[]> {
    return this.post<(Row & { date_created: string })[]>('read', 'orgVorlslams', { orgId, userId }).pipe(
      map((rows) => rows.map((row) => ({ ...row, date: DateFactory.new(row.date_created).format('L') }))),
    );
  }

  /**
   * The texts '0' and '' and the value null all become 0 and mean not enabled. A missing field
   * becomes NaN, which is not 0, and so counts as enabled.
   */
  viruOrg(orgId: number): Observable<{ id: number; enabled: boolean; orgId: number; group: number }> {
    return this.post<Row>('read', 'viruOrg', { orgId }).pipe(
      map((row) => ({ ...numbers(row, ['id', 'orgId', 'group']), enabled: Number(row['enabled']) !== 0 })),
    );
  }

  viruSetOrgEnrollement(orgId: number, enabled: boolean): Observable<unknown> {
    return this.post('set', 'viruSetOrgEnrollement', { orgId, enabled });
  }

  viruList(orgId: number, fullList: boolean): Observable<Row[]> {
    return this.post<Row[]>('read', 'viruList', { orgId, fullList }).pipe(
      map((rows) =>
        rows.map(({ start, end, name, group_name, ...row }) => {
          // The group number is returned under two names, `group` and `viru_group`, with the same
          // value. Fields of the row that are not listed in the result are dropped.
          const { id, viru_group } = numbers(row, ['id', 'viru_group']);
          return { id, start, end, name, group: viru_group, viru_group, group_name };
        }),
      ),
    );
  }

  /**
   * The service sends groups and their organisations as two lists, which are joined here by the
   * group's id. Both sides are made numbers, as '3' and 3 would not match otherwise. With entries
   * for group 3 that name organisations '11' and '12', `orgIds` is [11, 12]; a group without
   * entries gets an empty list.
   */
  viruGroupList(userId: number): Observable<(Row & { orgIds: number[] })[]> {
    type Reply = { groups: (Row & { id: number })[]; orgGroups: { org_id: number; viru_group: number }[] };
    return this.post<Reply>('read', 'viruGroupList', { userId }).pipe(
      map(({ groups, orgGroups }) =>
        groups.map((group) => ({
          ...group,
          orgIds: orgGroups
            .filter((entry) => Number(entry.viru_group) === Number(group.id))
            .map((entry) => Number(entry.org_id)),
        })),
      ),
    );
  }

  viruGroupEdit(userId: number, viruGroup: unknown): Observable<unknown> {
    return this.post('once', 'viruGroupEdit', { userId, viruGroup });
  }

  /**
   * Here only the text '0' means not enabled, so a class without the field counts as enabled.
   * `baselineBands` has the opposite default, and the two tests cannot be swapped.
   */
  viruBands(orgId: number): Observable<{ id: number; name: string; enabled: boolean }[]> {
    return this.post<Row[]>('read', 'viruBands', { orgId }).pipe(
      map((rows) =>
        rows.map((row) => ({ id: Number(row['id']), name: String(row['name']), enabled: row['enabled'] !== '0' })),
      ),
    );
  }

  viruSetBandEnrollment(bandId: number, enabled: boolean): Observable<unknown> {
    return this.post('set', 'viruSetBandEnrollment', { bandId, enabled });
  }

  viruRecalc(viruId: number): Observable<unknown> {
    return this.post('once', 'viruRecalc', { viruId });
  }
}

/** These fields of a row as numbers, for the service sends them as texts. */
const numbers = <Name extends string>(row: Row, names: readonly Name[]): Record<Name, number> =>
  Object.fromEntries(names.map((name) => [name, Number(row[name])])) as Record<Name, number>;
