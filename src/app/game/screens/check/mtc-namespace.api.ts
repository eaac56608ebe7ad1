/*
 * Sends the requests about the check through `QlvoApi`, under the name `Mtc` and with the
 * arguments as the body. All but `activeUser` go through the private `post`, which has no place
 * for a number of repeats. `status` and `enrollPupils` turn the answer into a promise, while the
 * others return the observable. Answers typed `unknown` are passed on as they come, so the caller
 * has to narrow them.
 */
import { inject, Service } from '@angular/core';
import { type Observable } from 'rxjs';
import { answerOf } from '#app/core/net/clients/answer-of';
import type { Effect } from '#app/core/net/clients/effect';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import type { MtcUserStatus } from '#app/core/state/app.store';

/** The calls about the national multiplication check: who takes part, and the results. */
@Service()
export class MtcNamespaceApi {
  private readonly qlvoApi = inject(QlvoApi);

  status(orgId: number, year: number, incResults: boolean): Promise<unknown> {
    return answerOf(this.post('read', 'status3', { orgId, year, incResults }));
  }

  /** How far the pupil has come in the check. The call is repeated three times when the connection is lost. */
  activeUser(userId: number, orgId: number): Observable<MtcUserStatus> {
    // The two `undefined` hold the places of optional parameters, so that 3 arrives as the number
    // of repeats. A caller's time limit must leave room for them: `MtcService` waits 20 seconds,
    // and three pauses of five seconds take 15 of those.
    return this.qlvoApi.post('read', { userId, orgId }, 'Mtc', 'activeUser', undefined, undefined, 3);
  }

  list(orgId: number, refresh: boolean, year: number): Observable<unknown> {
    return this.post('read', 'list', { orgId, refresh, year });
  }

  /**
   * Takes the function's name before the body, the other way round from `QlvoApi.post`. The effect
   * must fit the call: `read` only asks, `set` changes something and `remove` deletes.
   */
  private post(effect: Effect, func: string, body: Record<string, unknown>): Observable<unknown> {
    return this.qlvoApi.post(effect, body, 'Mtc', func);
  }

  // No screen asks for what follows yet

  enrollOrg(orgId: number, enrolled: boolean, email: string): Observable<unknown> {
    return this.post('set', 'enrollOrg', { orgId, enrolled, email });
  }

  enrollPupils(orgId: number, pupils: unknown, email: string): Promise<unknown> {
    return answerOf(this.post('set', 'enrollPupils', { orgId, pupils, email }));
  }

  makeLiveOrg(orgId: number, live: boolean): Observable<unknown> {
    return this.post('set', 'makeLiveOrg', { orgId, live });
  }

  /**
   * The organisation comes before the user here, but after it in `activeUser`. Both are numbers,
   * so the compiler doesn't notice when they are swapped.
   */
  deleteScores(orgId: number, userId: number, year: number): Observable<unknown> {
    return this.post('remove', 'deleteScores', { orgId, userId, year });
  }

  deleteSingleScore(orgId: number, userId: number, year: number, gameNo: number): Observable<unknown> {
    return this.post('remove', 'deleteSingleScore', { orgId, userId, year, gameNo });
  }

  govBandResults(bandId: number): Observable<unknown> {
    return this.post('read', 'govBandResults', { bandId });
  }

  saveGovResults(results: unknown): Observable<unknown> {
    return this.post('set', 'saveGovResults', { results });
  }
}
