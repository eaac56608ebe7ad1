import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import localforage from 'localforage';
import { firstValueFrom } from 'rxjs';
import { JwtService } from '#app/core/net/clients/jwt.service';
import { Auth3Api } from '#app/core/net/endpoints/auth3.api';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import {
  BattleType,
  CompetitionStatus,
  RecurringPeriod,
} from '#app/core/net/endpoints/competition/competition-records';
import { ViruApi } from '#app/core/net/endpoints/tournament/viru.api';
import { AppStore } from '#app/core/state/app.store';
import { MessageService } from '#app/kit/dialogs/message.service';
import { startService, type Service } from '#local/service';
import { provideCallsTo } from '../../../testing/local-service-client';

const school = 101;
const day = 86_400_000;

describe('a school and its service', () => {
  let service: Service;
  let store: AppStore;

  beforeAll(async () => (service = await startService({ quiet: true })));
  afterAll(() => service.close());

  beforeEach(async () => {
    service.reset();
    await localforage.clear();
    TestBed.configureTestingModule({
      providers: [
        provideCallsTo(service),
        provideTranslateService(),
        { provide: MessageService, useValue: { alert: vi.fn(), success: vi.fn() } },
      ],
    });
    store = TestBed.inject(AppStore);
  });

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

  it('holds a weekly battle that pupils see and only teachers change', async () => {
    await signIn('teacher');
    const api = TestBed.inject(CompetitionApi);
    const bands = (await api.getOrgGroups()).filter((group) => group.bandId);
    const startTs = Date.now() - day;
    const battle = await api.createCompetition({
      name: 'Friday Fight',
      settings: { battleType: BattleType.MATHS, iconName: 'crosses' },
      startTs,
      endTs: startTs + 2 * day,
      recurringPeriod: RecurringPeriod.Week,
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
    await expect(api.deleteCompetition(battle.id)).rejects.toMatchObject({ status: 403 });
  });

  it('takes part in tournaments with the classes that it chooses', async () => {
    await signIn('teacher');
    const api = TestBed.inject(ViruApi);
    const userId = store.user!.id;
    const events = await firstValueFrom(api.competitionResults(userId));
    const national = events.find(({ isCustomViru }) => !isCustomViru)!;
    expect(events[0]).toMatchObject({ isCustomViru: true, accepted: true });
    const board = () => api.bandResults2('total', national.id, school);
    const own = (page: Awaited<ReturnType<typeof board>>) => page.results.filter((row) => row.highlight);
    const before = own(await board());
    expect(before.length).toBeGreaterThan(1);
    await firstValueFrom(api.setBandEnrollment(before[0].bandId!, national.id, false));
    expect(own(await board())).toHaveLength(before.length - 1);
    const [group] = await firstValueFrom(api.groupList(userId, school));
    expect(group).toMatchObject({ ownedByThisOrg: true, statusOfThisOrg: 'accepted' });
  });
});
