import { HttpClient, type HttpErrorResponse } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, type Observable } from 'rxjs';
import { AppInfoService } from '#app/core/config/app-info.service';
import { escapeMarkup } from '#app/core/display/escape-markup';
import { NoticesService } from '#app/core/display/notices.service';
import { FileSaverService } from '#app/core/platform/file-saver.service';
import { AppStore } from '#app/core/state/app.store';
import { type Effect, withEffect } from './effect';
import { addHyphenatedKeys } from './hyphenated-keys';
import { JwtService } from './jwt.service';
import { givenQueryTexts } from './query-texts';
import { serverText } from './server-text';

/** Query parameters. Those that are null or undefined are left out. */
export type Query = Readonly<Record<string, unknown>>;

interface RequestOptions {
  /** Translation keys of what the user is told when the call succeeds, or fails. */
  successMsg?: string;
  errorMsg?: string;
  /** The user isn't told of a failure. */
  silent?: boolean;
}

type ClientHeaderSet = Record<string, string>;

/** A file's name, or a function that makes the name for the file that arrives. */
type FileName = string | ((content: Blob) => string);

/** How long a download waits before it ends: the browser may still be reading the file. */
const FILE_HANDOVER_MS = 1000;

/**
 * Client of the user API. Every failed call rejects; `effect.ts` says which is sent twice, and none is kept for later.
 * Only `post` and `patch` tell the user how a call has ended.
 */
@Service()
export class NestService {
  private readonly http = inject(HttpClient);
  protected readonly appInfo = inject(AppInfoService);
  private readonly store = inject(AppStore);
  private readonly jwt = inject(JwtService);
  private readonly translate = inject(TranslateService);
  private readonly files = inject(FileSaverService);
  private readonly notices = inject(NoticesService);

  getBaseUrl(): string {
    return this.appInfo.config.userAPI;
  }

  /** @param timeout in milliseconds, for callers that can't wait as long as others */
  get<T = unknown>(path: string, query?: Query, timeout?: number): Promise<T> {
    return this.request<T>('GET', path, { query, timeout });
  }

  async post<T = unknown>(
    effect: Effect,
    path: string,
    body?: unknown,
    query?: Query,
    options: RequestOptions = {},
  ): Promise<T> {
    return this.worded(this.request<T>('POST', path, { effect, body, query }), options);
  }

  async patch<T = unknown>(
    effect: Effect,
    path: string,
    body?: unknown,
    query?: Query,
    options: RequestOptions = {},
  ): Promise<T> {
    return this.worded(this.request<T>('PATCH', path, { effect, body, query }), options);
  }

  delete<T = unknown>(effect: Effect, path: string, query?: Query, body?: unknown): Promise<T> {
    return this.request<T>('DELETE', path, { effect, query, body });
  }

  async downloadFile(path: string, fileName: string, mimeType = 'application/pdf', query?: Query): Promise<void> {
    await this.save(this.file('GET', path, { query, headers: { 'Content-Type': mimeType } }), fileName);
  }

  async downloadFilePost(
    path: string,
    fileName: FileName,
    mimeType = 'application/pdf',
    body: object = {},
    query?: Query,
  ): Promise<void> {
    const headers = { 'Content-Type': 'application/json' };
    await this.save(this.file('POST', path, { query, headers, body: { ...body, fileType: mimeType } }), fileName);
  }

  /** Reads from the service that holds the data of live games. */
  async vaultlineGet<T = unknown>(path: string, query?: Query, timeout?: number): Promise<T> {
    const headers = await this.headers();
    const url = `${this.appInfo.config.vaultlineAPI}/${path}`;
    return firstValueFrom(this.http.get<T>(url, { headers, params: givenQueryTexts(query), timeout }));
  }

  /** Encodes a text from outside as one part of a path, so that it can't lead to another endpoint. */
  sanitizeUrlSegment(text: string): string {
    return encodeURIComponent(text);
  }

  /** Sends a request. The base address is read last, because it may change while the headers are made. */
  protected async request<T>(method: string, path: string, sending: Sending): Promise<T> {
    const headers = await this.headers();
    const url = `${sending.base ?? this.getBaseUrl()}/${path}`;
    return firstValueFrom(
      this.http.request<T>(method, url, {
        headers,
        params: givenQueryTexts(sending.query),
        body: sending.body,
        timeout: sending.timeout,
        context: withEffect(sending.effect ?? 'read'),
      }),
    );
  }

  private async file(method: string, path: string, sending: Sending): Promise<Blob> {
    const headers = await this.headers(sending.headers);
    const url = `${this.getBaseUrl()}/${path}`;
    const reply: Observable<Blob> = this.http.request(method, url, {
      headers,
      params: givenQueryTexts(sending.query),
      body: sending.body,
      responseType: 'blob',
    });
    return firstValueFrom(reply);
  }

  private async save(file: Promise<Blob>, fileName: FileName): Promise<void> {
    const content = await file;
    await this.files.save(content, typeof fileName === 'string' ? fileName : fileName(content));
    await new Promise((resolve) => setTimeout(resolve, FILE_HANDOVER_MS));
  }

  /** Makes the headers anew for every request, so that a renewed token is used at once. */
  private async headers(extra: ClientHeaderSet = {}): Promise<ClientHeaderSet> {
    // A device without an id is served too.
    if (!this.appInfo.deviceId) await this.appInfo.initDeviceId().catch(() => undefined);
    const token = await this.jwt.getJwt();
    const client = {
      dv_app_service: 'qlvo',
      dv_app_version: this.appInfo.version,
      dv_client_type: this.appInfo.appType,
      dv_client_id: this.appInfo.deviceId ?? '',
      dv_app_type: this.store.appType,
      dv_os_version: this.store.osVersion ?? '',
    };
    return { ...addHyphenatedKeys(client), ...extra, ...(token && { Authorization: `Bearer ${token}` }) };
  }

  private async worded<T>(reply: Promise<T>, { successMsg, errorMsg, silent }: RequestOptions): Promise<T> {
    try {
      const value = await reply;
      if (successMsg) void this.tellSuccess(successMsg);
      return value;
    } catch (failure) {
      if (!silent) await this.tellFailure(failure as HttpErrorResponse, errorMsg);
      throw failure;
    }
  }

  private async tellSuccess(key: string): Promise<void> {
    await this.notices.success(await firstValueFrom(this.translate.get(key)));
  }

  private async tellFailure(failure: HttpErrorResponse, errorMsg?: string): Promise<void> {
    // Without an answer there is only the browser's own text, which isn't meant for users.
    const own = serverText(failure);
    if (!errorMsg && !own) return;
    await this.notices.failure(failure, {
      message: errorMsg ? await firstValueFrom(this.translate.get(errorMsg)) : escapeMarkup(own),
    });
  }
}

interface Sending {
  effect?: Effect;
  /** Replaces `getBaseUrl()`. */
  base?: string;
  query?: Query;
  body?: unknown;
  headers?: ClientHeaderSet;
  timeout?: number;
}
