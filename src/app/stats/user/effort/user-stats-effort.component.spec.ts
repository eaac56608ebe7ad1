import { TestBed } from '@angular/core/testing';
import { MatIconTestingModule } from '@angular/material/icon/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { UserApi } from '#app/core/net/endpoints/account/user.api';
import { AppStore } from '#app/core/state/app.store';
import { UserStatsApi } from '#app/game/stats/user-stats.api';
import { UserStatsEffortComponent } from './user-stats-effort.component';

/** Of a day of March 2026 in Auckland, which is 13 hours ahead then. */
const midnight = (day: number) => Date.UTC(2026, 2, day, -13) / 1000;

it("counts a school's days by the school's clock, and each record for one day", async () => {
  // The 11th has begun at the school, and nowhere in Europe.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.UTC(2026, 2, 10, 12) });
  onTestFinished(() => void vi.useRealTimers());
  const records = [
    [4, 900],
    [5, 300],
    [6, 0],
    [10, 200],
    [11, 100],
  ].map(([day, secondsPlayed]) => ({
    id: midnight(day),
    secondsPlayed,
    numCoins: secondsPlayed * 10,
    numCorrect: day,
  }));
  const daystatHistory = async (_: number, from: number, to: number) =>
    records.filter(({ id }) => id >= from && id <= to);
  TestBed.configureTestingModule({
    imports: [MatIconTestingModule],
    providers: [
      provideTranslateService(),
      { provide: UserStatsApi, useValue: { daystatHistory } },
      { provide: UserApi, useValue: { gameLog: async () => ({ total: 0, data: [] }) } },
    ],
  });
  const store = TestBed.inject(AppStore);
  store.org = { id: 1, timezone: 'Pacific/Auckland' } as typeof store.org;
  const fixture = TestBed.createComponent(UserStatsEffortComponent);
  fixture.componentRef.setInput('user', { id: 7 });
  const element = fixture.nativeElement as HTMLElement;
  const texts = async (selector: string) => {
    await fixture.whenStable();
    return [...element.querySelectorAll(selector)].map(({ textContent }) => textContent.trim());
  };

  // The last week is from the 5th to today. The time is the average of the days with play: the 5th, the 10th and today.
  expect(await texts('.figure')).toEqual(['3m 20s', '6,000', '32']);
  expect(await texts('.played .day-number')).toEqual(['4', '5', '10', '11']);
  element.querySelector<HTMLElement>('mat-button-toggle button')?.click();
  expect(await texts('.figure')).toEqual(['1m 40s', '1,000', '11']);
});
