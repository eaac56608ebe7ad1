import { inject, Service } from '@angular/core';
import type { TrustSchoolAccess } from '#app/core/net/endpoints/school/org-records';
import { AppStore } from '#app/core/state/app.store';
import { OrgKind } from '#app/core/state/codes';

/**
 * Knows whether the signed-in trust may see the data of its schools. The list of schools comes with a staff sign-in;
 * without it, the trust may not.
 */
@Service()
export class TrustService {
  private readonly store = inject(AppStore);

  hasAccessToAnOrg(orgIds: readonly number[] | null | undefined): boolean {
    return this.schools?.some(({ id, hasAccess }) => hasAccess && orgIds?.includes(id)) ?? false;
  }

  hasAccessToAChildOrg(): boolean {
    return this.schools?.some(({ hasAccess }) => hasAccess) ?? false;
  }

  /** Whether the trust may see the data of all its schools. Also true for a trust without schools. */
  hasAccessToAllChildOrgs(): boolean {
    return this.schools?.every(({ hasAccess }) => hasAccess) ?? false;
  }

  private get schools(): TrustSchoolAccess[] | undefined {
    return this.store.schoolsAndTrusts?.filter(({ type }) => type === OrgKind.School);
  }
}
