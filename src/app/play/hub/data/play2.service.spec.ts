/*
 * Tests Play2Service with the real store, device storage and offline services, while the play
 * data, battles, state of the check and expiry of the sign-in are answered by mocks. Each test
 * starts with pupil 7, one open Studio session and no battles. The router is real except for its
 * address and navigateByUrl, which work on the list of opened addresses, so tests read from that
 * list where the hub has led the user. Most tests change the store or an answer first, then run
 * setupData or start a game.
 */
import { provideHttpClient } from '@angular/common/http';
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { AuthUiService } from '#app/auth/auth-ui.service';
import { AppInfoService } from '#app/core/config/app-info.service';
import type { SessionRecord } from '#app/core/domain/session-record';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import { MtcApi } from '#app/core/net/endpoints/mtc.api';
import { OfflineModeAuth3Service } from '#app/core/session/offline/offline-mode-auth3.service';
import { SessionHost } from '#app/core/session/session-host';
import { type ActiveStage, AppStore } from '#app/core/state/app.store';
import { StorageService } from '#app/core/storage/storage.service';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import { VaultlineService } from '#app/game/engine/live/vaultline.service';
import { Play2Api, type PlayData } from '#app/game/engine/saving/play2.api';
import { Play2Service } from './play2.service';

@Component({ template: '' })
class Page {}

/**
 * Two of four games are left, and the session counts during school hours.
 */
const session = { id: 1, game_type: 'studio', total_games: 4, number_of_games: 2, outside_school_hours: '0' };
/** The school's choices about names. */
const settings = { gameNameFormat: 'vorl' };
/**
 * Starting a game reads only the slug, so the other settings can be left out.
 */
const game = (slug: string) => ({ slug }) as GameModeSettings;

