/*
 * Checks two plain functions by tables: the new last day that renewedUntil works out, and the text
 * or translation key that renewalFailure picks.
 */
import { renewalFailure, requestFailure } from '#app/commerce/family/payment/process-error';
import { renewedUntil } from './renewal.service';

describe('a renewal', () => {
  // Months count from 0, so this is 10 June 2025 at noon. Only Date is faked; timers keep running.
  beforeEach(() => vi.useFakeTimers({ now: new Date(2025, 5, 10, 12), toFake: ['Date'] }));
  afterEach(() => vi.useRealTimers());

  it.each([
    ['01-09-2025', '01-09-2026'],
    ['01-03-2025', '10-06-2026'],
    [undefined, '10-06-2026'],
  ])('of a plan until %s lasts until %s', (expiry, until) => expect(renewedUntil(expiry)).toBe(until));

  it.each([
    [{ form: 'No seats left' }, 'No seats left'],
    // The service words its texts for schools, so the teacher is taken out.
    [{ a: ["Teacher's name is missing."], b: ['No town.'] }, ' name is missing.No town.'],
    [requestFailure({ status: 0 }), { key: 'registrationPayment.noConnection' }],
    [requestFailure({ status: 500, message: 'https://secret' }), { key: 'registrationPayment.unknownError' }],
    [undefined, { key: 'registrationPayment.unknownError' }],
  ])('that failed with %j says why', (errors, text) => {
    // A string must match exactly, whereas an object only has to contain the expected key and may
    // carry more, such as parameters.
    const reason = renewalFailure(errors);
    if (typeof text === 'string') expect(reason).toBe(text);
    else expect(reason).toMatchObject(text);
  });
});
