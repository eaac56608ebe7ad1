/*
 * Searches organisations by text and looks a single one up by its register number. `searchOrgs`
 * gathers candidates from two sources, the accounts in `world.orgs` and the register in
 * `world.schools`, then filters them, sorts them by `rank` and cuts the list. The three open calls
 * differ in the query names they read and in the `type` they pass on.
 */
import { OrgKind } from '#app/core/state/codes';
import { type Call, type Calls, Refusal, open } from '#local/http/calls';
import { demoOrg } from '#local/demo/builders';
import { firstRegisteredId } from '#local/demo/names';
import { type World } from '#local/world/world';

const kinds: Readonly<Record<string, OrgKind>> = {
  school: OrgKind.School,
  tutor: OrgKind.Tutor,
  family: OrgKind.Family,
  trust: OrgKind.Trust,
};

const most = 100;

/**
 * Finds organisations by a part of the name, by postcode or by register number. Those with an account here come first,
 * then names that begin with the text.
 * @param type a kind of organisation, or "register" for the country's list of schools
 * @param activeOnly "true" leaves out schools that have no account here
 */
export function searchOrgs(world: World, search = '', type = 'school', limit = most, activeOnly?: string) {
  const text = search.trim().toLowerCase();
  // Postcodes are compared without spaces and from their beginning, so `ab1 2` finds `AB12 3CD`.
  const plain = text.replaceAll(' ', '');
  // Fewer than two characters find nothing, which also covers a missing search.
  if (text.length < 2) return [];
  const members = [...world.orgs.values()].filter((org) =>
    type === 'register' ? org.type === OrgKind.School : org.type === (kinds[type] ?? OrgKind.School),
  );
  // The register is added for `register`, and for `school` unless `activeOnly` is the text "true".
  // The demo's staff organisation is left out of the accounts.
  const all = [
    ...members.filter(({ id }) => id !== demoOrg.staff),
    ...(type === 'register' || (type === 'school' && activeOnly !== 'true') ? world.schools : []),
  ];
  return all
    .filter(
      ({ name, postcode, urn }) =>
        name.toLowerCase().includes(text) ||
        postcode.toLowerCase().replaceAll(' ', '').startsWith(plain) ||
        urn === text,
    )
    .sort((a, b) => rank(a, text) - rank(b, text) || a.name.localeCompare(b.name))
    .slice(0, Math.min(limit, most))
    .map(({ id, name, postcode, urn, type_of_school, country, region }) => ({
      id,
      name,
      postcode,
      urn,
      type_of_school,
      country,
      region,
    }));
}

/**
 * Gives 0 to 3, lowest first: an account whose name starts with the text gets 0, another account
 * 1, and entries of the register 2 and 3 in the same way. This relies on accounts having ids below
 * `firstRegisteredId`.
 */
const rank = (school: { id: number; name: string }, text: string) =>
  (school.id < firstRegisteredId ? 0 : 2) + (school.name.toLowerCase().startsWith(text) ? 0 : 1);

export function schoolByUrn(world: World, urn: string | undefined) {
  // Accounts are searched before the register, so an account wins if both have the number.
  const school = [...world.orgs.values(), ...world.schools].find((entry) => entry.urn === urn);
  if (!school) throw new Refusal(404, { error: 'orgNotFound' });
  const { id, name, postcode, type_of_school, country, region } = school;
  return {
    id,
    name,
    postcode,
    urn,
    type_of_school,
    typeOfSchool: type_of_school,
    country,
    region,
    address1: `1 ${name.split(' ')[0]} Road`,
    town: region,
  };
}

export const orgSearch: Calls = {
  'GET orgs/search': open(({ world, query }: Call) =>
    searchOrgs(world, query['search'], query['orgtype'], Number(query['limit']) || most, query['activeonly']),
  ),
  'GET orgs/search/:type': open(({ world, query, params }: Call) =>
    searchOrgs(world, query['q'], params['type'], most, query['activeOnly'] ?? query['recentlyActiveOnly']),
  ),
  'GET orgs/search/school/:country': open(({ world, query }: Call) => searchOrgs(world, query['search'], 'register')),
};
