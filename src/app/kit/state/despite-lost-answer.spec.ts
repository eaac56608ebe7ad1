/*
 * Runs despiteLostAnswer through a table of cases, each with a way to send, a way to look and the
 * expected end. The look counts only after a lost answer or a 409; otherwise the result of sending
 * stands, even if something would be found.
 */
import { NoAnswerError } from '#app/core/net/clients/answer-of';
import { despiteLostAnswer, UnknownOutcomeError } from './despite-lost-answer';

describe('despiteLostAnswer', () => {
  const lost = new NoAnswerError();
  const refused = { status: 403 };
  const conflict = { status: 409 };
  it.each([
    { what: 'an answer', send: async () => 'sent', look: async () => 'found', outcome: 'sent' },
    {
      what: 'a lost answer to what was done',
      send: () => Promise.reject(lost),
      look: async () => 'found',
      outcome: 'found',
    },
    { what: 'a lost request', send: () => Promise.reject(lost), look: async () => undefined, failure: lost },
    { what: 'a refusal', send: () => Promise.reject(refused), look: async () => 'found', failure: refused },
    {
      what: 'a refusal of what the browser has sent twice',
      // A 409 may answer a repeated request, so finding the thing turns it into success.
      send: () => Promise.reject(conflict),
      look: async () => 'found',
      outcome: 'found',
    },
    { what: 'a conflict', send: () => Promise.reject(conflict), look: () => Promise.reject(lost), failure: conflict },
    {
      what: 'a line that stays broken',
      // A 504 counts as a lost answer too. As the look fails as well, the outcome stays unknown.
      send: () => Promise.reject({ status: 504 }),
      look: () => Promise.reject(lost),
      failure: expect.any(UnknownOutcomeError),
    },
  ])('knows $what', async ({ send, look, outcome, failure }) => {
    const ended = despiteLostAnswer<string>(send, look);
    // A row has either a failure or an outcome. Failures are compared with toEqual because one of
    // them is a matcher, which toBe would not apply.
    await (failure ? expect(ended).rejects.toEqual(failure) : expect(ended).resolves.toBe(outcome));
  });
});
