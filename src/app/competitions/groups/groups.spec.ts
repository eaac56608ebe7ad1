/*
 * Tries the group dialogs and their helpers against a local service, which is started once for the
 * suite, with a teacher signed in before each test. Spies replace single API calls where a test
 * needs a failure, a late answer or an incomplete one; the rest goes to the service. Expected
 * members are worked out from what the service lists, not from fixed numbers.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom, Subject } from 'rxjs';
import { UserApi } from '#app/core/net/endpoints/account/user.api';
import { UsersApi } from '#app/core/net/endpoints/account/users.api';
import { BattleType } from '#app/core/net/endpoints/competition/competition-records';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import { type Service, startService } from '#local/service';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { elements, press, signInTeacher, textsOf, typeInto, until } from '#testing/signed-in-screen';
import { AddGroupUsersDialogComponent } from './add-users/add-group-users-dialog.component';
import { AddGroupUsersFilterDialogComponent } from './add-users/add-group-users-filter-dialog.component';
import { UserSearchAutocompleteService } from './add-users/search-autocomplete.service';
import { CompetitionGroupEditDialogComponent } from './dialogs/competition-group-edit-dialog.component';
import { SortByPipe } from './sort-by.pipe';
import { UngenderedUsersComponent } from './ungendered-users.component';

describe('custom groups', { timeout: 60_000 }, () => {
  let service: Service;
  // The time limit of the suite covers the tests but not the hooks, so starting the service gets
  // its own.
  beforeAll(async () => (service = await startService({ quiet: true })), 60_000);
  afterAll(() => service.close());
  beforeEach(() => signInTeacher(service));

  it('sorts stably, with missing values last', () => {
    // The capital C would come before the small letters in a plain comparison of character codes;
    // the empty object stands for a missing value.
    const items = [{ n: 'b' }, {}, { n: 'C' }, { n: 'a' }] as { n?: string }[];
    const names = (sorted: typeof items) => sorted.map(({ n }) => n ?? '-').join('');
    const pipe = new SortByPipe();
    expect(names(pipe.transform(items, 'n'))).toBe('abC-');
    // Descending is the full reverse, so the missing value comes first here.
    expect(names(pipe.transform(items, 'n', 'desc'))).toBe('-Cba');
    // Sorted by a yes-or-no key: C gives false and leads, the other three tie and keep their order
    // b, missing, a.
    expect(names(pipe.transform(items, ({ n }) => n !== 'C'))).toBe('Cb-a');
  });

  it('lists twenty pupils of the sides without a gender, and lets one go only once that is saved', async () => {
    const save = vi.spyOn(TestBed.inject(UserApi), 'updateUserGender');
    // The first attempt fails, later ones succeed.
    save.mockRejectedValueOnce(new Error('no connection')).mockResolvedValue({});
    // Pupil 0 is in year 8 and the other 21 in year 7, so with a side of Year 7 there is one pupil
    // more than the twenty that are shown.
    const users = Array.from({ length: 22 }, (_, id) => ({
      id,
      firstName: 'Pupil',
      lastName: `${id}`,
      bandId: null,
      yeargroup: id ? 7 : 8,
    }));
    const fixture = TestBed.createComponent(UngenderedUsersComponent);
    const changed = vi.fn();
    fixture.componentInstance.selectionChange.subscribe(changed);
    const inputs = { users, groups: [{ yeargroup: 'Year 7' }], battleType: `${BattleType.GENDERYEARGROUP}` };
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    const shown = () => elements('[data-pupil]').map(({ dataset }) => dataset['pupil']);

    await press('[data-pupil] input');
    await until(() => expect(elements('[role=alert]')).toHaveLength(1));
    // After the failure pupils 1 to 20 are still listed and no change has been reported.
    expect([shown()[0], shown().at(-1), changed.mock.calls.length]).toEqual(['1', '20', 0]);
    await press('button', 'COMMON.tryAgain');
    // Pupil 1 has gone once the retry is saved, and pupil 21 moves up into the free place.
    await until(() => expect([shown()[0], shown().at(-1)]).toEqual(['2', '21']));
    expect(save).toHaveBeenLastCalledWith(1, 'm');
    // The component takes the saved pupil out of the very array it was given, which shrinks from
    // 22 to 21.
    expect([users.length, changed.mock.calls.length]).toEqual([21, 1]);

    // Genders play no part in this type of battle, so nobody is left to ask about.
    fixture.componentRef.setInput('battleType', BattleType.YEARGROUP);
    await until(() => expect(shown()).toEqual([]));
  });

  it('passes on thirty users of the latest search only, and tells a failure from an empty list', async () => {
    // Keeps the handles of each search, so the test decides when and in which order the answers
    // arrive.
    const calls: { resolve(users: unknown): void; reject(error: Error): void }[] = [];
    vi.spyOn(TestBed.inject(UsersApi), 'searchUser').mockImplementation(
      () => new Promise((resolve, reject) => calls.push({ resolve, reject })),
    );
    const texts = new Subject<string>();
    const sizes: unknown[] = [];
    const results = TestBed.inject(UserSearchAutocompleteService).setupAutocomplete(texts);
    results.subscribe((users) => sizes.push(users?.length));
    // Two letters start no search and yield an empty list, which is the 0 in the sizes. The first
    // call, calls[0], therefore belongs to "mil".
    texts.next('mi');
    texts.next('mil');
    calls[0].reject(new Error('no connection'));
    // Lets the rejection get through before the next text replaces that search.
    await new Promise((resolve) => setTimeout(resolve));
    texts.next('mila');
    texts.next('milan');
    // The latest search, "milan", is answered first, with 45 users cut to 30. The answer for
    // "mila" comes after it and must not show up in the sizes.
    calls[2].resolve(Array(45).fill({}));
    calls[1].resolve([{}]);
    // Undefined marks the failed search, as opposed to 0 for an empty list.
    await until(() => expect(sizes).toEqual([0, undefined, 30]));
  });

  it('adds a pupil once who was picked by name and with the class, and skips members', async () => {
    const api = TestBed.inject(CompetitionApi);
    const [group] = await api.getCustomGroups();
    const robins = (await api.orgUsers()).filter(({ bandId }) => bandId === 1001);
    const add = vi.spyOn(api, 'addUsersToCustomGroup');
    // The first pupil of the class is passed as a member already, so that one has to be skipped.
    const data = { group, userIds: [robins[0].id], saved: vi.fn() };
    const closed = firstValueFrom(
      TestBed.inject(DialogService).open(AddGroupUsersDialogComponent, { data }).afterClosed(),
    );

    typeInto('qlv-user-search input', 'Tarn');
    await press('tr[mat-row]', 'Mila');
    await press('button', 'COMMON.class');
    typeInto('qlv-class-search input', 'ROBIN');
    await press('button', 'Robins Maths');
    await until(() => expect(elements('tr[mat-row]')).toHaveLength(robins.length));
    // The pick made by name is still there after the switch to the class, and one row is marked as
    // a member.
    expect([textsOf('tr.picked .mat-column-last_name'), elements('tr.member').length]).toEqual([['Tarn'], 1]);
    // The button in the table's head picks the whole class, including the pupil picked before.
    await press('th dv-icon-button button');
    await press('dv-button button', 'addUsersIntoGroup');

    expect(await closed).toBe(true);
    // The class without its one member; the pupil picked twice is counted once.
    expect(add.mock.calls[0][1]).toHaveLength(robins.length - 1);
    expect((await api.getCustomGroups())[0].users).toHaveLength(group.users!.length + robins.length - 1);
  });

  it('keeps the members when the latest list of groups leaves them out', async () => {
    const api = TestBed.inject(CompetitionApi);
    const [group] = await api.getCustomGroups();
    // Only the first call is replaced, which is the one the dialog makes while saving. The check
    // at the end reads the real list again.
    vi.spyOn(api, 'getCustomGroups').mockResolvedValueOnce([{ ...group, users: undefined }]);
    const data = { group, saved: vi.fn() };
    const closed = firstValueFrom(
      TestBed.inject(DialogService).open(CompetitionGroupEditDialogComponent, { data }).afterClosed(),
    );
    await press('section label', 'Kites Maths');
    await press('dv-button button', 'COMMON.save');

    expect(await closed).toBe(true);
    const kites = (await api.orgUsers()).filter(({ bandId }) => bandId === 1005);
    // If the missing list were taken for an empty one, the old members would look as if a
    // colleague had removed them, and only the Kites would be left.
    const expected = new Set([...group.users!, ...kites].map(({ id }) => id));
    const saved = (await api.getCustomGroups())[0].users!.map(({ id }) => id);
    expect(new Set(saved)).toEqual(expected);
  });

  it('hands back the whole filter from its dialog', async () => {
    const filter = { started_after: new Date(2026, 0, 5), maths_bands: [1001] };
    const dialog = TestBed.inject(DialogService).open(AddGroupUsersFilterDialogComponent, { data: { filter } });
    const closed = firstValueFrom(dialog.afterClosed());
    await press('button[type=submit]', 'updateFilter');
    // Fields that weren't set come back as empty values instead of being left out.
    expect(await closed).toMatchObject({ filter: { ...filter, finished_before: '', pastoral_bands: [] } });
  });
});
