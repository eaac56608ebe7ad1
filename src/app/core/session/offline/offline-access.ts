import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { defer, type Observable } from 'rxjs';
import { injectMessages } from '#app/core/display/notices.service';
import { StorageService } from '#app/core/storage/storage.service';
import { hashPassword, verifyPassword } from '#app/core/session/password-verifier';
import type { OrgRecord } from '#app/core/session/account/session-records';

interface UsedOrganisation {
  name: string;
  id: number | string;
}

const usedOrganisationsKey = 'used_organisations';

/** What signing in without a connection needs on both login APIs. */
export abstract class OfflineAccess {
  protected readonly storage = inject(StorageService);
  private readonly translate = inject(TranslateService);
  private readonly router = inject(Router);
  private readonly message = injectMessages();

  readonly hashPassword = hashPassword;
  readonly verifyPassword = verifyPassword;

  /**
   * Tells the user that a page needs a connection.
   * @param page the page's name as the user knows it
   */
  async formOfflineMessage(page: string): Promise<void> {
    const text = (key: string): string => this.translate.instant(`serviceMessage.${key}`, { page });
    (await this.message()).offlineMessage({
      title: text('formOfflineMessage'),
      message: text('formOfflineMessageError'),
      buttons: [{ text: text('formOfflineMessageGoBack'), handler: () => void this.router.navigateByUrl('/') }],
      enableBackdropDismiss: false,
    });
  }

  /** Notes an organisation whose user has signed in on this device. Nothing reads the list yet. */
  updateUsedOrganisations(organisation: UsedOrganisation): Observable<void> {
    return defer(async () => {
      const stored = await this.storage.getItem<string | UsedOrganisation[]>(usedOrganisationsKey);
      const known = typeof stored === 'string' ? (JSON.parse(stored || '[]') as UsedOrganisation[]) : (stored ?? []);
      await this.storage.storeJson(usedOrganisationsKey, [...known, organisation]);
    });
  }

  // No screen asks for what follows yet

  saveOrg(org: OrgRecord): Promise<void> {
    return this.storage.setItem('org', org);
  }
}
