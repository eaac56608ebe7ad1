import { inject, Service } from '@angular/core';
import { hasLostAnswer } from '#app/core/net/clients/answer-of';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { SummaryCache } from '#app/core/net/clients/summary-cache';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import { FeatureService } from '#app/core/platform/feature.service';
import { withTimeout } from '#app/core/platform/with-timeout';
import { OfflineGamesService } from '#app/core/session/offline/offline-games.service';
import { StatsCopiesService } from '#app/core/session/offline/stats-copies.service';
import { AppStore } from '#app/core/state/app.store';
import { FeatureKey } from '#app/core/state/codes';
import type { Prop } from '#app/kit/avatar/prop-catalogue.service';
import { despiteLostAnswer } from '#app/kit/state/despite-lost-answer';
import { buildCollections, buildOwned, idsToProps, processOwnedProps } from './shop-lists';
import type { EquipResult, ShopInfo } from './shop-records';
import { Shop2Api } from './shop2.api';
import { Shop2Store } from './shop2.store';

interface ShopPromoBanner {
  /** The `group` of the collections that belong to the promotion. */
  key: string;
  /** The banner is shown only to schools that have this feature. */
  featureKey: FeatureKey;
  title: string;
  subtitle: string;
  icon: string;
  ctaText: string;
}

const shopPromoBanners: readonly ShopPromoBanner[] = [
  {
    key: 'mens-football-world-cup-2026',
    featureKey: FeatureKey.mensFootballWorldCup2026,
    title: 'SHOP.mensFootballWorldCup2026.title',
    subtitle: 'SHOP.mensFootballWorldCup2026.subtitle',
    icon: 'championship-trophy-v1',
    ctaText: 'SHOP.mensFootballWorldCup2026.cta',
  },
];

/** Milliseconds. The next change waits no longer for the one before, whose answer may never come. */
const patienceMs = 15_000;

/** Stands for a load that the shop's page hasn't asked for. */
const noVisit = -1;

/** The server has answered, but not that the item was bought. */
export class EmptyPurchaseError extends Error {
  constructor() {
    super('Something went wrong with your purchase. Check your items before trying again.');
  }
}

/**
 * Loads the shop, buys items and dresses the avatar. It also brings the user's avatar and coins up to date everywhere
 * else.
 */
@Service()
export class Shop2Service {
  private readonly api = inject(Shop2Api);
  private readonly features = inject(FeatureService);
  private readonly offlineGames = inject(OfflineGamesService);
  private readonly reports = inject(ErrorReportService);
  private readonly shop = inject(Shop2Store);
  private readonly store = inject(AppStore);
  private readonly summary = inject(SummaryCache);
  private readonly statsCopies = inject(StatsCopiesService);

  /**
   * The last change to the avatar or the coins. The next one waits for it: each answer has the whole outfit, so answers
   * must come in the order of the changes.
   */
  private lastChange: Promise<unknown> = Promise.resolve();
  private readonly purchases = new Map<number, Promise<true>>();
  private lastLoad = 0;
  private lastDressing = 0;

  /** The promotions that are running for this school. */
  get enabledGroups(): ShopPromoBanner[] {
    return shopPromoBanners.filter(({ featureKey }) => this.features.isFeatureEnabled(featureKey));
  }

  async initData(): Promise<void> {
    const { visit } = this.shop;
    // The avatar may still be changing, and the shop must be loaded after that.
    await this.lastChange;
    return this.load(visit);
  }

  /** Brings the user's avatar and coins up to date after a change that wasn't made in the shop. */
  renewUser(): Promise<void> {
    return this.inTurn(() => this.load(noVisit));
  }

  async refreshLockStatus(): Promise<void> {
    const status = await this.api.shopStatus();
    const info = this.shop.shopInfo$.value;
    if (info && info.status.isLocked !== status.isLocked) this.shop.shopInfo$.next({ ...info, status });
  }

  /**
   * Buys an item, and rejects only if nothing was bought. If the same item is being bought already, this gives the
   * result of that purchase.
   */
  buy(item: Prop): Promise<true> {
    const { visit } = this.shop;
    const userId = this.store.user?.id;
    const purchase =
      this.purchases.get(item.id) ??
      this.inTurn(() => this.purchase(item, visit, userId))
        .catch((error: unknown) => {
          // The answer may have been lost, or the coins were spent on another device. The shop is loaded anew, to show
          // what is true.
          if (this.store.isStillHere(userId)) void this.inTurn(() => this.load(visit)).catch(() => undefined);
          throw error;
        })
        .finally(() => this.purchases.delete(item.id));
    this.purchases.set(item.id, purchase);
    return purchase;
  }

  equip(item: Prop): Promise<void> {
    return this.equipMulti([item]);
  }

  equipMulti(items: readonly Prop[]): Promise<void> {
    return this.dress(() => this.api.equip(items.map(({ id }) => id)));
  }

  remove(item: Prop): Promise<void> {
    return this.dress(() => this.api.remove(item.id));
  }

  equipmentChanged({ equippedIds, removableIds, avatar }: EquipResult): void {
    const { shop } = this;
    this.noteAvatar(avatar);
    const info = shop.shopInfo$.value;
    if (!info) return;
    const owned = processOwnedProps(shop.ownedItems$.value ?? [], equippedIds, removableIds);
    shop.ownedItems$.next(owned);
    shop.avatar$.next(avatar);
    shop.collections$.next(buildCollections(info.collections, owned, shop.saleItems$.value ?? []));
  }

  /** How far the page is scrolled. In every layout it is the window that scrolls. */
  scrollYPos(): number {
    return document.documentElement.scrollTop || document.body.scrollTop;
  }

