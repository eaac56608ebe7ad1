/*
 * Renders the bar over faked client, game and logout services, and drives it through `retryStatus`
 * and `NetworkStatusService`. The first test moves a fake clock through the repeated reachability
 * checks; the second goes from offline to online with a game waiting and looks at what is sent.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { BehaviorSubject, of, Subject } from 'rxjs';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import type { RetryStatus } from '#app/core/net/clients/legacy-rules';
import { LogoutService } from '#app/core/session/logout.service';
import { OfflineGamesService } from '#app/core/session/offline/offline-games.service';
import type { PendingGame } from '#app/core/session/offline/pending-game';
import { AppStore } from '#app/core/state/app.store';
import { NetworkStatusService } from '#app/core/state/network-status.service';
import { OfflineIndicatorComponent } from './offline-indicator.component';

// Runs after a failed test too, so the fake clock can't leak into the next one.
afterEach(() => vi.useRealTimers());

test('a lost answer is no lost connection for long', async () => {
  vi.useFakeTimers();
  const retryStatus = new Subject<RetryStatus>();
  // The first check fails and later ones succeed, so after 2000 ms the message still stands and
  // after 4000 ms it is gone.
  const isReachable = vi.fn().mockResolvedValueOnce(false).mockResolvedValue(true);
  const api = { retryStatus, retryRequestsSubject: new BehaviorSubject(null), isReachable };
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: QlvoApi, useValue: api },
      { provide: OfflineGamesService, useValue: {} },
      { provide: LogoutService, useValue: {} },
    ],
  });
  TestBed.inject(NetworkStatusService).setOnline(true);
  const fixture = TestBed.createComponent(OfflineIndicatorComponent);
  // The first pass runs the effects, so that the interval exists before the clock moves; the
  // second renders what the passing time has changed.
  const bar = async (ms: number) => {
    fixture.detectChanges();
    await vi.advanceTimersByTimeAsync(ms);
    fixture.detectChanges();
    return (fixture.nativeElement as HTMLElement).textContent;
  };
  expect(await bar(0)).toBe('');
  retryStatus.next('offline');
  expect(await bar(2000)).toContain('noInternetConnection');
  expect(await bar(2000)).toBe('');
});

test('a game that had to wait is sent once the connection is back, on whatever page', () => {
  const savePendingGames = vi.fn(() => of('[]'));
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: QlvoApi, useValue: { retryStatus: new Subject(), retryRequestsSubject: new BehaviorSubject(null) } },
      { provide: OfflineGamesService, useValue: { savePendingGames } },
      { provide: LogoutService, useValue: { afterPage: () => null } },
    ],
  });
  const network = TestBed.inject(NetworkStatusService);
  network.setOnline(false);
  const game = { gameName: 'f-1700000000-0' } as PendingGame;
  // The user is needed as well as the game: without an id `retrySaves` returns before it sends
  // anything.
  Object.assign(TestBed.inject(AppStore), { user: { id: 7 }, pendingGameSaves: [game] });
  TestBed.createComponent(OfflineIndicatorComponent).detectChanges();
  expect(savePendingGames).not.toHaveBeenCalled();

  network.setOnline(true);
  // Runs the effect that notices the connection. `retrySaves` reaches `savePendingGames` before
  // its first `await` gives way, so the call can be checked at once.
  TestBed.tick();
  expect(savePendingGames.mock.calls).toEqual([[7, expect.anything()]]);
});
