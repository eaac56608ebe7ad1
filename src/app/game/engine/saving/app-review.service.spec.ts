/*
 * Takes one review request up to the point where the dialog would open, and checks that a game
 * begun in the meantime stops it. The stubs meet the other conditions, such as 9 days played where
 * 7 are needed.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';
import { AppInfoService } from '#app/core/config/app-info.service';
import { PhoneService } from '#app/core/platform/phone/phone.service';
import { AppStore } from '#app/core/state/app.store';
import { GameApi } from '#app/game/stats/game.api';
import { UserStatsService } from '#app/game/stats/user-stats.service';
import { AppReviewService } from './app-review.service';

it.each([
  ['while the results show', false, 1],
  ['never over the next game', true, 0],
])('a happy pupil is asked for a review %s', async (_when, playsAgain, times) => {
  // Only the status "requested" is noted in the settings, so this reply ends the request without a
  // call to save anything.
  const requestReview = vi.fn(async () => ({ status: 'refused' }));
  const plugin = () => ({ isSupported: async () => ({ supported: true }), requestReview });
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: UserStatsService, useValue: {} },
      { provide: PhoneService, useValue: { plugin } },
      { provide: GameApi, useValue: { appReviewStatus: () => of({ daysPlayed: 9, atmPassed: true }) } },
    ],
  });
  TestBed.inject(AppStore).isMobileBuild = true;
  TestBed.inject(AppInfoService).deviceType = 'android';
  const reviews = TestBed.inject(AppReviewService);
  reviews.gameBegins();
  const [speedBefore, uploaded] = [3, Promise.resolve(true)];
  const asked = reviews.reviewAppStore('garage', speedBefore, uploaded);
  // The request noted the count 1 before its first wait. This call makes it 2, so the comparison
  // just before the dialog fails.
  if (playsAgain) reviews.gameBegins();
  await asked;
  expect(requestReview).toHaveBeenCalledTimes(times);
});
