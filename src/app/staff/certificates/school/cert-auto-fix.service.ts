/*
 * Sends batch repairs and repeated scans to the admin API, and keeps a busy flag and an error text
 * as signals that screens can read but not write. A failure goes two ways: its text is stored for
 * display, and the error itself is thrown on, so that the caller stops too.
 */
import { inject, Service, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { failureText, serverText } from '#app/core/net/clients/server-text';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import type { CertAutoFixResult, CertScanUser } from '#app/core/net/endpoints/staff/certificate-records';
import { injectOpenOutcomeText } from '#app/staff/shown/open-outcome';
import type { ScannedOrg } from './scanned-org';

/** Has the service repair many pupils at once. Only one such batch can run at a time. */
@Service()
export class CertAutoFixService {
  private readonly admin = inject(AdminApi);
  private readonly translate = inject(TranslateService);
  private readonly openOutcomeText = injectOpenOutcomeText();

  private readonly isProcessing = signal(false);
  private readonly lastError = signal('');
  readonly processing = this.isProcessing.asReadonly();
  readonly error = this.lastError.asReadonly();

  async batchAutoFix(users: readonly CertScanUser[]): Promise<CertAutoFixResult> {
    this.isProcessing.set(true);
    this.clearError();
    try {
      return await this.admin.batchAutoFixCertificates(users.map(({ userId }) => userId));
    } catch (failure) {
      // The text for an open outcome comes first, then the one for the failure, and the general
      // phrase only if both are missing.
      const own = this.openOutcomeText(failure) ?? failureText(failure);
      this.lastError.set(own ?? this.translate.instant('ADMIN.recalcOrg.fixFailed'));
      throw failure;
    } finally {
      // Runs after success and failure alike; otherwise a failed batch would leave the screen busy
      // for good.
      this.isProcessing.set(false);
    }
  }

  async rescanOrganization({ orgId, bandId }: ScannedOrg): Promise<ScannedOrg> {
    // A missing band is left out of the request altogether, rather than sent as an empty value.
    const request = { orgId, ...(bandId && { bandId }) };
    try {
      // The request is spread last, so its ids win over fields of the same name in the reply, and
      // the next scan asks for the same again.
      return { ...(await this.admin.scanCertificateIssues(request)), ...request };
    } catch (failure) {
      // The repair itself was made: a reason alone would read as if that had failed.
      const texts = [this.translate.instant('ADMIN.recalcOrg.rescanFailed'), serverText((failure as Error).cause)];
      this.lastError.set(texts.filter(Boolean).join(': '));
      throw failure;
    }
  }

  clearError(): void {
    this.lastError.set('');
  }
}
