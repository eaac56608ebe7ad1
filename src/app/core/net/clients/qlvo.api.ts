import { HttpHeaders } from '@angular/common/http';
import { DOCUMENT, inject, Service } from '@angular/core';
import {
  BehaviorSubject,
  catchError,
  defer,
  EMPTY,
  filter,
  firstValueFrom,
  from,
  map,
  type Observable,
  of,
  retry,
  skip,
  switchMap,
  take,
  tap,
  throwError,
  timeout,
  timer,
} from 'rxjs';
import { slugOfGame } from '#app/core/config/game-mode-names';
import { escapeMarkup } from '#app/core/display/escape-markup';
import type { Wording } from '#app/core/display/wording';
import { Auth3Api } from '#app/core/net/endpoints/account/auth3.api';
import { injectAsync } from '#app/core/platform/inject-async';
import type { UnsavedGame } from '#app/core/session/offline/pending-game';
import { OfflineGamesService, UPLOAD_LIMIT_MS } from '#app/core/session/offline/offline-games.service';
import { answerOf, hasOpenOutcome, isUnreachable, NoAnswerError, nothingGiven } from './answer-of';
import { CogwickCalls } from './cogwick-calls';
import { type Effect, withEffect } from './effect';
import { errorToText } from './error-to-text';
import { isRenewable, readClaims, userOfToken } from './jwt-claims';
import * as rules from './legacy-rules';
import { onBehalfOf } from './on-behalf-of';
import { givenQueryTexts } from './query-texts';
import { serverText } from './server-text';
import { jsonWithoutSecrets } from './without-secrets';

/** The translated title and message of a dialog. */
export interface DialogText {
  title: string;
  message: string;
}

interface LegacyRequestEnvelope {
  /** The client's version. */
  v: string;
  d: 'webApp' | 'mobileApp';
  /** The arguments of the function that is called. */
  b: unknown;
}

/** Code and reason of a logout after the service has told that the session is over. */
const expired = [16, 'expired_token'] as const;

/** Client of the legacy API. `legacy-rules.ts` says how its calls end. */
@Service()
export class QlvoApi extends CogwickCalls {
  private readonly offlineGames = inject(OfflineGamesService);
  private readonly auth3Api = inject(Auth3Api);
  private readonly window = inject(DOCUMENT).defaultView!;
  private readonly logoutService = injectAsync(() =>
    import('#app/core/session/logout.service').then((module) => module.LogoutService),
  );

  readonly endpointName = 'apiV3/a';

  /** Address of the server that the signed-in user's organisation uses in place of the usual one. */
  baseUrlOverride: string | null = null;

  readonly retryStatus = new BehaviorSubject<rules.RetryStatus | null>(null);
  /** Asks for a replay of the offline save queue with each value after the first. */
  readonly retryRequestsSubject = new BehaviorSubject<1 | null>(null);

  /** The answer for all who ask `endIfOver()`, while it is on its way. */
  private asked: Promise<boolean> | null = null;

  constructor() {
    super();
    this.store.isLoggedIn$.pipe(filter((isLoggedIn) => !isLoggedIn)).subscribe(() => (this.baseUrlOverride = null));
  }

