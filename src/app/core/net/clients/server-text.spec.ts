/*
 * Checks how a failed call is judged and worded: whether it is a final refusal, and which text
 * people may read.
 */
import { failureText, isRefusal, serverText } from './server-text';

// A 404 with a null body counts, since only a body that is text marks a 4xx as coming from
// elsewhere.
it.each([
  [{ name: 'ERROR', status: 'inUse' }, true],
  [{ status: 404, error: null }, true],
  [{ status: 403, error: { error: 'linkExpired' } }, true],
  [{ status: 403, error: '<h1>Blocked by the school</h1>' }, false],
  [{ status: 429, error: { message: 'Too many requests' } }, false],
  [{ status: 408 }, false],
  [{ status: 503 }, false],
  [{ status: 0 }, false],
  [new Error('broken'), false],
])('%o is the refusal of the service itself: %s', (failure, isOne) => expect(isRefusal(failure)).toBe(isOne));

it.each([
  [
    { name: 'ERROR', status: 'emailTaken', data: { message: 'Somebody has that address.' } },
    'Somebody has that address.',
  ],
  [{ name: 'ERROR', status: 'emailTaken', data: { error: 'emailTaken' } }, null],
  [{ name: 'ERROR', status: 'The shop is closed.' }, 'The shop is closed.'],
  [{ status: 409, error: { error: 'owned', message: 'You have this already.' } }, 'You have this already.'],
  [{ status: 409, error: { error: 'owned' }, message: 'Http failure response' }, null],
  [{ status: 429, error: { message: 'ThrottlerException: Too Many Requests' } }, null],
])('people read of %o: %s', (failure, text) => {
  // Both must agree, but without words serverText gives null and failureText undefined. The
  // message "Http failure response" is passed over because that failure has a status.
  expect([serverText(failure), failureText(failure)]).toEqual([text, text ?? undefined]);
});
