/*
 * Tests the app's domain services and API clients together against a service that runs locally,
 * instead of against mocked replies. One service serves all tests, but its data and the device's
 * storage are cleared before each of them. A test signs in through `signIn`, changes something and
 * reads it back. Where it signs in a second time, the service keeps what the first user did, which
 * is how a pupil comes to see a teacher's work.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import localforage from 'localforage';
import { firstValueFrom } from 'rxjs';
import { DailyPlayService } from '#app/core/domain/play/daily-play.service';
import { DateFactory } from '#app/core/display/date-factory';
import { JwtService } from '#app/core/net/clients/jwt.service';
import { Auth3Api } from '#app/core/net/endpoints/account/auth3.api';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import {
  BattleType,
  CompetitionStatus,
  RecurringPeriod,
} from '#app/core/net/endpoints/competition/competition-records';
import { OrgApi } from '#app/core/net/endpoints/school/org.api';
import { SessionApi } from '#app/core/net/endpoints/session.api';
import { ViruApi } from '#app/core/net/endpoints/tournament/viru.api';
import { AppStore } from '#app/core/state/app.store';
import { MessageService } from '#app/kit/dialogs/message.service';
import { startService, type Service } from '#local/service';
import { provideCallsTo } from '#testing/local-service-client';
import { BandService } from './band.service';
import { ConfirmationService } from './confirmation.service';
import { NameDisplayService } from './names/name-display.service';
import { OrgService } from './org.service';
import { SessionService } from './session.service';
import { UserService } from './users/user.service';

/** The demo world's school, Larkhill. */
const school = 101;
const day = 86_400_000;

