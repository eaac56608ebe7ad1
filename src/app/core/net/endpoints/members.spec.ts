/*
 * Runs the real API classes against a local copy of the service, to check what it accepts, what it
 * refuses and what stays on the device. One service serves the whole suite, and its data are reset
 * before each test. Signing in saves a token and puts the ids of user and organisation into the
 * store, so later calls act for whoever signed in last. Tests therefore switch accounts midway to
 * compare what each may do, and the order of their steps matters.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { NoticesService } from '#app/core/display/notices.service';
import { TrustService } from '#app/core/domain/trust.service';
import { JwtService } from '#app/core/net/clients/jwt.service';
import { NestService } from '#app/core/net/clients/nest.service';
import { SessionHost } from '#app/core/session/session-host';
import { AppStore } from '#app/core/state/app.store';
import { ProductId, RoleId } from '#app/core/state/codes';
import { FamilyStore } from '#app/core/storage/family.store';
import { playKey } from '#app/core/storage/play2.store';
import { StorageService } from '#app/core/storage/storage.service';
import { demoOrg } from '#local/demo/builders';
import { type Service, startService } from '#local/service';
import { provideCallsTo } from '#testing/local-service-client';
import { Auth3Api } from './account/auth3.api';
import { practiceGoalMinutes } from './family-records';
import { FamilyApi } from './family.api';
import { OrgApi } from './school/org.api';
import { TeacherApi } from './school/teacher.api';
import { WondeQlvoApi } from './school/wonde-qlvo.api';
import { TimeApi } from './time.api';

const { school, secondSchool, trust, family } = demoOrg;
/**
 * Compared with `toMatchObject`, so an error may carry further fields.
 */
const notAllowed = { status: 'notAllowed' };

