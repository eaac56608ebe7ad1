/*
 * Tests the band battle services, forms and dialogs against a local service that is started once
 * for all tests, with a teacher signed in before each. Rules for names, closing times and ranks
 * are checked with made-up rows; the dialogs and the teacher's panel work on the past battles that
 * the service holds. Answers arrive late, so checks on the screen are repeated by `until` until
 * they hold.
 */
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { DateFactory } from '#app/core/display/date-factory';
import { BattleType } from '#app/core/net/endpoints/competition/competition-records';
import { LogApi } from '#app/core/net/endpoints/log/log.api';
import { FileSaverService } from '#app/core/platform/file-saver.service';
import { RoleId } from '#app/core/state/codes';
import { BandOfTheWeekDialogComponent } from '#app/events/results/band-of-the-week-dialog.component';
import { type Service, startService } from '#local/service';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { elements, press, signInTeacher, textsOf, until } from '#testing/signed-in-screen';
import type { BandBattlePage, SideFields } from './band-battle';
import { BattleEditComponent } from './battle-edit.component';
import { BattlesApi } from './battles.api';
import { BattlesService } from './battles.service';
import { CompetitionResultsComponent } from './competition-results.component';
import { ManageBattlesHelpComponent } from './manage-battles-help.component';
import { ManageBattlesComponent } from './manage-battles.component';

