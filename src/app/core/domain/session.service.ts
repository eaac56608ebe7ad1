import { inject, Service } from '@angular/core';
import { catchError, defaultIfEmpty, defer, EMPTY, from, map, type Observable, of, switchMap, tap } from 'rxjs';
import { slugOf } from '#app/core/config/game-mode-names';
import { DateFactory, type Dayjs } from '#app/core/display/date-factory';
import { TimeService } from '#app/core/display/time.service';
import { SessionApi, type SessionPage } from '#app/core/net/endpoints/session.api';
import type { BandListEntry } from '#app/core/session/account/session-records';
import { AppStore } from '#app/core/state/app.store';
import { Play2Store } from '#app/core/storage/play2.store';
import { ConfirmationService } from './confirmation.service';
import { mayBePlayed } from './school-hours';
import type { SessionRecord, SessionResults, UserSessions } from './session-record';

type Row = Record<string, unknown>;

/** Sessions with a lower id are stored in UTC, all others in local time. */
const sessionIdInNonUtc = 2_460_713;
const weekdays = ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday'] as const;

/** A session with its class, and with its times as dates. */
interface SessionWithProps extends SessionRecord {
  startDateTime: Dayjs;
  endDateTime: Dayjs;
  band: BandListEntry | undefined;
}

type SessionKind = 'present' | 'future' | 'past';

/** A row of the teacher's session tables, which no page shows yet. */
interface SessionRow {
  id: number;
  band: string;
  bandObj: BandListEntry;
  bandId: number;
  band_id: number;
  checked: boolean;
  completion: { completed: number; total: number; percent: number };
  completed_no: number;
  /** Completed and all, as in "'3/20". The apostrophe keeps spreadsheet programs from reading a date. */
  completionDisplayValue: string;
  outside_school_hours: SessionRecord['outside_school_hours'];
  number_of_games: SessionRecord['number_of_games'];
  task_no: SessionRecord['number_of_games'];
  game_type: string;
  task: string;
  start: string;
  end: string;
  from: Dayjs;
  to: Dayjs;
  fromDisplayValue: string;
  toDisplayValue: string;
  /**
   * Seconds by which the table is sorted: until the end of a running session, until the start of a coming one, and the
   * length of a past one.
   */
  time_diff: number;
  time_remaining?: { start: Dayjs; end: Dayjs; suffix: boolean };
  time_until?: { start: Dayjs; end: Dayjs; suffix: boolean };
  avg_games_played: number;
  /** Per cent. */
  avg_accuracy: number;
  /** Seconds. */
  avg_time_correct: number | null;
}

/** Handles the play sessions that teachers set and pupils play. */
@Service()
export class SessionService {
  private readonly store = inject(AppStore);
  private readonly api = inject(SessionApi);
  private readonly time = inject(TimeService);
  private readonly play2Store = inject(Play2Store);
  private readonly confirmation = inject(ConfirmationService);

  /** All of the pupil's sessions, including those that can't be played now. No screen reads them yet. */
  allSessions: UserSessions = this.defaultSessions();

  /** Changes the times of the given sessions to local time. */
  toLocalTime<T extends Pick<SessionRecord, 'id' | 'start' | 'end'>>(sessions: T[]): T[] {
    const { mysqlDateTimeFormat } = this.store;
    for (const session of sessions) {
      const local = (text: string) =>
        session.id < sessionIdInNonUtc ? DateFactory.utc(text).local() : DateFactory.new(text);
      session.start = local(session.start).format(mysqlDateTimeFormat);
      session.end = local(session.end).format(mysqlDateTimeFormat);
    }
    return sessions;
  }

  add(session: Row): Observable<unknown> {
    return this.api.newSessions(session, this.orgId);
  }

  /** Whether the session may be played now, by its end and by the school's hours. */
  isOutsideSchoolHours(session: Pick<SessionRecord, 'outside_school_hours'>): boolean {
    const { org } = this.store;
    return mayBePlayed(session, org, DateFactory.now(org?.tzLocation));
  }

  /**
   * Combines the pupil's sessions from the server with the games that this device has counted. Gives null for users who
   * aren't pupils of a school.
   */
  async setupUserSessions(sessions: UserSessions): Promise<UserSessions | null> {
    if (this.store.isFamily || this.store.isTutor || this.store.isManager) return null;
    if (this.store.offline) return this.lastKnown();
    return this.keepOwn(sessions);
  }

  /**
   * Emits the pupil's sessions as the server has them or, without a connection, the last known ones. Only those in the
   * store include what this device has counted since.
   */
  getUserSessions$(): Observable<UserSessions | null> {
    return defer(() => {
      const { user, org, isFamily, isTutor, offline } = this.store;
      if (isFamily || isTutor || !user || !org) return of(null);
      if (offline) return from(this.lastKnown());
      return this.api.userSessions(user.id, org.id).pipe(
        map((reply) => reply?.sessions_user ?? this.defaultSessions()),
        tap((sessions) => {
          if (this.store.isStillHere(user.id)) this.keepOwn(structuredClone(sessions));
        }),
      );
    });
  }

