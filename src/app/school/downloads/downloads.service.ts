import { inject, Service } from '@angular/core';
import type { ResourceCard } from '#app/core/net/endpoints/resources/resource-card';
import { MobileService } from '#app/core/platform/phone/mobile.service';
import { homePrintables, section } from './catalogue-cards';

/** The short catalogue of downloads, with the sections by which it can be filtered. */
@Service()
export class DownloadsService {
  private readonly mobile = inject(MobileService);

  readonly downloads: readonly ResourceCard[] = [
    ...section('certificates', homePrintables.certificates),
    ...section('display', homePrintables.display),
    ...section('teacher_resources', homePrintables.worksheets),
  ];
  readonly sections = Object.entries({
    display: 'Printables',
    getting_started: 'Getting Started',
    certificates: 'Certificates',
    teacher_resources: 'Learning Resources',
    parent_letters: 'Parent/Carer Resources',
  }).map(([value, title]) => ({ type: 'tag', value, title, link: value }));

  /** Saves the file on the phone, and tells how that went. */
  mobileDownload(filename: string, url: string): Promise<void> {
    return this.mobile.mobileDownload(filename, url);
  }
}