  /**
   * Calls a function of the legacy API. The stream delivers its result once; it may complete without one.
   * @param errorMessage shown when the call fails
   * @param successMessage shown when it succeeds
   * @param retryLimit how often the call is repeated when there is no connection
   * @param wholeBody replaces the envelope and the payload in it
   */
  post<T = unknown>(
    effect: Effect,
    payload: unknown,
    namespace: string | null,
    func: string,
    errorMessage: DialogText | null = null,
    successMessage: Wording | null = null,
    retryLimit = 0,
    endpointName = this.endpointName,
    wholeBody?: unknown,
  ): Observable<T> {
    return defer(() => {
      const { session } = this.jwt;
      const game = rules.isSaveGame(func) ? this.keepGame(payload as UnsavedGame) : null;
      const body = JSON.stringify(wholeBody ?? this.envelope(payload));
      let retriesLeft = retryLimit;
      const address = this.address(namespace, func, endpointName);
      const sent = this.http.post<rules.LegacyResponseEnvelope>(address, body, {
        context: withEffect(effect, onBehalfOf(game?.userId)),
      });
      return (game ? sent.pipe(timeout(UPLOAD_LIMIT_MS)) : sent).pipe(
        retry({
          delay: (failure: { status?: number }) => {
            const attempt = this.attempt(failure.status ?? 0, retriesLeft);
            this.publishFailure(attempt);
            game?.failed(retriesLeft);
            if (!rules.isRepeated(attempt)) return throwError(() => failure);
            retriesLeft = Math.max(0, retriesLeft - 1);
            return timer(rules.RETRY_AFTER_MS);
          },
        }),
        tap(() => this.successRetryStatus()),
        switchMap((reply) => this.read<T>(reply, func, game, session)),
        tap(() => successMessage && void this.notices.success(successMessage)),
        catchError((failure: unknown) => this.end(failure, func, errorMessage)),
      );
    });
  }

  /**
   * Calls a function of the legacy API and gives its result. Rejects when the call failed or ended without an answer.
   * The user is told nothing.
   */
  async call<T>(effect: Effect, namespace: string | null, func: string, payload: unknown = null): Promise<T> {
    return answerOf(this.post<T>(effect, payload, namespace, func));
  }

  /**
   * Does the same as `post`, and keeps the last result on the device to answer its user with while there is no
   * connection. Passwords, PINs and tokens are not kept.
   */
  postOffline<T = unknown>(payload: unknown, namespace: string, func: string): Observable<T | null> {
    const key = `${namespace}_${func}`;
    return from(this.jwt.getJwt()).pipe(
      switchMap((token) => {
        const userId = userOfToken(token);
        if (this.store.offline) {
          const kept = this.storage.getItem$<{ userId?: number; data: T }>(key);
          return kept.pipe(map((copy) => (userId && copy?.userId === userId ? copy.data : null)));
        }
        return this.post<T>('read', payload, namespace, func).pipe(
          tap((data) => {
            this.storage
              .setItem(key, JSON.parse(jsonWithoutSecrets({ userId, data })!))
              .catch((failure) => console.warn(`No offline copy of ${key}:`, errorToText(failure)));
          }),
        );
      }),
    );
  }

  /** Gives the reply as raw text, even when it tells of a failure. */
  adminPost(effect: Effect, payload: unknown, namespace: string, func: string): Observable<string> {
    const body = JSON.stringify(this.envelope(payload));
    const context = withEffect(effect);
    return this.http.post(this.address(namespace, func), body, { responseType: 'text', context });
  }

  /**
   * Ends the session because a reply says so, unless another session has begun since. Without a signed-in user, only
   * the stored token is dropped. Whoever is in a game may finish it, and read the results.
   */
  async logout(code: number, reason: string, session = this.jwt.session): Promise<void> {
    // Another user may have signed in while this code was loading.
    const logoutService = await this.logoutService();
    if (session !== this.jwt.session) return;
    if (!this.store.isLoggedIn) return logoutService.clearSession();
    if (logoutService.waitsForPage(code, reason)) return;
    const { user, loginHeartbeatCheck } = this.store;
    if (this.hasLoginLogged()) {
      this.dvPugsPost('once', { uid: user?.id, did: loginHeartbeatCheck?.did, r: reason }, 'auth/logout').subscribe({
        error: () => undefined,
      });
    }
    await logoutService.logout(code, reason);
  }

  /**
   * Asks whether the service still knows the user, and ends the session if it doesn't. Gives true then, unless somebody
   * is playing and may finish.
   */
  endIfOver(): Promise<boolean> {
    this.asked ??= this.isOver().finally(() => (this.asked = null));
    return this.asked;
  }