describe('band battles', { timeout: 60_000 }, () => {
  let service: Service;
  // Takes the place of the file saver, so that a test can read the exported file from the call's
  // first argument.
  const save = vi.fn();
  // The time limit is given again because that of `describe` holds for tests and not for hooks.
  beforeAll(async () => (service = await startService({ quiet: true })), 60_000);
  afterAll(() => service.close());
  beforeEach(() => signInTeacher(service, [{ provide: FileSaverService, useValue: { save } }]));
  // Takes off spies such as the one on `DateFactory.now`; otherwise later tests would run with a
  // fixed clock.
  afterEach(() => vi.restoreAllMocks());

  const pastBattles = async () =>
    ((await TestBed.inject(BattlesService).getPaginatedBotbs('past', 15, 1)) as BandBattlePage).botbs;
  // Sends one raw battle through the same two steps, `processBotbs` and then
  // `cleanCompetitionListData`. The averages are texts, which the type of a row doesn't allow,
  // hence the cast. `end_ts` decides whether the battle is over: 1 is long past, and 4e9 is in the
  // year 2096.
  const battleWith = (averages: string[], end_ts: number) => {
    const groupResults = averages.map((user_avg) => ({ user_avg, total: 1 })) as never;
    const raw = { id: '7', start_ts: 0, end_ts, battle_type: '0', groupResults };
    return TestBed.inject(BattlesService).cleanCompetitionListData(TestBed.inject(BattlesApi).processBotbs([raw]))[0];
  };

  it('names the sides', () => {
    const translate = TestBed.inject(TranslateService);
    // `BATTLES.teachers` gets no text here, so the last case expects the bare key.
    translate.setTranslation('en', {
      BATTLES: {
        beforeYear1: 'Pre-Year 1',
        boysOf: '{{side}} Boys',
        fromYear12: 'Year +12',
        girlsOf: '{{side}} Girls',
      },
      COMMON: { yearNum: 'Year {{year}}' },
    });
    translate.use('en');
    // Year 0 counts only as a text: '0' gives "Pre-Year 1 Boys", while the number 0 gives an empty
    // name. A class battle without a `band_name` has no name either. In the last case the
    // teacher's role wins over the band name "Kites".
    const cases: [SideFields, string][] = [
      [{ battle_type: BattleType.GENDERYEARGROUP, yeargroup: 4, gender: 'f' }, 'Year 4 Girls'],
      [{ battle_type: `${BattleType.GENDERYEARGROUP}`, yeargroup: '0', gender: 'm' }, 'Pre-Year 1 Boys'],
      [{ battle_type: BattleType.GENDERYEARGROUP, yeargroup: 0, gender: 'f' }, ''],
      [{ battle_type: BattleType.YEARGROUP, yeargroup: 13 }, 'Year +12'],
      [{ battle_type: BattleType.GENDERMATHS, gender: 'f' }, ''],
      [{ battle_type: BattleType.TEACHERMATHS, role_id: `${RoleId.Teacher}`, band_name: 'Kites' }, 'BATTLES.teachers'],
    ];
    expect(cases.map(([row]) => TestBed.inject(BattlesApi).groupTitle(row))).toEqual(cases.map(([, name]) => name));
  });

  // A window from 19:00 to 07:00 runs over midnight, so 03:00 lies within it and 12:00 doesn't.
  // The minute of the start is still closed: 08:00:30 is too early for a window from 08:00, and
  // 08:01:00 is in time.
  it.each([
    ['03:00:00', '19:00', '07:00', false],
    ['12:00:00', '19:00', '07:00', true],
    ['08:00:30', '08:00', '15:00', true],
    ['08:01:00', '08:00', '15:00', false],
  ])('at %s, the window %s to %s is closed: %s', (time, start, end, closed) => {
    vi.spyOn(DateFactory, 'now').mockReturnValue(DateFactory.new(`2026-02-03T${time}`));
    expect(TestBed.inject(BattlesApi).checkRestrictedActive(start, end)).toBe(closed);
  });

  // 13.5 and 14.49 both round to 14, so the tie arises only after rounding, and both groups win.
  // The rows also come back sorted, highest first.
  it('lets tied groups win, once the battle is over', () => {
    const ranked = (end: number) =>
      battleWith(['10', '13.5', '14.49'], end).groupResults.map(
        ({ user_avg, winner }) => `${user_avg}${winner ? '*' : ''}`,
      );
    expect(ranked(1)).toEqual(['14*', '14*', '10']);
    expect(ranked(4e9)).toEqual(['14', '14', '10']);
  });

  // Ties share a place and leave no gap: 15, 15, 12, 9 get 1, 1, 2, 3. A bar's width is the share
  // of the best average, 12 / 15 = 80% and 9 / 15 = 60%. If all averages are 0, the width must be
  // 0% and not the result of 0 / 0.
  it.each([
    { averages: ['12', '15', '15', '9'], places: '1123', widths: '100% 100% 80% 60%' },
    { averages: ['0', '0'], places: '11', widths: '0% 0%' },
  ])('ranks the averages $averages', async ({ averages, places, widths }) => {
    const battle = battleWith(averages, 1);
    const fixture = TestBed.createComponent(CompetitionResultsComponent);
    fixture.componentRef.setInput('competition', { ...battle, bandResultsAvg: battle.groupResults });
    await until(() => expect(textsOf('.position').join('')).toBe(places));
    expect(elements('.bar').map(({ style }) => style.getPropertyValue('inline-size'))).toEqual(widths.split(' '));
  });

  it("shows a battle's groups and players in the results dialog, and logs whose results are exported", async () => {
    const [battle] = await pastBattles();
    const log = vi.spyOn(TestBed.inject(LogApi), 'recordTeacherActions');
    TestBed.inject(DialogService).open(BandOfTheWeekDialogComponent, { data: battle });
    await until(() => expect(textsOf('.group .text').sort()).toEqual(['Year 3', 'Year 5']));
    expect(textsOf('h2')).toEqual(['Vivovo vo vuz Udore']);

    await press('button', 'BATTLES.studentScore');
    // A word, a space and a single character: a last name written in full would fail.
    await until(() => expect(textsOf('.pupil .name')[0]).toMatch(/^\S+ \S$/));
    await press('qlv-csv-button button');
    await until(() => expect(log).toHaveBeenCalledOnce());
    // Asks for the same players directly, to compare the log and the file with them. The ids must
    // be logged in the same order.
    const players = await TestBed.inject(BattlesApi).pupilResults(false, 0, battle.id);
    expect(log.mock.calls[0][2]).toEqual(players.map(({ user_id }) => user_id));
    // The file has one line more than there are players, 31 for 30; a line break at its end would
    // add another and fail.
    expect((await (save.mock.lastCall![0] as Blob).text()).split('\r\n')).toHaveLength(players.length + 1);
  });

  it('refuses boys against girls in a class with pupils without a gender', async () => {
    const fixture = TestBed.createComponent(BattleEditComponent);
    // No class is given, so the form starts with the error `required`.
    fixture.componentRef.setInput('battle', { battle_type: BattleType.GENDERMATHS });
    const { band_id } = fixture.componentInstance.form.controls;
    await until(() => expect(band_id.errors).toEqual({ required: true }));
    const kites = 1005;
    band_id.setValue(kites);
    // The error comes only once the service has answered with the pupils without a gender, hence
    // the wait.
    await until(() => expect(band_id.errors).toEqual({ hasUngendered: true }));
    // Battles between year groups need neither a single class nor genders, so the error goes at
    // once.
    await press('button', 'COMMON.yeargroups');
    expect(band_id.errors).toBeNull();
  });

  it("edits one battle and deletes another in the teacher's panel", async () => {
    // The test counts on exactly two past battles: it expects two names after the edit and one
    // header after the deletion.
    const [edited, deleted] = await pastBattles();
    TestBed.createComponent(ManageBattlesComponent).componentRef.setInput('editMode', true);
    await press('button', 'manageBattles.past');
    await press('dv-checkbox input');
    await press('button', 'manageBattles.editBattle');
    await press('qlv-battle-edit button', 'battleEdit.teachers');
    await press('qlv-battle-edit button[type=submit]');
    await until(() =>
      expect(textsOf('dv-checkbox strong')).toEqual(['BATTLES.teachersVsStudentsBattle', deleted.name]),
    );

    await press('dv-checkbox:last-child input');
    await press('button', 'manageBattles.delete');
    await until(() => expect(elements('qlv-competition-header')).toHaveLength(1));
    // Reads the battles from the service again, as the screen alone wouldn't prove that they were
    // saved.
    const [left] = await pastBattles();
    expect([left.id, left.battleType]).toEqual([edited.id, BattleType.TEACHERWHOLESCHOOL]);
    // The form keeps the end as a formatted text, which may lose the seconds, so the times may
    // differ by less than 60.
    expect(Math.abs(left.end - edited.end)).toBeLessThan(60);
  });

  it('links to a blank certificate that exists', async () => {
    TestBed.inject(DialogService).open(ManageBattlesHelpComponent);
    // Only the path is used, since the link may name another host than the test's service.
    const { pathname } = await until(() => new URL(elements('qlv-manage-battles-help a')[0].getAttribute('href')!));
    // The type is checked because a page in place of the file could also be answered without an
    // error.
    expect((await fetch(service.url + pathname)).headers.get('content-type')).toBe('application/pdf');
  });
});
