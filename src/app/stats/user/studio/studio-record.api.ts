import { inject, Service } from '@angular/core';
import { DvApi } from '#app/core/net/clients/dv.api';
import type { CertificatePupil } from '#app/stats/certificates/certificate-records';

@Service()
export class StudioRecordApi {
  private readonly dvApi = inject(DvApi);

  /**
   * Loads the statuses that a pupil has reached. The service has them by maths class, and gives null if there are none.
   * This rejects when the call fails.
   */
  async studioUserSingle(orgId: number, bandId: number, userId: number): Promise<CertificatePupil | null> {
    const rows = await this.dvApi.call<CertificatePupil[] | null>(
      'read',
      'GET',
      `stats/${orgId}/studioUserSingle/${bandId}/${userId}`,
    );
    return (Array.isArray(rows) && rows[0]) || null;
  }
}
