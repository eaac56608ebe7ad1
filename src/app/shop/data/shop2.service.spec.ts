/*
 * Runs the real `Shop2Service` and `Shop2Store` against a fake server, then checks what the shop's
 * streams and the user's record hold. `openShop` sets up user 7, loads the shop once and hands
 * back the fakes. Answers that a test replaces after that count only for later calls. Several
 * tests start calls without awaiting them, as the order in which changes queue up is what they
 * check.
 */
import { TestBed } from '@angular/core/testing';
import { SummaryCache } from '#app/core/net/clients/summary-cache';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import { FeatureService } from '#app/core/platform/feature.service';
import type { UserRecord } from '#app/core/session/account/session-records';
import { OfflineGamesService } from '#app/core/session/offline/offline-games.service';
import { StatsCopiesService } from '#app/core/session/offline/stats-copies.service';
import { AppStore } from '#app/core/state/app.store';
import type { Prop } from '#app/kit/avatar/prop-catalogue.service';
import type { EquipResult } from './shop-records';
import { Shop2Api } from './shop2.api';
import { EmptyPurchaseError, Shop2Service } from './shop2.service';
import { Shop2Store } from './shop2.store';

/**
 * `ts` equals the id, so the cap and the wig can also serve as purchase records, bought at 1 and
 * 2.
 */
const [cap, wig, crown] = [1, 2, 3].map((id) => ({ id, coins: 100, name: `Item ${id}`, ts: id }) as Prop);
const wearing = (id: number): EquipResult => ({ equippedIds: [id], removableIds: [id], avatar: `avatar_${id}.png` });
const info = {
  ...wearing(1),
  propIds: [3],
  ownedIds: [cap, wig],
  collections: [],
  finance: { total: 250, lifetime: 900 },
  status: { isLocked: false },
};

async function openShop({ hasUnsent = false } = {}) {
  const api = {
    allProps: async () => [cap, wig, crown],
    shopInfo: vi.fn(async () => info),
    buy: vi.fn(),
    equip: vi.fn(),
  };
  const summary = { clear: vi.fn() };
  TestBed.configureTestingModule({
    providers: [
      { provide: Shop2Api, useValue: api },
      { provide: FeatureService, useValue: {} },
      { provide: ErrorReportService, useValue: { captureMessage: vi.fn() } },
      { provide: SummaryCache, useValue: summary },
      { provide: OfflineGamesService, useValue: { hasUnsent: async () => hasUnsent } },
      { provide: StatsCopiesService, useValue: { save: vi.fn() } },
    ],
  });
  const store = TestBed.inject(AppStore);
  // Has to come before `initData`: without a user the service notes neither avatar nor coins.
  store.user = { id: 7 } as UserRecord;
  // The server says 250, so the balance after the load shows which figure was taken: 250 as a
  // rule, 400 while a game is unsent.
  store.userStats = { ...store.userStats, coins: 400 };
  const service = TestBed.inject(Shop2Service);
  await service.initData();
  return { api, service, store, summary, shop: TestBed.inject(Shop2Store) };
}

