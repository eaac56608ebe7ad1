import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { AppStore } from '#app/core/state/app.store';
import type { ResourceServiceCode } from '#app/core/net/endpoints/resources/resource-card';
import { type DownloadCategory, TeacherAction } from './log-categories';

/** Records what users do, and what goes wrong. Leave secrets out of `data`, which is mostly JSON. */
@Service()
export class LogApi {
  private readonly qlvoApi = inject(QlvoApi);
  private readonly store = inject(AppStore);
  private readonly translate = inject(TranslateService);

  record(category: string, subCategory: string, data: string | undefined): Observable<unknown> {
    return this.post('record', { category, subCategory, data });
  }

  /** Records something before anybody has signed in. */
  recordNoUser(category: string, subCategory: string, data: string | undefined): Observable<unknown> {
    return this.post('recordNoUser', { category, subCategory, data });
  }

  /** Records that a file or video was opened or downloaded. */
  file(name: string, url: string, service: ResourceServiceCode = 1): Observable<unknown> {
    return this.post('file', { name, url, service });
  }

  /**
   * Records that a link was followed, with its name in the language of the screen.
   * @param service code of the page, as for files; every caller sends 1 so far
   */
  link(nameKey: string, url: string | null, service = 1): Observable<unknown> {
    return this.post('link', { name: this.translate.instant(nameKey), url, service });
  }

  /**
   * Records that a newer version was noticed. What is known of the browser is added to `data`, and the version of the
   * start page, where a deployment writes it into the id of the page's body.
   */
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

  /** @param userIds pupils whose data were downloaded */
  recordTeacherActions(
    action: TeacherAction,
    category: DownloadCategory | string,
    userIds: readonly number[],
  ): Observable<unknown> {
    return this.post('recordTeacherActions', { action, category, userIds });
  }

  /**
   * Records that the signed-in user has downloaded data of these pupils. The caller doesn't wait, because the file is
   * already there.
   */
  noteDownload(category: DownloadCategory | string, userIds: readonly number[]): void {
    this.recordTeacherActions(TeacherAction.DownloadStudentData, category, userIds).subscribe({
      error: (failure) => console.warn('The download was not recorded:', errorToText(failure)),
    });
  }

  private post(func: string, body: object): Observable<unknown> {
    return this.qlvoApi.post('once', body, 'Log', func);
  }

  // No screen asks for what follows yet

  recordMarketing(category: string, subCategory: string, data: string | undefined): Observable<unknown> {
    return this.post('recordMarketing', { category, subCategory, data });
  }
}
