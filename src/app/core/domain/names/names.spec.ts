/*
 * Checks how names are shortened and which display format applies, using the real name services
 * and store with a fake `OrgApi`. Each test starts with organisation 7 and no chart settings.
 * Tests then replace `store.org`, and `NameDisplayService` reads it afresh on each call, so the
 * order of steps within a test matters. No translations are loaded, so translated texts come back
 * as their keys.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';
import { OrgApi } from '#app/core/net/endpoints/school/org.api';
import type { OrgRecord } from '#app/core/session/account/session-records';
import { AppStore } from '#app/core/state/app.store';
import { NameDisplayService } from './name-display.service';
import { type NamedPerson, NameFormatterService } from './name-formatter.service';

const gone = 'competition.noLongerEnrolled';

describe('names', () => {
  const orgApi = { setStatsSettings: vi.fn(() => of(null)), statsSettings: vi.fn() };
  let names: NameFormatterService;
  let display: NameDisplayService;
  let store: AppStore;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideTranslateService(), { provide: OrgApi, useValue: orgApi }] });
    names = TestBed.inject(NameFormatterService);
    display = TestBed.inject(NameDisplayService);
    store = TestBed.inject(AppStore);
    store.org = { id: 7 } as OrgRecord;
  });

  it('shortens last names', () => {
    // Only hyphens and white space separate pieces, so the apostrophe in "o'neil" starts no second
    // initial.
    const shortened = { smith: 'S', 'Smith-Jones': 'S-J', 'van der Berg': 'V D B', "o'neil": 'O', '': '' };
    for (const [last, initials] of Object.entries(shortened)) expect(names.initialiseLastName(last)).toBe(initials);
    // A single word comes back untouched, outer spaces included.
    expect(names.formatName(' Ada ')).toBe(' Ada ');
    expect(names.formatName('Ada  Marie lovelace')).toBe('Ada L');
  });

  it('names pupils, teachers, hidden pupils and people who have left', () => {
    // Each row holds a person, then the results of `displayName` and `getRealName`. Only an `id`
    // of null means the person has left; the second row has no `id` and is still named.
    const people: [NamedPerson, string, string][] = [
      [{ id: 1, first_name: 'Ada', last_name: 'Lovelace' }, 'Ada L', 'Ada Lovelace'],
      [{ firstName: 'Ada', lastName: 'Lovelace' }, 'Ada L', 'Ada Lovelace'],
      [{ id: 2, roleId: 2, salutation: 'Mrs', lastName: 'Hill' }, 'Mrs Hill', 'Mrs Hill'],
      [{ id: null, first_name: 'Ada' }, gone, gone],
      [{ id: 3 }, gone, gone],
      [{ id: 4, name: 'Pupil is Hidden', first_name: 'A' }, 'competition.pupilIsHidden', 'competition.pupilIsHidden'],
    ];
    for (const [person, short, real] of people) {
      expect([names.displayName(person), names.getRealName(person)]).toEqual([short, real]);
    }
  });

  it('shows the most private form that the organisation has chosen', () => {
    expect(display.current()).toBe('vorl');
    expect([display.mostPrivate('both', null), display.mostPrivate(null, 'both')]).toEqual(['vorl', 'vorl']);
    const choose = (chart_settings: OrgRecord['chart_settings']) => {
      store.org = { ...store.org!, chart_settings };
      return display.current();
    };
    // With `nameDisplayFormat` null, the stricter of the other two formats decides.
    expect(choose({ chartShowNames: 'initial', gameNameFormat: 'both', nameDisplayFormat: null })).toBe('initial');
    expect(choose({ chartShowNames: 'vorl', gameNameFormat: 'vorl', nameDisplayFormat: 'both' })).toBe('both');
    // This still relies on the "both" chosen just above, which the arena lowers to initials.
    expect(display.formatFor({ scope: 'arena' })).toBe('initial');
    expect(display.formatFor({ scope: 'festival' })).toBe('vorl');
    expect(display.formatFor({ sameSchool: false })).toBe('vorl');
    expect(display.formatFor()).toBe('both');
  });

  it('saves a choice, and reads what somebody else has chosen', async () => {
    // `setNameDisplayFormat` changes the store only where chart settings exist already;
    // `showChart` shows that other settings survive the merge.
    store.org = { ...store.org!, chart_settings: { showChart: 'no' } };
    display.setNameDisplayFormat('both');
    const choice = { nameDisplayFormat: 'both', chartShowNames: 'both', gameNameFormat: 'initial' };
    expect(orgApi.setStatsSettings).toHaveBeenCalledWith(choice, 7);
    expect(store.org?.chart_settings).toEqual({ showChart: 'no', ...choice });

    // The reply lacks `nameDisplayFormat`, so `refresh` resets the saved "both" to null, and
    // "initial" wins over "both". It lacks `chartsView` too, so `showChart` stays "no".
    orgApi.statsSettings.mockReturnValue(of({ statsName: 'initial', gameResultsName: 'both' }));
    expect(await display.refresh()).toBe('initial');
    expect(store.org?.chart_settings).toMatchObject({ showChart: 'no', nameDisplayFormat: null });
  });
});
