import { inject, injectAsync, Service } from '@angular/core';
import { PhoneService } from './phone/phone.service';
import { saveFile, saveFilesWith } from './save-file';

/** Offers files to the user: as a download of the browser, or in the phone's folder for downloads. */
@Service()
export class FileSaverService {
  private readonly phone = inject(PhoneService);
  private readonly mobile = injectAsync(() => import('./phone/mobile.service').then((module) => module.MobileService));

  constructor() {
    // The exports of tables have no injector at hand.
    if (this.phone.isPhoneApp) saveFilesWith((file, fileName) => this.save(file, fileName));
  }

  async save(file: Blob, fileName: string): Promise<void> {
    const name = fileName.replaceAll('/', '_');
    if (this.phone.isPhoneApp) await (await this.mobile()).saveBlob(name, file);
    else saveFile(file, name);
  }
}
