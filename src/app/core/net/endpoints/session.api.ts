/*
 * Reads, creates, changes and deletes the play sessions of an organisation, its bands and its
 * users. Apart from `statusCounts`, which asks NestService and returns a promise, the methods go
 * through the private `post` to QlvoApi and return observables. Some take the organisation's id
 * from the caller, others from the store. Nothing is cached here, so a caller must take the new
 * state from a reply or load it again.
 */
import { inject, Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import type { SessionRecord, SessionResults, UserSessions } from '#app/core/domain/session-record';
import type { Effect } from '#app/core/net/clients/effect';
import { NestService } from '#app/core/net/clients/nest.service';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { AppStore } from '#app/core/state/app.store';

type Row = Record<string, unknown>;

/** A page of the teacher's list of sessions. */
export interface SessionPage {
  /**
   * Both fields may be missing, and the whole page may be null, so readers need a fallback.
   */
  sessions?: SessionRecord[];
  total?: number;
}

/** The endpoints about the play sessions that teachers set. */
@Service()
export class SessionApi {
  private readonly store = inject(AppStore);
  private readonly nest = inject(NestService);
  private readonly qlvoApi = inject(QlvoApi);

  sessions(orgId: number): Observable<SessionRecord[]> {
    return this.post<{ sessions?: Record<string, SessionRecord> }>('read', 'listsessions', { orgId }).pipe(
      map((reply) => Object.values(reply?.sessions ?? {})),
    );
  }

  paginatedSessions(
    filter: unknown,
    pageSize: number,
    page: number,
    bandIds: number[] | null = null,
    customConfig: unknown = null,
  ): Observable<SessionPage | null> {
    // `page` goes out exactly as given, without the shift that `getAvatarPurchases` in OrgApi
    // makes. Without `bandIds` or `customConfig`, null is passed on for them.
    return this.post('read', 'paginatedSessions', { orgId: this.orgId, filter, pageSize, page, bandIds, customConfig });
  }

  bandsFutureSessions(bandIds: number[]): Observable<SessionRecord[]> {
    return this.post('read', 'bandsFutureSessions', { orgId: this.orgId, bandIds });
  }

  bandsUnfinishedSessions(bandIds: number[]): Observable<SessionRecord[]> {
    return this.post('read', 'bandsUnfinishedSessions', { orgId: this.orgId, bandIds });
  }

  userSessions(userId: number, orgId: number): Observable<{ sessions_user?: UserSessions }> {
    return this.post('read', 'userSessions', { userId, orgId });
  }

  newSessions(session: Row, orgId: number): Observable<unknown> {
    return this.post('once', 'newSessions', { orgId, session });
  }

  /** Changes a session. Like `deleteSessions`, it gives the whole list as it is afterwards. */
  editSession(session: Partial<SessionRecord>, orgId: number): Observable<{ sessions: SessionRecord[] }> {
    return this.post('set', 'editSession', { orgId, session });
  }

  deleteSessions(sessionIds: number[], orgId: number): Observable<{ sessions: SessionRecord[] }> {
    return this.post('remove', 'deleteSessions', { sessionIds, orgId });
  }

  sessionResults(sessionId: number): Observable<SessionResults> {
    return this.post('read', 'sessionResults', { sessionId });
  }

  userSessionsHistory(userId: number): Observable<Row[]> {
    return this.post('read', 'userSessionsHistory', { userId });
  }

  /**
   * Looked up at each call; undefined while the store holds no organisation.
   */
  private get orgId(): number | undefined {
    return this.store.org?.id;
  }

  /**
   * Adds the namespace and reorders the arguments for QlvoApi. No success wording is passed, so a
   * screen that wants a particular one has to show it itself.
   */
  private post<T>(effect: Effect, func: string, body: Row): Observable<T> {
    return this.qlvoApi.post<T>(effect, body, 'Session', func);
  }

  // No screen asks for what follows yet

  /** Counts the sessions by their status. */
  statusCounts(bandIds: number[] | null = null): Promise<Record<string, number>> {
    // The ids travel as one text: [4, 9] becomes "4,9". Null and an empty list both leave the
    // query out, so an empty list doesn't mean "no bands".
    const query = bandIds?.length ? { bandIds: bandIds.join(',') } : undefined;
    return this.nest.get(`session/${this.orgId}/status-counts`, query);
  }

  bandSessions(orgId: number, bandId: number): Observable<SessionRecord[]> {
    return this.post('read', 'bandSessions', { orgId, bandId });
  }

  /**
   * Sends no organisation id, just the band and how many sessions are wanted.
   */
  recentBandSessions(bandId: number, count = 10): Observable<SessionRecord[]> {
    return this.post('read', 'recentBandSessions', { bandId, count });
  }

  bandSessionsCsvData(bandId: number): Observable<Row[]> {
    return this.post('read', 'bandSessionsCsvData', { bandId });
  }
}
