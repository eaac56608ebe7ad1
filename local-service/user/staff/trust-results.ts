import { OrgKind } from '#app/core/state/codes';
import { type Call, type Calls, Refusal, staff } from '#local/http/calls';

/**
 * Answers a request to generate results. Here results are counted whenever somebody asks, so it only checks whom they
 * are for.
 */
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
