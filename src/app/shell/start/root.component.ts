import { Component, DOCUMENT, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppInfoService } from '#app/core/config/app-info.service';
import { TimeService } from '#app/core/display/time.service';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import { MobileService } from '#app/core/platform/phone/mobile.service';
import { PhoneService } from '#app/core/platform/phone/phone.service';
import { StorageProbeService } from '#app/core/platform/start/storage-probe.service';
import { AppStore } from '#app/core/state/app.store';
import { AppShellComponent } from './app-shell.component';
import { MobileInitService } from './mobile-init.service';
import { UnsupportedPlatformComponent } from './unsupported-platform.component';

/** From this moment on, in the device's local time, old Android versions are refused. */
const ANDROID_CUT_OFF = '2024-09-01 00:00:00';

/** Settles which build runs on which device, then hands over to the shell, or refuses the device. */
@Component({
  selector: 'qlv-root',
  imports: [AppShellComponent, TranslatePipe, UnsupportedPlatformComponent],
  template: `
    @if (isUnsupportedAndroid()) {
      <qlv-unsupported-platform
        [title]="'HOME.unsupportedAndroidVersionTitle' | translate"
        [message]="'HOME.unsupportedAndroidVersionMessage' | translate"
      />
    } @else {
      <qlv-app-shell [appReady]="appReady()" />
    }
  `,
})
export class RootComponent {
  protected readonly appReady = signal(false);
  protected readonly isUnsupportedAndroid = signal(false);

  private readonly appInfo = inject(AppInfoService);
  private readonly document = inject(DOCUMENT);
  private readonly mobile = inject(MobileService);
  private readonly mobileInit = inject(MobileInitService);
  private readonly phone = inject(PhoneService);
  private readonly report = inject(ErrorReportService);
  private readonly storageProbe = inject(StorageProbeService);
  private readonly store = inject(AppStore);
  private readonly time = inject(TimeService);

  constructor() {
    void this.start();
  }

  private async start(): Promise<void> {
    this.report.addBreadcrumb({ category: 'startup', message: 'platform_ready' });
    // The pages have text sizes of their own, so the system's must not come on top.
    this.phone
      .plugin('TextZoom')
      ?.set({ value: 1 })
      .catch((error) => console.warn('Text zoom:', error));
    await this.settleAppInfo();
    this.report.addBreadcrumb({
      category: 'startup',
      message: 'appinfo_ready',
      data: { version: this.appInfo.version, platform: this.appInfo.appType },
    });
    // In the phone app the device tells its version. It was asked for before, which keeps the answer.
    await this.phone
      .plugin('Device')
      ?.getInfo()
      .catch(() => undefined);
    this.store.osVersion = this.mobile.osVersion;
    const isPast = this.time.serverNew(ANDROID_CUT_OFF).isBefore(this.time.serverNew());
    if (isPast && this.mobile.isDeprecatedAndroidVersion()) {
      this.isUnsupportedAndroid.set(true);
      this.document.body.classList.add('boot-done');
    }
    this.appReady.set(true);
    this.mobileInit.initializeApp();
  }

  private async settleAppInfo(): Promise<void> {
    await this.appInfo.init();
    // The probe finds out sooner that the device's database hangs than waiting for the id would.
    await this.storageProbe.probe();
    const [deviceId] = await Promise.allSettled([this.appInfo.initDeviceId(), this.appInfo.initDev()]);
    if (deviceId.status === 'fulfilled') return;
    // Blocked storage must not keep anybody out.
    this.appInfo.deviceId = this.appInfo.deviceIdWithoutStore();
    this.report.captureCritical(deviceId.reason, {
      tags: { startup_stage: 'device_id', app_platform: this.appInfo.appType, app_version: this.appInfo.version },
    });
  }
}
