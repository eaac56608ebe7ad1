// eslint-disable-next-line no-restricted-imports -- probes the network itself
import { HttpClient, type HttpErrorResponse } from '@angular/common/http';
import { Component, computed, DestroyRef, inject, signal } from '@angular/core';
import { firstValueFrom, from, throwError, timeout } from 'rxjs';
import { TranslatePipe } from '@ngx-translate/core';
import { environment } from '#env';
import { AppInfoService } from '#app/core/config/app-info.service';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { LogApi } from '#app/core/net/endpoints/log/log.api';
import { AppStore } from '#app/core/state/app.store';
import { CardComponent } from '#app/kit/cards/card.component';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { PageComponent } from '#app/kit/frames/page.component';
import { diagnosticProbes, type DiagnosticProbe, type ProbeFailure, type ProbeKind } from './diagnostic-probe';

type Result = 'success' | 'error';

const LIMIT_MS = 10_000;

/** Tells a school's IT staff which of the service's back ends their network lets through. */
@Component({
  selector: 'qlv-diagnostic',
  imports: [CardComponent, DvIconComponent, LoadingComponent, PageComponent, TranslatePipe],
  templateUrl: './diagnostic.component.html',
  styleUrl: './diagnostic.component.scss',
})
export class DiagnosticComponent {
  private readonly http = inject(HttpClient);
  private readonly logApi = inject(LogApi);
  private readonly store = inject(AppStore);
  private readonly destroyRef = inject(DestroyRef);

  protected readonly kinds: readonly ProbeKind[] = ['GET', 'POST', 'ws'];
  /**
   * Built once, because the maps below use these very objects as keys: a rebuilt list would find
   * none of its results. The app's own config comes last in the spread, so it wins over the
   * environment where both have a field.
   */
  protected readonly probes = diagnosticProbes({ ...environment, ...inject(AppInfoService).config });
  protected readonly results = signal<ReadonlyMap<DiagnosticProbe, Partial<Record<ProbeKind, Result>>>>(new Map());
  /**
   * Holds one failure for each probe, not for each kind. If GET and POST both fail, the one stored
   * last is what remains.
   */
  protected readonly failures = signal<ReadonlyMap<DiagnosticProbe, ProbeFailure>>(new Map());
  protected readonly expanded = signal<readonly DiagnosticProbe[]>([]);
  /**
   * A failed socket alone doesn't put a probe in this list. A kind that is still running or has no
   * address gives undefined, which doesn't count as blocked either.
   */
  protected readonly blocked = computed(() =>
    this.probes.filter((probe) => (['GET', 'POST'] as const).some((kind) => this.resultOf(probe, kind) === 'error')),
  );

  constructor() {
    // Read before the next line overwrites it, so that leaving the page puts back the value that
    // was there.
    const { fullHeight } = this.store;
    this.store.fullHeight = true;
    this.destroyRef.onDestroy(() => (this.store.fullHeight = fullHeight));
    // The checks are started without waiting for each other, so a back end that hangs until its
    // time limit doesn't hold up the rest.
    for (const probe of this.probes) {
      if (probe.urls.GET) void this.checkUrl(probe, 'GET', probe.urls.GET);
      if (probe.urls.POST) void this.checkUrl(probe, 'POST', probe.urls.POST);
      if (probe.urls.ws) void this.checkWs(probe, probe.urls.ws);
    }
  }

  protected resultOf(probe: DiagnosticProbe, kind: ProbeKind): Result | undefined {
    return this.results().get(probe)?.[kind];
  }

  protected getStatus(result: Result): string {
    return result === 'success' ? 'green_circle' : 'red_circle';
  }

  protected expandRow(probe: DiagnosticProbe): void {
    this.expanded.update((open) => (open.includes(probe) ? open.filter((one) => one !== probe) : [...open, probe]));
  }

