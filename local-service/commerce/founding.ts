import { OrgKind, RoleId } from '#app/core/state/codes';
import { addOrg } from '#local/demo/builders';
import { firstRegisteredId } from '#local/demo/names';
import type { Org } from '#local/world/records';
import type { World } from '#local/world/world';

/** The rights of whoever founds an organisation. */
export const founderRoles = [RoleId.Teacher, RoleId.QlvoCbm, RoleId.Billing];

type Place = Partial<Pick<Org, 'address1' | 'address2' | 'town' | 'region' | 'postcode' | 'phone_number' | 'urn'>>;

/** A new organisation that holds nothing yet. A school leaves the list of those without an account. */
export function found(world: World, details: Pick<Org, 'name' | 'type' | 'type_of_school' | 'country'>, place: Place) {
  const id = Math.max(1000, ...[...world.orgs.keys()].filter((taken) => taken < firstRegisteredId)) + 1;
  const fields = ['address1', 'address2', 'town', 'region', 'postcode', 'phone_number', 'urn'] as const;
  const address = Object.fromEntries(fields.map((field) => [field, String(place[field] ?? '')]));
  const org = addOrg(world, { id, ...details, ...address, subscriptions: [], boltOns: [] });
  world.schools = world.schools.filter(({ urn }) => urn !== org.urn);
  return org;
}

/** The organisation that a school is already: by id, by its number in the register, or by name and postcode. */
export function existingSchool(world: World, school: Partial<Record<'id' | 'urn' | 'name' | 'postcode', unknown>>) {
  const plain = (text: unknown) =>
    String(text ?? '')
      .toLowerCase()
      .replaceAll(' ', '');
  const same = (own: string, other: unknown) => own !== '' && plain(own) === plain(other);
  const schools = [...world.orgs.values()].filter(({ type }) => type === OrgKind.School || type === OrgKind.Trust);
  return (
    schools.find(({ id }) => id === Number(school.id)) ??
    schools.find(({ urn }) => same(urn, school.urn)) ??
    schools.find(({ name, postcode }) => same(name, school.name) && plain(postcode) === plain(school.postcode))
  );
}
