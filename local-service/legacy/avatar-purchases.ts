/*
 * Lists for adults what the users of an organisation have bought, one page at a time or all
 * together. `purchasesOf` applies the query, with `boughtBy` as its source of purchases.
 */
import { itemsById } from '#local/avatar/catalogue';
import { type PurchaseQuery, purchasesOf, purchasesPerPage } from '#local/avatar/purchases';
import { type Call, type Calls, adult } from '#local/http/calls';
import type { User } from '#local/world/records';

/** The items that a user has bought. Free ones don't count. */
const boughtBy = ({ items }: User) =>
  items
    .filter(({ coins }) => coins)
    .map(({ id, ts, coins }) => ({ prop_id: id, name: itemsById.get(id)?.name ?? '', coins, created_at: ts }));

export const avatarPurchases: Calls = {
  'Org/avatarPurchases': adult(
    ({ world, orgOf, body }: Call<PurchaseQuery & { orgId: number; page: number | 'all' }>) => {
      const { page } = body;
      const rows = purchasesOf(world, orgOf(body.orgId).id, boughtBy, body);
      // Pages count from 1, so page 1 starts at row 0. The count is taken before slicing and
      // covers all pages.
      return {
        users: page === 'all' ? rows : rows.slice((page - 1) * purchasesPerPage, page * purchasesPerPage),
        totalCount: rows.length,
      };
    },
  ),
};
