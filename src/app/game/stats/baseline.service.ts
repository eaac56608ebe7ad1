import { inject, Service } from '@angular/core';
import { BehaviorSubject, map, type Observable, tap } from 'rxjs';
import { DateFactory } from '#app/core/display/date-factory';
import { withBothNames } from '#app/core/domain/names/with-both-names';
import { answerOf } from '#app/core/net/clients/answer-of';
import { OfflineGamesService } from '#app/core/session/offline/offline-games.service';
import type { UnsavedGame } from '#app/core/session/offline/pending-game';
import type { AutoSchedule, UserRecord } from '#app/core/session/account/session-records';
import { AppStore } from '#app/core/state/app.store';
import { FamilyStore } from '#app/core/storage/family.store';
import { StorageService } from '#app/core/storage/storage.service';
import type { Question } from '#app/game/engine/questions/question';
import type { AnswerRecord, UserResults } from '#app/game/engine/running/running-game';
import type { SavedAnswer } from '#app/game/engine/saving/game-result';
import { AutoScheduleService } from '#app/game/stats/facts/auto-schedule.service';
import { GameApi } from './game.api';

interface GigQuestions {
  questions: readonly Question[] | null;
  currentQuestion: Question | null;
}

interface GigResults {
  results: UserResults | null;
  history: AnswerRecord[] | null;
}

interface GigTime {
  /** Seconds that were left on the clock; null when there is no gig to go on with. */
  timeRemaining: number | null;
}

const noQuestions: GigQuestions = { questions: null, currentQuestion: null };
const noResults: GigResults = { results: null, history: null };
const noTime: GigTime = { timeRemaining: null };

/** In a gig, a pupil who needs more than so many seconds for an answer passes no level. */
const slowestPass = 5;

/** One of a pupil's past gigs. */
export interface BaselineGame {
  /** Unix seconds; the service may send them as text. */
  ts: number;
  /** Number of correct answers. */
  correct: number;
  /** How long ago the gig was, as a text. */
  date: string;
}

/** A pupil of a class with the first and the latest gig. Both are absent for a pupil who has played none. */
export interface BaselinePupilRow {
  id: number;
  first_name: string;
  last_name: string;
  baseline?: BaselineGame | null;
  last?: BaselineGame | null;
}

/**
 * Supports the gig, the long game that places a pupil on the ladder of automatic tables. It keeps a gig that is being
 * played, so that it can go on after the page was closed, and reads the gigs played so far.
 */
@Service()
export class BaselineService {
  private readonly store = inject(AppStore);
  private readonly storage = inject(StorageService);
  private readonly gameApi = inject(GameApi);
  private readonly autoSchedule = inject(AutoScheduleService);
  private readonly familyStore = inject(FamilyStore);

  /** Emits when a gig that had waited for a connection has been saved. */
  readonly pendingBaselineSaved$ = new BehaviorSubject<void | null>(null);

  constructor() {
    inject(OfflineGamesService).baselineError$.subscribe((game) => this.updateBaselineOffline(game));
  }

  storeBaselineQuestions(questions: GigQuestions, userId: number): void {
    this.keep(questions, userId, 'baseline_questions');
  }

  storeResultsAndHistory(results: UserResults, history: AnswerRecord[], userId: number): void {
    this.keep({ results, history }, userId, 'results_and_history');
  }

  storeTimeRemaining(timeRemaining: number, userId: number): void {
    this.keep({ timeRemaining }, userId, 'time_remaining');
  }

  async getBaselineQuestions(userId: number): Promise<GigQuestions> {
    return (await this.read<GigQuestions>('baseline_questions', userId)) ?? noQuestions;
  }

  async getResultsAndHistory(userId: number): Promise<GigResults> {
    return (await this.read<GigResults>('results_and_history', userId)) ?? noResults;
  }

  async getTimeRemaining(userId: number): Promise<GigTime> {
    return (await this.read<GigTime>('time_remaining', userId)) ?? noTime;
  }

  async storeBaseline(value: unknown, userId: number, name: string): Promise<void> {
    await this.storage.storeJson(`${userId}_${name}`, value);
  }

  getBaseline(name: string, userId: number): Promise<string | null> {
    return this.storage.getItem(`${userId}_${name}`);
  }

