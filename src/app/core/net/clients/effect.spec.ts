import { HttpClient, type HttpErrorResponse, provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { NetworkStatusService } from '#app/core/state/network-status.service';
import { hasOpenOutcome } from './answer-of';
import { type Effect, lostAnswerInterceptor, withEffect } from './effect';

/** What comes for one sending: a status, or a body. */
type Answer = number | object;
interface Case {
  effect: Effect;
  answers: Answer[];
  ends: unknown;
  online?: boolean;
  /** The device loses its connection while the call is under way. */
  breaks?: boolean;
}

it.each<Case>([
  { effect: 'set', answers: [0, { ok: 1 }], ends: { ok: 1 } },
  { effect: 'set', answers: [504, 0], ends: 0 },
  { effect: 'set', answers: [0], ends: 0, online: false },
  { effect: 'set', answers: [503], ends: 503 },
  { effect: 'set', answers: [0, 404], ends: 404 },
  { effect: 'remove', answers: [0, 404], ends: { data: null } },
  { effect: 'remove', answers: [502, { data: { error: 'groupNotFound' } }], ends: { data: null } },
  { effect: 'remove', answers: [0, { data: { error: 'notAllowed' } }], ends: { data: { error: 'notAllowed' } } },
  { effect: 'remove', answers: [404], ends: 404 },
  { effect: 'once', answers: [0], ends: 0 },
  { effect: 'once', answers: [0], ends: 0, breaks: true },
  { effect: 'read', answers: [0], ends: 0 },
])(
  'a call that is to $effect, answered by $answers, ends with $ends',
  ({ effect, answers, ends, online = true, breaks }) => {
    TestBed.configureTestingModule({
      providers: [provideHttpClient(withInterceptors([lostAnswerInterceptor])), provideHttpClientTesting()],
    });
    TestBed.inject(NetworkStatusService).setOnline(online);
    const http = TestBed.inject(HttpTestingController);
    const outcome: unknown[] = [];
    TestBed.inject(HttpClient)
      .post('/laps', {}, { context: withEffect(effect) })
      .subscribe({
        next: (body) => outcome.push(body),
        error: (failure: HttpErrorResponse) => {
          outcome.push(failure.status);
          expect(hasOpenOutcome(new Error('Not added', { cause: failure }))).toBe(effect === 'once');
        },
      });

    if (breaks) TestBed.inject(NetworkStatusService).setOnline(false);
    for (const answer of answers) {
      const request = http.expectOne('/laps');
      if (typeof answer === 'object') request.flush(answer);
      else if (answer) request.flush(null, { status: answer, statusText: 'No' });
      else request.error(new ProgressEvent('error'));
    }
    http.verify();
    expect(outcome).toEqual([ends]);
  },
);
