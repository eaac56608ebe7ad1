/*
 * Checks what `MtcApi` hands to its HTTP client, using a stub in place of `NestService`, so no
 * request leaves the test.
 */
import { TestBed } from '@angular/core/testing';
import { NestService } from '#app/core/net/clients/nest.service';
import { MtcApi } from './mtc.api';

describe('MtcApi', () => {
  it('sends the pupils and the year of the call, and no empty list of years', async () => {
    const nest = { get: vi.fn(), patch: vi.fn() };
    TestBed.configureTestingModule({ providers: [{ provide: NestService, useValue: nest }] });
    const api = TestBed.inject(MtcApi);
    // The changes carry their own `userIds` and `year` on purpose: [9] and 1 must lose to the ids
    // of the pupils and to 2026.
    await api.updatePupils([{ id: 4 }, { id: 2 }], { accessArr: true, userIds: [9], year: 1 }, 2026);
    expect(nest.patch).toHaveBeenCalledWith('set', 'mtc/users', { accessArr: true, userIds: [4, 2], year: 2026 });
    await api.mtcTrustResults(110, 2026, [], [2025]);
    expect(nest.get).toHaveBeenCalledWith('mtc/trust/results/110/2026', { nationalYears: null, trustYears: [2025] });
  });
});
