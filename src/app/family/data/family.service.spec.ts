/*
 * Checks what the family service keeps on the device and what it sends, against a local service
 * that runs for the whole suite and is reset before each test. A test signs in, which fills the
 * store and loads the members. It then makes calls fail or plants copies in the storage, and
 * compares what the device and the service hold in the end.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { NoticesService } from '#app/core/display/notices.service';
import { JwtService } from '#app/core/net/clients/jwt.service';
import { Auth3Api } from '#app/core/net/endpoints/account/auth3.api';
import { FamilyApi } from '#app/core/net/endpoints/family.api';
import { AuthService } from '#app/core/session/auth.service';
import { OfflineModeService } from '#app/core/session/offline/offline-mode.service';
import { SessionHost } from '#app/core/session/session-host';
import { AppStore } from '#app/core/state/app.store';
import { FamilyStore } from '#app/core/storage/family.store';
import { playKey } from '#app/core/storage/play2.store';
import { StorageService } from '#app/core/storage/storage.service';
import { ActiveTablesService } from '#app/game/tables/active-tables.service';
import { type Service, startService } from '#local/service';
import { provideCallsTo } from '#testing/local-service-client';
import { FamilyService } from './family.service';

describe('FamilyService', { timeout: 30_000 }, () => {
  let service: Service;
  let family: FamilyService;
  let store: AppStore;
  let storage: StorageService;

  beforeAll(async () => (service = await startService({ quiet: true })), 60_000);
  afterAll(() => service.close());
  beforeEach(async () => {
    service.reset();
    // Changes that can't be sent are reported as warnings, and several tests cause such failures
    // on purpose.
    vi.spyOn(console, 'warn').mockImplementation(() => undefined);
    TestBed.configureTestingModule({
      providers: [
        provideCallsTo(service),
        provideTranslateService(),
        { provide: SessionHost, useValue: {} },
        { provide: NoticesService, useValue: { failure: vi.fn(), success: vi.fn(), alert: vi.fn() } },
      ],
    });
    // The storage is emptied before `family` and `store` are requested, so that copies from the
    // previous test can't reach them.
    storage = TestBed.inject(StorageService);
    await storage.clear();
    family = TestBed.inject(FamilyService);
    store = TestBed.inject(AppStore);
  });

  /** Gives the first learner of the adult's account. */
  async function signIn(email = 'parent@osterley.example', password = 'Parent12') {
    // The token and the store must be ready before `initUsers`, which reads the user from the
    // store and calls the service.
    const { jwt, user, org } = await TestBed.inject(Auth3Api).loginEmail(email, password);
    await TestBed.inject(JwtService).saveJwt(jwt!);
    const isTutor = email.startsWith('tutor');
    Object.assign(store, { user: { id: user.id }, org, isFamily: !isTutor, isTutor });
    await family.initUsers(org.id);
    // In these accounts the learner is recognised by having no email.
    return (await family.cachedMembers())!.find(({ email }) => !email)!;
  }

  it('keeps the members on the device with their PINs, and their passwords in memory alone', async () => {
    expect(await signIn()).toMatchObject({ pin: '1234' });
    // The whole text is searched, so the password would be found under any other field too.
    expect(JSON.stringify(await family.cachedMembers())).not.toContain('Guitar12');
    expect(store.orgStudents?.[0]).toMatchObject({ password: 'Guitar12' });
  });

  it('keeps what a tutor changes offline until the service has taken it', async () => {
    const { id } = await signIn('tutor@quickstep.example', 'Tutor123');
    const goal = { enabled: true, mins_per_day: 25 };
    store.offline = true;
    // `savePracticeGoal` doesn't look at `store.offline`. It keeps a goal on the device only when
    // the call itself gets no verdict, so the calls have to be dropped as well.
    for (const path of ['setTables', 'practiceGoal']) service.fault({ path, how: 'drop', times: 1 });
    await TestBed.inject(ActiveTablesService).save([7, 9], id);
    await family.savePracticeGoal(id, goal);
    store.offline = false;

    // `initUsers` first tries to send what waits. As both calls fail once more, the list that it
    // then loads is out of date, and the device's tables and goal must win over it.
    service.fault({ path: 'setTables', how: 503, times: 1 });
    service.fault({ path: 'practiceGoal', how: 503, times: 1 });
    await family.initUsers(store.org!.id);
    expect(store.orgStudents?.[0]).toMatchObject({ activeTables: [7, 9] });
    expect(await family.getPracticeGoal(id)).toEqual(goal);

    await family.savePendingSettings();
    // Asks the service directly, because `family` might answer from the device.
    const api = TestBed.inject(FamilyApi);
    expect((await api.children(store.org!.id))[0].activeTables).toEqual([7, 9]);
    expect(await api.practiceGoal(id)).toEqual(goal);
    expect(await TestBed.inject(FamilyStore).get('pendingUpdates', id)).toEqual({
      setTables: false,
      practiceSettings: false,
    });
  });

  it('keeps the tables that are chosen while the list is on its way', async () => {
    const { id } = await signIn();
    const api = TestBed.inject(FamilyApi);
    const orgId = store.org!.id;
    const older = await api.children(orgId);
    // The choice falls between the request for the list and its answer, which was fetched earlier
    // and doesn't know of table 7. `initUsers` must prefer what was chosen since it asked.
    vi.spyOn(api, 'children').mockImplementationOnce(async () => {
      await TestBed.inject(ActiveTablesService).save([7], id);
      return older;
    });
    await family.initUsers(orgId);
    expect(store.orgStudents?.[0]).toMatchObject({ id, activeTables: [7] });
  });

  it('never gives the adult’s own copies for a learner’s', async () => {
    const { id } = await signIn();
    // Only the adult has copies and the service refuses the calls below, so a mix-up of ids would
    // show as the adult's data.
    for (const name of ['practiceSettings', 'goalResults', 'questionCache', 'userGigSettings']) {
      await storage.setItem(playKey(store.user!.id, name), { whose: 'adult' });
    }
    for (const path of ['practiceGoal', 'liveQuestionCache2', 'userGigSettings']) {
      service.fault({ path, how: 503, times: 99 });
    }
    await expect(family.getPracticeGoal(id)).rejects.toBeDefined();
    // This takes two seconds of real time, as the copying starts after a delay. It doesn't reject
    // when calls fail, so the storage is examined instead.
    await family.storeFamilyUsersCachesForOfflineMode();
    expect(await storage.getItem(playKey(id, 'questionCache'))).toBeNull();
    expect(await storage.getItem(playKey(id, 'userGigSettings'))).toBeNull();
    store.offline = true;
    expect(await family.getPracticeGoal(id)).toBeNull();
    expect(JSON.stringify(await family.getPracticeGoalResults({ id }, family.today()))).not.toContain('adult');
  });

  // The longer time counts: 12 and 15 leave 20 - 15 = 5 minutes, 18 and 15 leave 2. A day that the
  // device doesn't know counts as 0 there, which leaves 5.
  it.each([
    { device: 12, server: 15, left: 5 },
    { device: 18, server: 15, left: 2 },
    { device: undefined, server: 15, left: 5 },
  ])('of 20 minutes $left are left with $device on the device and $server at the service', async (minutes) => {
    await signIn();
    const { id } = store.user!;
    const { month, day } = family.today();
    await family.savePracticeGoal(id, { enabled: true, mins_per_day: 20 });
    await TestBed.inject(FamilyApi).practiceGoalResultsSave(id, month, { [day]: minutes.server });
    await storage.setItem(playKey(id, 'goalResults'), { [month]: { [day]: minutes.device } });
    // A session of practice counts minutes where others count games.
    expect((await family.getPracticeSessions()).active).toMatchObject([{ number_of_games: minutes.left }]);
    // Now the goal can't be loaded, and its copy on the device has to give the same result.
    // Without the copy, the default goal of one minute would be used.
    vi.spyOn(TestBed.inject(FamilyApi), 'practiceGoal').mockRejectedValue(new Error('503'));
    expect((await family.getPracticeSessions()).active).toMatchObject([{ number_of_games: minutes.left }]);
  });

  it('the parent gets the minutes of a past month that the device could not send, beside those of another', async () => {
    await signIn();
    const { id } = store.user!;
    const { month, day } = family.today();
    const api = TestBed.inject(FamilyApi);
    // The service knows 12 minutes for day 30 and 2 for day 31, the device 4 for day 31 alone. The
    // month that is sent must hold 12 and 4, or day 30 would be lost.
    await api.practiceGoalResultsSave(id, '202601', { 30: 12, 31: 2 });
    const save = vi.spyOn(api, 'practiceGoalResultsSave');
    await storage.setItem(playKey(id, 'goalResults'), { 202601: { 31: 4 }, [month]: { [day]: 7 } });
    await family.getPracticeSessions();
    // A month is stored as it is sent.
    const sent = () => save.mock.calls.map(([, of, minutes]) => [of, minutes]);
    // `getPracticeSessions` doesn't wait for the sending, so the test has to. The past month comes
    // first because keys that are whole numbers are listed in ascending order.
    await vi.waitFor(() =>
      expect(sent()).toEqual([
        ['202601', { 30: 12, 31: 4 }],
        [month, { [day]: 7 }],
      ]),
    );
    // A past month is dropped once it is saved; the present one stays on the device.
    await vi.waitFor(async () =>
      expect(await storage.getItem(playKey(id, 'goalResults'))).toEqual({ [month]: { [day]: 7 } }),
    );
  });

  it('lets a member in offline only with the password of their last sign-in', async () => {
    await signIn();
    const enter = vi.spyOn(TestBed.inject(AuthService), 'userLoggedIn').mockResolvedValue();
    const email = 'parent@osterley.example';
    // Even the right password is refused here, because no copy of a sign-in has been stored yet.
    expect(await family.loginOffline({ email, pw: 'Parent12' })).toEqual({ general: { status: 0 } });
    const signedIn = { user: { ...store.user!, email }, organisation: store.org! };
    await TestBed.inject(OfflineModeService).updateOfflineMode(signedIn, 'Parent12');
    expect(await family.loginOffline({ email, pw: 'Parent13' })).toEqual({ password: true });
    expect(enter).not.toHaveBeenCalled();
    await family.loginOffline({ email, pw: 'Parent12' });
    // The member was given without an id, so the sign-in leads to the family's page.
    expect(enter).toHaveBeenCalledWith(expect.objectContaining(signedIn), 'family', true);
  });
});
