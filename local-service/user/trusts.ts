import { OrgKind } from '#app/core/state/codes';
import { type Call, type Calls, adult } from '#local/http/calls';
import { type Org } from '#local/world/records';

const entry = ({ id, name, type, postcode }: Org) => ({ id, name, type, postcode, hasAccess: true });

const schoolsOf = ({ world }: Call, trustId: number) =>
  [...world.orgs.values()].filter((org) => org.type === OrgKind.School && org.trustId === trustId);

/** A trust and the schools under it. */
export const trusts: Calls = {
  /** What a staff member can reach: the own organisation, its trust, and from a trust every school. */
  'GET org/trustsAndSchools': adult((call) => {
    const { org, world } = call;
    const trust = world.orgs.get(org.trustId ?? 0);
    return [org, ...(trust ? [trust] : []), ...schoolsOf(call, org.id)].map(entry);
  }),
  'GET org/:id/schoolsUnderTrust': adult((call) => schoolsOf(call, call.orgOf(call.params['id']).id).map(entry)),
};
