import { Service } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import type { Prop } from '#app/kit/avatar/prop-catalogue.service';
import type { OwnedProp, PropCollection, ShopInfo } from './shop-records';

const stream = <T>() => new BehaviorSubject<T | null>(null);

/** What the shop shows while its page is open. */
@Service()
export class Shop2Store {
  readonly allItems$ = stream<Prop[]>();
  /** As last loaded: dressing leaves its lists as they are. */
  readonly shopInfo$ = stream<ShopInfo>();
  readonly collections$ = stream<PropCollection[]>();
  readonly saleItems$ = stream<Prop[]>();
  readonly ownedItems$ = stream<OwnedProp[]>();
  readonly avatar$ = stream<string>();
  /** Something was bought, but the shop could not be loaded again: what is shown was worked out here. */
  readonly outdated$ = stream<true>();
  /** Asks for a tab of the shop's home; whoever carries it out takes it away. */
  readonly pendingTab$ = stream<string>();

  /** One more whenever the page is left. */
  visit = 0;

  clear(): void {
    this.visit++;
    const { allItems$, shopInfo$, collections$, saleItems$, ownedItems$, avatar$, outdated$ } = this;
    for (const each of [allItems$, shopInfo$, collections$, saleItems$, ownedItems$, avatar$, outdated$])
      each.next(null);
  }
}