describe('a school and its service', () => {
  let service: Service;
  let store: AppStore;

  beforeAll(async () => (service = await startService({ quiet: true })));
  afterAll(() => service.close());

  beforeEach(async () => {
    // The service's data and the device's storage are cleared before anything is injected, so no
    // service can start out from what an earlier test left in either.
    service.reset();
    await localforage.clear();
    // The stub for confirmations agrees at once. After a refusal, `deleteSessions` would complete
    // without a value and `firstValueFrom` would reject.
    TestBed.configureTestingModule({
      providers: [
        provideCallsTo(service),
        provideTranslateService(),
        { provide: MessageService, useValue: { alert: vi.fn(), success: vi.fn() } },
        { provide: ConfirmationService, useValue: { ask: async () => true } },
      ],
    });
    store = TestBed.inject(AppStore);
  });

  // confirmations load late
  afterEach(() => new Promise((resolve) => setTimeout(resolve)));

  // Logs in through the API and then fills the store by hand with what the services read from it.
  // It can be called again within a test to change users, but it assigns these fields alone: lists
  // such as `store.sessions` stay from the user before.
  async function signIn(who: 'pupil' | 'teacher'): Promise<void> {
    const auth = TestBed.inject(Auth3Api);
    const summary =
      who === 'pupil'
        ? await auth.loginOrg(school, 'mila.tarn', '1234', 'pin', 'school')
        : await auth.loginEmail('teacher@larkhill.example', 'Teacher1');
    await TestBed.inject(JwtService).saveJwt(summary.jwt!);
    store.user = { id: summary.user.id };
    store.org = summary.org;
    store.isStudent = who === 'pupil';
    store.isLoggedIn = true;
  }

  it('lists, opens, changes and deletes its classes', async () => {
    await signIn('teacher');
    const bands = TestBed.inject(BandService);
    const list = await bands.getBands(true);
    expect(list.length).toBeGreaterThan(3);
    const robins = list.find(({ name }) => name === 'Robins Maths')!;
    const pupils = await bands.getStudentsForBand(robins);
    expect(pupils).toHaveLength(robins.userCount!);
    expect(pupils.every(({ pins }) => pins?.length === 4)).toBe(true);

    await bands.saveNewBand({ name: 'Larks Maths', band_type: 'maths' });
    const larks = (await bands.getBands(true)).find(({ name }) => name === 'Larks Maths')!;
    const users = TestBed.inject(UserService);
    // `firstValueFrom` subscribes and waits for the reply, so the move is answered before the
    // class is read again.
    await firstValueFrom(users.moveUsersToBand([pupils[0]], larks, false));
    expect(await bands.getStudentsForBand(larks)).toHaveLength(1);
    await firstValueFrom(bands.deleteBands([larks]));
    expect((await bands.getBands(true)).some(({ id }) => id === larks.id)).toBe(false);
    const code = await firstValueFrom(bands.teleportCode(robins));
    expect(code?.end).toBe('in 7 days');
  });

  it('keeps its staff, calendar and settings', async () => {
    await signIn('teacher');
    const orgs = TestBed.inject(OrgService);
    const managers = await firstValueFrom(orgs.getManagers$(school));
    // A set keeps one of each id, so equal sizes mean that no manager is listed twice.
    expect(new Set(managers.map(({ id }) => id)).size).toBe(managers.length);
    expect(managers.find(({ last_name }) => last_name === 'Bright')?.roles).toMatchObject({
      'Chief band manager': true,
    });
    const orgApi = TestBed.inject(OrgApi);
    // Day, month, year, the order in which `isInSchoolHours` reads term dates: this term runs from
    // 1 February to 1 March.
    await firstValueFrom(orgApi.setSchoolTerms(school, ['01-02-2026'], ['01-03-2026']));
    expect((await firstValueFrom(orgApi.schoolHours(school))).term_dates).toEqual(['01-02-2026']);
    const names = TestBed.inject(NameDisplayService);
    await firstValueFrom(orgApi.setStatsSettings({ nameDisplayFormat: 'initial' }, school));
    expect(await names.refresh()).toBe('initial');
    await orgApi.setDailyLimitSettings(school, 'qlvo', { active: true, minutes: 1 });
    // The value is read back as `disabled`, so true switches the feature off.
    await orgApi.setTeleportationSetting(school, true);
    expect(await orgApi.getTeleportationSetting(school)).toMatchObject({ disabled: true });

    await signIn('pupil');
    const daily = TestBed.inject(DailyPlayService);
    expect(await daily.refresh()).toMatchObject({ limit: { active: true, minutes: 1 } });
  });

  it('sets sessions that its pupils then have to play', async () => {
    await signIn('teacher');
    const sessions = TestBed.inject(SessionService);
    // `formatData` looks for a session's class in `store.bands` and leaves the session out if it
    // isn't there, so the classes have to be loaded before the rows are made.
    const [robins] = (await TestBed.inject(BandService).getBands(true)).filter(({ name }) => name === 'Robins Maths');
    const format = store.mysqlDateTimeFormat;
    // The session began an hour ago and ends tomorrow, so it is running whenever the test is run.
    const start = DateFactory.new().subtract(1, 'hour').format(format);
    const end = DateFactory.new().add(1, 'day').format(format);
    const session = { bandIds: [robins.id], band_id: robins.id, start, end, game_type: 'garage', number_of_games: 50 };
    await firstValueFrom(sessions.add({ ...session, outside_school_hours: '0' }));
    const list = await firstValueFrom(TestBed.inject(SessionApi).sessions(school));
    const set = list.find(({ number_of_games }) => Number(number_of_games) === 50)!;
    expect(sessions.formatData([set], 'present')[0]).toMatchObject({ band: 'Robins Maths', task: '50 garage' });

    await signIn('pupil');
    await firstValueFrom(sessions.getUserSessions$());
    // The store is read here, not the emitted value: `getUserSessions$` merges the server's
    // sessions into the store before it emits, so they are there once the promise resolves.
    expect(store.userSessions?.active.map(({ id }) => id)).toContain(set.id);
    await signIn('teacher');
    // The list was read straight from the API, while `deleteSessions` works on the store's, so it
    // is put there first.
    store.sessions = list;
    await firstValueFrom(sessions.deleteSessions([set]));
    expect(store.sessions.some(({ id }) => id === set.id)).toBe(false);
  });

  it('holds a weekly battle that pupils see and only teachers change', async () => {
    await signIn('teacher');
    const api = TestBed.inject(CompetitionApi);
    const bands = (await api.getOrgGroups()).filter((group) => group.bandId);
    // The round began a day ago and ends a day from now, which makes it active. Weekly rounds
    // follow 7, 14 and 21 days after the start, all within the limit of 22, so more than one is
    // upcoming.
    const startTs = Date.now() - day;
    const battle = await api.createCompetition({
      name: 'Friday Fight',
      settings: { battleType: BattleType.MATHS, iconName: 'crosses' },
      startTs,
      endTs: startTs + 2 * day,
      recurringPeriod: RecurringPeriod.Week,
      recurringUntilTs: startTs + 22 * day,
      groups: bands.map(({ bandId }) => ({ bandId })),
    });
    const named = async (status: CompetitionStatus) =>
      (await api.search({ status, battleType: BattleType.MATHS })).data.filter(({ name }) => name === 'Friday Fight');
    expect(await named(CompetitionStatus.Active)).toHaveLength(1);
    const upcoming = await named(CompetitionStatus.Upcoming);
    expect(upcoming.length).toBeGreaterThan(1);
    await api.deleteAllUpcoming(battle.id, battle);
    expect(await named(CompetitionStatus.Upcoming)).toEqual([]);
    const { results } = await api.getRecurringUserScores(battle.id, startTs, battle.endTs);
    expect(results.length).toBeGreaterThan(20);

    await signIn('pupil');
    const seen = await api.searchForUser({ status: CompetitionStatus.Active });
    expect(seen.data.map(({ name }) => name)).toContain('Friday Fight');
    // The pupil has just found the battle, so the refusal comes from the pupil's rights and not
    // from a missing record.
    await expect(api.deleteCompetition(battle.id)).rejects.toMatchObject({ status: 403 });
  });

  it('takes part in tournaments with the classes that it chooses', async () => {
    await signIn('teacher');
    const api = TestBed.inject(ViruApi);
    const userId = store.user!.id;
    const events = await firstValueFrom(api.competitionResults(userId));
    const national = events.find(({ isCustomViru, viru_group }) => !isCustomViru && !viru_group)!;
    expect(events[0]).toMatchObject({ isCustomViru: true, accepted: true });
    const board = () => api.bandResults2('total', national.id, school);
    const own = (page: Awaited<ReturnType<typeof board>>) => page.results.filter((row) => row.highlight);
    const before = own(await board());
    // With at least two classes at first, one is still left after the withdrawal, so the second
    // count can't be met by an empty board.
    expect(before.length).toBeGreaterThan(1);
    await firstValueFrom(api.setBandEnrollment(before[0].bandId!, national.id, false));
    expect(own(await board())).toHaveLength(before.length - 1);
    const groups = await firstValueFrom(api.groupList(userId, school));
    const group = groups.find(({ name }) => name === 'Fenwater neighbours');
    expect(group).toMatchObject({ ownedByThisOrg: true, statusOfThisOrg: 'accepted' });
  });
});
