import type { ViruGroup } from '#app/core/net/endpoints/tournament/viru-records';
import type { Viru2Api } from '#app/core/net/endpoints/tournament/viru2.api';
import type { injectActor } from './actor';

/** A trust always has a group of its own name, which is made when it is first missed. */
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
