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
  /** The organisation known last. It outlives `clearOrg`: without a connection it is the only one that can be found. */
  private lastKnown: KeptOrg | null = null;

  /** The organisation chosen last, if it was of this kind. Records of former releases name no kind, and are schools. */
  async getOrg(kind: SignInOrgKind): Promise<OrgSearchResult | null> {
    const kept = await this.storage.getItem<KeptOrg>(KEY);
    this.lastKnown = kept ?? this.lastKnown;
    return ofKind(kept, kind);
  }

  /** The same as `getOrg`, except that a choice which was cleared still counts. */
  async getKnownOrg(kind: SignInOrgKind): Promise<OrgSearchResult | null> {
    return (await this.getOrg(kind)) ?? ofKind(this.lastKnown, kind);
  }

  setOrg(org: OrgSearchResult, orgKind: SignInOrgKind): Promise<void> {
    this.lastKnown = { ...org, orgKind };
    return this.storage.setItem(KEY, this.lastKnown);
  }

  clearOrg(): Promise<void> {
    return this.storage.removeItem(KEY);
  }
}

function ofKind(org: KeptOrg | null, kind: SignInOrgKind): OrgSearchResult | null {
  return org?.id && (org.orgKind ?? 'school') === kind ? org : null;
}
