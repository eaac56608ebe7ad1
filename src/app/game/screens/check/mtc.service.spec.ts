/*
 * Checks how `MtcService` leads a pupil through the check: which step is hidden, which page is
 * due, and how the device's own knowledge corrects the progress that the service reports.
 * `PlayService` and both APIs are stubs, but `FinishedCheckService` and `WarmupScoreService` are
 * real, so the tests about unsent results run through them. The router's methods are spies, so a
 * test judges by the address asked for, and no page opens.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { of, Subject } from 'rxjs';
import { AppStore, type MtcUserStatus } from '#app/core/state/app.store';
import { PlayService } from '#app/game/engine/play.service';
import { WarmupScoreService } from '#app/game/engine/saving/warmup-score.service';
import { GameApi } from '#app/game/stats/game.api';
import { MtcNamespaceApi } from './mtc-namespace.api';
import { MtcService } from './mtc.service';

describe('MtcService', () => {
  const ended = new Subject<void>();
  const activeUser = vi.fn();
  const saveMtcWarmupGame = vi.fn();
  let service: MtcService;
  let store: AppStore;
  let router: Router;

  beforeEach(() => {
    // Both mocks are shared by all tests. Without the reset, calls and answers of an earlier test
    // would count in the next.
    activeUser.mockReset();
    saveMtcWarmupGame.mockReset();
    TestBed.configureTestingModule({
      providers: [
        { provide: PlayService, useValue: { mtcGameEnded$: ended } },
        { provide: MtcNamespaceApi, useValue: { activeUser } },
        { provide: GameApi, useValue: { saveMtcWarmupGame } },
      ],
    });
    service = TestBed.inject(MtcService);
    store = TestBed.inject(AppStore);
    router = TestBed.inject(Router);
    vi.spyOn(router, 'navigateByUrl').mockResolvedValue(true);
    vi.spyOn(router, 'navigate').mockResolvedValue(true);
    // What `loadStatus` needs before it asks the service: a pupil with an organisation and a
    // connection. Single tests change one of these.
    Object.assign(store, { isStudent: true, offline: false, user: { id: 1 }, org: { id: 2 } });
  });

  it('hides the step of a game until that game has ended', async () => {
    // The third step leads to the warm-up, and the fourth stands behind that.
    await service.next(service.mtcStages[2]);
    expect(router.navigate).toHaveBeenCalledWith(['/school/student/mtc/play/mtc/1'], {
      queryParams: { mtcstage: 4 },
      queryParamsHandling: 'merge',
    });
    expect(service.mtcStages[3].hide).toBe(true);
    // `showCurrentStage` takes the step from the address, which the spied `navigate` never
    // changes. Without this line the address would name no step, and the first would be shown
    // instead of the fourth.
    vi.spyOn(router, 'url', 'get').mockReturnValue('/school/student/mtc/play/mtc/1?mtcstage=4');
    ended.next();
    expect(service.mtcStages[3].hide).toBe(false);
  });

  // Progress 50 equals `warmupDone`, so that row goes on at step 4, and progress 0 starts at step
  // 0. A row without a target must stop before the service is asked: the last one because the
  // store already holds a standing, the others in `loadStatus`.
  it.each([
    ['a pupil before the warm-up', {}, 0, '/school/student/mtc/home/soundcheck', 0],
    ['a pupil after the warm-up', {}, 50, '/school/student/mtc/play/soundcheck', 4],
    ['a pupil without a connection', { offline: true }, 0, null, 0],
    ['a pupil at home', { isFamily: true }, 0, null, 0],
    ['a teacher', { isStudent: false }, 0, null, 0],
    ['a pupil whose standing is known', { mtcUserActive: { active: true, progress: 0 } }, 0, null, 0],
  ])('sends who takes part to the check: %s', async (_case, state, progress, target, mtcstage) => {
    Object.assign(store, state);
    activeUser.mockReturnValue(of({ active: true, progress }));
    expect(await service.reRouteIfActiveMtcUser()).toBe(target !== null);
    if (target) expect(router.navigate).toHaveBeenCalledWith([target], { queryParams: { mtcstage } });
    else expect(activeUser).not.toHaveBeenCalled();
  });

  it.each([
    ['has left is not kept for the next one', () => (store.user = { id: 5 })],
    ['has begun to play takes nobody out of the game', (waiting: AbortController) => waiting.abort()],
  ])('an answer that comes after the pupil %s', async (_case, goOn) => {
    // A subject holds the answer back, so that `goOn` can change the user or abort the wait
    // between question and answer.
    const answer = new Subject<MtcUserStatus>();
    const waiting = new AbortController();
    activeUser.mockReturnValue(answer);
    const sent = service.reRouteIfActiveMtcUser(false, waiting.signal);
    goOn(waiting);
    // In time, this answer would send the pupil to the check. The result false and the empty store
    // show that it was dropped.
    answer.next({ active: true, progress: 50 });
    expect(await sent).toBe(false);
    expect(store.mtcUserActive).toBeNull();
  });

  // The type is the game that the page's address names. Only the limits 50 and 100 count: at 10
  // game 1 is still due and at 60 game 2, so both pupils stay. At 100 nothing is pending, and the
  // type no longer matters.
  it.each([
    ['the warm-up is due', 0, '2', '/school/student/mtc/play/mtc?mtcstage=0'],
    ['the check is due', 50, '1', '/school/student/mtc/play/mtc?mtcstage=4'],
    // The service sends no progress between 0, 50 and 100 so far.
    ['the warm-up was begun only', 10, '1', null],
    ['the warm-up followed on that', 60, '2', null],
    ['the right page', 50, '2', null],
    ['all is done', 100, '2', '/school/student/game/home/'],
  ])('after a reload it asks where the pupil stands: %s', async (_case, progress, type, target) => {
    activeUser.mockReturnValue(of({ active: true, progress }));
    // Stands in for the type in the route, as no route is opened here.
    vi.spyOn(service, 'getGameId').mockResolvedValue(type);
    expect(await service.rerouteToCorrectMtcType()).toBe(target !== null);
    if (target) expect(router.navigateByUrl).toHaveBeenCalledWith(target, { replaceUrl: true });
    else expect(router.navigateByUrl).not.toHaveBeenCalled();
  });

  it('a warm-up whose score got lost is not played again, and its score is sent again', async () => {
    vi.spyOn(console, 'warn').mockReturnValue();
    // The first attempt fails and the next one succeeds, so there is a time in which the score
    // waits on the device.
    saveMtcWarmupGame.mockRejectedValueOnce(new Error('offline')).mockResolvedValue({ saved: true });
    activeUser.mockReturnValue(of({ active: true, progress: 0 }));
    // Only `setTimeout` is faked, which lets the test look at the state between the two attempts.
    // Promises run on as usual.
    vi.useFakeTimers({ toFake: ['setTimeout'] });
    const saved = TestBed.inject(WarmupScoreService).save(3);
    await vi.waitFor(() => expect(saveMtcWarmupGame).toHaveBeenCalledOnce());
    // The service still says 0, but `withWarmup` finds the waiting score and raises the progress
    // to 50. So the check is due and not the warm-up.
    expect(await service.reRouteIfActiveMtcUser()).toBe(true);
    expect(service.incompleteMtcGame()).toBe(true);
    await vi.runAllTimersAsync();
    await saved;
    vi.useRealTimers();
    expect(saveMtcWarmupGame.mock.calls).toEqual([[3], [3]]);
    // Once the score is sent, the service's word counts again, and here it still says 0.
    expect(await service.reRouteIfActiveMtcUser(true)).toBe(true);
    // The call before this had to be forced, because the store already held a standing and would
    // have ended it at once. With no score waiting, the 0 stays, and the warm-up is due again.
    expect(service.incompleteMtcGame()).toBe(false);
  });

  it("a pupil's warm-up is sent while that of the pupil before waits on the same tablet", async () => {
    vi.spyOn(console, 'warn').mockReturnValue();
    saveMtcWarmupGame.mockRejectedValueOnce(new Error('offline')).mockResolvedValue({ saved: true });
    vi.useFakeTimers({ toFake: ['setTimeout'] });
    const scores = TestBed.inject(WarmupScoreService);
    const waiting = scores.save(3);
    await vi.waitFor(() => expect(saveMtcWarmupGame).toHaveBeenCalledOnce());
    // Another pupil signs in while the 3 still waits, so the 5 belongs to user 8.
    store.user = { id: 8 };
    void scores.save(5);
    // The 5 has to go out before the timers are run to their end, so it can't have queued behind
    // the 3.
    await vi.waitFor(() => expect(saveMtcWarmupGame.mock.calls).toEqual([[3], [5]]));
    await vi.runAllTimersAsync();
    await waiting;
    vi.useRealTimers();
    // Still two calls after all timers have run: the 3 isn't sent again while another pupil is
    // signed in.
    expect(saveMtcWarmupGame).toHaveBeenCalledTimes(2);
  });

  it('a check whose result still waits to be sent is not taken again', async () => {
    // Such an entry makes `hasCompletedMtc` true, and `noteFinishedCheck` then raises the progress
    // from 50 to 100.
    Object.assign(store, { pendingGameSaves: [{ scGame: { is_mtc: true } }] });
    activeUser.mockReturnValue(of({ active: true, progress: 50 }));
    // With 100 nothing is pending, so this call sends nobody to the check. The next one finds that
    // standing in the store and returns true, because it leads the pupil away from the check's
    // page to the game's home.
    expect(await service.reRouteIfActiveMtcUser()).toBe(false);
    expect(await service.rerouteToCorrectMtcType()).toBe(true);
    expect(router.navigateByUrl).toHaveBeenCalledWith('/school/student/game/home/', { replaceUrl: true });
  });
});
