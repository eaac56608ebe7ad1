import type { Prop } from '#app/kit/avatar/prop-catalogue.service';
import {
  isOwned,
  type OwnedProp,
  type OwnedPropRef,
  type PropCollection,
  type PropCollectionRecord,
  type ShopItem,
  type ShopSubCategory,
} from './shop-records';

const byId = <T extends Prop>(items: readonly T[]) => new Map(items.map((item) => [item.id, item]));

/** Finds the items with these ids. Those that aren't in the catalogue are left out. */
export function idsToProps<T extends Prop>(ids: readonly number[], catalogue: readonly T[]): T[] {
  const items = byId(catalogue);
  return ids.flatMap((id) => items.get(id) ?? []);
}

export function buildOwned(purchases: readonly OwnedPropRef[], catalogue: readonly Prop[]): OwnedProp[] {
  const items = byId(catalogue);
  return purchases.flatMap(({ id, ts }): OwnedProp[] => {
    const item = items.get(id);
    return item ? [{ ...item, ts, created: item.ts, owned: true, equipped: false, removable: false }] : [];
  });
}

export function processOwnedProps(
  owned: readonly OwnedProp[],
  equippedIds: readonly number[],
  removableIds: readonly number[],
): OwnedProp[] {
  return owned.map((item) => ({
    ...item,
    equipped: equippedIds.includes(item.id),
    removable: removableIds.includes(item.id),
  }));
}

/**
 * Puts the collections together with what the pupil owns of them. Limited editions come first, then complete
 * collections, then those that were begun, and last the others from the cheapest on.
 */
export function buildCollections(
  records: readonly PropCollectionRecord[],
  owned: readonly OwnedProp[],
  onSale: readonly Prop[],
): PropCollection[] {
  const known = byId<ShopItem>([...onSale, ...owned]);
  const rank = ({ complete, ownedCount, completionCost }: PropCollection) =>
    complete ? -2 : ownedCount ? -1 : completionCost;
  return records
    .map((record): PropCollection => {
      const items = record.ids.flatMap((id) => known.get(id) ?? []);
      const missing = items.filter((item) => !isOwned(item));
      return {
        ...record,
        items,
        ownedCount: items.length - missing.length,
        unownedCount: missing.length,
        completionCost: missing.reduce((sum, { coins }) => sum + coins, 0),
        complete: !missing.length,
      };
    })
    .sort((one, other) => Number(!one.limitedEdition) - Number(!other.limitedEdition) || rank(one) - rank(other));
}

/**
 * The collections of a promotion, in the order of its tab: "Miscellaneous", then complete collections, those that were
 * begun, and the others.
 */
export function collectionsOfGroup(collections: readonly PropCollection[], key: string): PropCollection[] {
  const rank = ({ name, complete, ownedCount }: PropCollection) =>
    name === 'Miscellaneous' ? 0 : complete ? 1 : ownedCount ? 2 : 3;
  return collections
    .filter(({ group }) => group === key)
    .sort(
      (one, other) =>
        rank(one) - rank(other) || one.ownedCount - other.ownedCount || one.name.localeCompare(other.name),
    );
}

/** The items of one category, or all items if none is given. */
export function filterCategory<T extends ShopItem>(items: readonly T[], subCategory?: ShopSubCategory | null): T[] {
  const wanted = subCategory?.id.toLowerCase();
  return items.filter((item) => wanted === undefined || item.subCategory?.toLowerCase() === wanted);
}

const catalogueTime = (item: ShopItem) => (isOwned(item) ? item.created : item.ts);

const orders = {
  coins: (one, other) => one.coins - other.coins,
  name: (one, other) => Number(one.name > other.name) - Number(one.name < other.name),
  /** The latest first: by their purchase for owned items, by the catalogue for others. */
  date: (one, other) => other.ts - one.ts,
  /** What is newest in the catalogue comes first, whether it is owned or not. */
  created: (one, other) => catalogueTime(other) - catalogueTime(one),
  /** Owned items come first, the latest purchase at the top. Items on sale follow in their own order. */
  purchased: (one, other) =>
    isOwned(one) && isOwned(other) ? other.ts - one.ts : Number(isOwned(other)) - Number(isOwned(one)),
} satisfies Record<string, (one: ShopItem, other: ShopItem) => number>;

export type SortKey = keyof typeof orders;

export const sortBy = <T extends ShopItem>(items: readonly T[], key: SortKey): T[] => items.toSorted(orders[key]);
