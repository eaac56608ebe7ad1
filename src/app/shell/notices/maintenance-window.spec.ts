/*
 * Feeds loose window objects through `readBannerDocument` and `chooseWindow` and compares the
 * message that comes out. The table tries one rule per row against a common audience, and the
 * other tests cover ranking and malformed input.
 */
import { chooseWindow, readBannerDocument, type Audience, type MaintenanceWindow } from './maintenance-window';

const audience: Audience = {
  now: new Date('2026-03-01T12:00:00Z'),
  path: '/auth/school?x=1',
  language: 'fr-FR',
  country: 'GB',
};
/**
 * `undefined` means that no window applies; `change` replaces single fields of the audience.
 */
const shown = (windows: Partial<MaintenanceWindow>[], change: Partial<Audience> = {}) =>
  chooseWindow(readBannerDocument({ active: true, windows }), { ...audience, ...change })?.message;

describe('maintenance window', () => {
  // Both boundary rows use the audience's own moment: the start counts as inside, the end as
  // outside. For pages, `/auth/` is cut to `/auth`, and `/auth/school` begins with `/auth/`;
  // `/aut` fails because the address does not begin with `/aut/`.
  it.each<[string, Partial<MaintenanceWindow>, Partial<Audience>, boolean]>([
    ['begins at its start', { startsAt: '2026-03-01T12:00:00Z' }, {}, true],
    ['is over at its end', { endsAt: '2026-03-01T12:00:00Z' }, {}, false],
    ['needs a readable date', { startsAt: 'soon' }, {}, false],
    ['shows early in a preview', { startsAt: '2027-01-01T00:00:00Z' }, { path: '/auth?bannerPreview' }, true],
    ['covers pages below its own', { pages: ['/auth/'] }, {}, true],
    ['does not cover pages that begin alike', { pages: ['/aut'] }, {}, false],
    ['"/" covers the root alone', { pages: ['/'] }, {}, false],
    ['"/" covers the root', { pages: ['/'] }, { path: '/?a' }, true],
    ['languages ignore letter case', { languages: ['FR-fr'] }, {}, true],
    ['an unknown country sees no window for countries', { country: ['GB'] }, { country: null }, false],
  ])('%s', (_name, window, change, shows) => {
    expect(shown([{ message: 'x', ...window }], change)).toBe(shows ? 'x' : undefined);
  });

  it('shows the most severe, then the latest', () => {
    const early = { variant: 'info', startsAt: '2026-01-01T00:00:00Z' } as const;
    expect(
      shown([
        { variant: 'error', message: 'a' },
        { variant: 'warning', message: 'b' },
      ]),
    ).toBe('a');
    // A window without a start ranks as begun at minus infinity, so `b` loses though it comes
    // later in the list.
    expect(
      shown([
        { ...early, message: 'a' },
        { variant: 'info', message: 'b' },
      ]),
    ).toBe('a');
    expect(
      shown([
        { ...early, message: 'a' },
        { ...early, message: 'b' },
      ]),
    ).toBe('b');
  });

  it('leaves out what is no window', () => {
    // `pages: 'all'` is text and not a list, which drops that window; `b` passes, as missing lists
    // are allowed.
    const windows = [null, 'x', { message: 'a', pages: 'all' }, { message: 'b' }];
    expect(readBannerDocument({ active: true, windows })?.windows).toEqual([{ message: 'b' }]);
    expect(readBannerDocument({ active: 'yes', windows: [] })).toBeNull();
  });
});
