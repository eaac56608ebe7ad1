import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { BehaviorSubject, of, Subject } from 'rxjs';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { LogoutService } from '#app/core/session/logout.service';
import { OfflineGamesService } from '#app/core/session/offline/offline-games.service';
import type { PendingGame } from '#app/core/session/offline/pending-game';
import { AppStore } from '#app/core/state/app.store';
import { NetworkStatusService } from '#app/core/state/network-status.service';
import { OfflineIndicatorComponent } from './offline-indicator.component';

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
  Object.assign(TestBed.inject(AppStore), { user: { id: 7 }, pendingGameSaves: [game] });
  TestBed.createComponent(OfflineIndicatorComponent).detectChanges();
  expect(savePendingGames).not.toHaveBeenCalled();

  network.setOnline(true);
  TestBed.tick();
  expect(savePendingGames.mock.calls).toEqual([[7, expect.anything()]]);
});
