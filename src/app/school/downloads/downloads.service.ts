import { inject, Service } from '@angular/core';
import type { ResourceCard } from '#app/core/net/endpoints/resources/resource-card';
import { MobileService } from '#app/core/platform/phone/mobile.service';
import { PhoneService } from '#app/core/platform/phone/phone.service';
import { homePrintables, section } from './catalogue-cards';

const savedOnIOS = "Successfully saved the file to QLVO's public folder.";

/** The short catalogue of downloads, with the sections by which it can be filtered. No screen uses this class yet. */
@Service()
export class DownloadsService {
  private readonly mobile = inject(MobileService);
  private readonly phone = inject(PhoneService);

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

  /** Saves a file on the phone, and tells the user whether that worked. */
  mobileDownload(filename: string, url: string): Promise<void> {
    const onIOS = this.phone.platform === 'ios';
    return this.mobile.mobileDownload(filename, url, onIOS ? savedOnIOS : undefined);
  }
}
