/*
 * Turns calls about the multiplication tables check into requests under `mtc/`. Each method builds
 * a path, and a body or query where needed, makes one call to `NestService` and returns its
 * promise as it is. Nothing is cached or caught here, so callers handle failures themselves.
 * Methods that act on several pupils take whole records and send just their ids, in the order
 * given.
 */
import { inject, Service } from '@angular/core';
import { NestService } from '#app/core/net/clients/nest.service';
import type { MtcUserStatus } from '#app/core/state/app.store';

interface WithId {
  readonly id: number;
}

const idsOf = (pupils: readonly WithId[]): number[] => pupils.map(({ id }) => id);

/** Administration and results of the national multiplication tables check. */
@Service()
export class MtcApi {
  private readonly nest = inject(NestService);

  userStatus(userId: number): Promise<MtcUserStatus> {
    return this.nest.get(`mtc/student/${userId}/status`);
  }

  // No screen asks for what follows yet

  status(orgId: number, timeTravelDate?: Date | null): Promise<unknown> {
    // A missing or null date gives `undefined`. A given date is sent in UTC, and an invalid one
    // throws here, before a promise exists.
    return this.nest.get(`mtc/org/${orgId}`, { timeTravelDate: timeTravelDate?.toISOString() });
  }

  thumbnail(): Promise<unknown> {
    return this.nest.get('mtc/thumbnail');
  }

  enrollOrg(orgId: number, email: string): Promise<unknown> {
    return this.nest.post('set', `mtc/org/${orgId}`, { email });
  }

  unenrollOrg(orgId: number, email: string): Promise<unknown> {
    return this.nest.delete('remove', `mtc/org/${orgId}`, { email });
  }

  updateOrg(orgId: number, changes: object): Promise<unknown> {
    return this.nest.patch('set', `mtc/org/${orgId}`, changes);
  }

  makeLive(orgId: number, live: boolean): Promise<unknown> {
    // Uses the same path as `updateOrg`; only the body, with its single field `live`, sets the two
    // apart.
    return this.nest.patch('set', `mtc/org/${orgId}`, { live });
  }

  getGvtUploadContext(orgId: number): Promise<unknown> {
    return this.nest.get(`mtc/org/${orgId}/gvt-upload-context`);
  }

  enrollPupils(pupils: readonly WithId[]): Promise<unknown> {
    return this.nest.post('set', 'mtc/users', { userIds: idsOf(pupils) });
  }

  unenrollPupils(pupils: readonly WithId[]): Promise<unknown> {
    // Leaving goes to a path of its own as a PATCH with the ids in the body, whereas enrolling is
    // a POST to `mtc/users`.
    return this.nest.patch('remove', 'mtc/users/unenroll', { userIds: idsOf(pupils) });
  }

  updatePupils(pupils: readonly WithId[], changes: object, year: number): Promise<unknown> {
    // The order matters: `changes` is spread first, so a `userIds` or `year` inside it is
    // overwritten by the arguments. With changes { year: 1 } and the argument 2026, 2026 is sent.
    return this.nest.patch('set', 'mtc/users', { ...changes, userIds: idsOf(pupils), year });
  }

  /** Lets pupils take the warm-up, the check itself (`oumtc`) or both anew. */
  resetPupils(pupils: readonly WithId[], target: WithId, warmup: boolean, oumtc: boolean): Promise<unknown> {
    // The id of `target` goes into the path, while the pupils to reset go into the body.
    return this.nest.patch('set', `mtc/users/reset/${target.id}`, { warmup, oumtc, userIds: idsOf(pupils) });
  }

  usersResults(id: number): Promise<unknown> {
    return this.nest.get(`mtc/users/results/${id}`);
  }

  updateGovernmentMtcResults(id: number, results: unknown): Promise<unknown> {
    return this.nest.patch('set', `mtc/users/government-results/${id}`, { results });
  }

  mtcResults(record: WithId): Promise<unknown> {
    return this.nest.get(`mtc/results/${record.id}`);
  }

  mtcTrustResults(
    trustId: number,
    year: number,
    nationalYears?: readonly number[],
    trustYears?: readonly number[],
  ): Promise<unknown> {
    // An absent list and an empty one are both sent as null, so the server never gets an empty
    // list from here: [] becomes null, [2025] stays [2025].
    return this.nest.get(`mtc/trust/results/${trustId}/${year}`, {
      nationalYears: nationalYears?.length ? nationalYears : null,
      trustYears: trustYears?.length ? trustYears : null,
    });
  }

  mtcTrustSummary(trustId: number): Promise<unknown> {
    return this.nest.get(`mtc/trust/summary/${trustId}`);
  }

  analysisData(id: number): Promise<unknown> {
    return this.nest.get(`mtc/analysisData/${id}`);
  }

  studentResults(userId: number, year: number): Promise<unknown> {
    return this.nest.get(`mtc/user/${userId}/${year}/results`);
  }

  soundchecksForPupil(userId: number): Promise<unknown> {
    return this.nest.get(`mtc/user/${userId}/soundchecks`);
  }

  linkSoundcheck(userId: number, soundcheckId: number, event: WithId): Promise<unknown> {
    return this.nest.patch('set', `mtc/user/${userId}/soundcheck/${soundcheckId}/event/${event.id}`, {});
  }

  adminResults(year: number): Promise<unknown> {
    return this.nest.get('mtc/admin/results', { year });
  }

  recalculateAdminResults(year: number): Promise<unknown> {
    // The year goes in the fourth argument, behind an empty third one, which is where the other
    // writes put their data.
    return this.nest.post('once', 'mtc/admin/results/recalculate', {}, { year });
  }

  uniqueYears(): Promise<unknown> {
    return this.nest.get('mtc/admin/years');
  }
}
