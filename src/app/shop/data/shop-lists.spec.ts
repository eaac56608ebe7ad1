/*
 * Checks how the shop's lists are counted, priced and ordered, using a catalogue of four items of
 * which two are owned.
 */
import type { Prop } from '#app/kit/avatar/prop-catalogue.service';
import { buildCollections, buildOwned, collectionsOfGroup, sortBy, type SortKey } from './shop-lists';

const prop = (id: number, coins: number, name = `Item ${id}`) => ({ id, coins, name, ts: id }) as Prop;
const catalogue = [prop(1, 50, 'b'), prop(2, 10, 'C'), prop(3, 300, 'a'), prop(4, 120, 'd')];
/**
 * Item 99 isn't in the catalogue, so it must not appear among the owned items. In the collection
 * 'cheap' it adds nothing to the price.
 */
const owned = buildOwned(
  [
    { id: 2, ts: 100 },
    { id: 1, ts: 200 },
    { id: 99, ts: 300 },
  ],
  catalogue,
);

describe('the lists of the shop', () => {
  const collections = buildCollections(
    [
      { name: 'Miscellaneous', ids: [3], group: 'cup' },
      { name: 'cheap', ids: [4, 99], group: 'cup' },
      { name: 'begun', ids: [1, 3, 4], group: 'cup' },
      { name: 'complete', ids: [1, 2], group: 'cup' },
      { name: 'limited', ids: [3, 4], limitedEdition: true },
    ],
    owned,
    catalogue,
  );

  it('counts, prices and orders collections', () => {
    // In 'begun' item 1 is owned, and the missing 3 and 4 cost 300 + 120 = 420.
    expect(collections.map(({ name, ownedCount, completionCost }) => [name, ownedCount, completionCost])).toEqual([
      ['limited', 0, 420],
      ['complete', 2, 0],
      ['begun', 1, 420],
      ['cheap', 0, 120],
      ['Miscellaneous', 0, 300],
    ]);
    // 'limited' has no group and drops out, and 'Miscellaneous' moves from last to first.
    expect(collectionsOfGroup(collections, 'cup').map(({ name }) => name)).toEqual([
      'Miscellaneous',
      'complete',
      'begun',
      'cheap',
    ]);
  });

  // Item 1 was bought at 200 and item 2 at 100, so the later purchase leads and items not owned
  // follow. By name, a capital C comes before a small a.
  it.each<[SortKey, number[]]>([
    ['purchased', [1, 2, 3, 4]],
    ['created', [4, 3, 2, 1]],
    ['coins', [2, 1, 4, 3]],
    ['name', [2, 3, 1, 4]],
  ])('sorts a copy by %s', (key, ids) => {
    // Sorting a frozen array in place would throw.
    const items = Object.freeze([catalogue[2], ...owned, catalogue[3]]);
    expect(sortBy(items, key).map(({ id }) => id)).toEqual(ids);
  });
});
