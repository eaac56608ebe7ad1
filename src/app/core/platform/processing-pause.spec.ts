/*
 * Tests when the pause counts as active, under a faked clock and with a NestService whose get
 * rejects unless a test queues an answer. The table of times runs on the built-in window, the last
 * test on windows that the server sends. The clock must be set before the service is injected,
 * because the service reads the time while it is being created.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { TimeService } from '#app/core/display/time.service';
import { NestService } from '#app/core/net/clients/nest.service';
import { ProcessingPauseService } from './processing-pause.service';

const get = vi.fn(async (): Promise<unknown> => Promise.reject(new Error('no answer')));

describe('processing pause', () => {
  beforeEach(() =>
    TestBed.configureTestingModule({
      providers: [provideTranslateService(), { provide: NestService, useValue: { get } }],
    }),
  );
  afterEach(() => vi.useRealTimers());

  // Until the server has answered, the pause is from 08:45 to 10:00 on weekdays.
  it.each([
    ['a Monday at 08:44:59', '2026-01-12T08:44:59Z', 0, false],
    ['a Monday at 08:45', '2026-01-12T08:45:00Z', 0, true],
    ['a Monday at 09:59:59', '2026-01-12T09:59:59Z', 0, true],
    ['a Monday at 10:00', '2026-01-12T10:00:00Z', 0, false],
    ['a Monday in summer, by London time', '2026-07-13T07:50:00Z', 0, true],
    ['a Saturday', '2026-01-17T09:00:00Z', 0, false],
    ['a device that is five minutes fast', '2026-01-12T08:48:00Z', 300_000, false],
  ])('on %s', (_when, now, offset, active) => {
    vi.useFakeTimers({ now: new Date(now) });
    // Set before the service exists, for the same reason: with 300000 ms, 08:48 on the device
    // counts as 08:43, two minutes before the start.
    TestBed.inject(TimeService).timeOffsetMs = offset;
    // In July 07:50 UTC is 08:50 in London, so the summer row is active.
    expect(TestBed.inject(ProcessingPauseService).isActive()).toBe(active);
  });

  it('follows the server, and never starts on times that are none', async () => {
    vi.useFakeTimers({ now: new Date('2026-01-17T20:00:00Z') });
    get.mockResolvedValueOnce({ enabled: true, days: [6], startTime: '19:00', endTime: '21:00', timezone: 'UTC' });
    const pause = TestBed.inject(ProcessingPauseService);
    await vi.waitFor(() => expect(pause.isActive()).toBe(true));
    // Hour 25 fails the range check in atTime, so there is no end and the pause is off, although
    // 20:00 lies after the start.
    get.mockResolvedValueOnce({ ...pause.config(), endTime: '25:00' });
    await pause.loadConfig();
    expect(pause.isActive()).toBe(false);
  });
});
