import { Service } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import type { Prop } from '#app/kit/avatar/prop-catalogue.service';
import type { OwnedProp, PropCollection, ShopInfo } from './shop-records';

const stream = <T>() => new BehaviorSubject<T | null>(null);

/** Everything that the shop shows. It is emptied when the page is left. */
@Service()
export class Shop2Store {
  readonly allItems$ = stream<Prop[]>();
  /** The shop as it was loaded last. Dressing the avatar doesn't change it. */
  readonly shopInfo$ = stream<ShopInfo>();
  readonly collections$ = stream<PropCollection[]>();
  readonly saleItems$ = stream<Prop[]>();
  readonly ownedItems$ = stream<OwnedProp[]>();
  readonly avatar$ = stream<string>();
  /** True if the shop could not be loaded anew after a purchase. What it shows was then worked out on this device. */
  readonly outdated$ = stream<true>();
  /** The tab that is to open on the shop's first page. It is set to null once that has happened. */
  readonly pendingTab$ = stream<string>();

  /** Counts how often the page was left, so that late answers can tell whether it is still the same visit. */
  visit = 0;

  /** Empties all but `pendingTab$`, which each visit sets as it begins. */
  clear(): void {
    this.visit++;
    const { allItems$, shopInfo$, collections$, saleItems$, ownedItems$, avatar$, outdated$ } = this;
    for (const each of [allItems$, shopInfo$, collections$, saleItems$, ownedItems$, avatar$, outdated$])
      each.next(null);
  }
}
