import { inject, Service } from '@angular/core';
import type { SignInOrgKind } from '#app/core/session/auth3.service';
import { StorageService } from '#app/core/storage/storage.service';
import type { OrgSearchResult } from './org-api2';

const KEY = 'org';

type KeptOrg = OrgSearchResult & { orgKind?: SignInOrgKind };

/** Keeps the organisation that was chosen last on the sign-in form of this device. */
@Service()
export class AuthCache {
  private readonly storage = inject(StorageService);

  /** None when the last choice was of another kind. Records of former releases are schools. */
  async getOrg(kind: SignInOrgKind): Promise<OrgSearchResult | null> {
    const kept = await this.storage.getItem<KeptOrg>(KEY);
    return kept?.id && (kept.orgKind ?? 'school') === kind ? kept : null;
  }

  setOrg(org: OrgSearchResult, orgKind: SignInOrgKind): Promise<void> {
    return this.storage.setItem(KEY, { ...org, orgKind });
  }

  clearOrg(): Promise<void> {
    return this.storage.removeItem(KEY);
  }
}
