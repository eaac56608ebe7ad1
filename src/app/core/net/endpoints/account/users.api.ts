/*
 * Sends requests about groups of users through the legacy client, `DvApi` or `NestService`, and
 * brings lists into a form that screens can use. Several loaders turn a missing answer into an
 * empty list, so their callers can't tell it from a list without users. Calls through the private
 * `legacy` helper give null instead where there is no answer. The current organisation is read
 * from the store unless the caller passes one.
 */
import { inject, Service } from '@angular/core';
import { withBothNames } from '#app/core/domain/names/with-both-names';
import type { PupilRecord } from '#app/core/domain/users/pupil-record';
import { answerOrNull } from '#app/core/net/clients/answer-of';
import { DvApi } from '#app/core/net/clients/dv.api';
import type { Effect } from '#app/core/net/clients/effect';
import { NestService } from '#app/core/net/clients/nest.service';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import type { BandType, VorlnameSuggestion } from '#app/core/session/account/session-records';
import { AppStore } from '#app/core/state/app.store';
import { WordedCallsService, type CallTexts } from '#app/core/net/endpoints/worded-calls.service';

type Row = Record<string, unknown>;

/**
 * Built by `ungendered` from a map of ids to names; the server doesn't send this shape itself.
 */
interface UngenderedUser {
  id: number;
  name: string;
}

/** Endpoints about several users at once. Failures reach the caller as in `UserApi`. */
@Service()
export class UsersApi {
  private readonly store = inject(AppStore);
  private readonly qlvoApi = inject(QlvoApi);
  private readonly dvApi = inject(DvApi);
  private readonly nest = inject(NestService);
  private readonly calls = inject(WordedCallsService);

  async searchUser(search: string, orgId: number): Promise<PupilRecord[]> {
    const users = await this.qlvoApi.call<PupilRecord[] | null>('read', 'Users', 'searchUser', { search, orgId });
    // Anything but an array, null included, counts as nobody found.
    return Array.isArray(users) ? users.map(withBothNames) : [];
  }

  changeGender(studentIds: number[], gender: string | null): Promise<unknown> {
    // The key `studentids` in the body is all lower case, unlike the parameter; keep it so, as it
    // is the name sent to the server.
    return this.legacy(
      'set',
      'changeGender',
      { studentids: studentIds, gender },
      {
        success: 'serviceMessage.changeGender',
        title: 'serviceMessage.changeGenderError',
        error: 'serviceMessage.changeGenderErrorMessage',
      },
    );
  }

  restoreDeletedUsers(userIds: number[]): Promise<unknown> {
    // The legacy payload also names the organisation, which the body of the newer call leaves out.
    const legacy = { namespace: 'Users', func: 'restoreDeletedUsers', payload: { orgId: this.orgId, userIds } };
    return this.dvApi.call('set', 'POST', 'user/restoreDeletedUsers', { body: { userIds }, legacy });
  }

  /** Loads users without a recorded gender, sorted by id. */
  async ungendered(orgId: number, type: string, id: number): Promise<UngenderedUser[]> {
    const reply = await this.legacy<{ names?: Record<string, string> }>('read', 'ungendered', {
      org_id: orgId,
      type,
      id,
    });
    // The ids arrive as object keys and thus as text. `{ "12": "Ann", "7": "Bo" }` becomes Bo with
    // id 7, then Ann with id 12. A missing reply or a reply without `names` gives an empty list.
    return Object.entries(reply?.names ?? {})
      .map(([userId, name]) => ({ id: Number(userId), name }))
      .sort((a, b) => a.id - b.id);
  }

  incrementYrGroup(ids: number[]): Promise<unknown> {
    // Marked `once` because an increment adds up when repeated. The newer call takes the bare list
    // of ids as its body, while the legacy one wraps it in `studentids`.
    return this.dvApi.call('once', 'POST', 'user/incrementYeargroup', {
      body: ids,
      legacy: { namespace: 'Users', func: 'incrementYrGroup', payload: { studentids: ids } },
      success: { key: 'serviceMessage.incrementYeargroup' },
      failure: { key: 'serviceMessage.incrementYeargroupError' },
    });
  }

  /**
   * `failure` comes before `success`. Both are strings, so the compiler won't notice if a caller
   * swaps them.
   */
  withdrawUsers(userIds: number[], classType: BandType, failure: string, success: string): Promise<unknown> {
    const body = { userIds, classType };
    return this.dvApi.call('remove', 'POST', `school/${this.orgId}/pupil/withdraw`, { body, failure, success });
  }

  resetUsers(userIds: number[], reset: unknown): Promise<unknown> {
    return this.nest.post('set', 'user/resetUsers', { userIds, reset });
  }

  async listYeargroupPupils(yeargroup: string): Promise<PupilRecord[]> {
    const body = { orgId: this.orgId, yeargroup };
    const pupils = await this.qlvoApi.call<PupilRecord[] | null>('read', 'Users', 'listYeargroupPupils', body);
    // Null becomes an empty list, while a failed call still rejects.
    return (pupils ?? []).map(withBothNames);
  }

