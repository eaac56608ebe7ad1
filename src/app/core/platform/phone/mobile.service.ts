import { MediaMatcher } from '@angular/cdk/layout';
import { HttpClient } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { AppInfoService } from '#app/core/config/app-info.service';
import { safeFileName } from '#app/core/platform/safe-name';
import { AppStore } from '#app/core/state/app.store';
import { asText, type Wording } from '#app/core/display/wording';
import type { DeviceInfo } from './phone-plugins';
import { PhoneService } from './phone.service';
import { browserFlags, browserOf, browserPlatform, type DetailedPlatform } from './user-agent';

const TABLET_MAX_WIDTH = 1200;
/**
 * Versions of Android that are no longer supported. These versions of the browser "Samsung Internet for Android" match
 * too. Phone apps name the system in small letters.
 */
const deprecatedAndroid = /Android (5.0|6.0|7.1.1)/i;

/** Knows what the client runs on, and saves files where a phone app keeps them. */
@Service()
export class MobileService {
  private readonly store = inject(AppStore);
  private readonly appInfo = inject(AppInfoService);
  private readonly phone = inject(PhoneService);
  private readonly http = inject(HttpClient);
  private readonly media = inject(MediaMatcher);
  private readonly translate = inject(TranslateService);

  readonly userAgent = navigator.userAgent.toLowerCase();
  readonly vendor = (navigator.vendor ?? '').toLowerCase();
  readonly browser = browserFlags(navigator.userAgent, navigator.vendor ?? '');
  readonly detailedPlatform: DetailedPlatform = this.findPlatform();
  private device: DeviceInfo = {};

  constructor() {
    this.store.webAppPlatform = this.detailedPlatform;
    this.phone
      .plugin('Device')
      ?.getInfo()
      .then((device) => {
        this.device = device;
        this.store.osVersion = this.osVersion;
      })
      .catch((error) => console.warn('Device unknown', error));
  }

  /** Name and version of the phone's system or, in a browser, of the browser. */
  get osVersion(): string {
    const { platform, osVersion } = this.device;
    if (osVersion) return `${platform ?? ''} ${osVersion}`;
    const { name, version } = browserOf(navigator.userAgent);
    return `${name} ${version}`;
  }

  isDeprecatedAndroidVersion(): RegExpMatchArray | null {
    return this.osVersion.match(deprecatedAndroid);
  }

  /** An iPad calls itself a Mac, but no Mac has a touch screen. */
  isIOS(): boolean {
    return /iphone|ipad|ipod/.test(this.userAgent) || (this.isMac() && this.isTouch());
  }

  isMac(): boolean {
    return /macintosh|mac os x/.test(this.userAgent);
  }

  isTouch(): boolean {
    return 'ontouchstart' in window || navigator.maxTouchPoints > 0;
  }

  isSafariMethod(): boolean {
    return this.vendor.includes('apple') && !/crios|fxios/.test(this.userAgent);
  }

  isIOSSafari(): boolean {
    return this.isIOS() && this.isSafariMethod();
  }

  isMacOrSafari(): boolean {
    return this.isMac() || this.isSafariMethod();
  }

  isTabletOrMobile(): boolean {
    const handheld = (/android/.test(this.userAgent) || this.isIOS()) && innerWidth < TABLET_MAX_WIDTH;
    return this.appInfo.appType === 'mobileApp' || handheld;
  }

  /** A large tablet that lies on its side is as wide as a computer, but has keys only together with a mouse. */
  hasPhysicalKeyboard(): boolean {
    return !this.isTabletOrMobile() && !this.hasTouchAlone();
  }

  /** Clicks the touched key at once, so that the browser neither zooms nor waits for a second tap. */
  preventZoom(event: TouchEvent): void {
    event.preventDefault();
    if (event.target instanceof HTMLElement) event.target.click();
  }

  /** Downloads a file into the phone's folder for downloads. */
  async mobileDownload(fileName: string, url: string, savedText?: string): Promise<void> {
    const file = await firstValueFrom(this.http.get(url, { responseType: 'blob' })).catch((error) => {
      console.error('The download failed', error.status);
      return null;
    });
    if (file) await this.saveBlob(fileName, file, savedText);
    else await this.tell({ key: 'serviceMessage.fileNotDownloaded' });
  }

  /**
   * Writes a file into the phone's folder for downloads and tells the user once it is there. Rejects when that fails.
   */
  async writeDownload(fileName: string, file: Blob, savedText?: string): Promise<void> {
    const files = this.phone.plugin('Filesystem');
    if (!files) throw new Error('no file system');
    const isIOS = this.store.appType === 'ios';
    await files.writeFile({
      path: `${isIOS ? 'NoCloud' : 'Download'}/${safeFileName(fileName)}`,
      directory: isIOS ? 'DOCUMENTS' : 'EXTERNAL_STORAGE',
      data: await toBase64(file),
      recursive: true,
    });
    await this.tell(savedText ?? { key: 'serviceMessage.fileSaved' });
  }

  /** Does the same as `writeDownload`, but tells the user of a failure instead of rejecting. */
  async saveBlob(fileName: string, file: Blob, savedText?: string): Promise<void> {
    try {
      await this.writeDownload(fileName, file, savedText);
    } catch (error) {
      console.error('The file was not written', error);
      const { code, message } = error as { code?: string; message?: string };
      await this.tell({ key: 'serviceMessage.fileNotWritten', params: { reason: code ?? message ?? '' } });
    }
  }

  /** A pen points finely too, but doesn't hover as a mouse does. */
  private hasTouchAlone(): boolean {
    return this.isTouch() && !this.media.matchMedia('(any-pointer: fine) and (any-hover: hover)').matches;
  }

  private findPlatform(): DetailedPlatform {
    if (this.phone.platform === 'ios') return 'iOSApp';
    if (this.phone.platform === 'android') return 'androidApp';
    return browserPlatform(navigator.userAgent, navigator.vendor ?? '');
  }

  private async tell(text: Wording): Promise<void> {
    await this.phone.plugin('Dialog')?.alert({ message: asText(this.translate, text) });
  }

  // No screen asks for what follows yet

  isMacAndSafari(): boolean {
    return this.isMac() && this.isSafariMethod();
  }

  isTouchScreenLaptop(): boolean {
    return this.isTouch() && innerWidth >= TABLET_MAX_WIDTH;
  }

  /** Gives the content of a "data:" address. */
  dataURItoBlob(address: string): Blob {
    const comma = address.indexOf(',');
    const type = address.slice(address.indexOf(':') + 1, comma).split(';')[0];
    const bytes = Uint8Array.from(atob(address.slice(comma + 1)), (character) => character.charCodeAt(0));
    return new Blob([bytes], { type });
  }
}

function toBase64(file: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(String(reader.result).split(',')[1] ?? '');
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(file);
  });
}
