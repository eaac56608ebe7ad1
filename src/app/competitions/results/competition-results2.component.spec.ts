/*
 * Runs the results component on fake time against an API that answers, fails and answers again.
 * The test steps through two refresh intervals, comparing the shown score and time after each,
 * then destroys the component and checks that no further request is made.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { afterEach, expect, it, vi } from 'vitest';
import { BattleClock } from '#app/competitions/list/battle-clock';
import { NoticesService } from '#app/core/display/notices.service';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import { ProcessingPauseService } from '#app/core/platform/processing-pause.service';
import { AppStore } from '#app/core/state/app.store';
import { IconService } from '#app/kit/dv/icons/icon.service';
import { CompetitionResults2Component } from './competition-results2.component';
import { ResultsCsvService } from './results-csv.service';

// Runs after a failed test too, so the fake clock can't leak into another one.
afterEach(() => vi.useRealTimers());

it('keeps a leaderboard and its time through a failed update, tries again, and stops when it is gone', async () => {
  // `Date` is faked along with the timers, so the time of the last update moves on with the
  // advanced minutes. Other scheduling stays real.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] });
  const answer = (userAvg: number) => ({ results: [{ bandId: 1, name: 'Robins', userAvg }] });
  // First load: 11. Second: rejected. The third and any later one: 22.
  const getRecurringGroupScores = vi
    .fn()
    .mockResolvedValueOnce(answer(11))
    .mockRejectedValueOnce(new Error('no connection'))
    .mockResolvedValue(answer(22));
  // The clock stands still at 5, so the battle can't change between running and completed during
  // the test, which would load the scores once more and upset the count.
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: BattleClock, useValue: { now: signal(5) } },
      { provide: NoticesService, useValue: {} },
      { provide: ResultsCsvService, useValue: {} },
      { provide: CompetitionApi, useValue: { getRecurringGroupScores } },
      { provide: ProcessingPauseService, useValue: { isActive: signal(false) } },
      { provide: IconService, useValue: {} },
    ],
  });
  TestBed.inject(AppStore).isStudent = true;
  const fixture = TestBed.createComponent(CompetitionResults2Component);
  fixture.componentRef.setInput('competition', { id: 1, startTs: 1, endTs: 2 });
  fixture.componentRef.setInput('autoRefresh', true);
  // Lets the given time pass, waits for rendering, then returns the text of the first score and of
  // the note with the time.
  const shownAfter = async (ms: number) => {
    await vi.advanceTimersByTimeAsync(ms);
    await fixture.whenStable();
    return ['.track b', '.note'].map((part) => (fixture.nativeElement as HTMLElement).querySelector(part)?.textContent);
  };

  // No time has to pass for the first load; advancing by 0 only lets its promises settle.
  const [first, firstTime] = await shownAfter(0);
  expect(first).toBe('11');
  // The request at one minute fails, so both texts must be the old ones.
  expect(await shownAfter(60_000)).toEqual(['11', firstTime]);
  const [next, nextTime] = await shownAfter(60_000);
  expect([next, nextTime === firstTime]).toEqual(['22', false]);

  // 180 seconds would be enough for three more updates, yet the count must stay at the three
  // requests made before.
  fixture.destroy();
  await vi.advanceTimersByTimeAsync(180_000);
  expect(getRecurringGroupScores).toHaveBeenCalledTimes(3);
});
