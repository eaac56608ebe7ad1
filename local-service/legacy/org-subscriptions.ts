import { ProductId } from '#app/core/state/codes';
import { holdingsOf } from '#local/commerce/holdings';
import { adult, type Call, type Calls } from '#local/http/calls';

export const orgSubscriptions: Calls = {
  /** The organisation's subscriptions to Quilvo with the names of their plans, the latest first. */
  'request2/org_subscriptions2': adult(({ world, orgOf, body }: Call<{ orgid: number }>) => ({
    subscriptions: holdingsOf(world, orgOf(body.orgid))
      .subscriptions.filter(({ service }) => service === ProductId.Qlvo)
      .toSorted((a, b) => Number(b.expiry_date_ts) - Number(a.expiry_date_ts))
      .map((row) => ({ ...row, id: row.plan_id })),
  })),
};
