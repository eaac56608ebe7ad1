import { inject, Service } from '@angular/core';
import { injectAsync } from './inject-async';
import { PhoneService } from './phone/phone.service';

/**
 * Hands a file to the user: as a download of the browser, or into the phone's folder for downloads. Every file goes
 * this way.
 */
@Service()
export class FileSaverService {
  private readonly phone = inject(PhoneService);
  private readonly mobile = injectAsync(() => import('./phone/mobile.service').then((module) => module.MobileService));

  /** Saves a file. It rejects when the phone could not write it, and the caller tells the user, as `action()` does. */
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
  // The browser reads the address only after the click has been handled.
  setTimeout(() => URL.revokeObjectURL(address), 60_000);
}
