/*
 * Checks how `EventTablesService` stores tables, using a fake API and fake timers so that the time
 * limit of 30 seconds passes at once.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { ViruApi } from '#app/core/net/endpoints/tournament/viru.api';
import { EventTablesService, type TableQuery } from './event-tables.service';

it('reads a table once for an event, and again after a read that was never answered', async () => {
  vi.useFakeTimers();
  // The first promise never settles, so nothing but the time limit can end that read.
  const bandResults2 = vi.fn().mockReturnValueOnce(new Promise(() => undefined));
  bandResults2.mockResolvedValue({ results: [], count: 0, disabled: false });
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideTranslateService(), { provide: ViruApi, useValue: { bandResults2 } }],
  });
  const service = TestBed.inject(EventTablesService);
  const query = { viru: { id: 7 }, orgId: 1, type: 'band', measure: 'total', filters: [], scope: 'all' };
  const read = () => service.table(query as unknown as TableQuery);

  const failed = vi.fn();
  // The handler is attached before time moves on; otherwise the rejection would be unhandled.
  read().catch(failed);
  await vi.advanceTimersByTimeAsync(30_000);
  expect(failed).toHaveBeenCalledOnce();
  await read();
  await read();
  // The calls are the unanswered read and the one after it. The last read used the stored table.
  expect(bandResults2).toHaveBeenCalledTimes(2);
  vi.useRealTimers();
});
