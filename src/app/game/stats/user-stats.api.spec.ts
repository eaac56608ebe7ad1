/*
 * Runs heatmapHistory offline with a failing post, so that the answer times can only come from the
 * stored question cache.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { throwError } from 'rxjs';
import { QlvoApi } from '#app/core/net/clients/qlvo.api';
import { AppStore } from '#app/core/state/app.store';
import { Play2Store } from '#app/core/storage/play2.store';
import { UserStatsApi } from './user-stats.api';

it("without a connection the device's answer times stand in for the signed-in user, and for nobody else", async () => {
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: AppStore, useValue: { user: { id: 1 }, offline: true } },
      { provide: QlvoApi, useValue: { post: () => throwError(() => new Error('No network')) } },
      { provide: Play2Store, useValue: { questionCache: Promise.resolve({ 0: [1000, 2000], 1: [] }) } },
    ],
  });
  const api = TestBed.inject(UserStatsApi);
  // The mean of 1000 and 2000 is 1500, and an empty list gives 0. Object.values leaves out the
  // key, which is the current second.
  expect(Object.values((await api.heatmapHistory(1)).heatmaps)).toEqual([{ 0: 1500, 1: 0 }]);
  // User 2 isn't signed in here, so liveQuestionCache gives null, which becomes an empty heat map.
  expect(Object.values((await api.heatmapHistory(2)).heatmaps)).toEqual([{}]);
});
