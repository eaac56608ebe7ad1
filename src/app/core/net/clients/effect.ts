import {
  HttpContext,
  HttpContextToken,
  type HttpErrorResponse,
  type HttpEvent,
  type HttpInterceptorFn,
  type HttpRequest,
  HttpResponse,
} from '@angular/common/http';
import { inject } from '@angular/core';
import { catchError, finalize, map, of, retry, tap } from 'rxjs';
import { NetworkStatusService } from '#app/core/state/network-status.service';
import { hasLostAnswer, noteOutcome } from './answer-of';

/**
 * What a call does at the service. Every call says so, for it decides what becomes of the call when its answer is lost
 * on the way, and nobody knows whether the service has done it:
 * - `read` changes nothing.
 * - `set` brings about a state, a name or a whole list, whatever was there before. It is sent once more, unless a newer
 *   change to the same thing has been sent meanwhile.
 * - `remove` takes something away. It is sent once more, and what isn't there any more counts as removed.
 * - `once` adds something, pays, writes to people or starts a long job. It is never sent again by itself: whoever makes
 *   the call finds out with `despiteLostAnswer()` what is there. Where nobody does, `action()` says that the outcome
 *   isn't known.
 */
export type Effect = 'read' | 'set' | 'remove' | 'once';

const EFFECT = new HttpContextToken<Effect>(() => 'read');

/** Marks a request with what it does. */
export const withEffect = (effect: Effect, context = new HttpContext()): HttpContext => context.set(EFFECT, effect);

/**
 * Stands for the answer to a change that needs no more sending. `QlvoApi` would take an answer without `data` for the
 * end of the session.
 */
const settled = new HttpResponse({ status: 200, body: { data: null } });

/** A refusal of the legacy API comes as a reply like any other. */
function saysGone(event: HttpEvent<unknown>): boolean {
  const error = event instanceof HttpResponse && (event.body as { data?: { error?: unknown } } | null)?.data?.error;
  return typeof error === 'string' && /notFound$|^invalidId$/i.test(error);
}

/** The newest change to each thing, while it is under way. */
const newest = new Map<unknown, HttpRequest<unknown>>();

/**
 * What a change is about: its address, the names of the fields that it sets, and the ids among them, which say whose
 * they are. The body of a legacy call is text, which doesn't tell, so each of those counts by itself.
 */
function thingOf(request: HttpRequest<unknown>): unknown {
  const { urlWithParams, body } = request;
  if (typeof body === 'string') return request;
  return JSON.stringify([
    urlWithParams,
    ...Object.entries(body ?? {}).map(([name, value]) => (/^\d+$|ids?$/i.test(name) ? [name, value] : name)),
  ]);
}

/** Sends a change that may be made twice once more if its answer was lost, unless there is no connection at all. */
export const lostAnswerInterceptor: HttpInterceptorFn = (request, next) => {
  const effect = request.context.get(EFFECT);
  if (effect === 'read') return next(request);
  const network = inject(NetworkStatusService);
  if (effect === 'once') {
    // A connection that breaks meanwhile may have taken the call to the service.
    const wasOnline = network.online;
    return next(request).pipe(
      tap({ error: (failure: unknown) => noteOutcome(failure, wasOnline && hasLostAnswer(failure)) }),
    );
  }
  const mayRepeat = (failure: unknown) => hasLostAnswer(failure) && network.online;
  if (effect === 'set') {
    const thing = thingOf(request);
    newest.set(thing, request);
    const isNewest = () => newest.get(thing) === request;
    return next(request).pipe(
      retry({
        count: 1,
        delay: (failure) => {
          if (mayRepeat(failure) && isNewest()) return of(true);
          throw failure;
        },
      }),
      catchError((failure: unknown) => {
        // The user wants the newer one by now, and hears how that ends.
        if (hasLostAnswer(failure) && !isNewest()) return of(settled);
        throw failure;
      }),
      finalize(() => isNewest() && newest.delete(thing)),
    );
  }
  return next(request).pipe(
    catchError((failure: unknown) => {
      if (!mayRepeat(failure)) throw failure;
      return next(request).pipe(
        map((event) => (saysGone(event) ? settled : event)),
        catchError((refusal: HttpErrorResponse) => {
          if (refusal.status !== 404) throw refusal;
          return of(settled);
        }),
      );
    }),
  );
};
