import { OrgKind } from '#app/core/state/codes';
import { type Call, type Calls, Refusal, staff } from '#local/http/calls';

/** Results are counted from the games at every look here: there is nothing to generate but for whom. */
const generate = (type: OrgKind, name: string, field: string) =>
  staff(({ world, body }: Call<Record<string, number>>) => {
    const org = world.orgs.get(Number(body[field]));
    if (org?.type !== type) throw new Refusal(404, { message: `There is no ${name} with the id ${body[field]}.` });
    return { ok: true };
  });

export const trustResults: Calls = {
  'POST trustAdmin/generateTrustMtcResults': generate(OrgKind.Trust, 'trust', 'trustId'),
  'POST trustAdmin/generateOrgMtcResults': generate(OrgKind.School, 'school', 'orgId'),
};
