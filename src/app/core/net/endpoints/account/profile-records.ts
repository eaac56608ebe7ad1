import type { OrgType } from '#app/core/state/codes';
import type { PermissionId } from '#app/core/state/permission-id';

/** Which menus a group of teachers sees. */
export interface MenuProfile {
  /** Missing until the profile is saved. */
  id?: number;
  name: string;
  data: PermissionId[];
}

/** To whom a profile applies. Fields that don't matter for it are empty. */
export interface ProfileAssignment {
  id: number;
  /** Whether it applies to users of the first edition; `productMrw` is about the second. */
  productQlvo: boolean;
  productMrw: boolean;
  orgId?: number | null;
  userId?: number | null;
  country?: string | null;
  typeOfOrgId?: OrgType | null;
  parentOrgId?: number | null;
}

/** Assigns a profile. This changes an existing assignment, or makes a new one for each id. */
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
