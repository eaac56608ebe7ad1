import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { CertRecalcConfirmation, CertRecord } from '#app/core/net/endpoints/staff/certificate-records';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import { despiteLostAnswer } from '#app/kit/state/despite-lost-answer';
import { hasSameContent } from '#app/kit/state/same-content';

/** Sends corrections of certificate records, and remembers which pupils' corrections are still being applied. */
@Service()
export class CertConfirmationService {
  private readonly admin = inject(AdminApi);
  private readonly translate = inject(TranslateService);
  private readonly running = new Map<number, Promise<void>>();

  /** @param seen the pupil's records for which the correction was made */
  async confirm(userId: number, correction: CertRecalcConfirmation, seen: readonly CertRecord[]): Promise<void> {
    const applied = this.apply(userId, correction, seen);
    this.running.set(userId, applied);
    try {
      await applied;
    } finally {
      this.running.delete(userId);
    }
  }

  /** Waits until a pupil's corrections are applied. Records loaded earlier would be corrected twice. */
  async settled(userId: number): Promise<void> {
    await this.running.get(userId)?.catch(() => undefined);
  }

  /**
   * Applies a correction, unless that is done already: by a colleague, or by an earlier press whose answer was lost. If
   * a colleague has made another one, nothing is sent, since both together could leave a level without any record.
   */
  private async apply(userId: number, correction: CertRecalcConfirmation, seen: readonly CertRecord[]): Promise<void> {
    const records = async () => (await this.admin.getCertificateRecalcPreview(userId))?.currentRecords ?? [];
    const present = await records();
    if (isApplied(correction, present)) return;
    if (!hasSameContent(present, seen)) throw new Error(this.translate.instant('ADMIN.recalcUser.changedMeanwhile'));
    await despiteLostAnswer<unknown>(
      () => this.admin.confirmCertificateRecalc(userId, correction),
      async () => isApplied(correction, await records()) || undefined,
    );
  }
}

const isSameCertificate = (one: CertRecord, other: CertRecord): boolean =>
  one.level === other.level && one.timestamp === other.timestamp && one.studio_speed_ms === other.studio_speed_ms;

/** Whether the records are as the correction wants them. The service also corrects all speeds at a threshold. */
function isApplied({ deletedIds, addedRecords }: CertRecalcConfirmation, records: readonly CertRecord[]): boolean {
  const isWrong = ({ id, has_threshold_speed }: CertRecord) => has_threshold_speed || deletedIds.includes(id!);
  return (
    !records.some(isWrong) && addedRecords.every((added) => records.some((record) => isSameCertificate(record, added)))
  );
}
