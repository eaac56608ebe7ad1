import type { SchoolFilter, ViruArea, ViruSchoolFilter } from '#app/core/net/endpoints/tournament/viru-records';
import { OrgType } from '#app/core/state/codes';
import { regions } from '#local/demo/names';
import { type World } from '#local/world/world';

interface Point {
  readonly lat: number;
  readonly lng: number;
}

/**
 * What leaderboards know of a school, whether it has an account here or not. An area in which it doesn't lie is empty.
 */
export interface School extends Point, Readonly<Record<ViruArea, string>> {
  readonly id: number;
  readonly name: string;
  readonly type_of_school: number;
}

const earthMiles = 3959;
const nearbyMiles = 50;

const typeNames: Readonly<Record<number, string>> = {
  [OrgType.SECONDARY]: 'Secondary',
  [OrgType.PRIMARY]: 'Primary',
  [OrgType.ALLTHROUGH]: 'All-through',
};

export function schoolOf(world: World, id: number): School {
  const registered = world.schools.find((school) => school.id === id);
  if (registered) return registered;
  const { name, type_of_school, region, country, ukSubCountry = '', ukSubRegion = '' } = world.orgs.get(id)!;
  const point = { lat: 52.3 + (id % 7) / 10, lng: -1.1 - (id % 5) / 10 };
  return { id, name, type_of_school, region, country, ukSubCountry, ukSubRegion, ...point };
}

export function milesBetween(from: Point, to: Point): number {
  const radians = (degrees: number) => (degrees * Math.PI) / 180;
  const [one, other] = [radians(from.lat), radians(to.lat)];
  const cosine =
    Math.sin(one) * Math.sin(other) + Math.cos(one) * Math.cos(other) * Math.cos(radians(from.lng - to.lng));
  return earthMiles * Math.acos(Math.min(1, cosine));
}

/** Each region is one local education authority; 0 for a school outside them. */
export const authorityOf = ({ region }: School): number => regions.indexOf(region) + 1;

const sameArea = (area: ViruArea) => (one: School, other: School) => one[area] === other[area];

const alike: Readonly<Record<string, (one: School, other: School) => boolean>> = {
  region: sameArea('region'),
  country: sameArea('country'),
  ukSubCountry: sameArea('ukSubCountry'),
  ukSubRegion: sameArea('ukSubRegion'),
  nearby: (one: School, other: School) => milesBetween(one, other) <= nearbyMiles,
  schoolType: (one: School, other: School) => one.type_of_school === other.type_of_school,
};

/** Whether a school stays on a leaderboard when another school filters it. Unknown filters take no school away. */
export const isKept = (school: School, own: School, filters: readonly SchoolFilter[]): boolean =>
  filters.every(({ type, value }) =>
    type === 'lea' ? authorityOf(school) === Number(value) : (alike[type]?.(school, own) ?? true),
  );

/**
 * The filters that an event offers to this school.
 * @param types of filters, separated by commas
 */
export function filtersFor(types: string, school: School): ViruSchoolFilter[] {
  const area = (type: ViruArea) => ({ type, value: school[type], title: school[type] });
  const all: ViruSchoolFilter[] = [
    area('region'),
    { type: 'nearby', value: nearbyMiles, title: 'Nearby' },
    { type: 'lea', value: authorityOf(school), title: `${school.region} Council` },
    { type: 'schoolType', value: school.type_of_school, title: typeNames[school.type_of_school] ?? 'Other' },
    area('country'),
    area('ukSubCountry'),
    area('ukSubRegion'),
  ];
  return all.filter(({ type }) => types.split(',').includes(type));
}