  /** Asks for a new token, as every user does at each start. */
  private async isOver(): Promise<boolean> {
    const { session } = this.jwt;
    const claims = readClaims(await this.jwt.getJwt());
    if (claims && !isRenewable(claims)) return false;
    try {
      const { jwt } = await this.auth3Api.reAuthenticate(false);
      if (jwt) await this.setSession(jwt, session);
      return false;
    } catch (failure) {
      if ((failure as { status?: number }).status !== 401 || session !== this.jwt.session) return false;
    }
    const logoutService = await this.logoutService();
    if (logoutService.waitsForPage(...expired)) return false;
    await this.logout(...expired, session);
    return true;
  }

  /** Whether a school's pupil is signed in. Only their devices are watched. */
  hasLoginLogged(): boolean {
    return this.store.isStudent && !this.store.isFamily && !this.store.isTutor;
  }

  retrySaves(): void {
    if (this.store.savingPendingGames || !this.store.pendingGameSaves.length) return;
    this.retryRequestsSubject.next(1);
    this.retryStatus.next('saving');
  }

  successRetryStatus(): void {
    this.retryStatus.next('success');
  }

  /** Asks the server for something small. Whatever it answers, it can be reached. */
  isReachable(): Promise<boolean> {
    const asked = this.http.get(`${this.legacyBase}/api/microtimestamp`, { responseType: 'text' });
    return firstValueFrom(asked).then(
      () => true,
      (failure) => !isUnreachable(failure),
    );
  }

  setSession(token: string, session = this.jwt.session): Promise<void> {
    return this.jwt.renewJwt(token, session);
  }

  /** Reads from the account services. */
  dvPugsGet<T = unknown>(path: string, query: Record<string, unknown> = {}): Observable<T> {
    const params = givenQueryTexts(query);
    return from(this.setDvpugsHeaders()).pipe(
      switchMap((headers) => this.http.get<T>(`${this.appInfo.config.dvpugs}/${path}`, { headers, params })),
      catchError(wentWrong),
    );
  }

  /** Writes to the account services. A token in the reply is saved before the reply is delivered. */
  dvPugsPost<T = unknown>(effect: Effect, body: unknown, path: string): Observable<T> {
    const { session } = this.jwt;
    const context = withEffect(effect);
    return from(this.setDvpugsHeaders()).pipe(
      switchMap((headers) => this.http.post<T>(`${this.appInfo.config.dvpugs}/${path}`, body, { headers, context })),
      switchMap(async (reply) => {
        const token = (reply as { token?: string } | null)?.token;
        if (token) await this.setSession(token, session);
        return reply;
      }),
      catchError(wentWrong),
    );
  }

  /** Gives the headers of a call to the account services. */
  async setDvpugsHeaders(): Promise<Record<string, string>> {
    const token = await this.jwt.getJwt();
    return token ? { Authorization: `Bearer ${token}` } : {};
  }

  /** Gets a file that the server makes at once. With a name, the file is also saved for the user. */
  getFile(
    payload: unknown,
    namespace: string,
    func: string,
    mimeType: string,
    fileName?: string | null,
    base = this.legacyBase,
  ): Observable<Blob> {
    return this.fileReply(payload, namespace, func, mimeType, base).pipe(
      switchMap(async (reply) => {
        const file = new Blob([reply], { type: mimeType });
        if (fileName) await this.files.save(file, fileName);
        return file;
      }),
    );
  }

  /** Gets a file by its address. It also fails when the host sends its start page in place of a missing file. */
  getFileDirectUrl(address: string, mimeType: string): Observable<Blob> {
    return this.http.get(address, { responseType: 'blob' }).pipe(
      map((reply) => {
        if (reply.type.startsWith('text/html')) throw new Error(`No file at ${address}`);
        return new Blob([reply], { type: mimeType });
      }),
    );
  }

  /** Waits until the server has made an export, and opens it in a new tab. Emits each reply on the way. */
  delayedFileDownload(payload: unknown, namespace: string, func: string): Observable<ExportReply> {
    let opened = false;
    return this.poll(
      () => this.post<ExportReply>('read', payload, namespace, func),
      (reply) => {
        this.progressChanged.next(reply?.progress ?? 100);
        const address = reply?.downloadUrl ?? reply?.url;
        if (address && !opened) {
          opened = true;
          const full = /^https?:\/\//i.test(address) ? address : `${this.appInfo.config.qlvoAPI}/${address}`;
          this.window.open(full, '_blank', 'noopener');
        }
        return reply?.progress != null && reply.progress !== 100;
      },
    ).pipe(
      catchError((failure: { name?: string; status?: unknown }) => {
        if (failure?.name !== 'ERROR') return throwError(() => failure);
        const own = serverText(failure);
        void this.notices.alert({ message: own ? escapeMarkup(own) : { key: 'failure.notDone' } });
        return EMPTY;
      }),
    );
  }

