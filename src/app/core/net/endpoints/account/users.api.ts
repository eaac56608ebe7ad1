import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import type { PupilRecord } from '#app/core/domain/users/pupil-record';
import { DvApi } from '#app/core/net/clients/dv.api';
import { NestService } from '#app/core/net/clients/nest.service';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import type { BandType, VorlnameSuggestion } from '#app/core/session/account/session-records';
import { AppStore } from '#app/core/state/app.store';
import { WordedCallsService, type CallTexts } from '#app/core/net/endpoints/worded-calls.service';

type Row = Record<string, unknown>;

export interface UngenderedUser {
  id: number;
  name: string;
}

/** Endpoints for several users at once; results as in `UserApi`. */
@Service()
export class UsersApi {
  private readonly store = inject(AppStore);
  private readonly qlvoApi = inject(QlvoApi);
  private readonly dvApi = inject(DvApi);
  private readonly nest = inject(NestService);
  private readonly calls = inject(WordedCallsService);
  private readonly translate = inject(TranslateService);

  searchUser(search: string, orgId: number): Promise<unknown> {
    return this.legacy('searchUser', { search, orgId });
  }

  getTeachersCsv(): Promise<void> {
    return this.nest.downloadFile(`org/${this.orgId}/teacherscsv`, 'teachers.csv', 'text/csv');
  }

  /** Sorted by last name. */
  async details(userIds: number[]): Promise<PupilRecord[]> {
    const users = await this.legacy<PupilRecord[]>('details', { userIds });
    return (users ?? []).toSorted((a, b) => (a.last_name ?? '').localeCompare(b.last_name ?? ''));
  }

  usersGroupCount<T = unknown>(year: number | string | null = null, allYears = false): Promise<T | null> {
    return this.legacy('usersGroupCount', { orgId: this.orgId, year, allYears });
  }

  async detailsOrg(orgId: number): Promise<(PupilRecord & { fullName: string })[]> {
    const users = await this.legacy<PupilRecord[]>('detailsOrg', { orgId });
    return (users ?? []).map((user) => ({ ...user, fullName: `${user.first_name} ${user.last_name}` }));
  }

  upload(orgId: number, bands: unknown, users: unknown, source: string): Promise<unknown> {
    return this.legacy('upload2', { orgId, bands, users, source });
  }

  upload_status<T = unknown>(orgId: number): Promise<T | null> {
    return this.legacy('upload_status', { orgId });
  }

  changeGender(studentIds: number[], gender: string | null): Promise<unknown> {
    return this.legacy(
      'changeGender',
      { studentids: studentIds, gender },
      {
        success: 'serviceMessage.changeGender',
        title: 'serviceMessage.changeGenderError',
        error: 'serviceMessage.changeGenderErrorMessage',
      },
    );
  }

  /** True or the server's answer; nothing when the accounts are still there. */
  async deleteUsers(ids: number[], silent = false): Promise<unknown> {
    const key = ids.length > 1 ? 'serviceMessage.pupilAccountsDeleted' : 'serviceMessage.pupilAccountDeleted';
    const success = silent ? null : await this.text(key);
    const path = `school/${this.orgId}/pupil?studentIds=${encodeURIComponent(JSON.stringify(ids))}`;
    return this.dvApi.delete(path, null, success, 'Users', 'deleteUsers', { studentIds: ids });
  }

  restoreDeletedUsers(userIds: number[]): Promise<unknown> {
    const legacy = { orgId: this.orgId, userIds };
    return this.dvApi.post('user/restoreDeletedUsers', { userIds }, null, null, 'Users', 'restoreDeletedUsers', legacy);
  }

  /** By ascending id. */
  async ungendered(orgId: number, type: string, id: number): Promise<UngenderedUser[]> {
    const reply = await this.legacy<{ names?: Record<string, string> }>('ungendered', { org_id: orgId, type, id });
    return Object.entries(reply?.names ?? {})
      .map(([userId, name]) => ({ id: Number(userId), name }))
      .sort((a, b) => a.id - b.id);
  }

  async incrementYrGroup(ids: number[]): Promise<unknown> {
    const success = await this.text('serviceMessage.incrementYeargroup');
    const error = await this.text('serviceMessage.incrementYeargroupError');
    const legacy = { studentids: ids };
    return this.dvApi.post('user/incrementYeargroup', ids, error, success, 'Users', 'incrementYrGroup', legacy);
  }

  withdrawUsers(userIds: number[], classType: BandType, errorText: string, successText: string): Promise<unknown> {
    return this.dvApi.post(`school/${this.orgId}/pupil/withdraw`, { userIds, classType }, errorText, successText);
  }

  resetUsers(userIds: number[], reset: unknown): Promise<unknown> {
    return this.nest.post('user/resetUsers', { userIds, reset });
  }

  userFines(orgIds: number[]): Promise<Row[] | null> {
    return this.legacy('userFines', { orgIds });
  }

  revertFine(fineId: number): Promise<unknown> {
    return this.legacy(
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
    const texts = {
      success: enabled ? 'serviceMessage.accessEnabled' : 'serviceMessage.accessDisabled',
      title: 'serviceMessage.setAccessError',
      error: 'serviceMessage.setAccessErrorMessage',
    };
    const params = { product: product === 'qlvo' ? 'Quilvo' : 'Cogwick', count: userIds.length };
    return this.legacy('setAccess', { userIds, product, enabled, orgId }, texts, params);
  }

  listYeargroupPupils(yeargroup: string): Promise<PupilRecord[] | null> {
    return this.legacy('listYeargroupPupils', { orgId: this.orgId, yeargroup });
  }

  ungroupedCounts<T = unknown>(orgId: number, type: BandType): Promise<T | null> {
    return this.dvApi.get(`band/ungroupedCount/${orgId}/${type}`);
  }

  /** Suggested game names. */
  generateVorlnames(count: number): Promise<VorlnameSuggestion[]> {
    return this.nest.get('user/vorlnames', { count });
  }

  private get orgId(): number | undefined {
    return this.store.org?.id;
  }

  private legacy<T>(func: string, body: object, texts?: CallTexts, params?: object): Promise<T | null> {
    const call = texts
      ? this.calls.post<T | null>(body, 'Users', func, texts, params)
      : this.qlvoApi.post<T | null>(body, 'Users', func);
    return firstValueFrom(call, { defaultValue: null });
  }

  private text(key: string): Promise<string> {
    return firstValueFrom(this.translate.get(key));
  }
}
