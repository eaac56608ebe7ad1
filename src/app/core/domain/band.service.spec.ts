/*
 * Runs the real `BandService` with the real stores, while the server calls and the dialogs are
 * mocks. Each test sets what the mocked endpoint answers, calls the service, and then checks both
 * what comes back and what was left in `AppStore`, since the service also updates the shared state
 * there. The tests cover loading, describing and deleting classes, teleport codes, and a pupil's
 * own classes and shop lock. The stores are emptied or built anew before each test, because state
 * left behind would change the results.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { firstValueFrom, of, throwError } from 'rxjs';
import { DataService } from '#app/core/net/clients/data.service';
import { DvApi } from '#app/core/net/clients/dv.api';
import { BandApi } from '#app/core/net/endpoints/school/band.api';
import type { OrgRecord, UserRecord } from '#app/core/session/account/session-records';
import { AppStore } from '#app/core/state/app.store';
import { FamilyStore } from '#app/core/storage/family.store';
import { StorageService } from '#app/core/storage/storage.service';
import type { BandRecord } from './band-record';
import { BandService } from './band.service';
import { ConfirmationService } from './confirmation.service';

describe('BandService', () => {
  const bandApi = {
    favBands: vi.fn(),
    get: vi.fn(),
    ungrouped: vi.fn(),
    getShopStatus: vi.fn(),
    studentBandList: vi.fn(),
    teleport: vi.fn(),
  };
  const confirmation = { ask: vi.fn(), alert: vi.fn() };
  const data = { post: vi.fn(() => of({ success: true })) };
  let store: AppStore;
  let bands: BandService;

  beforeEach(async () => {
    // This forgets the recorded calls but not the answers set with `mockReturnValue`, so a test
    // must set each answer that it depends on.
    vi.clearAllMocks();
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: BandApi, useValue: bandApi },
        { provide: DvApi, useValue: {} },
        { provide: DataService, useValue: data },
        { provide: ConfirmationService, useValue: confirmation },
      ],
    });
    // a family that another test file has left there would be taken for this one
    await TestBed.inject(StorageService).clear();
    store = TestBed.inject(AppStore);
    store.org = { id: 7 } as OrgRecord;
    bands = TestBed.inject(BandService);
  });

  it('cleans and sorts the list', async () => {
    bandApi.favBands.mockReturnValue(
      of([
        { id: '1', name: 'Class 10', userCount: '3', wonde: '0', hasShopLock: '0', shopLockEndTs: 0 },
        { id: 2, name: 'Class 1', userCount: 0 },
        { id: 3, name: 'class 2 &amp;amp; more', userCount: 1, wonde: '1', hasShopLock: 1, shopLockEndTs: '170' },
      ]),
    );
    const list = await firstValueFrom(bands.getBands$$());
    // "Class 1" comes last because it has no pupils. Among the others 2 sorts before 10, and the
    // case of "class" doesn't count. The name escaped twice ends with a single ampersand.
    expect(list.map((band) => band.name)).toEqual(['class 2 & more', 'Class 10', 'Class 1']);
    expect(list[1]).toMatchObject({ id: 1, userCount: 3, wondeSync: false, hasShopLock: false, shopLockEndTs: null });
    expect(list[0]).toMatchObject({ wondeSync: true, hasShopLock: true, shopLockEndTs: 170 });
    expect(store.bands).toBe(list);
  });

  it('keeps the known list when it cannot be loaded, also in a family without a connection', async () => {
    const known = [{ id: 1, name: 'A', band_type: 'maths' }] as BandRecord[];
    // An answer of null stands for a failed load. The list already in the store must come back as
    // the same object, not as an empty one.
    bandApi.favBands.mockReturnValue(of(null));
    store.bands = known;
    expect(await firstValueFrom(bands.getBands$$())).toBe(known);

    store.isFamily = true;
    TestBed.inject(FamilyStore).bands = known;
    // With nothing left in `AppStore`, the list can only come from `FamilyStore`, whose copy must
    // also outlast the failed load.
    store.bands = null;
    expect(await firstValueFrom(bands.getBands$$())).toEqual(known);
    expect(await TestBed.inject(FamilyStore).bands).toEqual(known);
  });

  it('describes the pupils of a class', async () => {
    store.bands = [{ id: 5, name: 'A', band_type: 'maths', favourite: true, userCount: 9 }];
    // The pupils arrive under the older name `students` and must come out as `users`. The speed
    // arrives as text and is rounded only for display: 3.456 stays the number and "3.46s" is
    // shown. The pin is text too, so that its leading zero counts and "04" gives two entries.
    bandApi.get.mockReturnValue(
      of({ id: 5, name: 'A', band_type: 'maths', students: [{ id: 1, average_time: '3.456', pin: '04' }, { id: 2 }] }),
    );
    const band = await firstValueFrom(bands.getBand$(5));
    expect(band?.favourite).toBe(true);
    expect(band?.users?.[0]).toMatchObject({ speed: 3.456, speed_string: '3.46s', last_login: '-' });
    expect(band?.users?.[0].pins).toMatchObject([{ name: 'Panda' }, { name: 'Lion' }]);
    expect(band?.users?.[1]).toMatchObject({ speed: null, speed_string: '-', maths_band: { id: 5 }, pins: [] });
    // Loading the detail also corrects the list in the store: the count of 9 gives way to the two
    // pupils received.
    expect(store.bands[0].userCount).toBe(2);

    // An error in the answer must give an empty list of pupils, although the class passed in
    // already carries two.
    bandApi.get.mockReturnValue(of({ error: 'notFound' }));
    expect(await bands.getStudentsForBand(band!)).toEqual([]);
  });

  it('deletes classes only when the user agrees', async () => {
    const classes = [{ id: 5, name: '<b>A</b>', band_type: 'maths' }] as BandRecord[];
    confirmation.ask.mockResolvedValueOnce(false);
    // When the user declines, the stream may complete without a value, and `firstValueFrom` would
    // then reject; the default value prevents that.
    await firstValueFrom(bands.deleteBands(classes), { defaultValue: null });
    expect(data.post).not.toHaveBeenCalled();
    confirmation.ask.mockResolvedValueOnce(true);
    await firstValueFrom(bands.deleteBands(classes));
    expect((data.post.mock.lastCall as unknown[]).slice(1, 3)).toEqual([{ bandids: [5], orgid: 7 }, 'delete_bands']);
  });

  it('explains why a teleport code is refused', async () => {
    // A refusal can come as a normal answer with an `error` or as a thrown error with a `status`.
    // Both must lead to the same alert and to null.
    for (const refusal of [of({ error: 'full' }), throwError(() => ({ name: 'ERROR', status: 'full' }))]) {
      bandApi.teleport.mockReturnValue(refusal);
      expect(await firstValueFrom(bands.teleport('123'))).toBeNull();
      expect(confirmation.alert).toHaveBeenLastCalledWith('serviceMessage.teleport', 'serviceMessage.teleportFull');
    }
    // An error that isn't a refusal must reach the caller instead of being turned into null.
    bandApi.teleport.mockReturnValue(throwError(() => new Error('no connection')));
    await expect(firstValueFrom(bands.teleport('123'))).rejects.toThrow('no connection');
  });

  it("fetches a pupil's classes once, and keeps none for the next pupil", async () => {
    bandApi.studentBandList.mockResolvedValue({ maths: { id: 5, name: 'A' }, pastoral: null });
    store.user = { id: 1 } as UserRecord;
    // This request starts for pupil 1 and isn't awaited, so the user changes while it is under
    // way. Its answer then belongs to nobody and must not be stored for pupil 2.
    const late = bands.loadStoreUserBands();
    store.user = { id: 2 } as UserRecord;
    await late;
    expect(store.studentMaths).toBeNull();
    await bands.loadStoreUserBands();
    await bands.loadStoreUserBands();
    expect(store.studentMaths?.id).toBe(5);
    // One call was for pupil 1 and one for pupil 2; the second load for pupil 2 finds the classes
    // in the store.
    expect(bandApi.studentBandList).toHaveBeenCalledTimes(2);
  });

  it("closes and reopens the shop of the pupil's class", async () => {
    store.user = { id: 1, bands: [{ id: 5, name: 'A' }] } as UserRecord;
    // The class id comes as text here but is a number in the pupil's `bands`, and the two must
    // still match for the lock to take effect.
    bandApi.getShopStatus.mockResolvedValueOnce({ isLocked: true, bandId: '5', endTs: 4_000_000_000 });
    expect(await bands.syncShopStatus(5)).toBe(true);
    expect(store.isShopLocked()).toBe(true);
    bandApi.getShopStatus.mockResolvedValueOnce({ isLocked: false, bandId: '5', endTs: 0 });
    expect(await bands.syncShopStatus(5)).toBe(false);
    expect(store.isShopLocked()).toBe(false);
  });
});
