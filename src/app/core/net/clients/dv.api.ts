import { HttpClient, type HttpErrorResponse } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AppInfoService } from '#app/core/config/app-info.service';
import { escapeMarkup } from '#app/core/display/escape-markup';
import { NoticesService } from '#app/core/display/notices.service';
import type { Wording } from '#app/core/display/wording';
import { FileSaverService } from '#app/core/platform/file-saver.service';
import { answerOf } from './answer-of';
import { errorToText } from './error-to-text';
import { JwtService } from './jwt.service';
import { QlvoApi } from './qlvo.api';
import { serverText } from './server-text';

type Query = Record<string, unknown>;
/** A translated text; true asks for the server's own message. */
type ErrorMessage = string | true | null;

export interface DvCall {
  body?: unknown;
  /** Every parameter is sent, also null, as text. */
  query?: Query;
  /** The legacy function that is taken while the deployment has separate account services. */
  legacy?: { namespace: string | null; func: string; payload?: unknown };
  /** Told when the call has succeeded. */
  success?: Wording | null;
  /** Told when it has failed, before it rejects; true asks for the server's own message, if it sent one. */
  failure?: Wording | true | null;
}

/**
 * Client of the endpoints that moved from the legacy API to the user API. While the deployment still has
 * separate account services, a call takes the legacy function that it names.
 *
 * `call` rejects when a call fails, and every write goes through it. `get`, `post`, `put` and `delete` don't: they give the reply, after some failures the
 * server's error record, else nothing.
 */
@Service()
export class DvApi {
  private readonly http = inject(HttpClient);
  private readonly appInfo = inject(AppInfoService);
  private readonly jwt = inject(JwtService);
  private readonly qlvoApi = inject(QlvoApi);
  private readonly files = inject(FileSaverService);
  private readonly notices = inject(NoticesService);

  useOldApi(): boolean {
    return this.appInfo.config.dvpugs !== this.appInfo.config.userAPI;
  }

  /** Rejects when the call failed or ended without an answer. Tells the user only what the options name. */
  async call<T = void>(method: 'GET' | 'POST' | 'PUT' | 'DELETE', path: string, options: DvCall = {}): Promise<T> {
    const { legacy, success, failure, ...request } = options;
    const { session } = this.jwt;
    try {
      const reply =
        legacy && this.useOldApi()
          ? await this.qlvoApi.call<T>(legacy.namespace, legacy.func, legacy.payload)
          : await this.rest<T>(method, path, request);
      this.keepToken(reply, session);
      if (success) void this.notices.success(success);
      return reply;
    } catch (error) {
      const message = failure === true ? escapeMarkup(serverText(error)) : failure;
      if (message) await this.notices.failure(error, { message });
      throw error;
    }
  }

  async post<T = unknown>(
    path: string,
    body: unknown,
    errorMessage: ErrorMessage = null,
    successMessage: string | null = null,
    namespace: string | null = null,
    func: string | null = null,
    legacyPayload: unknown = null,
  ): Promise<T | null> {
    const legacy = !!func && this.useOldApi();
    const { session } = this.jwt;
    try {
      const reply = legacy
        ? await this.legacy<T>(legacyPayload, namespace, func, errorMessage, successMessage)
        : await this.rest<T>('POST', path, { body });
      this.keepToken(reply, session);
      if (successMessage && !legacy) void this.notices.success(successMessage);
      return reply;
    } catch (failure) {
      const { error } = failure as HttpErrorResponse;
      if (!errorMessage) return (error as T) ?? null;
      // on the legacy route that client has shown the text already
      const text = errorMessage === true ? escapeMarkup(serverText(failure)) : legacy ? null : errorMessage;
      if (text) await this.notices.alert({ message: text });
      return errorMessage === true && !text ? ((error as T) ?? null) : null;
    }
  }

  /** Every parameter is sent, also null, as text. */
  async get<T = unknown>(
    path: string,
    query: Query = {},
    namespace: string | null = null,
    func: string | null = null,
    legacyPayload: unknown = null,
  ): Promise<T | null> {
    const { session } = this.jwt;
    try {
      const reply =
        func && this.useOldApi()
          ? await this.legacy<T>(legacyPayload, namespace, func)
          : await this.rest<T>('GET', path, { query });
      this.keepToken(reply, session);
      return reply;
    } catch {
      return null;
    }
  }

