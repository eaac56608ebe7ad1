/*
 * Runs the tournament API against a local service and checks the fallback between two leaderboard
 * APIs, the filters, the hiding of names, certificates and groups. One service is started for the
 * whole suite and reset before each test, while the injector is set up anew each time. Every test
 * signs in before it calls the API. Signing in stores a token, so later calls run as whoever
 * signed in last, and the order of sign-ins matters. `service.fault` and `control` make chosen
 * paths fail or change how leaderboards behave.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { NoticesService } from '#app/core/display/notices.service';
import { JwtService } from '#app/core/net/clients/jwt.service';
import { answerOf } from '#app/core/net/clients/answer-of';
import { Auth3Api } from '#app/core/net/endpoints/account/auth3.api';
import { OrgApi } from '#app/core/net/endpoints/school/org.api';
import { FileSaverService } from '#app/core/platform/file-saver.service';
import { demoOrg } from '#local/demo/builders';
import { type Service, startService } from '#local/service';
import { provideCallsTo } from '#testing/local-service-client';
import { Podium } from './podium';
import { Viru2Api } from './viru2.api';

const { school: larkhill, secondSchool, trust } = demoOrg;
/** Events of the demo world. */
const [national, running, finished, coming] = [804, 805, 807, 808];

// The tests make real requests, and one of them may wait ten seconds, which is longer than
// Vitest's usual limit for a test.
describe('tournaments at the service', { timeout: 60_000 }, () => {
  let service: Service;
  const save = vi.fn<(file: Blob, name: string) => void>();
  // Looked up at each use, because the injector doesn't exist yet when this block runs and is a
  // different one in each test.
  const api = () => TestBed.inject(Viru2Api);
  /** Changes how the leaderboards behave. */
  const control = (switches: object) =>
    fetch(`${service.url}/podium/control`, { method: 'POST', body: JSON.stringify(switches) });

  // Returns the user's id because the API's methods take it as an argument, apart from the token
  // that is saved here.
  async function adult(email = 'manager@larkhill.example', password = 'Manager1'): Promise<number> {
    const { jwt, user } = await TestBed.inject(Auth3Api).loginEmail(email, password);
    await TestBed.inject(JwtService).saveJwt(jwt!);
    return user.id;
  }
  async function pupil(): Promise<number> {
    const { jwt, user } = await TestBed.inject(Auth3Api).loginOrg(larkhill, 'mila.tarn', '1234', 'pin', 'school');
    await TestBed.inject(JwtService).saveJwt(jwt!);
    return user.id;
  }

  beforeAll(async () => (service = await startService({ quiet: true })));
  afterAll(() => service.close());
  beforeEach(() => {
    service.reset();
    vi.spyOn(console, 'warn').mockImplementation(() => undefined);
    TestBed.configureTestingModule({
      providers: [
        provideCallsTo(service),
        provideTranslateService(),
        { provide: FileSaverService, useValue: { save } },
        { provide: NoticesService, useValue: { alert: vi.fn(), success: vi.fn() } },
      ],
    });
  });
  // Undoes the silenced console.warn and the spy on Podium's prototype, which would otherwise last
  // into the next test.
  afterEach(() => vi.restoreAllMocks());

  it('reads from the user API once the leaderboard API has failed, and stays there', async () => {
    await pupil();
    // The spy sits on the prototype, and is set before the first call, because the instance is
    // made by the injector later on. It still runs the real method.
    const probe = vi.spyOn(Podium.prototype, 'checkPodiumStatus');
    const figures = await api().stats(finished);
    // Waits for the very promise that the probe returned; without this the flag could be read
    // before the probe has finished.
    await probe.mock.results[0].value;
    expect(TestBed.inject(Podium).podiumAvailable).toBe(true);

    service.fault({ path: 'podium/totv', how: 503 });
    expect(await api().stats(finished)).toEqual(figures);
    // A 502 is set for the user path alone, so getting it back shows that the call went there and
    // not to the leaderboard API again.
    service.fault({ path: 'user/totv', how: 502 });
    await expect(api().stats(finished)).rejects.toMatchObject({ status: 502 });
  });

  it.each([
    ['says that it is not available', () => control({ available: false })],
    ['fails', async () => service.fault({ path: 'podium/status', how: 500 })],
  ])('also writes to the user API when the probe %s', async (_, prepare) => {
    await adult('staff@quilvo.example', 'Staff123');
    await prepare();
    // Retries until the probe's outcome has arrived, for ten seconds at most. Writing earlier
    // would test the state before the outcome is known.
    await vi.waitFor(() => expect(TestBed.inject(Podium).podiumAvailable).toBe(false), 10_000);
    // The leaderboard paths keep failing during the next calls, so the 5 that is read back must
    // have come from the user API, where the write has to have gone as well.
    service.fault({ path: 'podium/totv', how: 503, times: 9 });
    await api().setCacheIntervalTime(5);
    expect((await api().regionResults('total', running)).autoRefresh).toBe(5);
  });

  it('narrows a leaderboard by the filters that are on, and keeps the school’s rows beyond the top', async () => {
    const id = await pupil();
    const off = {
      region: false,
      nearby: false,
      schoolType: false,
      country: false,
      ukSubCountry: false,
      ukSubRegion: false,
    };
    // Starts with all filters off, so each call switches on just those it names.
    const schools = (on: object) => api().schoolResults('userAvg', finished, { ...off, ...on }, larkhill);
    const all = await schools({});
    // All schools that take part, and the fifty that a leaderboard lists.
    expect([all.count, all.results.length]).toEqual([66, 50]);
    for (const filter of Object.keys(off)) {
      const { count, results } = await schools({ [filter]: true });
      expect(results).toContainEqual(expect.objectContaining({ orgId: larkhill }));
      // More than one school but fewer than all 66 shows that the filter narrows the list without
      // leaving the viewer's school alone. The filter's name is in the comparison so that a
      // failure tells which one it was.
      expect([filter, count > 1 && count < all.count]).toEqual([filter, true]);
    }
    expect(new Set((await schools({ region: true })).results.map(({ region }) => region))).toEqual(
      new Set(['Fenshire']),
    );
    const nations = (await api().ukSubCountryResults('total', finished)).results.map(({ regionName }) => regionName);
    expect(nations.toSorted()).toEqual(['England', 'Scotland', 'Wales']);

    // The rows after the first fifty must all be from the viewer's school. An empty rest would
    // fail too, as an empty set differs from one with the school in it.
    const { results } = await api().pupilResults(id, running, larkhill, 'all');
    expect(new Set(results.slice(50).map(({ orgId }) => orgId))).toEqual(new Set([larkhill]));
    await control({ disabled: true });
    expect(await schools({})).toMatchObject({ disabled: true, results: [] });
  });

  it('sends nobody a name that is not for them', async () => {
    // The id must belong to whoever signed in last, since the token goes with the request too.
    const board = async (id: number) => (await api().pupilResults(id, national, larkhill, 'all')).results;
    const manager = await adult();
    // The manager's view gives the full names and ids against which the pupil's view is compared
    // below.
    const full = await board(manager);
    const [mila, wren] = ['Mila Tarn', 'Wren Shade'].map((name) => full.find(({ nameString }) => nameString === name)!);
    const strangers = full.filter(({ orgId }) => orgId !== larkhill);
    // Even a manager gets no names of pupils from other schools.
    expect(new Set(strangers.map(({ firstName, lastName }) => firstName + lastName))).toEqual(new Set(['']));

    for (const [format, firstName, lastName] of [
      ['vorl', '', ''],
      ['initial', 'Mila', 'T'],
      ['both', 'Mila', 'T'],
    ] as const) {
      // The round before left the pupil signed in, so the manager has to sign in again to change
      // the setting.
      await adult();
      await answerOf(TestBed.inject(OrgApi).setStatsSettings({ nameDisplayFormat: format }, larkhill));
      const rows = await board(await pupil());
      // Rows are matched by id, because the names differ from one viewer to another.
      const rowOf = (pupil: { userId: number }) => rows.find(({ userId }) => userId === pupil.userId);
      expect(rowOf(mila)).toMatchObject({ firstName, lastName, vorlname: mila.vorlname });
      expect(rowOf(wren)).toMatchObject({ firstName: '', vorlname: 'Pupil is Hidden', avatar: '', anonymise: true });
      expect(rowOf(strangers[0])).toMatchObject({ firstName: '', nameString: strangers[0].vorlname });
      // Searches the whole reply as text, so a surname in a field that the checks above don't look
      // at would fail as well.
      expect(JSON.stringify(rows)).not.toMatch(/Tarn|Shade/);
    }
  });

  it('hands over certificates, and the school’s pack once it is ready', async () => {
    await adult();
    const download = { colour: 'full', grouped: false, filename: '4/5 Certificates' } as const;
    await api().certificates(finished, [{ positionText: '1st', nameString: 'Łucja' }], {}, {}, download, {});
    // The slash in the file's name becomes an underscore, and certificates that aren't grouped
    // come as a zip.
    expect(save).toHaveBeenLastCalledWith(expect.anything(), '4_5 Certificates.zip');

    const options = [finished, 'reduced', 'real', true] as const;
    const poll = () => api().getCertificatePackStatus(...options);
    expect(await poll()).toMatchObject({ enqueued: false, url: null });
    await api().enqueueOrgCertificatePack(...options);
    expect(await poll()).toMatchObject({ enqueued: true, complete: false });
    // This is the very next poll after the one that found the pack unfinished, with no wait
    // between them.
    const { url, count } = await poll();
    // Counts the pages of the PDF, one for each certificate. The `\b` keeps '/Type /Pages', the
    // page tree, from being counted.
    expect((await (await fetch(url!)).text()).match(/\/Type \/Page\b/g)).toHaveLength(count);
    expect(await api().regenerateOrgCertificatePack(...options)).toMatchObject({ complete: false });
    await pupil();
    await expect(poll()).rejects.toMatchObject({ status: 403 });
  });

  it('takes a school out of one event only, and makes a trust’s group once', async () => {
    const manager = await adult();
    const joined = async () => (await api().customCompetitions(larkhill)).filter(({ accepted }) => accepted);
    const before = await joined();
    await api().groupRevokeInvitation(before.find(({ id }) => id === coming)!.group, larkhill, manager);
    // Compares the whole list of ids, so losing a second event would fail just as keeping this one
    // would.
    expect((await joined()).map(({ id }) => id)).toEqual(before.map(({ id }) => id).filter((id) => id !== coming));

    const id = await adult('trust@fenwater.example', 'Trust123');
    const groups = await api().createDefaultTrustGroup(id, trust);
    expect(await api().createDefaultTrustGroup(id, trust)).toEqual(groups);
    // The nested list allows exactly one group, so a second one made by the repeated call would
    // show up here. The trust itself comes first in it.
    expect((await api().groupList(id, trust)).map(({ orgs }) => orgs.map((org) => org.id))).toEqual([
      [trust, secondSchool, larkhill],
    ]);
  });
});
