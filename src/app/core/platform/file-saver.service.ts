import { inject, Service } from '@angular/core';
import { injectAsync } from './inject-async';
import { PhoneService } from './phone/phone.service';

/** The one way to hand a file to the user: as a download of the browser, or into the phone's folder for downloads. */
@Service()
export class FileSaverService {
  private readonly phone = inject(PhoneService);
  private readonly mobile = injectAsync(() => import('./phone/mobile.service').then((module) => module.MobileService));

  /** Rejects when the phone could not write the file; the caller tells the user, as `action()` does. */
  async save(file: Blob, fileName: string): Promise<void> {
    const name = fileName.replace(/[/\\]/g, '_');
    if (this.phone.isPhoneApp) await (await this.mobile()).writeDownload(name, file);
    else download(file, name);
  }
}

function download(file: Blob, fileName: string): void {
  const address = URL.createObjectURL(file);
  const link = document.createElement('a');
  link.href = address;
  link.download = fileName;
  link.click();
  // the browser reads the address after the click has been handled
  setTimeout(() => URL.revokeObjectURL(address), 60_000);
}
