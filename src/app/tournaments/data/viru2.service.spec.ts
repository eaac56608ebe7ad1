/*
 * Checks how the service shares, stores and forgets answers, and how it numbers rows and gives
 * awards. One mock, `ask`, stands in for the API's methods, so its number of calls is the number
 * of requests that got past the cache. Every test starts with a new service, and with user 1 of
 * school 7, to which the sample rows belong.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import type { ViruEvent } from '#app/core/net/endpoints/tournament/viru-records';
import { Viru2Api } from '#app/core/net/endpoints/tournament/viru2.api';
import { AppStore } from '#app/core/state/app.store';
import { Viru2Service } from './viru2.service';

describe('Viru2Service', () => {
  const event = { id: 1, status: 'past' } as ViruEvent;
  const pupil = (userId: number, bandId: number, total: number, position: number) => ({
    userId,
    bandId,
    total,
    position,
    orgId: 7,
    className: `Class ${bandId}`,
  });
  // Pupils 1 and 2 share the first place, and pupil 3 is third with a score of 0. There is no
  // `autoRefresh`, so this answer is stored only for an event that is over.
  const pupils = { results: [pupil(1, 10, 50, 1), pupil(2, 11, 50, 1), pupil(3, 11, 0, 3)], count: 3, disabled: false };
  const ownSchool = { rankBy: 'total', onlyMySchool: true } as const;
  const ask = vi.fn();
  let service: Viru2Service;
  let store: AppStore;

  beforeEach(() => {
    ask.mockReset().mockResolvedValue(pupils);
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideTranslateService(),
        {
          provide: Viru2Api,
          useValue: new Proxy({}, { get: (_, name) => (name === 'ngOnDestroy' ? undefined : ask) }),
        },
      ],
    });
    store = TestBed.inject(AppStore);
    // Set before the service is created, because its constructor notes the current viewer as the
    // owner of what it stores.
    store.user = { id: 1 } as never;
    store.org = { id: 7 } as never;
    service = TestBed.inject(Viru2Service);
  });

  afterEach(() => vi.useRealTimers());

  // The class isn't part of the cache key, so the second call joins the running request. The
  // school's list keeps the server's places 1, 1, 3, while class 11 is numbered anew as 1, 2.
  it('answers overlapping calls from one request, each with its own class', async () => {
    const [school, band] = await Promise.all([
      service.pupilResults(1, event, 7, ownSchool),
      service.pupilResults(1, event, 7, { ...ownSchool, band: { id: 11, name: '' } }),
    ]);
    expect(ask).toHaveBeenCalledOnce();
    expect(school?.results.map(({ position }) => position)).toEqual([1, 1, 3]);
    expect(band).toMatchObject({
      count: 2,
      results: [
        { id: 'p2', position: 1 },
        { id: 'p3', position: 2 },
      ],
    });
  });

  it('gives awards to the own first three of a finished event, and for a score of 0 only to pupils', async () => {
    const awards = (page?: { results: { award: boolean }[] }) => page?.results.map(({ award }) => award);
    expect(awards(await service.pupilResults(1, event, 7, ownSchool))).toEqual([true, true, true]);
    expect(awards(await service.bandResults(event, 7, ownSchool))).toEqual([true, true, false]);
    // The key doesn't contain the status, so this call gets the stored rows of the finished event.
    // The awards go because they are worked out anew on each call.
    expect(awards(await service.bandResults({ ...event, status: 'present' }, 7, ownSchool))).not.toContain(true);
  });

  // The hidden first answer isn't stored, so the second load asks again. With `autoRefresh` 10
  // that answer lives (10 - 1) * 1000 = 9000 ms: it still serves at 8999 and is gone one
  // millisecond later.
  it('keeps an answer until a second before its update, and never a hidden one', async () => {
    vi.useFakeTimers();
    const load = () => service.schoolResults(event, 7, { rankBy: 'total' });
    ask.mockResolvedValueOnce({ ...pupils, disabled: true }).mockResolvedValue({ ...pupils, autoRefresh: 10 });
    await load();
    await load();
    vi.advanceTimersByTime(8999);
    await load();
    expect(ask).toHaveBeenCalledTimes(2);
    vi.advanceTimersByTime(1);
    await load();
    expect(ask).toHaveBeenCalledTimes(3);
  });

  it('keeps an answer that tells no update only once the event is over', async () => {
    // Both calls for the present event ask, the first for the past one asks and stores, and the
    // last is served from the store: three requests.
    for (const status of ['present', 'present', 'past', 'past'] as const) {
      await service.schoolResults({ ...event, status }, 7, { rankBy: 'total' });
    }
    expect(ask).toHaveBeenCalledTimes(3);
  });

  it('keeps classes by event, and leaves nothing to the next user', async () => {
    await service.loadClasses(event);
    service.activeViru = event;
    expect(service.classesThatPlayed(1)?.map(({ id }) => id)).toEqual([10, 11]);
    expect(service.classesThatPlayed(2)).toBeUndefined();
    store.user = { id: 2 } as never;
    // Runs the effect that compares the viewer with the owner. Without it the old classes would
    // still be there.
    TestBed.tick();
    expect(service.classesThatPlayed(1)).toBeUndefined();
    expect(service.activeViru).toBeNull();
  });
});
