import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { firstValueFrom, Subject } from 'rxjs';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { OfflineModeService } from '#app/core/session/offline/offline-mode.service';
import { AppStore } from '#app/core/state/app.store';
import { GameApi } from './game.api';
import { UserStatsService } from './user-stats.service';

it('what comes after the pupil has left is not kept for the next one', async () => {
  const answer = new Subject<unknown>();
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: OfflineModeService, useValue: {} },
      { provide: QlvoApi, useValue: { post: () => answer } },
    ],
  });
  const store = TestBed.inject(AppStore);
  store.user = { id: 1 };
  const asked = [
    firstValueFrom(TestBed.inject(UserStatsService).getHeatmap(1)),
    firstValueFrom(TestBed.inject(GameApi).soundCheckGames(1)),
  ];
  store.user = { id: 2 };
  answer.next([{ answers: '[]', total_score: 25, timestamp: '2026-12-01 10:00:00' }]);
  await Promise.all(asked);
  expect([store.userHeatmap, store.soundCheckGames]).toEqual([null, []]);
});