  /** Loads the results of a session, with its pupils as a list. The store keeps them. */
  getSessionResults$(sessionId: number): Observable<SessionResults> {
    return this.api.sessionResults(sessionId).pipe(
      map((reply) => {
        const users = Object.entries(reply.users ?? {}).map(([id, user]) => ({ ...(user as Row), id: Number(id) }));
        const results = { ...reply, game_type: slugOf(reply.game_type), users };
        this.store.sessionResults = { ...this.store.sessionResults, [sessionId]: results };
        return results;
      }),
    );
  }

  /** Copies an element with its formatting to the clipboard. */
  copyElementToClipboard(element: HTMLElement): void {
    const selection = window.getSelection?.();
    if (!selection) return;
    const range = document.createRange();
    selection.removeAllRanges();
    try {
      range.selectNodeContents(element);
    } catch {
      range.selectNode(element);
    }
    selection.addRange(range);
    document.execCommand('copy');
    selection.removeAllRanges();
  }

  defaultSessions(): UserSessions {
    return { active: [], completed: [] };
  }

  private get orgId(): number {
    return this.store.org?.id as number;
  }

  private keepList(sessions: SessionRecord[] | undefined): SessionRecord[] {
    if (sessions) this.store.sessions = this.toLocalTime(sessions);
    return this.store.sessions ?? [];
  }

  private keepOwn(sessions: UserSessions): UserSessions {
    const named = (session: SessionRecord) => ({ ...session, game_type: slugOf(session.game_type) });
    const own = { active: sessions.active.map(named), completed: sessions.completed.map(named) };
    const merged = mergeSessions(this.store.userSessions, own);
    this.store.userSessions = merged;
    this.play2Store.sessions = merged;
    return merged;
  }

  private async lastKnown(): Promise<UserSessions> {
    if (this.store.userSessions) return this.store.userSessions;
    const sessions = (await this.play2Store.sessions.catch(() => null)) ?? this.defaultSessions();
    this.store.userSessions = sessions;
    this.allSessions = structuredClone(sessions);
    return sessions;
  }

  // No screen asks for what follows yet

  update(session: Partial<SessionRecord>): Observable<SessionRecord[]> {
    return this.api.editSession(session, this.orgId).pipe(map((reply) => this.keepList(reply?.sessions)));
  }

  /** The teacher's sessions, if the store has them. Otherwise it loads them and gives undefined. */
  getSessions(force = false): SessionRecord[] | undefined {
    if (this.store.isStudent) return undefined;
    if (this.store.sessions && !force) return this.store.sessions;
    this.api.sessions(this.orgId).subscribe({
      next: (sessions) => (this.store.sessions = this.toLocalTime(sessions)),
      error: (reason) => console.warn('The sessions were not loaded', reason),
    });
    return undefined;
  }

  getBandsFutureSessions(bandIds: number[]): Observable<SessionWithProps[]> {
    return this.api.bandsFutureSessions(bandIds).pipe(map((sessions) => this.addSessionProps(sessions ?? [])));
  }

  getBandsUnfinishedSessions(bandIds: number[]): Observable<SessionWithProps[]> {
    return this.api.bandsUnfinishedSessions(bandIds).pipe(map((sessions) => this.addSessionProps(sessions ?? [])));
  }

  getPaginatedSessions(
    filter: unknown,
    pageSize: number,
    page: number,
    bandIds: number[] | null = null,
    customConfig: unknown = null,
  ): Observable<SessionPage | null> {
    return this.api
      .paginatedSessions(filter, pageSize, page, bandIds, customConfig)
      .pipe(map((reply) => (reply?.sessions ? reply : null)));
  }

  addSessionProps(sessions: SessionRecord[]): SessionWithProps[] {
    const { mysqlDateTimeFormat } = this.store;
    return sessions.map((session) => ({
      ...session,
      startDateTime: DateFactory.new(session.start, mysqlDateTimeFormat),
      endDateTime: DateFactory.new(session.end, mysqlDateTimeFormat),
      band: this.matchBand(session) ?? undefined,
    }));
  }

  filterOutsideSchoolHoursOnlySessions(sessions: UserSessions): UserSessions {
    sessions.active = sessions.active.filter((session) => this.isOutsideSchoolHours(session));
    sessions.completed = sessions.completed.filter((session) => this.isOutsideSchoolHours(session));
    return sessions;
  }

