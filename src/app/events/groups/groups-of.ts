import type { ViruGroup } from '#app/core/net/endpoints/tournament/viru-records';
import type { Viru2Api } from '#app/core/net/endpoints/tournament/viru2.api';
import type { injectActor } from './actor';

/**
 * Loads the groups of a school or trust. A trust always has a group with its own name; if that is missing, it is made
 * now.
 */
export async function groupsOf(
  api: Viru2Api,
  { userId, orgId, orgName, isTrust }: ReturnType<typeof injectActor>,
): Promise<ViruGroup[]> {
  const groups = await api.groupList(userId, orgId);
  if (!isTrust || groups.some(({ name }) => name === orgName)) return groups;
  const made = await api.createDefaultTrustGroup(userId, orgId);
  if (!made?.length) throw new Error('Failed to create default trust group');
  return api.groupList(userId, orgId);
}

/** Whether all these schools belong to the group or are invited to it. */
export const hasSchools = ({ orgs }: ViruGroup, orgIds: readonly number[]): boolean =>
  orgIds.every((id) => orgs.some((school) => school.id === id));