describe('Shop2Service', () => {
  it('takes the coins once, and keeps the outfit, when the load after a purchase fails', async () => {
    const { api, service, store, shop } = await openShop();
    // Dressing changes `ownedItems$` but not `shopInfo$`, which still has the cap as equipped. A
    // purchase booked from the latter would put the cap back on.
    api.equip.mockResolvedValue(wearing(2));
    await service.equip(wig);
    api.buy.mockResolvedValue({ id: 3 });
    api.shopInfo.mockRejectedValue(new Error('offline'));

    // The second call finds the first still in `purchases` and gets the same promise.
    expect(await Promise.all([service.buy(crown), service.buy(crown)])).toEqual([true, true]);
    expect(api.buy).toHaveBeenCalledOnce();
    // No load succeeded, so the balance is worked out here: 250 - 100 = 150.
    expect([shop.saleItems$.value, shop.outdated$.value, store.userStats.coins]).toEqual([[], true, 150]);
    expect(shop.ownedItems$.value?.map(({ equipped }) => equipped)).toEqual([false, true, false]);
  });

  it('leaves the pupil the coins of a game that is still being sent', async () => {
    const { api, service, store } = await openShop({ hasUnsent: true });
    expect(store.userStats.coins).toBe(400);
    api.buy.mockResolvedValue({ id: 3 });
    await service.buy(crown);
    // The server's 250 is passed over, and the price comes off the local balance: 400 - 100 = 300.
    expect(store.userStats.coins).toBe(300);
  });

  it('takes an empty answer for no purchase', async () => {
    const { service, shop } = await openShop();
    // `buy` has no answer set, so the mock gives undefined.
    await expect(service.buy(crown)).rejects.toBeInstanceOf(EmptyPurchaseError);
    expect(shop.saleItems$.value).toEqual([crown]);
  });

  it.each([{ status: 0 }, { status: 409 }])(
    'takes what is owned for bought, though the answer was %j',
    async (lost) => {
      const { api, service, store, shop } = await openShop();
      api.buy.mockRejectedValue(lost);
      // After the failed request the service finds item 3 among these `ownedIds`. The load that
      // follows gets the same answer and takes its total of 150 as it is, without subtracting the
      // price again.
      api.shopInfo.mockResolvedValue({
        ...info,
        propIds: [],
        ownedIds: [cap, wig, crown],
        finance: { total: 150, lifetime: 900 },
      });
      expect(await service.buy(crown)).toBe(true);
      expect(shop.saleItems$.value).toEqual([]);
      expect(store.userStats.coins).toBe(150);
    },
  );

  it('dresses in turn; answers after the page was left reach the user alone', async () => {
    const { api, service, store, shop } = await openShop();
    let answer!: (result: EquipResult) => void;
    api.equip.mockReturnValueOnce(new Promise((resolve) => (answer = resolve))).mockResolvedValueOnce(wearing(2));
    // `initData` notes visit 0 here, before `clear` raises it to 1, so its load may no longer fill
    // the shop. It waits for both outfits.
    const all = Promise.all([service.equip(cap), service.equip(wig), service.initData()]);
    shop.clear();
    // Pending promise callbacks run before this timer, so a second request that didn't wait its
    // turn would have been sent by now.
    await new Promise((resolve) => setTimeout(resolve));
    expect(api.equip).toHaveBeenCalledOnce();

    // The load comes last and sets the user's avatar too. With `avatar_1.png` it would undo the
    // wig.
    api.shopInfo.mockResolvedValue({ ...(await api.shopInfo()), avatar: 'avatar_2.png' });
    answer(wearing(1));
    await all;
    expect(store.user).toMatchObject({ image: 'avatar_2.png', gameAvatar: 'avatar_2.png' });
    expect([shop.shopInfo$.value, shop.avatar$.value]).toEqual([null, null]);
  });

  it('opens and dresses again although an answer takes too long, and leaves it so when that one is lost', async () => {
    const { api, service, shop } = await openShop();
    vi.useFakeTimers();
    let lose!: (failure: object) => void;
    api.equip.mockReturnValueOnce(new Promise((_, reject) => (lose = reject))).mockResolvedValueOnce(wearing(2));
    const first = service.equip(cap);
    const next = Promise.all([service.equip(wig), service.initData()]);
    // Longer than the 15 seconds that the queue waits for one change, so the wig is requested
    // while the cap's answer is still open.
    await vi.advanceTimersByTimeAsync(20_000);
    vi.useRealTimers();
    api.shopInfo.mockResolvedValue({ ...info, ...wearing(2) });
    await next;
    // The cap is no longer the latest change. Repeating it would be a third `equip` and take off
    // the wig, so the service applies the outfit from `shopInfo` instead.
    lose({ status: 0 });
    await first;
    expect(api.equip).toHaveBeenCalledTimes(2);
    expect(shop.avatar$.value).toBe('avatar_2.png');
  });

  it('buys nothing for the next user of the device', async () => {
    const { api, service, store } = await openShop();
    const purchase = service.buy(crown);
    // `buy` has noted user 7, but its queued part runs only after this line. An `await` in between
    // could let the request go out.
    store.user = { id: 8 } as UserRecord;
    await expect(purchase).rejects.toThrow();
    expect(api.buy).not.toHaveBeenCalled();
  });

  it('leaves a reload nothing of the old outfit, even before the server has answered', async () => {
    const { api, service, summary } = await openShop();
    // The first load noted a new avatar and so has cleared already.
    summary.clear.mockClear();
    api.equip.mockImplementation(async () => {
      // Checked during the request, because noting the new avatar clears once more afterwards.
      expect(summary.clear).toHaveBeenCalledOnce();
      return wearing(2);
    });
    await service.equip(wig);
  });

  it('keeps the avatar under which a hidden user plays', async () => {
    const { api, service, store } = await openShop();
    // With `anonymise` set, `gameAvatar` is carried over and only `image` follows the answer.
    store.user = { ...store.user!, gameAvatar: 'plain.png', qlvo: { anonymise: true } };
    api.equip.mockResolvedValue(wearing(2));
    await service.equip(wig);
    expect(store.user).toMatchObject({ image: 'avatar_2.png', gameAvatar: 'plain.png' });
  });
});