  /** Posts a record in the older request form, and gives the content of the file that comes. It shows no messages. */
  postFile(
    record: Record<string, unknown>,
    func: string,
    _errorMessage?: unknown,
    _successMessage?: unknown,
    path = 'api/request',
  ): Observable<string> {
    const body = JSON.stringify({ ...record, func });
    return this.http.post(`${this.appInfo.config.qlvoAPI}/${path}`, body, { responseType: 'text' });
  }

  private get legacyBase(): string {
    return this.baseUrlOverride ?? this.appInfo.config.qlvoAPI;
  }

  private address(
    namespace: string | null,
    func: string,
    endpointName = this.endpointName,
    base = this.legacyBase,
  ): string {
    return `${base}/${endpointName}/e/${namespace}/f/${func}`;
  }

  private envelope(payload: unknown): LegacyRequestEnvelope {
    return { v: this.appInfo.version, d: this.appInfo.appType, b: payload ?? null };
  }

  private fileReply(payload: unknown, namespace: string, func: string, mimeType: string, base: string) {
    const address = this.address(namespace, func, this.endpointName, base);
    return this.http.post(address, JSON.stringify(this.envelope(payload)), {
      headers: new HttpHeaders({ 'Content-Type': mimeType }),
      responseType: 'blob',
    });
  }

  private attempt(status: number, retriesLeft: number): rules.FailedAttempt {
    return { status, retriesLeft, signedIn: this.store.isLoggedIn, offline: this.store.offline };
  }

  private publishFailure(attempt: rules.FailedAttempt): void {
    if (rules.isFinal(attempt)) return;
    const lasting = rules.lastingStatus(attempt, this.store.pendingGameSaves.length > 0);
    this.retryStatus.next(rules.firstStatus(attempt.status));
    setTimeout(() => this.retryStatus.next(lasting), rules.RETRY_LABEL_AFTER_MS);
  }

  /** Keeps a finished game on the device while it is being sent. The game belongs to the user who is signed in now. */
  private keepGame(game: UnsavedGame) {
    const userId = this.store.user?.id;
    if (!userId) return null;
    this.offlineGames.keepDuringUpload(game, userId);
    return {
      userId,
      failed: (retriesLeft: number) => {
        if (retriesLeft === 0) this.store.savingPendingGames = false;
        void this.offlineGames.addPendingGames(game, userId);
        // The name of a game begins with the letter of its mode.
        if (slugOfGame(game.gameName?.charAt(0) ?? '') === 'gig') this.offlineGames.baselineError$.next(game);
      },
      answered: () => void this.offlineGames.removePendingGame(game, userId),
      unanswered: () => this.offlineGames.addPendingGames(game, userId),
    };
  }

  private read<T>(
    envelope: rules.LegacyResponseEnvelope,
    func: string,
    game: ReturnType<QlvoApi['keepGame']>,
    session: number,
  ): Observable<T> {
    const reply = rules.readReply<T>(envelope ?? {});
    const token = envelope?.jwtToken;
    const isOver = reply.kind === 'expired' || (reply.kind === 'noSession' && !rules.isPublicLookup(func));
    return from(token ? this.setSession(token, session) : of(undefined)).pipe(
      switchMap(async () => {
        if (isOver) {
          await game?.unanswered();
          const [code, reason] = reply.kind === 'expired' ? expired : ([15, JSON.stringify(envelope)] as const);
          await this.logout(code, reason, session);
        } else {
          game?.answered();
        }
        if (envelope?.refresh) this.window.location.reload();
      }),
      switchMap(() => {
        if (reply.kind === 'refused')
          return throwError(() => ({ name: 'ERROR', status: reply.error, data: envelope.data }));
        if (isOver) return throwError(() => new NoAnswerError(false));
        return of(reply.kind === 'data' ? reply.data : (null as T));
      }),
    );
  }

