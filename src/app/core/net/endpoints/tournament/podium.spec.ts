/*
 * Runs the client on an HTTP client that never answers, so only the time limits can end a read.
 * Fake timers pass the two limits one after the other, and the recorded addresses show which API
 * was asked each time.
 */
import { HttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { NEVER } from 'rxjs';
import { Podium } from './podium';

it('gives up a read that is never answered: first at the leaderboard API, then at the user API', async () => {
  vi.useFakeTimers();
  vi.spyOn(console, 'warn').mockImplementation(() => undefined);
  const request = vi.fn((_method: string, _url: string) => NEVER);
  TestBed.configureTestingModule({
    providers: [provideTranslateService(), { provide: HttpClient, useValue: { request } }],
  });
  const podium = TestBed.inject(Podium);
  // The status check in the constructor goes through the same mock, so its address is filtered out
  // here.
  const asked = () => request.mock.calls.map(([, url]) => url).filter((url) => url.endsWith('/totv/7/stats'));
  const failed = vi.fn();
  podium.get('totv/7/stats').catch(failed);

  await vi.waitFor(() => expect(asked()).toHaveLength(1));
  await vi.advanceTimersByTimeAsync(30_000);
  await vi.waitFor(() => expect(asked()).toHaveLength(2));
  expect(asked()).toEqual([expect.stringContaining('/podium/'), expect.stringContaining('/user/')]);
  expect(failed).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(30_000);
  expect(failed).toHaveBeenCalledOnce();
  vi.useRealTimers();
  vi.restoreAllMocks();
});
