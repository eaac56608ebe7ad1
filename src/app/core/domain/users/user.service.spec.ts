/*
 * Tests `UserService` with its network clients and the confirmation dialog replaced by stubs,
 * while the store and the services in between are real. Calls to the sibling product therefore
 * show up on the `QlvoApi` stub. Each test sets the store and the stubbed answers it needs,
 * subscribes through `firstValueFrom`, and then checks the calls made, the store or the emitted
 * value. The name and password helpers are tested directly.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { firstValueFrom, of, Subject } from 'rxjs';
import { DataService } from '#app/core/net/clients/data.service';
import { DvApi } from '#app/core/net/clients/dv.api';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { UserApi } from '#app/core/net/endpoints/account/user.api';
import { UsersApi } from '#app/core/net/endpoints/account/users.api';
import { CsvExport } from '#app/core/platform/csv-export';
import type { OrgRecord, UserRecord } from '#app/core/session/account/session-records';
import { AppStore } from '#app/core/state/app.store';
import { ConfirmationService } from '#app/core/domain/confirmation.service';
import type { PupilRecord } from './pupil-record';
import { passwordGenerator, starPassword, uniqueUn, usernameGenerator } from './user-names';
import { UserService } from './user.service';

const pupil = (id: number, further: Partial<PupilRecord> = {}): PupilRecord => ({
  id,
  first_name: 'Ada',
  last_name: `No${id}`,
  ...further,
});

describe('UserService', () => {
  const data = { post: vi.fn() };
  // With the old API off, withdrawing goes through `usersApi.withdrawUsers`, which the consent
  // test watches.
  const dvApi = { useOldApi: () => false };
  const qlvoApi = { cwPost: vi.fn(async () => 'done'), cwGraphQL: vi.fn() };
  const userApi = { deleteStudentFamily: vi.fn(), deleteUsers: vi.fn(), saveSettings: vi.fn(), usersDataCsv: vi.fn() };
  const usersApi = { changeGender: vi.fn(), withdrawUsers: vi.fn() };
  const confirmation = { ask: vi.fn(async () => true), alert: vi.fn() };
  let store: AppStore;
  let users: UserService;

  beforeEach(() => {
    // This forgets recorded calls, on which the call counts below depend, but keeps answers set
    // with `mockResolvedValue` or `mockReturnValue`. A test must set each answer that an earlier
    // one may have changed.
    vi.clearAllMocks();
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: DataService, useValue: data },
        { provide: DvApi, useValue: dvApi },
        { provide: QlvoApi, useValue: qlvoApi },
        { provide: UserApi, useValue: userApi },
        { provide: UsersApi, useValue: usersApi },
        { provide: ConfirmationService, useValue: confirmation },
      ],
    });
    store = TestBed.inject(AppStore);
    store.org = { id: 7, hasCogwick: true } as OrgRecord;
    users = TestBed.inject(UserService);
  });

  it('suggests usernames that nobody has, and passwords', () => {
    // Format 3 does not exist and gives an empty name.
    expect([0, 1, 2, 3].map((format) => usernameGenerator(format, 'Tev', 'Holmar'))).toEqual([
      'tevhol',
      't.hol',
      't.holmar',
      '',
    ]);
    expect(usernameGenerator(0, 'Al', 'Bo', ['albo'])).toBe('albo1');
    // Only the letters A to Z are kept, so nothing of the first name is left before the dot.
    expect(usernameGenerator(1, '李', 'Bo')).toBe('.bo');
    // Both lists count as taken: the plain name, 1 and 2 are in use, so 3 is the smallest free
    // number.
    expect(uniqueUn('tevhol', ['tevhol', 'tevhol1'], ['tevhol2'])).toBe('tevhol3');
    // The index of each pattern is the password type it belongs to. Passwords are random, so each
    // type is drawn 50 times.
    for (const [type, form] of [/^[1-9]\d\d$/, /^[b-df-hjkm-np-tv-z]{3}$/, /^[\da-z]{4}$/].entries()) {
      for (let count = 0; count < 50; count++) expect(passwordGenerator(type)).toMatch(form);
    }
    expect(starPassword('drum7')).toBe('d***7');
  });

  it('takes the sibling accounts only of those who are deleted here', async () => {
    // A family account deletes its learners one by one, so the failure for pupil 2 doesn't stop
    // pupil 3 from being deleted.
    store.isFamily = true;
    userApi.deleteStudentFamily.mockImplementation((id: number) =>
      id === 2 ? Promise.reject('no') : Promise.resolve(),
    );
    await firstValueFrom(users.deleteUsers([pupil(1), pupil(2), pupil(3)]));
    expect(qlvoApi.cwPost).toHaveBeenCalledWith('remove', 'admin/users/bulkdelete-by-dv-id', { ids: [1, 3] });
    // The one alert is for pupil 2, who is left over.
    expect(confirmation.alert).toHaveBeenCalledTimes(1);
  });

  it('does nothing to anybody without consent', async () => {
    // This answer outlasts the test, because clearing the mocks doesn't reset it. A later test
    // that needs consent has to set it to true again.
    confirmation.ask.mockResolvedValue(false);
    const changes = [
      users.deleteUsers([pupil(1)]),
      users.moveUsersToYear([pupil(1)], 'Year 4'),
      users.assignUsersGender([pupil(1)], 'f'),
      users.withdrawUsersFromBandType([pupil(1)], 'maths'),
    ];
    // A refusal completes without a value, on which `firstValueFrom` would reject. The default
    // value turns that into "ended", which also shows that nothing was emitted.
    for (const change of changes) expect(await firstValueFrom(change, { defaultValue: 'ended' })).toBe('ended');
    const { deleteUsers } = userApi;
    for (const call of [deleteUsers, usersApi.changeGender, usersApi.withdrawUsers, data.post]) {
      expect(call).not.toHaveBeenCalled();
    }
  });

  it("loads an organisation's pupils once for all who ask, and never takes another's", async () => {
    // The subject holds the reply back, so that the second caller arrives and the organisation
    // changes while the request is still running.
    const answer = new Subject<{ students: PupilRecord[] }>();
    data.post.mockReturnValue(answer);
    const first = firstValueFrom(users.getStudents$());
    const second = firstValueFrom(users.getStudents$());
    expect(data.post).toHaveBeenCalledTimes(1);
    store.org = { id: 8 } as OrgRecord;
    answer.next({ students: [pupil(1)] });
    answer.complete();
    expect(await first).toEqual(await second);
    // Both callers get the list they asked for, but it belongs to organisation 7 and must not be
    // stored while 8 is open.
    expect(store.orgStudents).toBeNull();
    // Nothing is stored for organisation 8, so the next call has to send a request of its own.
    data.post.mockReturnValue(of({ students: [pupil(2)] }));
    expect(await firstValueFrom(users.getStudents$())).toEqual([pupil(2)]);
    expect(store.orgStudents).toEqual([pupil(2)]);
  });

  it('keeps the number pad of who is not signed in for later', async () => {
    const turned: boolean[] = [];
    // The subject doesn't replay, so the subscription must come before the first save.
    users.numpadInverted$.subscribe((inverted) => turned.push(inverted));
    expect(await firstValueFrom(users.saveNumpadSetting(true, false))).toBe('resave');
    expect(store.settings.invertedNumpad).toBe(true);
    store.user = { id: 1 } as UserRecord;
    await firstValueFrom(users.saveNumpadSetting(false, true));
    // No translations are loaded, so the error text is the key itself.
    expect(userApi.saveSettings).toHaveBeenCalledWith({ invertedNumpad: false }, 'serviceMessage.userSettingError');
    // The second save was silent and sent nothing to the pads.
    expect(turned).toEqual([true]);
  });

  it('exports pupils with every value under its header', async () => {
    // Only the download is replaced; `CsvExport.excelText` still runs and gives the `="…"` form
    // expected below.
    const download = vi.spyOn(TestBed.inject(CsvExport), 'downloadCsv').mockResolvedValue();
    userApi.usersDataCsv.mockResolvedValue([
      {
        first_name: 'Ada',
        yeargroup: 'Yr 3',
        gender: 'f',
        vorlspeed: 'none',
        id: 1,
        lastseen: 1_773_144_000,
        pin: '12',
      },
      { first_name: 'Bo', yeargroup: 'Infants', gender: '', vorlspeed: 3, id: 2, lastseen: null, pin: '34' },
    ]);
    // The report holds the id as text while the row has a number, and there is no report for pupil
    // 2.
    const report = { player: { dranvel_id: '1', player_name: 'Bot' }, last_play_date: '2026-03-10T12:00:00' };
    qlvoApi.cwGraphQL.mockResolvedValue({ storyModeIndividualReports: [report] });
    await users.exportUsers([pupil(1), pupil(2)], 'both');
    const [rows, title, columns, headers] = download.mock.lastCall!;
    expect(title).toBe('qlvManageExportUsers.serviceDataExport');
    // The last six columns and the last six headers must pair up one by one, with the PIN at the
    // end of both.
    expect(columns?.slice(-6)).toEqual(['lastseen', 'lastseenNb', 'botName', 'currentStage', 'currentLevel', 'pin']);
    expect(headers?.slice(-6).map((key) => key.split('.')[1])).toEqual([
      'qlvoLastSeen',
      'cogwickLastSeen',
      'botName',
      'currentStage',
      'currentLevel',
      'loginPinNumber',
    ]);
    // "Yr 3" is recognised and renamed; "Infants" is unknown and is exported unchanged.
    expect(rows).toMatchObject([
      { yeargroup: 'Year 3', gender: 'GENDER.f', botName: 'Bot', lastseenNb: '="10/03/2026 12:00"' },
      { yeargroup: 'Infants', gender: '', vorlspeed: 3, lastseen: null },
    ]);

    // The rows still load here, but the reply has no list of reports. The download count therefore
    // stays at the one from before.
    qlvoApi.cwGraphQL.mockResolvedValue({});
    await users.exportUsers([pupil(1)], 'cogwick');
    expect(download).toHaveBeenCalledTimes(1);
  });
});
