import type { ContentfulStatusCode } from 'hono/utils/http-status';
import type { TestErrorType } from '#app/core/net/endpoints/staff/admin-records';
import { type Call, type Calls, Refusal, staff } from '#local/http/calls';

const answers: Record<TestErrorType, [status: ContentfulStatusCode, message: string]> = {
  'server-error': [500, 'The service failed on purpose.'],
  'validation-error': [400, 'This was never going to be valid.'],
  unauthorized: [401, 'Nobody is let in here.'],
  'not-found': [404, 'There is nothing here.'],
  timeout: [504, 'This took too long on purpose.'],
  'database-error': [500, 'The database refused on purpose.'],
  'http-request-failure': [502, 'Another service did not answer.'],
};

/** Calls to try the reporting of errors: one fails as it is asked to, one gives nested data for a report. */
export const failures: Calls = {
  'GET adm/sentry-test/:type': staff(({ params }: Call) => {
    const [status, error] = answers[params['type'] as TestErrorType] ?? [404, 'This failure is not known.'];
    throw new Refusal(status, { error });
  }),
  /** A nested example, to see how error reports show such data. */
  'GET adm/complex-mock-data': staff(() => ({
    users: [
      { id: 1, name: 'Aria', scores: [62, 71, 88] },
      { id: 2, name: 'Ben', scores: [40, 55, 49] },
      { id: 3, name: 'Chidi', scores: [95, 90, 99] },
      { id: 4, name: 'Dora', scores: [12, 18, 9] },
    ],
    config: { multiplier: 1.1 },
  })),
};