  /**
   * @param visit the value of `visit` when this was asked for; if the page has been left since, only the user's avatar
   * and coins are brought up to date
   * @param spent coins that were paid since the last load
   */
  private async load(visit: number, spent = 0): Promise<void> {
    const load = ++this.lastLoad;
    const userId = this.store.user?.id;
    const [info, catalogue, isBehind] = await Promise.all([
      this.api.shopInfo(),
      this.api.allProps(true),
      // The service doesn't know yet what these games have earned.
      this.offlineGames.hasUnsent(Number(userId)),
    ]);
    if (!this.store.isStillHere(userId)) return;
    const isShown = !!this.shop.shopInfo$.value;
    if (isShown && load !== this.lastLoad) return;
    if (isShown || visit === this.shop.visit) {
      this.publish(info, catalogue);
      this.shop.outdated$.next(null);
    }
    this.noteAvatar(info.avatar);
    this.noteCoins(isBehind ? (this.store.userStats.coins ?? 0) - spent : info.finance.total);
  }

  private publish(info: ShopInfo, catalogue: Prop[]): void {
    const { shop } = this;
    const onSale = idsToProps(info.propIds, catalogue);
    const owned = processOwnedProps(buildOwned(info.ownedIds, catalogue), info.equippedIds, info.removableIds);
    shop.allItems$.next(catalogue);
    shop.shopInfo$.next(info);
    shop.saleItems$.next(onSale);
    shop.ownedItems$.next(owned);
    shop.avatar$.next(info.avatar);
    shop.collections$.next(buildCollections(info.collections, owned, onSale));
  }

  private async purchase(item: Prop, visit: number, userId: number | undefined): Promise<true> {
    if (!this.store.isStillHere(userId)) throw new Error('The user who wanted to buy has left');
    const answer = await despiteLostAnswer(
      () => this.api.buy(item.id),
      async () => (await this.api.shopInfo()).ownedIds.find(({ id }) => id === item.id),
    );
    if (!answer) {
      this.reports.captureMessage('Prop purchase returned no response', {
        level: 'error',
        tags: { clientType: this.store.appType, osVersion: this.store.osVersion ?? '' },
        extra: { propId: item.id, propName: item.name, propCost: item.coins },
      });
      throw new EmptyPurchaseError();
    }
    await this.load(visit, item.coins).catch((error: unknown) => {
      console.warn('The shop could not be loaded after a purchase:', errorToText(error));
      if (this.store.isStillHere(userId)) this.bookHere(item);
    });
    return true;
  }

  /**
   * After a purchase the shop could not be loaded anew. The item is marked as owned and paid for, so that nobody buys
   * it twice.
   */
  private bookHere(item: Prop): void {
    const { shop } = this;
    const info = shop.shopInfo$.value;
    if (!info) return;
    const owned = shop.ownedItems$.value ?? [];
    const latest = Math.max(0, ...owned.map(({ ts }) => ts));
    const booked: ShopInfo = {
      ...info,
      propIds: info.propIds.filter((id) => id !== item.id),
      ownedIds: [...info.ownedIds, { id: item.id, ts: latest + 1 }],
      equippedIds: owned.filter(({ equipped }) => equipped).map(({ id }) => id),
      removableIds: owned.filter(({ removable }) => removable).map(({ id }) => id),
      avatar: shop.avatar$.value ?? info.avatar,
      finance: { ...info.finance, total: info.finance.total - item.coins },
    };
    this.publish(booked, shop.allItems$.value ?? []);
    shop.outdated$.next(true);
    this.noteCoins(booked.finance.total);
  }

  /** Dresses once more if the answer was lost, unless a newer change is on its way, which that would undo. */
  private dress(request: () => Promise<EquipResult>): Promise<void> {
    const userId = this.store.user?.id;
    return this.inTurn(async () => {
      if (!this.store.isStillHere(userId)) return;
      const dressing = ++this.lastDressing;
      const result = await request().catch((failure: unknown) => {
        if (!hasLostAnswer(failure) || !this.store.isStillHere(userId)) throw failure;
        return dressing === this.lastDressing ? request() : this.api.shopInfo();
      });
      if (this.store.isStillHere(userId)) this.equipmentChanged(result);
    });
  }

  /**
   * Makes a change after the ones before it. The stored answer that a reload of the page would use is deleted first, as
   * it has the old outfit and coins.
   */
  private inTurn<T>(change: () => Promise<T>): Promise<T> {
    const begun = this.lastChange.then(() => this.summary.clear()).then(() => ({ result: change() }));
    this.lastChange = begun
      .then(({ result }) => withTimeout(result, 'change of the avatar', patienceMs))
      .catch(() => undefined);
    return begun.then(({ result }) => result);
  }

  private noteAvatar(avatar: string): void {
    const { store } = this;
    if (!store.user) return;
    // A pupil who hides from others has a plain avatar in live games.
    const gameAvatar = store.user.qlvo?.anonymise ? store.user.gameAvatar : avatar;
    if (store.user.image === avatar && store.user.gameAvatar === gameAvatar) return;
    store.user = { ...store.user, image: avatar, gameAvatar };
    // The stored classes and the stored answer for a reload still have the old avatar.
    store.mathsBandStats = store.pastoralBandStats = null;
    void this.summary.clear();
    void this.statsCopies.save();
  }

  private noteCoins(coins: number): void {
    const { store } = this;
    if (!store.user) return;
    store.userStats = { ...store.userStats, coins };
    void this.statsCopies.save();
  }
}