  private end(failure: unknown, func: string, errorMessage: DialogText | null): Observable<never> {
    if (failure instanceof NoAnswerError) return nothingGiven;
    console.warn('error caught:', errorToText(failure));
    if (func === rules.ERROR_ENDPOINT) return EMPTY;
    this.progressChanged.next(100);
    const silent = rules.endsSilently({
      func,
      status: (failure as { status?: number } | null)?.status,
      hasErrorText: !!errorMessage,
      offline: this.store.offline,
      isPhone: this.store.isMobileBuild,
    });
    if (silent && !hasOpenOutcome(failure)) return EMPTY;
    if (errorMessage) void this.notices.failure(failure, errorMessage);
    return throwError(() => failure || 'Server error');
  }

  // No screen asks for what follows yet

  get<T = unknown>(address: string): Observable<T> {
    return this.http.get<T>(address);
  }

  successfulResponse<T = unknown>(
    effect: Effect,
    condition: boolean,
    payload: unknown,
    namespace: string,
    func: string,
    successMessage: string | null = null,
  ): Observable<T> {
    if (condition) return this.post<T>(effect, payload, namespace, func, null, successMessage);
    if (successMessage) void this.notices.success(successMessage);
    return EMPTY;
  }

  retryPendingGameSaves(): void {
    if (this.store.pendingGameSaves.length) this.retryRequestsSubject.next(1);
  }

  /** Replays the signed-in user's queue at the next request for a replay, once. */
  userForceRetryGame(_game?: unknown, force = true): Observable<unknown> {
    if (!force) return EMPTY;
    return this.retryRequestsSubject.pipe(
      skip(1),
      take(1),
      switchMap(() => {
        const userId = this.store.user?.id;
        return userId ? this.offlineGames.savePendingGames(userId, this.store) : EMPTY;
      }),
    );
  }

  isSaveGame(func: string): boolean {
    return rules.isSaveGame(func);
  }

  hasOfflineData(func: string): boolean {
    return rules.hasOfflineData(func);
  }

  clientTimestamp(): number {
    return this.jwt.clientTimestamp();
  }

  clientTimestampMicro(): number {
    return this.jwt.clientTimestampMicro();
  }

  /**
   * Gets and saves a file as `getFile` does. When JSON comes in its place, the call has failed, and the user reads the
   * text of `errorKey`.
   */
  getFileResponse(
    payload: unknown,
    namespace: string,
    func: string,
    mimeType: string,
    fileName: string,
    errorKey: string,
  ): Observable<void> {
    return this.fileReply(payload, namespace, func, mimeType, this.legacyBase).pipe(
      switchMap(async (reply) => {
        if (reply.type.startsWith('application/json') && mimeType !== 'application/json') {
          const message: string = await firstValueFrom(this.translate.get(errorKey));
          return this.notices.alert({ message });
        }
        await this.files.save(new Blob([reply], { type: mimeType }), fileName);
      }),
    );
  }

  /** Does the same as `getFile`, and shows a progress bar meanwhile. */
  fileDownload(
    payload: unknown,
    namespace: string,
    func: string,
    mimeType: string,
    fileName: string,
  ): Observable<Blob> {
    return defer(() => {
      this.indeterminateProgressChanged.next(false);
      return this.getFile(payload, namespace, func, mimeType, fileName).pipe(
        tap({
          next: () => this.indeterminateProgressChanged.next(true),
          error: () => this.indeterminateProgressChanged.next(true),
        }),
      );
    });
  }
}

export interface ExportReply {
  /** Per cent. It is 100 or missing when the export is ready. */
  progress?: number;
  downloadUrl?: string;
  url?: string;
}

function wentWrong(failure: unknown): Observable<never> {
  console.warn('Something went wrong');
  return throwError(() => failure);
}
