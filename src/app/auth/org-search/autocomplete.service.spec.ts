/*
 * Runs the search service against two mocked clients and compares the names it emits for each
 * typed text. The service's cache lasts through a test, so later texts, and later calls of the
 * typing helper, meet what earlier ones left.
 */
import { TestBed } from '@angular/core/testing';
import { of, Subject } from 'rxjs';
import { OrgApi } from '#app/core/net/endpoints/school/org.api';
import { AppStore } from '#app/core/state/app.store';
import { AuthCache } from './auth-cache';
import { AutocompleteService, type OrgSearch } from './autocomplete.service';
import { OrgApi2, type OrgSearchResult } from './org-api2';

const schools = (count: number, name: (index: number) => string): OrgSearchResult[] =>
  Array.from({ length: count }, (_, index) => ({ id: index + 1, name: name(index), postcode: `AB${index} 1CD` }));

describe('AutocompleteService', () => {
  const api = { schoolSearch: vi.fn<(text: string) => Promise<OrgSearchResult[]>>() };
  const orgApi = { search: vi.fn(), orgCountrySearch: vi.fn() };
  let service: AutocompleteService;

  beforeEach(() => {
    vi.resetAllMocks();
    TestBed.configureTestingModule({
      providers: [
        { provide: OrgApi2, useValue: api },
        { provide: OrgApi, useValue: orgApi },
      ],
    });
    service = TestBed.inject(AutocompleteService);
  });

  /** Types the texts one after the other, and waits for the list after each. */
  async function type(texts: string[], options: Partial<OrgSearch> = {}): Promise<(string[] | null)[]> {
    const search = new Subject<string>();
    const lists: (string[] | null)[] = [];
    const following = service
      .setupAutocomplete({ type: 'school', ...options, search })
      .subscribe((list) => lists.push(list && list.map(({ name }) => name)));
    // The texts must differ, since `indexOf` gives the number of lists to wait for. Going on
    // sooner would let `switchMap` drop the running search.
    for (const text of texts) {
      search.next(text);
      await vi.waitFor(() => expect(lists.length).toBe(texts.indexOf(text) + 1));
    }
    following.unsubscribe();
    return lists;
  }

  it('asks from the third letter on, then narrows the list on the device', async () => {
    api.schoolSearch.mockResolvedValue([
      { id: 1, name: 'Larkhill &amp; Dale', postcode: 'LA1 4QT' },
      { id: 2, name: 'Larkby', postcode: 'LA2 1AA' },
    ]);
    // "lar" caches both schools, the excluded one too. "larkhill d" is reduced to "larkhilld",
    // which is part of the first slug. "larkhill dx" fits none, and as 2 results are fewer than
    // 100, the empty list stands without a call. "xyz" doesn't begin with "lar", so the server is
    // asked.
    const lists = await type(['la', 'lar', 'larkhill d', 'larkhill dx', 'lark', 'xyz'], { idsToExclude: ['2'] });
    expect(lists.slice(0, 5)).toEqual([
      [],
      ['Larkhill &amp; Dale'],
      ['Larkhill &amp; Dale'],
      [],
      ['Larkhill &amp; Dale'],
    ]);
    expect(api.schoolSearch.mock.calls.map(([text]) => text)).toEqual(['lar', 'xyz']);
  });

  it('asks again where the first list was cut off, and for another kind of organisation', async () => {
    // A full 100 may have been cut off: "saint m" fits only the 50 Marys, so the server is asked
    // again.
    api.schoolSearch.mockResolvedValue(schools(100, (index) => `Saint ${index % 2 ? 'Mary' : 'John'}`));
    await type(['sai', 'saint m']);
    await type(['saint m'], { type: 'tutor' });
    expect(api.schoolSearch).toHaveBeenCalledTimes(3);
  });

  it('takes the other search where one fails, and keeps no failure', async () => {
    api.schoolSearch.mockRejectedValue(new Error());
    // The null counts as a failure and isn't cached, so "lark" asks anew.
    orgApi.search.mockReturnValueOnce(of(null)).mockReturnValueOnce(of([{ id: 1, name: 'Larkby' }]));
    expect(await type(['lar', 'lark'])).toEqual([null, ['Larkby']]);
  });

  it('lists a school of the register once, and every school of a common name', async () => {
    orgApi.orgCountrySearch.mockReturnValue(
      of([
        { id: 'r1', name: 'St Mary', postcode: 'A1', urn: 7 },
        { id: 'r2', name: 'St Mary', postcode: 'B2', urn: 8 },
      ]),
    );
    // Its name differs from the register's, but the urn '7' gives the same mark as the number 7,
    // so the register's entry stays alone.
    orgApi.search.mockReturnValue(of([{ id: 1, name: 'St Mary’s', postcode: 'A1', urn: '7' }]));
    expect(await type(['st m'], { type: 'edubase', country: 'gb' })).toEqual([['St Mary', 'St Mary']]);
  });

  it('offers the school of the last sign-in without a connection, but not to a tutee', async () => {
    await TestBed.inject(AuthCache).setOrg({ id: 101, name: 'Larkhill' }, 'school');
    TestBed.inject(AppStore).offline = true;
    api.schoolSearch.mockRejectedValue(new Error());
    orgApi.search.mockReturnValue(of(null));
    // "any" is no part of the name: offline, the known school is offered whatever is typed.
    expect(await type(['any'])).toEqual([['Larkhill']]);
    expect(await type(['any'], { type: 'tutor' })).toEqual([null]);
  });
});
