import { HttpClient, type HttpErrorResponse } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { AppInfoService } from '#app/core/config/app-info.service';
import { escapeMarkup } from '#app/core/display/escape-markup';
import { NoticesService } from '#app/core/display/notices.service';
import type { Wording } from '#app/core/display/wording';
import { FileSaverService } from '#app/core/platform/file-saver.service';
import { answerOf } from './answer-of';
import { type Effect, withEffect } from './effect';
import { errorToText } from './error-to-text';
import { JwtService } from './jwt.service';
import { QlvoApi } from './qlvo.api';
import { queryTexts } from './query-texts';
import { serverText } from './server-text';

type Query = Record<string, unknown>;
/** The translated text of a failure. True shows the server's own message instead. */
type ErrorMessage = string | true | null;

export interface DvCall {
  body?: unknown;
  /** Parameters of the address. All are sent as text, also those that are null. */
  query?: Query;
  /** The legacy function to call instead while the deployment has separate account services. */
  legacy?: { namespace: string | null; func: string; payload?: unknown };
  /** What the user is told when the call has succeeded. */
  success?: Wording | null;
  /**
   * What the user is told when the call has failed, before it rejects. True shows the server's own message, if it sent
   * one.
   */
  failure?: Wording | true | null;
}

/**
 * Client of the endpoints that moved from the legacy API to the user API. While the deployment still has separate
 * account services, a call goes to the legacy function that it names.
 *
 * New calls use `call`, which rejects when it fails. `get`, `post`, `put` and `delete` don't reject: when they fail
 * they give null, or the server's error record.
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

  /**
   * Calls an endpoint. Rejects when the call failed or ended without an answer. The user is only told what the options
   * say.
   */
  async call<T = void>(
    effect: Effect,
    method: 'GET' | 'POST' | 'PUT' | 'DELETE',
    path: string,
    options: DvCall = {},
  ): Promise<T> {
    const { legacy, success, failure, ...request } = options;
    const { session } = this.jwt;
    try {
      const reply =
        legacy && this.useOldApi()
          ? await this.qlvoApi.call<T>(effect, legacy.namespace, legacy.func, legacy.payload)
          : await this.rest<T>(effect, method, path, request);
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
    effect: Effect,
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
        ? await this.legacy<T>(effect, legacyPayload, namespace, func, errorMessage, successMessage)
        : await this.rest<T>(effect, 'POST', path, { body });
      this.keepToken(reply, session);
      if (successMessage && !legacy) void this.notices.success(successMessage);
      return reply;
    } catch (failure) {
      const message = errorMessage === true ? escapeMarkup(serverText(failure)) : errorMessage;
      if (!message) return ((failure as HttpErrorResponse).error as T) ?? null;
      // On the legacy route, the client there has already shown the given text.
      if (errorMessage === true || !legacy) await this.notices.alert({ message });
      return null;
    }
  }

  /** Reads from an endpoint; null when that fails. All parameters are sent as text, also those that are null. */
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
          ? await this.legacy<T>('read', legacyPayload, namespace, func)
          : await this.rest<T>('read', 'GET', path, { query });
      this.keepToken(reply, session);
      return reply;
    } catch {
      return null;
    }
  }

  /** Unlike `post`, it rejects when a call to the separate account services fails. */
  async postDvpugs<T = unknown>(
    effect: Effect,
    path: string,
    body: unknown,
    errorMessage: ErrorMessage = null,
    successMessage: string | null = null,
    legacyPath: string | null = null,
    legacyBody: unknown = null,
  ): Promise<T | null> {
    if (legacyPath && this.useOldApi()) return answerOf(this.qlvoApi.dvPugsPost<T>(effect, legacyBody, legacyPath));
    return this.post<T>(effect, path, body, errorMessage, successMessage);
  }

  setSession(token: string, session = this.jwt.session): Promise<void> {
    return this.jwt.renewJwt(token, session);
  }

  setDvpugsHeaders(): Promise<Record<string, string>> {
    return this.qlvoApi.setDvpugsHeaders();
  }

  private async rest<T>(
    effect: Effect,
    method: string,
    path: string,
    { query = {}, body }: { query?: Query; body?: unknown },
  ) {
    const context = withEffect(effect);
    const headers = await this.setDvpugsHeaders();
    const params = queryTexts(query);
    return firstValueFrom(
      this.http.request<T>(method, `${this.appInfo.config.userAPI}/${path}`, { headers, params, body, context }),
    );
  }

  /** Calls a legacy function. Rejects when the call ends without a value. */
  private legacy<T>(
    effect: Effect,
    payload: unknown,
    namespace: string | null,
    func: string,
    errorMessage: ErrorMessage = null,
    successMessage: string | null = null,
  ): Promise<T> {
    const text = typeof errorMessage === 'string' ? { title: '', message: errorMessage } : null;
    return answerOf(this.qlvoApi.post<T>(effect, payload, namespace, func, text, successMessage));
  }

  private keepToken(reply: unknown, session: number): void {
    const token = (reply as { jwt?: unknown } | null)?.jwt;
    if (typeof token !== 'string' || !token) return;
    this.setSession(token, session).catch((failure) =>
      console.warn('The renewed session was not kept:', errorToText(failure)),
    );
  }

  // No screen asks for what follows yet

  /** Gives true when the server has succeeded without a reply, and null when the call has failed. */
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
      return (await this.legacy<T>('remove', legacyPayload, namespace, func, errorMessage, successMessage)) ?? true;
    } catch {
      return null;
    }
  }

  private async change<T>(
    method: 'PUT' | 'DELETE',
    path: string,
    body: unknown,
    errorMessage: string | null,
    successMessage: string | null,
  ): Promise<T | true | null> {
    try {
      const reply = await this.rest<T>(method === 'PUT' ? 'set' : 'remove', method, path, { body });
      if (successMessage) void this.notices.success(successMessage);
      return reply ?? true;
    } catch {
      if (errorMessage) await this.notices.alert({ message: errorMessage });
      return null;
    }
  }

  /** Gives true when the server has succeeded without a reply, and null when the call has failed. */
  put<T = unknown>(
    path: string,
    body: unknown,
    errorMessage: string | null = null,
    successMessage: string | null = null,
  ): Promise<T | true | null> {
    return this.change<T>('PUT', path, body, errorMessage, successMessage);
  }

  /** Gives a file, and saves it under its name if one is given. Rejects when there is no file. */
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

  /** Unlike `get`, it rejects when a call to the separate account services fails. */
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
