import { isRefusal } from './server-text';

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
