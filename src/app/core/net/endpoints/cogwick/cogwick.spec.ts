/*
 * Checks the sibling product's APIs in two ways. The first suite replaces `QlvoApi` with a mock
 * and compares the query text that `CwStatsApi` hands to it, so no request is made. The second
 * starts a local service once, then signs a manager in anew before each test, so that `CwUserApi`
 * and `OrgStatsApi` get real answers over the same clients.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { JwtService } from '#app/core/net/clients/jwt.service';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { Auth3Api } from '#app/core/net/endpoints/account/auth3.api';
import { OrgStatsApi } from '#app/core/net/endpoints/school/org-stats.api';
import { SessionHost } from '#app/core/session/session-host';
import { AppStore } from '#app/core/state/app.store';
import { type Service, startService } from '#local/service';
import { provideCallsTo } from '#testing/local-service-client';
import { CwStatsApi } from './cw-stats.api';
import { CwUserApi } from './cw-user.api';

describe("queries of the sibling product's reports", () => {
  const maths = { population_switch: 'maths', population_maths_bands: ['12', '7'] };

  // A report leaves out its last day, so the day after is sent. Certificates include theirs.
  it.each<[string, (api: CwStatsApi) => Promise<unknown>]>([
    [
      'storyModeIndividualReports(player_dranvel_ids: [3, 5], includeChallenge: true)',
      (api) => api.storyModeIndividualReports({ playerIds: [3, 5], includeChallenge: true }),
    ],
    [
      String.raw`storyModeClassReports(classType: "a\"\\", dranvel_id: 7, includeChallenge: false, fromDate: "", toDate: "2024-02-29", yearGroup: "")`,
      (api) => api.storyModeClassReports({ classType: 'a"\\', dranvelId: 7, toDate: '2024-02-28' }),
    ],
    [
      'certificates(orgId: 1, classIds: [12, 7], mode: "story", fromDate: "", toDate: "2024-02-28", top: 3)',
      (api) => api.getCertificates(1, 'story', maths, '', '2024-02-28', 'top: 3'),
    ],
    [
      'stageAchievements(orgId: 1, yearGroups: [""], fromDate: "", toDate: "")',
      (api) => api.getStageAchievements(1, { ...maths, population_switch: 'years' }),
    ],
  ])('are written as %s', async (head, ask) => {
    const cwGraphQL = vi.fn();
    TestBed.configureTestingModule({ providers: [{ provide: QlvoApi, useValue: { cwGraphQL } }] });
    await ask(TestBed.inject(CwStatsApi));
    // The braces around `head` pin the whole argument list: one argument more, or another order,
    // fails. The selected fields after it stay open. In the class report, 2024-02-28 must come out
    // as 2024-02-29, since 2024 is a leap year.
    expect(cwGraphQL).toHaveBeenCalledWith(expect.stringContaining(`{ ${head} { `), '/teacher');
  });
});

describe('at the local service, a manager', () => {
  let service: Service;
  beforeAll(async () => (service = await startService({ quiet: true })));
  afterAll(() => service.close());
  beforeEach(async () => {
    TestBed.configureTestingModule({
      providers: [provideCallsTo(service), provideTranslateService(), { provide: SessionHost, useValue: {} }],
    });
    // The providers must be configured before this first `inject`, and the token must be stored
    // before a test makes calls that need a signed-in user.
    const { jwt } = await TestBed.inject(Auth3Api).loginEmail('manager@larkhill.example', 'Manager1');
    await TestBed.inject(JwtService).saveJwt(jwt!);
    // `accountForOrg` compares this id with each account's `dranvel_id` when it gets a list.
    // Without an organisation it would compare with NaN and find none.
    TestBed.inject(AppStore).org = { id: 101 };
  });

  it("stores goals in the school's account with the sibling product", async () => {
    const api = TestBed.inject(CwUserApi);
    const { accountId } = await api.accountForOrg();
    // With null for `minutes` but a start week, each key of the goals becomes a setting of its
    // own, here `year4`, while `activityGoalYears` is sent empty.
    await api.saveActivityGoalSetting(accountId!, 'Years', { year4: { minutes: 15 } }, null, '2024-03-04');
    const { settings } = await api.accountForOrg();
    expect(settings).toMatchObject({ activityGoalYears: {}, year4: { startWeek: '2024-03-04', minutes: 15 } });
    expect((await api.getUsers(101)).users).toContainEqual(expect.objectContaining({ first_name: 'Mila' }));
  });

  it("reads the school's history and its neighbours", async () => {
    const api = TestBed.inject(OrgStatsApi);
    // In seconds, not milliseconds, so 14 * 86,400 goes back two weeks.
    const now = Math.floor(Date.now() / 1000);
    const days = await api.historyGraphData(101, now - 14 * 86_400, now);
    expect(days.some(({ countWhoPlayed }) => Number(countWhoPlayed) > 0)).toBe(true);
    expect(await api.bandPeriodStats(101, now - 14 * 86_400, now)).toBeTruthy();
    expect(await api.getNearbySchools(101, false, false, 100, 5)).toBeTruthy();
  });
});
