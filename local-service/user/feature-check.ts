import type { Calls } from '#local/http/calls';

export const featureCheck: Calls = {
  'GET features/debug/:key': ({ me, orgOf, params: { key } }) => {
    const feature = orgOf(me.orgId).features.find((feature) => feature.key === key);
    return { key, userId: me.id, orgId: me.orgId, forOrg: !!feature, enabled: !!feature && !feature.isDisabled };
  },
};
