import { environment } from '#env';
import type { OrgRecord } from '#app/core/session/account/session-records';

/** Whether this is the makers' own organisation. Only its id counts, since any customer can choose the same name. */
export const isTestOrg = (org: Pick<OrgRecord, 'id'> | null): boolean =>
  !!environment.testOrgId && Number(org?.id) === environment.testOrgId;