  /**
   * Deletes sessions after asking the user. They leave the list at once, and come back if the server does not delete
   * them.
   */
  deleteSessions(sessions: SessionRecord[]): Observable<SessionRecord[]> {
    return from(this.confirmDeletion(sessions.length)).pipe(
      switchMap((agreed) => {
        if (!agreed) return EMPTY;
        const ids = sessions.map((session) => session.id);
        const before = this.store.sessions;
        const orgId = this.orgId;
        this.store.sessions = before?.filter((session) => !ids.includes(session.id)) ?? null;
        const restore = () => {
          if (this.store.org?.id === orgId) this.store.sessions = before;
        };
        return this.api.deleteSessions(ids, orgId).pipe(
          // Without a connection, the call ends without an answer.
          defaultIfEmpty(null),
          map((reply) => {
            if (!reply) restore();
            return this.keepList(reply?.sessions);
          }),
          catchError((reason) => {
            restore();
            throw reason;
          }),
        );
      }),
    );
  }

  getSessionResults(sessionId: number): void {
    this.getSessionResults$(sessionId).subscribe({
      error: (reason) => console.warn('The results were not loaded', reason),
    });
  }

  formatData(sessions: SessionRecord[], kind: SessionKind): SessionRow[] {
    return sessions.flatMap((session) => {
      const band = this.matchBand(session);
      return band ? [this.rowOf(session, band, kind)] : [];
    });
  }

  /**
   * Reads a time of a session.
   * @param id the session's id, which tells whether the time is in UTC
   */
  formatDateById(text: string, id: number): Dayjs {
    const date = DateFactory.new(text);
    return id < sessionIdInNonUtc ? date.utc() : date;
  }

  dayNumToWord(day: number): string | undefined {
    return weekdays[day];
  }

  matchBand(session: Pick<SessionRecord, 'band_id'>): BandListEntry | null {
    return this.store.bands?.find((band) => Number(band.id) === Number(session.band_id)) ?? null;
  }

  private confirmDeletion(sessionsLength: number): Promise<boolean> {
    const params = { sessionsLength };
    const key =
      sessionsLength > 1 ? 'serviceMessage.deleteSessionsMessage' : 'serviceMessage.deleteSessionsMessageSingleSession';
    return this.confirmation.ask({
      title: { key: 'serviceMessage.deleteSessionsTitle', params },
      message: { key, params },
      action: { key: 'COMMON.delete' },
    });
  }

  private rowOf(session: SessionRecord, band: BandListEntry, kind: SessionKind): SessionRow {
    const now = this.time.serverNew();
    const start = this.formatDateById(session.start, session.id);
    const end = this.formatDateById(session.end, session.id);
    const [completed, total] = session.completion?.length ? session.completion : [0, 0];
    const times = {
      present: { time_remaining: { start: now, end, suffix: false }, time_diff: end.diff(now, 'second') },
      future: { time_until: { start: now, end: start, suffix: false }, time_diff: start.diff(now, 'second') },
      past: { time_diff: end.diff(start, 'second') },
    };
    const { number_of_games: games, game_type: type } = session;
    return {
      id: session.id,
      band: band.name,
      bandObj: band,
      bandId: session.band_id,
      band_id: session.band_id,
      checked: false,
      completion: { completed, total, percent: total ? Math.round((completed / total) * 100) : 0 },
      completed_no: completed,
      completionDisplayValue: `'${completed}/${total}`,
      outside_school_hours: session.outside_school_hours,
      number_of_games: games,
      task_no: games,
      game_type: type,
      task: `${games} ${slugOf(type)}`,
      start: session.start,
      end: session.end,
      from: start,
      to: end,
      fromDisplayValue: start.format('L'),
      toDisplayValue: end.format('L'),
      ...times[kind],
      avg_games_played: Math.round(session.avg_games_played ?? 0),
      avg_accuracy: Math.round((session.avg_accuracy ?? 0) * 100),
      avg_time_correct: session.avg_time_correct ? Math.round(session.avg_time_correct / 10) / 100 : null,
    };
  }
}

/**
 * Combines the sessions that the server sends with those on this device. Games that only the device has counted stay
 * counted: the smaller number of games left counts, a completed session stays completed, and the larger number played
 * beyond it counts. A session that the server no longer lists is gone, and one that the teacher has changed begins
 * anew.
 */
export function mergeSessions(stored: UserSessions | null, incoming: UserSessions): UserSessions {
  if (!stored) return incoming;
  const left = (session: SessionRecord) => Number(session.number_of_games);
  const find = (sessions: SessionRecord[], { id, total_games: total }: SessionRecord) =>
    sessions.find((known) => Number(known.id) === Number(id) && String(known.total_games) === String(total));

  const completedHere = incoming.active.flatMap((session) => find(stored.completed, session) ?? []);
  const active = incoming.active
    .filter((session) => !find(completedHere, session))
    .map((session) => {
      const known = find(stored.active, session);
      return known && left(known) < left(session) ? { ...session, number_of_games: known.number_of_games } : session;
    });
  const completed = incoming.completed.map((session) => {
    const known = find(stored.completed, session);
    return known && left(known) > left(session) ? { ...session, number_of_games: known.number_of_games } : session;
  });
  return { active, completed: [...completedHere, ...completed] };
}