  /** True when the server did it and said nothing. */
  async delete<T = unknown>(
    path: string,
    errorMessage: string | null = null,
    successMessage: string | null = null,
    namespace: string | null = null,
    func: string | null = null,
    legacyPayload: unknown = null,
  ): Promise<T | true | null> {
    if (!func || !this.useOldApi()) return this.change<T>('DELETE', path, undefined, errorMessage, successMessage);
    try {
      return (await this.legacy<T>(legacyPayload, namespace, func, errorMessage, successMessage)) ?? true;
    } catch {
      return null;
    }
  }

  /** Rejects on the account base's own route. */
  async postDvpugs<T = unknown>(
    path: string,
    body: unknown,
    errorMessage: ErrorMessage = null,
    successMessage: string | null = null,
    legacyPath: string | null = null,
    legacyBody: unknown = null,
  ): Promise<T | null> {
    if (legacyPath && this.useOldApi()) return answerOf(this.qlvoApi.dvPugsPost<T>(legacyBody, legacyPath));
    return this.post<T>(path, body, errorMessage, successMessage);
  }

  setSession(token: string, session = this.jwt.session): Promise<void> {
    return this.jwt.renewJwt(token, session);
  }

  setDvpugsHeaders(): Promise<Record<string, string>> {
    return this.qlvoApi.setDvpugsHeaders();
  }

  private async change<T>(
    method: 'PUT' | 'DELETE',
    path: string,
    body: unknown,
    errorMessage: string | null,
    successMessage: string | null,
  ): Promise<T | true | null> {
    try {
      const reply = await this.rest<T>(method, path, { body });
      if (successMessage) void this.notices.success(successMessage);
      return reply ?? true;
    } catch {
      if (errorMessage) await this.notices.alert({ message: errorMessage });
      return null;
    }
  }

  private async rest<T>(method: string, path: string, { query = {}, body }: { query?: Query; body?: unknown }) {
    const headers = await this.setDvpugsHeaders();
    const params = Object.fromEntries(Object.entries(query).map(([name, value]) => [name, String(value)]));
    return firstValueFrom(
      this.http.request<T>(method, `${this.appInfo.config.userAPI}/${path}`, { headers, params, body }),
    );
  }

  /** Rejects when the legacy call completes without a value. */
  private legacy<T>(
    payload: unknown,
    namespace: string | null,
    func: string,
    errorMessage: ErrorMessage = null,
    successMessage: string | null = null,
  ): Promise<T> {
    const text = typeof errorMessage === 'string' ? { title: '', message: errorMessage } : null;
    return answerOf(this.qlvoApi.post<T>(payload, namespace, func, text, successMessage));
  }

  private keepToken(reply: unknown, session: number): void {
    const token = (reply as { jwt?: unknown } | null)?.jwt;
    if (typeof token !== 'string' || !token) return;
    this.setSession(token, session).catch((failure) =>
      console.warn('The renewed session was not kept:', errorToText(failure)),
    );
  }

  // No screen asks for what follows yet

  /** True when the server did it and said nothing. */
  put<T = unknown>(
    path: string,
    body: unknown,
    errorMessage: string | null = null,
    successMessage: string | null = null,
  ): Promise<T | true | null> {
    return this.change<T>('PUT', path, body, errorMessage, successMessage);
  }

  /** Rejects when there is no file. */
  async getFile(
    path: string,
    body: unknown,
    mimeType: string,
    fileName: string | null = null,
    namespace: string | null = null,
    func: string | null = null,
    legacyPayload: unknown = null,
  ): Promise<Blob> {
    if (func && this.useOldApi()) {
      return answerOf(this.qlvoApi.getFile(legacyPayload, String(namespace), func, mimeType, fileName));
    }
    const headers = await this.setDvpugsHeaders();
    const url = `${this.appInfo.config.userAPI}/${path}`;
    const reply = await firstValueFrom(this.http.post(url, body, { headers, responseType: 'blob' }));
    const file = new Blob([reply], { type: mimeType });
    if (fileName) await this.files.save(file, fileName);
    return file;
  }

  /** Rejects on the account base's own route. */
  async getDvpugs<T = unknown>(
    path: string,
    query: Query = {},
    legacyPath: string | null = null,
    legacyQuery: Query = {},
  ): Promise<T | null> {
    if (legacyPath && this.useOldApi()) return answerOf(this.qlvoApi.dvPugsGet<T>(legacyPath, legacyQuery));
    return this.get<T>(path, query);
  }
}
