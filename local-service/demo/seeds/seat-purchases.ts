import { OrgKind, OrgType, RoleId } from '#app/core/state/codes';
import { founderRoles } from '#local/commerce/founding';
import { period } from '#local/commerce/holdings';
import { account } from '#local/demo-accounts';
import { addBand, addOrg, addPupil, knownPupil } from '#local/demo/builders';
import type { Random } from '#local/demo/random';
import { addUser } from '#local/world/people';
import type { World } from '#local/world/world';

const renewing = account('parent, both products end', 'Fairlop family', 'parent@fairlop.example', 'Parent12');

export const accounts = [renewing];

export function seed(world: World, random: Random): void {
  const org = addOrg(world, {
    ...{ id: 212, name: renewing.organisation, type: OrgKind.Family, type_of_school: OrgType.FAMILY },
    products: { qlvo: true, cogwick: true, mtc: false },
  });
  for (const plan of org.subscriptions) Object.assign(plan, period(world, -344, 20));
  const access = { qlvo: true, cogwick: true };
  addUser(world, {
    ...{ orgId: org.id, role: RoleId.Teacher, roles: [...founderRoles], email: renewing.name, access },
    ...{ password: renewing.password, salutation: 'Mr', firstName: 'Nils', lastName: 'Fairlop' },
  });
  const bandIds = [addBand(world, org, 'Fairlop Band', 'maths').id];
  addPupil(world, random, { orgId: org.id, year: 5, bandIds, own: { ...knownPupil('uma.fairlop'), access } });
}
