import { inject, Service } from '@angular/core';
import type { CertRecalcConfirmation } from '#app/core/net/endpoints/staff/certificate-records';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';

/** Sends corrections of certificate records, and remembers which pupils' corrections are still being applied. */
@Service()
export class CertConfirmationService {
  private readonly admin = inject(AdminApi);
  private readonly running = new Map<number, Promise<void>>();

  async confirm(userId: number, confirmation: CertRecalcConfirmation): Promise<void> {
    const sent = this.admin.confirmCertificateRecalc(userId, confirmation);
    this.running.set(userId, sent);
    try {
      await sent;
    } finally {
      this.running.delete(userId);
    }
  }

  /** Waits until a pupil's corrections are applied. Records loaded earlier would be corrected twice. */
  async settled(userId: number): Promise<void> {
    await this.running.get(userId)?.catch(() => undefined);
  }
}
