/*
 * Gives each group of a school a text key, and turns ticked keys back into the selection that the
 * API takes. The same keys find the name of a group that the server refused as too large, so
 * builders and readers of the keys must change together.
 */
import type {
  GroupTooLargeError,
  WellbeingGroups,
  WellbeingSelection,
} from '#app/core/net/endpoints/staff/wellbeing-records';

/** Key of a class or a house. */
const bandKey = (id: number): string => `band:${id}`;
/**
 * Year 4 of organisation 101 becomes "year:101:4". A refusal names the group in this form too.
 */
const yearKey = (orgId: number, year: number): string => `year:${orgId}:${year}`;

interface GroupOption {
  key: string;
  name: string;
  tag: string;
  pupilCount: number;
}

export function groupOptions({ orgId, classes, yearGroups, bands }: WellbeingGroups): GroupOption[] {
  // Classes and houses share one kind of key, so an id must not occur in both lists.
  const bandsAs = (tag: string, list: WellbeingGroups['bands']) =>
    list.map(({ id, name, pupilCount }) => ({ key: bandKey(id), name, tag, pupilCount }));
  const years = yearGroups.map(({ year, label, pupilCount }) => ({
    key: yearKey(orgId, year),
    name: label,
    tag: 'year group',
    pupilCount,
  }));
  return [...bandsAs('class', classes), ...years, ...bandsAs('house', bands)];
}

export function selectionOf(keys: readonly string[]): WellbeingSelection {
  // The order of ticking is kept within each kind: band:2, year:101:4, band:1 gives bands 2 and 1,
  // and year group "101:4".
  const after = (start: string) => keys.filter((key) => key.startsWith(start)).map((key) => key.slice(start.length));
  return { bands: after('band:').map(Number), yearGroups: after('year:') };
}

/** Says why a comparison failed. */
export function describeCompareError(failure: unknown, groups: WellbeingGroups | undefined): string {
  const body = (failure as { error?: Partial<GroupTooLargeError> } | null)?.error;
  if (body?.code !== 'GROUP_TOO_LARGE') return 'Failed to load class wellbeing data';
  // Without loaded groups, or without a match, the message shows the bare key.
  const name = groups && groupOptions(groups).find(({ key }) => key === body.ref)?.name;
  return `${name ?? body.ref} has ${body.pupilCount} pupils - over the ${body.maxPupils} class-view limit`;
}
