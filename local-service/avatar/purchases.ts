/*
 * Builds the purchase table for one organisation, whichever product the purchases belong to: the
 * caller passes a function that lists what one user has bought. Users are filtered first, then
 * each purchase is joined with its buyer's names, year group and classes, and only then are the
 * rows cut to the time range and sorted. The result is the whole list, so a caller that shows
 * pages has to slice it.
 */
import type { AvatarPurchaseRow } from '#app/core/net/endpoints/school/org-records';
import type { BandType, User } from '#local/world/records';
import type { World } from '#local/world/world';

export const purchasesPerPage = 100;

export interface PurchaseQuery {
  /** Name of the field by which the rows are sorted, or "initial". */
  sort?: string;
  /**
   * Only "asc" sorts upwards; every other value sorts downwards.
   */
  dir?: string;
  bandIds?: number[];
  /** Unix seconds. */
  start?: number;
  /**
   * Exclusive, unlike `start`: a purchase made exactly at `end` is left out.
   */
  end?: number;
  first_name?: string;
  last_name?: string;
  yeargroup?: string;
}

type Bought = Pick<AvatarPurchaseRow, 'prop_id' | 'name' | 'coins' | 'created_at'>;

/** What an organisation's people have bought, here or in the sibling product: filtered and sorted. */
export function purchasesOf(
  world: World,
  orgId: number,
  boughtBy: (user: User) => Bought[],
  { sort = 'created_at', dir = 'desc', bandIds, start = 0, end = Infinity, yeargroup, ...names }: PurchaseQuery,
): AvatarPurchaseRow[] {
  const has = (name: string, part = '') => name.toLowerCase().includes(part.toLowerCase());
  const classOf = (user: User, type: BandType) => {
    const band = world.classOf(user, type);
    return band ? { id: band.id, name: band.name } : null;
  };
  const valueOf = (row: AvatarPurchaseRow) => {
    // A missing field or a null class becomes an empty text, so that such rows can still be
    // compared.
    const value = row[(sort === 'initial' ? 'first_name' : sort) as keyof AvatarPurchaseRow] ?? '';
    return String(typeof value === 'object' ? value.name : value);
  };
  // Values are compared as text, and `numeric` makes 50 coins come before 100 and "Class 2" before
  // "Class 10".
  const { compare } = new Intl.Collator('en', { numeric: true });
  return world
    .usersOf(orgId)
    .filter(
      (user) =>
        (!bandIds || bandIds.some((id) => user.bandIds.includes(Number(id)))) &&
        (!yeargroup || user.yeargroup === yeargroup) &&
        has(user.firstName, names.first_name) &&
        has(user.lastName, names.last_name),
    )
    .flatMap((user) =>
      boughtBy(user).map((bought) => ({
        ...bought,
        user_id: user.id,
        first_name: user.firstName,
        last_name: user.lastName,
        maths: classOf(user, 'maths'),
        pastoral: classOf(user, 'pastoral'),
        user_yeargroup: user.yeargroup,
      })),
    )
    .filter(({ created_at }) => created_at >= start && created_at < end)
    .sort((one, other) => compare(valueOf(one), valueOf(other)) * (dir === 'asc' ? 1 : -1));
}
