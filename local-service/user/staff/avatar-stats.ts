/*
 * Tells staff how often each avatar item was bought, and by whom. Purchases are gathered afresh
 * from the users' items on every call, then joined with the catalogue, filtered, sorted and cut
 * into pages.
 */
import type { AvatarStatRow } from '#app/core/net/endpoints/staff/admin-records';
import { catalogue } from '#local/avatar/catalogue';
import { type Call, type Calls, staff } from '#local/http/calls';
import { type World } from '#local/world/world';

interface Span {
  startDate?: string;
  endDate?: string;
}

/** For each item, the ids of its buyers, once for each purchase. Free items don't count. */
function buyersOf(world: World, { startDate = '0', endDate = 'Infinity' }: Span): Map<number, number[]> {
  const buyers = new Map<number, number[]>();
  for (const user of world.users.values()) {
    for (const { id, ts, coins } of user.items) {
      // Both ends count. The defaults become 0 and Infinity as numbers, so a missing date leaves
      // that side open.
      if (coins && ts >= Number(startDate) && ts <= Number(endDate))
        buyers.set(id, [...(buyers.get(id) ?? []), user.id]);
    }
  }
  return buyers;
}

/**
 * Sort names that differ from the field of the row. Other names are used as the field itself.
 */
const sortFields: Record<string, keyof AvatarStatRow> = { category: 'mainCategory' };
/**
 * Values are compared as text, so numeric order is needed to put 9 purchases before 10.
 */
const { compare } = new Intl.Collator('en', { numeric: true });

export const avatarStats: Calls = {
  'GET avatar/admin/stats': staff(({ world, query }: Call) => {
    const { page = '1', pageSize = '50', propName = '', propIds, sortBy = 'name', sortOrder } = query;
    // Without propIds this stays undefined, and no item is ruled out by its id.
    const ids = propIds?.split(',').map(Number);
    const buyers = buyersOf(world, query);
    const field = sortFields[sortBy] ?? (sortBy as keyof AvatarStatRow);
    const rows = catalogue
      .filter(({ id, name }) => name.toLowerCase().includes(propName.toLowerCase()) && (!ids || ids.includes(id)))
      .map(({ id, name, mainCategory, subCategory }): AvatarStatRow => {
        return { id, name, mainCategory, subCategory, purchases: buyers.get(id)?.length ?? 0 };
      })
      .sort((one, other) => compare(String(one[field]), String(other[field])) * (sortOrder === 'DESC' ? -1 : 1));
    // Pages count from 1: page 3 with 50 rows starts at index 100. The total is that of all
    // matching rows, not of the page.
    const first = (Number(page) - 1) * Number(pageSize);
    return { data: rows.slice(first, first + Number(pageSize)), total: rows.length };
  }),
  'GET avatar/admin/stats/user-ids/:propId': staff(
    ({ world, query, params }: Call) => buyersOf(world, query).get(Number(params['propId'])) ?? [],
  ),
  /** Here the catalogue comes from a file, so there is no cache to empty. */
  'DELETE adm/cache/k/PROPS_CACHE': staff(() => ({ ok: true })),
};