  private get orgId(): number | undefined {
    return this.store.org?.id;
  }

  /**
   * Like the helper in `UserApi`, but for the `Users` namespace and with `params` for placeholders
   * in the texts. Without `texts` the `params` go unused.
   */
  private legacy<T>(effect: Effect, func: string, body: object, texts?: CallTexts, params?: object): Promise<T | null> {
    const call = texts
      ? this.calls.post<T | null>(effect, body, 'Users', func, texts, params)
      : this.qlvoApi.post<T | null>(effect, body, 'Users', func);
    return answerOrNull(call);
  }

  // No screen asks for what follows yet

  /** Loads users, sorted by last name. */
  async details(userIds: number[]): Promise<PupilRecord[]> {
    const users = await this.legacy<PupilRecord[]>('read', 'details', { userIds });
    // `toSorted` leaves the loaded array as it was. Users without a last name compare as an empty
    // string and so come first.
    return (users ?? []).toSorted((a, b) => (a.last_name ?? '').localeCompare(b.last_name ?? ''));
  }

  getTeachersCsv(): Promise<void> {
    return this.nest.downloadFile(`org/${this.orgId}/teacherscsv`, 'teachers.csv', 'text/csv');
  }

  usersGroupCount<T = unknown>(year: number | string | null = null, allYears = false): Promise<T | null> {
    return this.legacy('read', 'usersGroupCount', { orgId: this.orgId, year, allYears });
  }

  async detailsOrg(orgId: number): Promise<(PupilRecord & { fullName: string })[]> {
    const users = await this.legacy<PupilRecord[]>('read', 'detailsOrg', { orgId });
    // Copies each user and adds the joined name, so the loaded objects aren't changed.
    return (users ?? []).map((user) => ({ ...user, fullName: `${user.first_name} ${user.last_name}` }));
  }

  upload(orgId: number, bands: unknown, users: unknown, source: string): Promise<unknown> {
    return this.qlvoApi.call('once', 'Users', 'upload2', { orgId, bands, users, source });
  }

  upload_status<T = unknown>(orgId: number): Promise<T | null> {
    return this.legacy('read', 'upload_status', { orgId });
  }

  deleteUsers(ids: number[], silent = false): Promise<void> {
    // The plural text is for two or more ids; a single id, or an empty list, gets the singular.
    const key = ids.length > 1 ? 'serviceMessage.pupilAccountsDeleted' : 'serviceMessage.pupilAccountDeleted';
    // The newer call has no body, so the ids go into the query as JSON text: 4 and 9 are sent as
    // `[4,9]`. The legacy payload keeps them as an array. `silent` drops only the message of
    // success.
    return this.dvApi.call('remove', 'DELETE', `school/${this.orgId}/pupil`, {
      query: { studentIds: JSON.stringify(ids) },
      legacy: { namespace: 'Users', func: 'deleteUsers', payload: { studentIds: ids } },
      success: silent ? null : { key },
    });
  }

  userFines(orgIds: number[]): Promise<Row[] | null> {
    return this.legacy('read', 'userFines', { orgIds });
  }

  revertFine(fineId: number): Promise<unknown> {
    // The effect is `remove`, as the call takes back something that exists. The texts make
    // `legacy` send it through `WordedCallsService`.
    return this.legacy(
      'remove',
      'revertFine',
      { fineId },
      {
        success: 'manageOnlineChildFines.successfullyReverted',
        title: 'manageOnlineChildFines.errorRevertTitle',
        error: 'manageOnlineChildFines.errorRevertMessage',
      },
    );
  }

  setAccess(userIds: number[], product: 'qlvo' | 'cogwick', enabled: boolean, orgId: number): Promise<unknown> {
    // Only the success text depends on the direction; an error reads the same for enabling and
    // disabling.
    const texts = {
      success: enabled ? 'serviceMessage.accessEnabled' : 'serviceMessage.accessDisabled',
      title: 'serviceMessage.setAccessError',
      error: 'serviceMessage.setAccessErrorMessage',
    };
    // Fills the placeholders of the texts: three users and `cogwick` give the product "Cogwick"
    // and the count 3. The server gets the short code in the body, not this display name.
    const params = { product: product === 'qlvo' ? 'Quilvo' : 'Cogwick', count: userIds.length };
    return this.legacy('set', 'setAccess', { userIds, product, enabled, orgId }, texts, params);
  }

  ungroupedCounts<T = unknown>(orgId: number, type: BandType): Promise<T | null> {
    // The answer can be null, so callers must be ready for counts that aren't there.
    return this.dvApi.get(`band/ungroupedCount/${orgId}/${type}`);
  }

  /** Suggests names to play under. */
  generateVorlnames(count: number): Promise<VorlnameSuggestion[]> {
    return this.nest.get('user/vorlnames', { count });
  }
}
