import { OrgKind, OrgType, RoleId } from '#app/core/state/codes';
import type { SeatPlanType } from '#local/commerce/seat-plans';
import { addBand, addOrg } from '#local/demo/builders';
import { firstRegisteredId } from '#local/demo/names';
import { addUser } from '#local/world/people';
import type { Org, User } from '#local/world/records';
import type { World } from '#local/world/world';

/** The rights of an adult who founds an organisation. */
export const founderRoles = [RoleId.Teacher, RoleId.QlvoCbm, RoleId.Billing];

type Place = Partial<Pick<Org, 'address1' | 'address2' | 'town' | 'region' | 'postcode' | 'phone_number' | 'urn'>>;

/**
 * Founds an organisation, which has no subscriptions yet. A school is removed from the list of those without an
 * account.
 */
export function foundOrg(
  world: World,
  details: Pick<Org, 'name' | 'type' | 'type_of_school' | 'country'>,
  place: Place,
) {
  const id = Math.max(1000, ...[...world.orgs.keys()].filter((taken) => taken < firstRegisteredId)) + 1;
  const fields = ['address1', 'address2', 'town', 'region', 'postcode', 'phone_number', 'urn'] as const;
  const address = Object.fromEntries(fields.map((field) => [field, String(place[field] ?? '')]));
  const org = addOrg(world, { id, ...details, ...address, subscriptions: [], boltOns: [] });
  world.schools = world.schools.filter(({ urn }) => urn !== org.urn);
  return org;
}

type Founder = Pick<User, 'email' | 'password' | 'salutation' | 'firstName' | 'lastName'>;
type Home = Place & { name?: string; country: string };

/** Founds the organisation of a family or a tutor, with its class and the adult whom it belongs to. */
export function foundHome(world: World, type: SeatPlanType, { name, country, ...place }: Home, founder: Founder) {
  const kind =
    type === 'tutor'
      ? { type: OrgKind.Tutor, type_of_school: OrgType.TUTOR }
      : { type: OrgKind.Family, type_of_school: OrgType.FAMILY };
  const org = foundOrg(world, { ...kind, name: name || `${founder.lastName} family`, country }, place);
  addBand(world, org, `${founder.lastName} Band`, 'maths');
  const user = addUser(world, { ...founder, orgId: org.id, role: RoleId.Teacher, roles: [...founderRoles] });
  return { org, user };
}

/**
 * The organisation of a school that has one already. It is found by its id, by its number in the register, or by name
 * and postcode.
 */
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
