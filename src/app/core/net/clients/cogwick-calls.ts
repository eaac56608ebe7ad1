import { HttpClient } from '@angular/common/http';
import { inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { EMPTY, expand, firstValueFrom, from, last, type Observable, Subject, switchMap, timer } from 'rxjs';
import { environment } from '#env';
import { AppInfoService } from '#app/core/config/app-info.service';
import { cogwickPlaySite } from '#app/core/config/cogwick-play-site';
import { NoticesService } from '#app/core/display/notices.service';
import { FileSaverService } from '#app/core/platform/file-saver.service';
import { AppStore } from '#app/core/state/app.store';
import { serverClock } from '#app/core/state/server-clock';
import { SharedRun } from '#app/core/state/shared-run';
import { StorageService } from '#app/core/storage/storage.service';
import { type Effect, withEffect } from './effect';
import { readClaims } from './jwt-claims';
import { JwtService } from './jwt.service';
import { queryTexts } from './query-texts';

type Row = Record<string, unknown>;

interface CogwickReply<T> {
  data: T;
}

/** How far the sibling product is with preparing an export. */
interface CogwickExport {
  /** Percent. */
  progress?: number;
  isComplete?: boolean;
  error?: unknown;
}

/**
 * The calls to the sibling product, which the client of the legacy API inherits. They need a token of their own, which
 * is exchanged for the session's.
 */
export abstract class CogwickCalls {
  protected readonly http = inject(HttpClient);
  protected readonly appInfo = inject(AppInfoService);
  protected readonly store = inject(AppStore);
  protected readonly jwt = inject(JwtService);
  protected readonly storage = inject(StorageService);
  protected readonly translate = inject(TranslateService);
  protected readonly files = inject(FileSaverService);
  protected readonly notices = inject(NoticesService);

  /** Emits how far a long task is, in per cent; 100 closes its progress bar. Other long tasks use it too. */
  readonly progressChanged = new Subject<number>();
  /** Opens a progress bar without a figure by false, and closes it by true. */
  readonly indeterminateProgressChanged = new Subject<boolean>();

  cogwickApi!: string;
  cogwickAuth!: string;
  /** Address of the site where the sibling product is played; screens link to it. */
  readonly cwPlaySite = cogwickPlaySite();

  /** Milliseconds after which the server is asked again whether a file is ready. */
  readonly fileDownloadDelay = 1000;

  private readonly exchange = new SharedRun<string>();
  /** The organisation for which the last token was exchanged. */
  private exchangedOrgId: number | null = null;

  constructor() {
    this.initCogwickApi();
  }

  /** Finds the sibling product's addresses. Pages of a staging site use its own service. */
  initCogwickApi(): void {
    const { config } = this.appInfo;
    const site = environment.cogwickFurtherStagings[location.hostname];
    if (site) {
      this.cogwickApi = this.cogwickAuth = site.api;
      return;
    }
    const staging = location.hostname === environment.cogwickStagingHost;
    this.cogwickApi = staging ? environment.cogwickStagingApi : config.cogwickApi;
    this.cogwickAuth = staging ? environment.cogwickStagingAuth : config.cogwickAuth;
  }

  async currentQlvoOrgId(): Promise<number | null> {
    const orgId = Number(readClaims(await this.jwt.getJwt())?.oid ?? NaN);
    return Number.isFinite(orgId) ? orgId : null;
  }

  /**
   * Gives the sibling product's token for the current organisation. Callers that come while it is being exchanged share
   * the exchange.
   */
  async cwJwt(): Promise<string> {
    const [token, orgId] = await Promise.all([this.jwt.getJwt('cogwick'), this.currentQlvoOrgId()]);
    if (token && this.isUsable(token, orgId)) return token;
    return this.exchange.join(`${this.jwt.session} ${orgId}`, async () => {
      const { token } = await this.authCw();
      this.exchangedOrgId = orgId;
      return token;
    });
  }

  async authCw(): Promise<Row & { token: string }> {
    const { session } = this.jwt;
    const token = await this.jwt.getJwt();
    const address = `${this.cogwickAuth}/auth/login-by-token`;
    const reply = await firstValueFrom(this.http.post<CogwickReply<Row & { token?: string }>>(address, { token }));
    const own = reply?.data?.token;
    if (!own) throw new Error('The sibling product gave no token');
    if (session !== this.jwt.session || this.jwt.isOver())
      throw new Error('The session ended before the sibling product answered');
    await this.jwt.saveJwt(own, 'cogwick');
    return { ...reply.data, token: own };
  }

  async setCwHeaders(): Promise<Record<string, string>> {
    return { Authorization: `Bearer ${await this.cwJwt()}` };
  }

  async cwPost<T = unknown>(effect: Effect, path: string, body: object, addToken = false): Promise<T> {
    const headers = await this.setCwHeaders();
    const sent = addToken ? { ...body, token: await this.jwt.getJwt() } : body;
    const context = withEffect(effect);
    return firstValueFrom(this.http.post<T>(`${this.cogwickApi}/${path}`, sent, { headers, context }));
  }

  async cwGet<T = unknown>(path: string, query: Row = {}, addToken = false): Promise<T> {
    try {
      const headers = await this.setCwHeaders();
      const params = queryTexts(addToken ? { ...query, token: await this.jwt.getJwt() } : query);
      return await firstValueFrom(this.http.get<T>(`${this.cogwickApi}/${path}`, { headers, params }));
    } catch (failure) {
      console.warn('Something went wrong');
      throw failure;
    }
  }

  async cwGraphQL<T = unknown>(query: string, pathSuffix = ''): Promise<T> {
    return (await this.cwGet<CogwickReply<T>>(`graphql${pathSuffix}`, { query })).data;
  }

  /** Repeats a call until its reply is finished: the second time at once, then every second. */
  protected poll<T>(call: () => Observable<T>, unfinished: (reply: T) => boolean): Observable<T> {
    return call().pipe(
      expand((reply, index) =>
        unfinished(reply) ? timer(index === 0 ? 0 : this.fileDownloadDelay).pipe(switchMap(() => call())) : EMPTY,
      ),
    );
  }

  private isUsable(token: string, orgId: number | null): boolean {
    const claims = readClaims(token);
    if (!claims?.exp || claims.exp * 1000 <= serverClock.now()) return false;
    return orgId === null || Number(claims.orgId ?? this.exchangedOrgId ?? NaN) === orgId;
  }

  // No screen asks for what follows yet

  async cwGetFile(
    path: string,
    body: unknown,
    method = 'post',
    mimeType = 'application/pdf',
    fileName?: string | null,
    save = true,
  ): Promise<Blob> {
    const headers = await this.setCwHeaders();
    const url = `${this.cogwickApi}/${path}`;
    const options = { headers, responseType: 'blob' } as const;
    const reply = method === 'post' ? this.http.post(url, body, options) : this.http.get(url, options);
    const file = new Blob([await firstValueFrom(reply)], { type: mimeType });
    if (fileName && save) await this.files.save(file, fileName);
    return file;
  }

  /** Waits for an export to be complete or to fail, and gives its last state. */
  async cwDelayedFileDownload(path: string, method = 'get', body: object = {}): Promise<CogwickExport> {
    const call = () => {
      const reply = method === 'get' ? this.cwGet(path) : this.cwPost('read', path, body);
      return from(reply as Promise<CogwickReply<CogwickExport>>);
    };
    const replies = this.poll(call, (reply) => {
      if (!reply?.data) throw new Error('The sibling product said nothing about the export');
      this.progressChanged.next(reply.data.progress || 0);
      return !reply.data.isComplete && !reply.data.error;
    });
    return (await firstValueFrom(replies.pipe(last()))).data;
  }

  cwPostData<T = unknown>(path: string, body: unknown, headers: Record<string, string>): Promise<T> {
    return firstValueFrom(this.http.post<T>(`${this.cogwickApi}/${path}`, body, { headers }));
  }

  cwPostAuthData<T = unknown>(path: string, body: unknown, headers: Record<string, string>): Promise<T> {
    return firstValueFrom(this.http.post<T>(`${this.cogwickAuth}/${path}`, body, { headers }));
  }
}
