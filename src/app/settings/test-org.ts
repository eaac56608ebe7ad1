import { environment } from '#env';
import type { OrgRecord } from '#app/core/session/account/session-records';

/** The makers' own organisation, known by its id alone: a name is something that any customer can choose. */
export const isTestOrg = (org: Pick<OrgRecord, 'id'> | null): boolean =>
  !!environment.testOrgId && Number(org?.id) === environment.testOrgId;