  /** Forgets the gig that was kept on the device, which can't go on any more. */
  clear(userId: number): void {
    this.keep(noQuestions, userId, 'baseline_questions');
    this.keep(noResults, userId, 'results_and_history');
    this.keep(noTime, userId, 'time_remaining');
  }

  async getBaselineGames(userId: number): Promise<BaselineGame[]> {
    type Game = Omit<BaselineGame, 'date'>;
    return (await answerOf(this.gameApi.baselineStudentHistory<Game>(userId))).map(withDate);
  }

  async getBaselineStudentsInBand(classId: number): Promise<BaselinePupilRow[]> {
    const pupils = await answerOf(this.gameApi.baselineStudentsInBand<BaselinePupilRow>(classId));
    return pupils.map((pupil) => ({
      ...withBothNames(pupil),
      ...(pupil.baseline && { baseline: withDate(pupil.baseline) }),
      ...(pupil.last && { last: withDate(pupil.last) }),
    }));
  }

  async forceGigGame(user: Pick<UserRecord, 'id'>): Promise<void> {
    await this.gameApi.forceGigGame([user.id]);
    if (this.store.isFamily || this.store.isTutor) {
      await this.familyStore.userGigSettings(user.id, { enabled: true, force: true });
    }
  }

  /** Judges a gig that couldn't be uploaded. Unless it would move the pupil down, no other gig is demanded now. */
  updateBaselineOffline(game: UnsavedGame & { answers?: string | null }): void {
    const schedule = this.store.user?.autoSchedule;
    const levels = schedule?.gig?.settings?.levels;
    if (!this.store.gigGame || !levels?.length || !schedule?.gig?.force) return;
    const answers = JSON.parse(game.answers ?? '[]') as SavedAnswer[];
    let offset = 0;
    const failed = levels.find(({ questionCount, pass_threshold: threshold = 0 }) => {
      const own = answers.slice(offset, (offset += questionCount));
      const seconds = own.reduce((sum, answer) => sum + answer.in, 0) / (questionCount * 1000);
      return own.filter(({ ok }) => ok === 'y').length < threshold || seconds > slowestPass;
    });
    const bounce = failed ? failed.fail_bounce_level : levels[levels.length - 1].succ_bounce_level;
    if ((bounce ?? 0) >= (schedule.currentLevel ?? 0)) schedule.gig.force = false;
  }

  private refresh(user: UserRecord): Observable<AutoSchedule> {
    return this.gameApi.autoScheduleRefresh(user, this.store.org?.id ?? 0).pipe(
      map((autoSchedule) => {
        if (this.store.user) this.store.user = { ...this.store.user, autoSchedule };
        return autoSchedule;
      }),
    );
  }

  /** Writes to the device. A write that fails is only logged, since the game goes on all the same. */
  private keep(value: unknown, userId: number, name: string): void {
    this.storeBaseline(value, userId, name).catch((failure) => console.warn('Gig not kept on the device', failure));
  }

  private async read<T>(name: string, userId: number): Promise<T | null> {
    const text = await this.getBaseline(name, userId);
    return text ? (JSON.parse(text) as T) : null;
  }

  // No screen asks for what follows yet

  /** Asks the service anew where on the ladder the pupil stands. */
  refreshUserAtm(user: UserRecord): Observable<AutoSchedule> {
    return this.refresh(user).pipe(tap(() => this.autoSchedule.updateAtmProps()));
  }

  refreshSchoolAtm(user: UserRecord): Observable<AutoSchedule> {
    return this.refresh(user).pipe(tap((schedule) => schedule.levels && this.autoSchedule.updateAtmProps()));
  }

  /** Levels between the pupil and the next gig; 0 when a gig is due now, or when none lies ahead. */
  getLevelsRemainingUntilGig({ autoSchedule }: UserRecord): number {
    if (!autoSchedule?.enabled) return 0;
    const { currentLevel = 0, gig } = autoSchedule;
    const levels = gig?.atm_levels ?? [];
    if (levels.includes(currentLevel) && currentLevel !== gig?.bounced_level) return 0;
    const next = levels.find((level) => level > currentLevel);
    return next ? next - currentLevel : 0;
  }
}

const withDate = <Game extends { ts: number }>(game: Game): Game & { date: string } => ({
  ...game,
  date: DateFactory.unix(game.ts).from(DateFactory.new()),
});