  /** Tries an address. Any answer shows that the way is open, whatever it says. */
  private async checkUrl(probe: DiagnosticProbe, method: 'GET' | 'POST', url: string): Promise<void> {
    try {
      const tooLate = () => throwError(() => new Error('timeout'));
      // A fetch also resolves for a status such as 404 or 500, which is why no status is looked at
      // here. It is the wait that ends after the limit, with an error that leads to the catch
      // below.
      await firstValueFrom(from(fetch(url, { method })).pipe(timeout({ first: LIMIT_MS, with: tooLate })));
      this.settle(probe, method, 'success');
    } catch (error) {
      console.error(error);
      // The result is set before the second try, so the page shows it at once. The second try can
      // replace the details of the failure, but it never turns the result into a success.
      this.settle(probe, method, 'error', { url, ...describe(error) });
      // Tries again with the client's own headers, since some filters let only one of the two pass.
      const repeated = this.http.request(method, url, { body: method === 'POST' ? {} : undefined });
      // Unlike fetch, this client rejects for a status such as 404, so the details may then hold a
      // real status. The default value keeps an answer without any value from being an error.
      await firstValueFrom(repeated, { defaultValue: null }).catch((failure: HttpErrorResponse) => {
        const { name, status, statusText, message } = failure;
        this.fail(probe, { url, name, status, statusText, message });
      });
      // Comes after the second try, so that the record has the newest details.
      this.logError(method, probe);
    }
  }

  private async checkWs(probe: DiagnosticProbe, url: string): Promise<void> {
    try {
      // Loaded only when there is a socket to try. If the load fails, the catch below marks the
      // socket as failed.
      const { io } = await import('socket.io-client');
      // The page can be gone by the time the import is done. Without this check a socket would be
      // opened for it all the same.
      if (this.destroyRef.destroyed) return;
      // Only a real WebSocket may count, since long polling could connect where sockets are
      // blocked. Without reconnection there is a single attempt, and so a single verdict.
      const socket = io(url, { transports: ['websocket'], secure: url.startsWith('https:'), reconnection: false });
      this.destroyRef.onDestroy(() => socket.close());
      // The way is open once the connection stands, even if the service then refuses a visitor.
      socket.io.on('open', () => {
        this.settle(probe, 'ws', 'success');
        socket.close();
      });
      socket.io.on('error', (error) => {
        const { stack } = error;
        const cause = causeOf(error);
        // The later fields win: the message from describe gives way to the cause or, without one,
        // to the stack, while status and statusText keep the error's own message.
        this.settle(probe, 'ws', 'error', { url, ...describe(error), cause, stack, message: cause ?? stack });
        this.logError('websocket', probe);
      });
    } catch (error) {
      // Something thrown may be null or undefined, and taking fields from that would throw again.
      // An empty message is replaced by the code as text.
      const { code, message } = (error ?? {}) as Pick<ProbeFailure, 'code' | 'message'>;
      const details = { cause: causeOf(error), code, message: message || code?.toString() };
      this.settle(probe, 'ws', 'error', { url, ...describe(error), ...details });
      this.logError('websocket', probe);
    }
  }

  private settle(probe: DiagnosticProbe, kind: ProbeKind, result: Result, failure?: ProbeFailure): void {
    // A signal compares by identity, so changing the old map in place would update nothing on the
    // page. The inner spread keeps the other kinds: GET "success" stays when POST becomes "error".
    this.results.update((results) => new Map(results).set(probe, { ...results.get(probe), [kind]: result }));
    if (failure) this.fail(probe, failure);
  }

  private fail(probe: DiagnosticProbe, failure: ProbeFailure): void {
    this.failures.update((failures) => new Map(failures).set(probe, failure));
  }

  /** Records a failure for a signed-in organisation, which the record names. */
  private logError(kind: string, probe: DiagnosticProbe): void {
    const { org } = this.store;
    if (!org) return;
    const data = JSON.stringify(this.failures().get(probe));
    // For a failed GET and an organisation with id 7 the label is "GET_oid_7".
    const record = this.logApi.record('diagnosticsError', `${kind}_oid_${org.id}`, data);
    // A record that can't be sent is dropped, since an uncaught rejection here would only add a
    // second error to the first.
    firstValueFrom(record, { defaultValue: null }).catch(() => undefined);
  }
}

/**
 * Makes one shape of whatever was thrown: the text "x" becomes an Error with the message "x".
 * There is no HTTP status at this point, so the message fills those fields too.
 */
function describe(error: unknown): Omit<ProbeFailure, 'url'> {
  const { name, message } = error instanceof Error ? error : new Error(String(error));
  return { name, message, status: message, statusText: message };
}

const causeOf = (error: unknown) => (error instanceof Error && error.cause ? errorToText(error.cause) : undefined);
