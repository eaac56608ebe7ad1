/*
 * Runs the interceptor against a fake backend to pin down how often a change is sent and what its
 * caller gets when answers go missing. The first table sends one call per case and plays the
 * listed answers in turn, so the number of answers is also the number of sendings expected. The
 * second sends two changes before answering either, which shows how the interceptor tells whether
 * they concern the same thing. Both set up the interceptor anew in each case and answer by hand,
 * so no timers are involved.
 */
import { HttpClient, type HttpErrorResponse, provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { NetworkStatusService } from '#app/core/state/network-status.service';
import { hasOpenOutcome } from './answer-of';
import { type Effect, lostAnswerInterceptor, withEffect } from './effect';

/** What comes for one sending: a status, which is 0 where the answer is lost, or a body. */
type Answer = number | object;
interface Case {
  effect: Effect;
  answers: Answer[];
  /** The status of the failure, or the body that the caller gets. */
  ends: unknown;
  online?: boolean;
  /** The device loses its connection while the call is under way. */
  breaks?: boolean;
}

// With `set`, [504, 0] ends with 0: the 504 counts as a lost answer and is followed by one repeat,
// whose own failure reaches the caller. A 503 isn't repeated. A 404 counts as removed only after a
// repeat, so [0, 404] succeeds for `remove` while [404] alone fails.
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
          // The failure is wrapped as a cause, so the mark must be found through the error around
          // it.
          expect(hasOpenOutcome(new Error('Not added', { cause: failure }))).toBe(effect === 'once');
        },
      });

    // This must come after subscribing, because a `once` call notes the connection when it is
    // sent.
    if (breaks) TestBed.inject(NetworkStatusService).setOnline(false);
    for (const answer of answers) {
      // Fails unless exactly one request is open, so a second answer proves that the call was
      // repeated.
      const request = http.expectOne('/laps');
      // Status 0 is falsy and falls through to the last branch, a network error.
      if (typeof answer === 'object') request.flush(answer);
      else if (answer) request.flush(null, { status: answer, statusText: 'No' });
      else request.error(new ProgressEvent('error'));
    }
    // Catches a repeat beyond the listed answers.
    http.verify();
    expect(outcome).toEqual([ends]);
  },
);

/** Two changes are under way, and the answer to the older one is lost once the newer one has been made. */
it.each<{ what: string; older: [string, unknown]; newer: [string, unknown]; isRepeated: boolean }>([
  { what: 'the same setting', older: ['/me', { theme: 'blue' }], newer: ['/me', { theme: 'pink' }], isRepeated: false },
  { what: 'another setting', older: ['/me', { theme: 'blue' }], newer: ['/me', { music: true }], isRepeated: true },
  { what: 'another page', older: ['/me/7', { music: true }], newer: ['/me/8', { music: true }], isRepeated: true },
  {
    what: 'other pupils',
    older: ['/users', { userIds: [7], on: true }],
    newer: ['/users', { userIds: [8], on: false }],
    isRepeated: true,
  },
  { what: 'the same legacy thing', older: ['/f/set', '{"id":7}'], newer: ['/f/set', '{"id":7}'], isRepeated: true },
])('repeats a change after one to $what: $isRepeated', ({ older, newer, isRepeated }) => {
  TestBed.configureTestingModule({
    providers: [provideHttpClient(withInterceptors([lostAnswerInterceptor])), provideHttpClientTesting()],
  });
  const http = TestBed.inject(HttpTestingController);
  const ended = vi.fn();
  for (const [address, body] of [older, newer]) {
    TestBed.inject(HttpClient)
      .post(address, body, { context: withEffect('set') })
      .subscribe(ended);
  }
  const [first, second] = http.match(() => true);
  // The newer change finishes first, yet the older one must still know that it was overtaken.
  second!.flush({});
  first!.error(new ProgressEvent('error'));
  const repeated = http.match(() => true);
  expect(repeated.map(({ request }) => request.body)).toEqual(isRepeated ? [older[1]] : []);
  repeated[0]?.flush({});
  // Only values are counted, so an overtaken change has to end with a substitute answer, not an
  // error.
  expect(ended).toHaveBeenCalledTimes(2);
});
