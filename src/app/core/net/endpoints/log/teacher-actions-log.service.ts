import { inject, Service } from '@angular/core';
import { NestService } from '#app/core/net/clients/nest.service';
import { TeacherAction, type CertificateCategory } from './log-categories';

/** Keeps a record of what staff do. A record that can't be saved is dropped, so that nobody is kept from working. */
@Service()
export class TeacherActionsLogService {
  private readonly nest = inject(NestService);

  logCertificateDownload(category: CertificateCategory, data: object = {}): Promise<void> {
    return this.log({ action: TeacherAction.DownloadCertificate, category, data });
  }

  private async log(record: object): Promise<void> {
    await this.nest.post('once', 'teacherActionLog/record', record, undefined, { silent: true }).catch(() => undefined);
  }

  // No screen asks for what follows yet

  logCogwickCurfewChange(changes: unknown): Promise<void> {
    const data = { service: 'cogwick', changes };
    return this.log({ action: TeacherAction.CurfewChanged, category: 'Activity Limits', data });
  }
}
