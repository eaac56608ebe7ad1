import type { ProfileAssignment, ProfileAssignmentRequest } from '#app/core/net/endpoints/account/profile-records';
import type { OrgType } from '#app/core/state/codes';
import { betweenIds } from '#app/kit/fields/between-ids';

type Subgroup = 'all' | 'specific' | 'general';

export interface AssignmentForm {
  productQlvo: boolean;
  productMrw: boolean;
  subgroup: Subgroup;
  /** A list of ids. A field that takes a single id gives a number instead, or null if it is empty. */
  orgIds: string | number | null;
  userIds: string | number | null;
  country: string | null;
  orgType: OrgType | null;
  parentOrgId: number | null;
}

/** Empty values of the fields that name a subgroup. They are applied when another kind of subgroup is chosen. */
export const noTarget = { orgIds: '', userIds: '', country: null, orgType: null, parentOrgId: null };

const isSet = (value: unknown): boolean => value != null && value !== '';

export function formOf(assignment?: ProfileAssignment): AssignmentForm {
  if (!assignment) return { productQlvo: false, productMrw: false, subgroup: 'all', ...noTarget };
  const { productQlvo, productMrw, orgId, userId, country, typeOfOrgId, parentOrgId } = assignment;
  const isGeneral = [country, typeOfOrgId, parentOrgId].some(isSet);
  return {
    productQlvo,
    productMrw,
    subgroup: orgId || userId ? 'specific' : isGeneral ? 'general' : 'all',
    orgIds: String(orgId || ''),
    userIds: String(userId || ''),
    country: country || null,
    orgType: typeOfOrgId ?? null,
    parentOrgId: parentOrgId || null,
  };
}

/** Fields that together name a subgroup. */
export const targetFields = ['subgroup', 'orgIds', 'userIds', 'country', 'orgType', 'parentOrgId'] as const;

/** Reads a list of ids; null for an empty field. What is no id is left out. */
function idsIn(field: string | number | null): number[] | null {
  const text = String(field ?? '');
  return text.trim() ? text.split(betweenIds).map(Number).filter(Boolean) : null;
}

/**
 * Makes the request that saves an assignment. It gives null if the chosen subgroup names nobody, because the service
 * would then take it for everybody.
 */
export function requestOf(
  { subgroup, orgIds, userIds, ...form }: AssignmentForm,
  profileId: number,
  id: number | null,
): ProfileAssignmentRequest | null {
  const request = { id, profileId, ...form, orgIds: idsIn(orgIds), userIds: idsIn(userIds) };
  const named = {
    all: true,
    specific: !!request.orgIds?.length || !!request.userIds?.length,
    general: [form.country, form.orgType, form.parentOrgId].some(isSet),
  };
  return named[subgroup] ? request : null;
}
