import {
  HttpContext,
  HttpContextToken,
  type HttpErrorResponse,
  type HttpEvent,
  type HttpInterceptorFn,
  HttpResponse,
} from '@angular/common/http';
import { inject } from '@angular/core';
import { catchError, map, of, tap } from 'rxjs';
import { NetworkStatusService } from '#app/core/state/network-status.service';
import { hasLostAnswer, noteOutcome } from './answer-of';

/**
 * What a call does at the service. Every call says so, for it decides what becomes of the call when its answer is lost
 * on the way, and nobody knows whether the service has done it:
 * - `read` changes nothing.
 * - `set` brings about a state, a name or a whole list, whatever was there before. It is sent once more.
 * - `remove` takes something away. It is sent once more, and what isn't there any more counts as removed.
 * - `once` adds something, pays or writes to people. It is never sent again by itself: whoever makes the call finds out
 *   with `despiteLostAnswer()` what is there. Where nobody does, `action()` says that the outcome isn't known.
 */
export type Effect = 'read' | 'set' | 'remove' | 'once';

const EFFECT = new HttpContextToken<Effect>(() => 'read');

/** Marks a request with what it does. */
export const withEffect = (effect: Effect, context = new HttpContext()): HttpContext => context.set(EFFECT, effect);

/** What the service answers to a removal that was done before; the legacy API wants the envelope. */
const removed = new HttpResponse({ status: 200, body: { data: null } });

/** A refusal of the legacy API comes as a reply like any other. */
function saysGone(event: HttpEvent<unknown>): boolean {
  const error = event instanceof HttpResponse && (event.body as { data?: { error?: unknown } } | null)?.data?.error;
  return typeof error === 'string' && /notFound$|^invalidId$/i.test(error);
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
  return next(request).pipe(
    catchError((failure: unknown) => {
      if (!hasLostAnswer(failure) || !network.online) throw failure;
      if (effect === 'set') return next(request);
      return next(request).pipe(
        map((event) => (saysGone(event) ? removed : event)),
        catchError((refusal: HttpErrorResponse) => {
          if (refusal.status !== 404) throw refusal;
          return of(removed);
        }),
      );
    }),
  );
};
