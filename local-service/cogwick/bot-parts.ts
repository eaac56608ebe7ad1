/*
 * Serves the admin table of robot parts and takes refunds. Purchases are not stored but worked out
 * from the user's id and the current day at each request. A refund is stored as a part id in the
 * user's settings, and `boughtBy` leaves out the parts listed there, so a refunded part is gone
 * from the next table.
 */
import { RoleId } from '#app/core/state/codes';
import { purchasesOf, purchasesPerPage } from '#local/avatar/purchases';
import { type Call, type Calls, adult } from '#local/http/calls';
import type { User } from '#local/world/records';
import type { World } from '#local/world/world';

const parts = ['Copper antenna', 'Spring legs', 'Lantern eyes', 'Rocket pack', 'Magnet hands'];

/** The columns by which the client has the table sorted, with their names in `purchasesOf`. */
const columns: Record<string, string> = {
  part_created_at: 'created_at',
  user_first_name: 'first_name',
  user_last_name: 'last_name',
  math_class_name: 'maths',
  pastoral_class_name: 'pastoral',
  user_year_group: 'user_yeargroup',
  part_name: 'name',
  part_price: 'coins',
};

const refunded = (user: User) => (user.settings['cogwickRefunds'] ?? []) as number[];

/** Every pupil who plays the sibling product has bought two parts for a robot. */
function boughtBy(world: World, user: User) {
  if (user.role !== RoleId.Student || !user.access.cogwick) return [];
  // Midnight UTC, so that purchase times stay the same for a whole day.
  const today = world.seconds() - (world.seconds() % 86_400);
  // The two indexes lie two apart among five parts, so they never coincide. User 7 gets indexes 2
  // and 4: "Lantern eyes" for 150 coins, bought 21 days ago, and "Magnet hands" for 250, bought 35
  // days ago.
  return [user.id % parts.length, (user.id + 2) % parts.length]
    .map((index) => ({
      prop_id: index + 1,
      name: parts[index],
      coins: 50 * (index + 1),
      created_at: today - ((user.id * (index + 1)) % 60) * 86_400,
    }))
    .filter(({ prop_id }) => !refunded(user).includes(prop_id));
}

/**
 * A missing or empty day gives undefined, which lets the defaults of `purchasesOf` apply.
 */
const seconds = (day: string | undefined) => (day ? Date.parse(day) / 1000 : undefined);

export const botParts: Calls = {
  'GET admin/bot-parts/parts-table': adult(({ world, orgOf, query }) => {
    // An unknown or missing `order_by` gives undefined here, so the rows are then sorted by
    // `created_at`.
    const rows = purchasesOf(world, orgOf(query['org_id']).id, (user) => boughtBy(world, user), {
      sort: columns[query['order_by']],
      dir: query['order_direction'],
      bandIds: query['class_ids[]']?.split(',').map(Number),
      start: seconds(query['from_date']),
      end: seconds(query['to_date']),
      first_name: query['first_name'],
      last_name: query['last_name'],
      yeargroup: query['year_group'],
    });
    // Pages count from 1: page 2 with a limit of 100 takes the rows at indexes 100 to 199.
    const [page, limit] = [Number(query['page'] ?? 1), Number(query['limit'] ?? purchasesPerPage)];
    const results = rows.slice((page - 1) * limit, page * limit).map((row) => ({
      user_dranvel_id: row.user_id,
      user_first_name: row.first_name,
      user_last_name: row.last_name,
      user_year_group: row.user_yeargroup,
      part_created_at: new Date(row.created_at * 1000).toISOString(),
      part_id: row.prop_id,
      part_name: row.name,
      part_price: row.coins,
      math_class_id: row.maths?.id ?? null,
      math_class_name: row.maths?.name ?? null,
      pastoral_class_id: row.pastoral?.id ?? null,
      pastoral_class_name: row.pastoral?.name ?? null,
    }));
    // Both totals count the filtered rows before paging: 250 rows with a limit of 100 make 3
    // pages.
    return { data: { results, pagination: { total_pages: Math.ceil(rows.length / limit), total_rows: rows.length } } };
  }),
  'POST admin/bot-parts/refund': adult(({ userOf, body }: Call<{ parts: { user_id: number; part_id: number }[] }>) => {
    for (const { user_id, part_id } of body.parts) {
      const user = userOf(user_id);
      // Assigns a new list, because `refunded` may have returned a fresh empty one that isn't in
      // the settings; pushing to that would lose the refund.
      user.settings['cogwickRefunds'] = [...refunded(user), part_id];
    }
    return { data: { worker: false } };
  }),
};
