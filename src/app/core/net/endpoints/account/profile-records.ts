import type { OrgType } from '#app/core/state/codes';
import type { PermissionId } from '#app/core/state/permission-id';

/** Which menus a group of teachers sees. */
export interface MenuProfile {
  /** None before it is saved. */
  id?: number;
  name: string;
  data: PermissionId[];
}

/** To whom a profile applies; fields that have no say are empty. */
export interface ProfileAssignment {
  id: number;
  /** The product and its second edition. */
  productQlvo: boolean;
  productMrw: boolean;
  orgId?: number | null;
  userId?: number | null;
  country?: string | null;
  typeOfOrgId?: OrgType | null;
  parentOrgId?: number | null;
}

/** Changes an assignment, or makes a new one for each id. */
export interface ProfileAssignmentRequest {
  id: number | null;
  profileId: number;
  userIds: number[] | null;
  orgIds: number[] | null;
  country: string | null;
  orgType: OrgType | null;
  parentOrgId: number | null;
  productQlvo: boolean;
  productMrw: boolean;
}