describe('members at the service', { timeout: 30_000 }, () => {
  // Started once, because starting is slow: it gets 60 seconds of its own, against 30 for a test.
  let service: Service;
  const alert = vi.fn();
  beforeAll(async () => (service = await startService({ quiet: true })), 60_000);
  afterAll(() => service.close());
  beforeEach(async () => {
    service.reset();
    alert.mockClear();
    TestBed.configureTestingModule({
      providers: [
        provideCallsTo(service),
        provideTranslateService(),
        { provide: SessionHost, useValue: {} },
        { provide: NoticesService, useValue: { failure: alert, success: vi.fn() } },
      ],
    });
    // Drops copies that an earlier test left on the device. This has to follow
    // `configureTestingModule`, which throws once something has been injected.
    await TestBed.inject(StorageService).clear();
  });

  /** By e-mail address, or by user name in an organisation. */
  async function signIn(name: string, password: string, orgId?: number): Promise<number> {
    // With `orgId` the name is a user name within that organisation, and the kind of sign-in
    // depends on whether it is the family. Without it the name is an e-mail address.
    const api = TestBed.inject(Auth3Api);
    const { jwt, user, org } = await (orgId
      ? api.loginOrg(orgId, name, password, 'pw', orgId === family ? 'family' : 'school')
      : api.loginEmail(name, password));
    await TestBed.inject(JwtService).saveJwt(jwt!);
    // `Object.assign` lets the store take objects that hold just an id. `FamilyApi.practiceGoal`
    // compares this user id to tell the member's own goal from another's.
    Object.assign(TestBed.inject(AppStore), { user: { id: user.id }, org: { id: org.id } });
    return user.id;
  }
  const mailbox = async () => (await fetch(`${service.url}/mailbox`)).text();

  it('a new child signs in with its password and sees the family without its secrets', async () => {
    const api = TestBed.inject(FamilyApi);
    // Posts directly, since `FamilyApi` has no method that adds a learner.
    const add = (child: object) => TestBed.inject(NestService).post('once', `family2/${family}/student`, child);
    await signIn('parent@osterley.example', 'Parent12');
    await add({ firstName: 'Ada', lastName: 'O', username: 'ada', cleartextPassword: '417', vorlname: 'Tin Owl' });
    await add({ firstName: 'Bo', username: 'bo', qlvo: false, cogwick: true });
    const children = await api.children(family);
    // The second child was saved with `qlvo: false`, so the filter in `children` drops it. That
    // also makes the first child the last entry below.
    expect(children.map(({ username }) => username)).not.toContain('bo');
    expect(children.at(-1)).toMatchObject({ name: 'Ada O', password: '417', vorlname: 'Tin Owl' });

    await signIn('ada', '417', family);
    const rows = [...(await api.adults(family)), ...(await api.children(family))];
    expect(rows).toContainEqual(expect.objectContaining({ name: 'Juno Osterley', baseline_speed: expect.any(Number) }));
    // Tests for the keys themselves: even a null password or PIN in a row would fail here.
    expect(rows.filter((row) => 'password' in row || 'pin' in row)).toEqual([]);
    await expect(api.children(school)).rejects.toMatchObject({ status: 403 });
    // Belonging to the organisation isn't enough: this pupil is refused the list of the very
    // school it signed in to.
    await signIn('mila.tarn', 'Guitar12', school);
    await expect(api.children(school)).rejects.toMatchObject({ status: 403 });
  });

  it('a refused invitation or e-mail is a failure', async () => {
    const api = TestBed.inject(FamilyApi);
    const me = await signIn('parent@osterley.example', 'Parent12');
    const form = { email: 'sam@osterley.example', salutation: 'Mr', first_name: 'Sam', last_name: 'Osterley' };
    await api.invite(form, family);
    await expect(api.invite(form, family)).rejects.toMatchObject({ status: 409 });
    // The invitation is posted with `silent`, so the conflict reaches the caller as a rejection
    // and no notice is shown.
    expect(alert).not.toHaveBeenCalled();
    // The adult just invited is the last in the list. Removing oneself, tried next, is refused.
    await api.uninvite((await api.adults(family)).at(-1)!.id, family);
    await expect(api.uninvite(me, family)).rejects.toMatchObject({ status: 'invalidData' });
    expect((await api.adults(family)).map(({ email }) => email)).not.toContain(form.email);

    const [child] = await api.children(family);
    await expect(api.shareLogin(family, child.id, 'nobody')).rejects.toMatchObject({ status: 422 });
    await api.shareLogin(family, child.id, 'gran@osterley.example');
    expect(await mailbox()).toContain(child.username);
  });

  it('a practice goal is the member’s own, and a waiting change lasts until it is sent', async () => {
    const [api, device] = [TestBed.inject(FamilyApi), TestBed.inject(FamilyStore)];
    await signIn('parent@osterley.example', 'Parent12');
    const { id } = (await api.children(family)).find(({ username }) => username === 'juno.osterley')!;
    // Reads the stored entry directly, so that the check doesn't depend on `FamilyStore`.
    const copy = () => TestBed.inject(StorageService).getItem(playKey(id, 'practiceSettings'));
    await api.practiceGoal(id, true, 20);
    // `practiceGoal` doesn't wait for the copy to be written, so the test has to poll for it.
    await vi.waitFor(async () => expect(await copy()).toEqual({ enabled: true, mins_per_day: 20 }), 5000);
    await expect(api.practiceGoal(id, true, practiceGoalMinutes.max + 1)).rejects.toMatchObject({
      status: 'invalidData',
    });

    // Sets up a change not yet sent: the device holds 5 minutes and is marked as waiting, while
    // the service still has 20. Reading must then return 20 but leave both the 5 and the mark.
    // Saving 5 brings the two in step and clears the mark.
    const waiting = { enabled: true, mins_per_day: 5 };
    await TestBed.inject(StorageService).setItem(playKey(id, 'practiceSettings'), waiting);
    await device.pendingUpdates(id, 'practiceSettings', true);
    await signIn('juno.osterley', 'Guitar12', family);
    expect(await api.practiceGoal(id)).toMatchObject({ mins_per_day: 20 });
    // With two arguments `pendingUpdates` reads the mark; a third one sets it.
    expect(await device.pendingUpdates(id, 'practiceSettings')).toBe(true);
    expect(await copy()).toEqual(waiting);
    expect(await api.practiceGoal(id, true, 5)).toEqual(waiting);
    expect(await device.pendingUpdates(id, 'practiceSettings')).toBe(false);
    await expect(api.practiceGoal(id + 1)).rejects.toMatchObject(notAllowed);
  });

  it('minutes wait until the service has them', async () => {
    const [api, store] = [TestBed.inject(FamilyApi), TestBed.inject(AppStore)];
    const id = await signIn('juno.osterley', 'Guitar12', family);
    // Fails one request only. The first save leaves its minutes pending, because they are removed
    // after a successful answer; the same save repeated gets through and empties the list.
    service.fault({ path: 'practiceGoalResultsSave', how: 500, times: 1 });
    await expect(api.practiceGoalResultsSave(id, '202003', { '03': 12 })).rejects.toBeDefined();
    expect(store.pendingPracticeGoalResultsSave).toEqual({ 202003: { '03': 12 } });
    await api.practiceGoalResultsSave(id, '202003', { '03': 12 });
    expect(store.pendingPracticeGoalResultsSave).toEqual({});
    // Reading takes the month as a number, saving as a text. As object keys, 202003 and '202003'
    // are the same.
    expect(await api.practiceGoalResults(id, 202003)).toEqual({ 202003: { '03': 12 } });
  });

  it('a school’s staff is invited, given roles and removed, but never made the service’s', async () => {
    const api = TestBed.inject(TeacherApi);
    const me = await signIn('manager@larkhill.example', 'Manager1');
    const before = await api.listFromOrg(school);
    const { id } = await api.invite({ email: 'ann@larkhill.example' }, school);
    await api.setRole(id, school, RoleId.Billing);
    await expect(api.setRole(id, school, RoleId.Admin)).rejects.toMatchObject(notAllowed);
    // The second address is already invited, though in other capitals. One taken address refuses
    // the whole list: the check below finds a single new entry, so the first address wasn't added
    // either.
    const twice = [{ email: 'ben@larkhill.example' }, { email: 'ANN@larkhill.example' }];
    await expect(api.bulkInvite(twice, school, 'list')).rejects.toMatchObject({ status: 'emailTaken' });
    expect((await api.listFromOrg(school)).slice(before.length)).toMatchObject([
      { id, role_id: RoleId.Teacher, roles: { Manager: true, 'Billing contact': true } },
    ]);
    // The manager's own id goes along here and in `uninvite`. It brings no mail, as the count
    // below shows, and the final list equals the one from the start.
    await api.reinvite([me, id], school);
    await api.informAboutService(school, [id], ProductId.Cogwick);
    // The invitation, the one that was sent again, and the word about the other product.
    expect((await mailbox()).match(/To \S+@larkhill/g)).toEqual(Array(3).fill('To ann@larkhill'));
    await api.uninvite([me, id], school);
    expect(await api.listFromOrg(school)).toEqual(before);
    await expect(api.listFromOrg(secondSchool)).rejects.toMatchObject(notAllowed);
  });

  it('a run brings a school in step with its register and tells what it did', async () => {
    const api = TestBed.inject(WondeQlvoApi);
    await signIn('trust@fenwater.example', 'Trust123');
    const [maths, pastoral] = await api.bands(secondSchool);
    await api.setBandSettings(pastoral.id, { sync: false });
    expect((await api.bands(secondSchool)).slice(0, 2).map(({ sync }) => sync)).toEqual([true, false]);
    // Two runs, of which the plain history shows just the one that logged a change. Passing true
    // as the third argument returns both.
    await api.syncAll(secondSchool);
    await api.syncAll(secondSchool);
    expect(await api.syncHistory(secondSchool, 20, true)).toHaveLength(2);
    expect(await api.syncHistory(secondSchool)).toMatchObject([
      { log: [{ name: 'Tilda Marsh', actionText: 'New user', changes: [{ actionText: `Moved to ${maths.name}` }] }] },
    ]);
    // The run put the pupil into the first band. Searching with that band's id finds nobody, while
    // the other band's id finds her, whatever the capitals.
    expect(await api.searchStudent('tilda marsh', pastoral.id, secondSchool)).toHaveLength(1);
    expect(await api.searchStudent('tilda marsh', maths.id, secondSchool)).toEqual([]);
    await expect(api.misChangedOrgs()).rejects.toMatchObject(notAllowed);

    await signIn('staff@quilvo.example', 'Staff123');
    // The list that the trust's account was refused is open to staff, and `misUpdated` takes the
    // school off it.
    expect(await api.misChangedOrgs()).toEqual([{ id: secondSchool, name: 'Fenwater Junior School' }]);
    await api.misUpdated(secondSchool);
    expect(await api.misChangedOrgs()).toEqual([]);
    await api.deleteWondeLinks(secondSchool, {});
    expect([await api.info(secondSchool), await api.users(secondSchool)]).toEqual([null, []]);
  });

  it.each([
    ['trust@fenwater.example', 'Trust123', true],
    ['manager@larkhill.example', 'Manager1', false],
  ])('%s sees the schools that are open to them', async (email, password, all) => {
    const access = TestBed.inject(TrustService);
    // Asked before anybody signs in, when no schools are loaded. The same instance answers
    // differently later, once the store is filled.
    expect(access.hasAccessToAllChildOrgs()).toBe(false);
    await signIn(email, password);
    TestBed.inject(AppStore).schoolsAndTrusts = await TestBed.inject(OrgApi).getTrustsAndSchools();
    expect([access.hasAccessToAllChildOrgs(), access.hasAccessToAnOrg([secondSchool])]).toEqual([all, all]);
    // Both accounts reach some school, yet neither is granted the trust's own id, not even the one
    // with access to all its schools.
    expect([access.hasAccessToAChildOrg(), access.hasAccessToAnOrg([trust])]).toEqual([true, false]);
  });

  it('time zones come with label and offset', async () => {
    const zones = await TestBed.inject(TimeApi).timezones();
    // Looks a zone up by any of the names it covers, so 'UTC' finds the entry whose value is
    // 'Etc/GMT'.
    const zone = (name: string) => zones.find(({ utc }) => utc.includes(name));
    // Offsets are in hours with fractions: -9.5 goes with the label -09:30.
    expect(zone('Pacific/Marquesas')).toMatchObject({ offset: -9.5, text: '(UTC-09:30) Marquesas' });
    expect(zone('UTC')).toMatchObject({ value: 'Etc/GMT', offset: 0 });
  });
});
