/*
 * Checks that `directoryOf` rejects calls that clash and orders addresses without regard to the
 * order of the families. The handlers are not called, so one stub serves for them.
 */
import { describe, expect, it } from 'vitest';
import { directoryOf } from '#local/http/directory';

const answer = () => null;
const family = (path: string, ...names: string[]) => ({
  path,
  calls: Object.fromEntries(names.map((name) => [name, answer])),
});

describe('directory of calls', () => {
  it.each([
    ['GET org/:id', 'GET org/:orgId'],
    ['Org/details', 'Org/details'],
  ])('refuses %s beside %s, and names both files', (first, second) => {
    // Without parameter names, both REST calls become `GET /user/org/:`.
    expect(() => directoryOf([family('user/a', first), family('user/b', second)])).toThrow(/user\/a and in user\/b/);
  });

  it('lets no parameter swallow a fixed word, whichever file comes first', () => {
    const { rest } = directoryOf([family('user/a', 'GET org/:id'), family('user/b', 'GET org/search')]);
    // The sort keys are 0000 and 0001.
    expect(rest.map(({ address }) => address)).toEqual(['/user/org/search', '/user/org/:id']);
  });
});
