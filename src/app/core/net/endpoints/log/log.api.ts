import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { AppStore } from '#app/core/state/app.store';
import { type DownloadCategory, TeacherAction } from './log-categories';

/** Activity and diagnostic records. `data` is text, mostly the JSON of the details; leave secrets out of it. */
@Service()
export class LogApi {
  private readonly qlvoApi = inject(QlvoApi);
  private readonly store = inject(AppStore);
  private readonly translate = inject(TranslateService);

  record(category: string, subCategory: string, data: unknown): Observable<unknown> {
    return this.post('record', { category, subCategory, data });
  }

  /** For records before anybody has signed in. */
  recordNoUser(category: string, subCategory: string, data: unknown): Observable<unknown> {
    return this.post('recordNoUser', { category, subCategory, data });
  }

  /** A resource was opened or downloaded. */
  file(name: string, url: string, service: number | string = 1): Observable<unknown> {
    return this.post('file', { name, url, service });
  }

  /** A link was followed; its name is logged in the language of the screen. */
  link(nameKey: string, url: string | null, service = 1): Observable<unknown> {
    return this.post('link', { name: this.translate.instant(nameKey), url, service });
  }

  /** Adds what is known of the browser to the given data. */
  recordVersionUpdate(
    source: string,
    data: Record<string, unknown>,
    browser: string,
    newVersionDetected: string | null,
  ): Observable<unknown> {
    const { userAgent } = navigator;
    Object.assign(data, { userAgent, browser, indexFileVersion: document.body.id, newVersionDetected });
    return this.post('recordVersionUpdate', { source, data, userId: this.store.user?.id ?? null });
  }

  /** @param userIds pupils whose data left the system */
  recordTeacherActions(
    action: TeacherAction,
    category: DownloadCategory | string,
    userIds: readonly number[],
  ): Observable<unknown> {
    return this.post('recordTeacherActions', { action, category, userIds });
  }

  /** Notes whose data somebody has just downloaded. Nobody waits for it: the file is already there. */
  noteDownload(category: DownloadCategory | string, userIds: readonly number[]): void {
    this.recordTeacherActions(TeacherAction.DownloadStudentData, category, userIds).subscribe({
      error: (failure) => console.warn('The download was not recorded:', errorToText(failure)),
    });
  }

  private post(func: string, body: object): Observable<unknown> {
    return this.qlvoApi.post(body, 'Log', func);
  }

  // No screen asks for what follows yet

  recordMarketing(category: string, subCategory: string, data: unknown): Observable<unknown> {
    return this.post('recordMarketing', { category, subCategory, data });
  }
}