describe('Play2Service', () => {
  let hub: Play2Service;
  let store: AppStore;
  let data: PlayData;
  let opened: string[];
  /** The address to which a guard leads instead of the game. */
  let refusedTo: string | null;
  // The mocks are shared by all tests, which is why beforeEach resets each of them.
  const playData = vi.fn();
  const mtc = { userStatus: vi.fn() };
  const authUi = { checkExpiredLoginTime: vi.fn() };
  const battles = { searchForUser: vi.fn() };

  beforeEach(async () => {
    data = {
      sessions: { active: [session], completed: [] },
      last10StudioGames: { 100: 20, 200: 22 },
      settings,
    };
    // The variable is read at the time of the call, so a test may replace data beforehand; the
    // clone keeps the service from changing the test's own object.
    playData.mockReset().mockImplementation(async () => structuredClone(data));
    mtc.userStatus.mockReset().mockResolvedValue({ active: false, progress: 0, isMtcOrg: true });
    authUi.checkExpiredLoginTime.mockReset().mockResolvedValue(false);
    // Battles fail unless a test says otherwise; setupBattles catches that and leaves an empty
    // list, so setupData still finishes.
    battles.searchForUser.mockReset().mockRejectedValue(new Error('offline'));
    TestBed.configureTestingModule({
      providers: [
        provideRouter([{ path: 'school/student/mtc/play/mtc', component: Page }]),
        provideHttpClient(),
        { provide: SessionHost, useValue: {} },
        provideTranslateService(),
        { provide: Play2Api, useValue: { playData } },
        { provide: CompetitionApi, useValue: battles },
        { provide: MtcApi, useValue: mtc },
        { provide: AuthUiService, useValue: authUi },
      ],
    });
    // Sessions and notes on the check that an earlier test stored would otherwise decide what this
    // one sees.
    await TestBed.inject(StorageService).clear();
    store = TestBed.inject(AppStore);
    Object.assign(store, { user: { id: 7 }, org: { id: 1 }, isStudent: true, isLoggedIn: true });
    opened = [];
    refusedTo = null;
    const router = TestBed.inject(Router);
    // The address follows what was opened last. goToPlayRoute compares it with the address it
    // asked for, so it has to change with each navigation.
    vi.spyOn(router, 'url', 'get').mockImplementation(() => opened.at(-1) ?? '/school/student/game/home/festival');
    vi.spyOn(router, 'navigateByUrl').mockImplementation(async (url) => {
      // A refusing guard still yields true, as with the real router; only the differing address
      // shows that the game did not open.
      opened.push(refusedTo ?? String(url));
      return true;
    });
    hub = TestBed.inject(Play2Service);
  });

  it.each([
    [true, { settings, atm: { level: 3 } }],
    [false, undefined],
  ])('keeps the play data with the sign-in only of staff (%s)', async (isManager, expected) => {
    const saved = vi.spyOn(TestBed.inject(OfflineModeAuth3Service), 'savePlayData');
    const qlvo = { playData: { settings: {}, atm: { level: 3 } } };
    Object.assign(store, { user: { id: 7, qlvo }, isManager, isStudent: !isManager });
    // The answer has no atm, so the level 3 kept with the sign-in must survive, while the new
    // settings replace the empty ones.
    data = { settings, atm: null };
    await hub.setupData();
    // For a pupil savePlayData isn't called at all, so there is no last call and the value is
    // undefined.
    expect(saved.mock.lastCall?.[0]).toEqual(expected);
  });

  it('brings the pupil up to date, and follows the sessions from then on', async () => {
    await hub.setupData();
    // The keys 100 and 200 order the scores, and the newest comes first.
    expect(store.userStats.last10.map(({ score }) => score)).toEqual([22, 20]);
    expect(store.org?.chart_settings).toEqual(settings);
    expect(hub.isOpen('studio')).toBe(true);
    expect(hub.isOpen('garage')).toBe(false);

    // Only the store changes here, without another setupData: config is computed from it, and with
    // no active session left every game opens.
    store.userSessions = { active: [], completed: [session as unknown as SessionRecord] };
    expect(hub.isOpen('garage')).toBe(true);
  });

  it('takes what was asked for at the sign-in, and only for the pupil who signed in', async () => {
    hub.askAhead();
    await hub.setupData();
    // One call each shows that setupData used the answers already under way instead of asking
    // again.
    expect([mtc.userStatus, battles.searchForUser].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
    hub.askAhead();
    // What was asked ahead belongs to pupil 7 and is dropped. The status is cleared as at a
    // sign-out, or the known answer would keep the service from being asked for pupil 8.
    Object.assign(store, { user: { id: 8 }, mtcUserActive: null });
    await hub.setupData();
    expect(mtc.userStatus).toHaveBeenLastCalledWith(8);
  });

  it('counts games on that this device knows and the service does not', async () => {
    await hub.setupData();
    // The device has one game left where the service still says two, so the lower number must
    // outlast the next answer.
    store.userSessions = { active: [{ ...session, number_of_games: 1 } as SessionRecord], completed: [] };
    await hub.setupData();
    expect(store.userSessions?.active[0].number_of_games).toBe(1);
  });

  it('keeps nothing of a pupil who has left before the answers came', async () => {
    // Both answers would leave traces if they were taken: a battle in the hub and a move to the
    // page of the check.
    battles.searchForUser.mockResolvedValue({ data: [{ id: 1 }] });
    mtc.userStatus.mockResolvedValue({ active: true, progress: 0 });
    const late = hub.setupData();
    // setupData has already noted pupil 7 by now and is waiting, so the answers arrive for
    // somebody who is no longer signed in.
    store.user = { id: 8 };
    await late;
    expect(store).toMatchObject({ userSessions: null, mtcUserActive: null });
    expect([hub.battles(), opened]).toEqual([[], []]);
    expect(await TestBed.inject(StorageService).getKeys()).toEqual([]);
  });

  it('asks for the play data once the result of the game just played has arrived', async () => {
    store.savingPendingGames = true;
    const opened = hub.setupData();
    // A short wait in real time, well below the four seconds after which the hub would go on
    // without the result.
    await new Promise((resolve) => setTimeout(resolve, 20));
    expect(playData).not.toHaveBeenCalled();
    store.savingPendingGames = false;
    await opened;
    expect(playData).toHaveBeenCalledOnce();
  });

  it('opens without battles that keep it waiting, and shows them when they come', async () => {
    // Keeps the resolver, so that the test decides when the battles arrive.
    let answer!: (found: { data: unknown[] }) => void;
    battles.searchForUser.mockReturnValue(new Promise((resolve) => (answer = resolve)));
    // Only the timeouts are faked; promises go on by themselves.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
    const opened = hub.setupData();
    // Five seconds outlast the four of patienceMs, so setupBattles gives up and setupData can
    // finish.
    await vi.advanceTimersByTimeAsync(5000);
    vi.useRealTimers();
    await opened;
    expect(hub.battles()).toEqual([]);
    answer({ data: [{ id: 1 }] });
    // Nobody awaits the late answer any more, so the test has to look until the signal has
    // changed.
    await vi.waitFor(() => expect(hub.battles()).toHaveLength(1));
  });

  it('asks for the state of the national check only while it may have changed', async () => {
    await hub.setupData();
    await hub.setupData();
    // The first answer said there is no check, and the store still holds that same status, so the
    // second run doesn't ask.
    expect(mtc.userStatus).toHaveBeenCalledTimes(1);
    // Signing out forgets what was known.
    Object.assign(store, { user: { id: 8 }, mtcUserActive: null });
    // The device notes for a while that a pupil has just taken the check.
    await TestBed.inject(StorageService).setItem('mtc/8', { expiry: new Date(Date.now() + 60_000).toISOString() });
    await hub.setupData();
    expect(mtc.userStatus).toHaveBeenCalledTimes(1);
    // Once the note has expired it no longer counts, and the service is asked for pupil 8.
    await TestBed.inject(StorageService).setItem('mtc/8', { expiry: new Date(Date.now() - 60_000).toISOString() });
    await hub.setupData();
    expect(mtc.userStatus).toHaveBeenCalledTimes(2);
    // That answer is known again by now, so asking ahead doesn't ask for the status either.
    hub.askAhead();
    store.user = { id: 9 };
    TestBed.inject(AppInfoService).appType = 'mobileApp';
    hub.askAhead();
    expect(mtc.userStatus).toHaveBeenCalledTimes(2);
  });

  // From a progress of 50 on the warm-up has been played, and the check itself is due.
  it.each([
    [0, 0],
    [1, 0],
    [50, 4],
  ])('leads a pupil with a check at progress %i to its step %i', async (progress, step) => {
    mtc.userStatus.mockResolvedValue({ active: true, progress });
    await hub.setupData();
    // The router's navigate ends in the mocked navigateByUrl, so the step shows up as part of the
    // address.
    expect(opened).toEqual([`/school/student/mtc/play/mtc?mtcstage=${step}`]);
  });

  it('opens a game unless the session would end during it', async () => {
    await hub.startGame(game('gig'));
    authUi.checkExpiredLoginTime.mockResolvedValue(true);
    await hub.startGame(game('garage'));
    // The sign-in would still be reported as ending, but without a connection startGame doesn't
    // check it. So the Garage stays shut and the Studio opens.
    store.offline = true;
    await hub.startGame(game('studio'));
    expect(opened).toEqual(['/school/student/game/play/baseline', '/school/student/game/play/studio']);
  });

  it('lets staff watch a live stage', async () => {
    Object.assign(store, { isStudent: false, isManager: true });
    // Staff who spectate get an address made of the game's slug and the stage's timestamp instead
    // of the mode's usual one.
    await hub.startMultiGame({
      game: game('arena'),
      stage: { timestamp: 500, spectate: true } as unknown as ActiveStage,
    });
    expect(opened).toEqual(['/school/teacher/game/play/spectate/arena/500']);
    expect(store.activeStage?.timestamp).toBe(500);
  });

  it('takes a pupil off the stage whom a guard keeps out of its game', async () => {
    const vaultline = TestBed.inject(VaultlineService);
    // Both calls are replaced, so the test needs no live connection.
    const leave = vi.spyOn(vaultline, 'leaveJoined').mockReturnValue();
    const disconnect = vi.spyOn(vaultline, 'disconnect').mockReturnValue();
    // This differs from the game's address, so the stage is left, and also from the page the pupil
    // started on, so the connection is closed too.
    refusedTo = '/school/student/game/home';
    await hub.startMultiGame({ game: game('festival'), stage: { timestamp: 500 } as ActiveStage });
    expect(store.activeStage).toBeNull();
    expect(leave).toHaveBeenCalled();
    expect(disconnect).toHaveBeenCalled();
  });

  it('keeps to the sessions that the device knows when the hub could not be brought up to date', async () => {
    await hub.setupData();
    // Empties the store but not the device, where setupData has put the sessions; useLastKnown
    // reads them from there.
    store.userSessions = null;
    await hub.useLastKnown();
    expect(hub.isOpen('studio')).toBe(true);
    expect(hub.isOpen('garage')).toBe(false);
  });
});
