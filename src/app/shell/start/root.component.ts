import { Component, inject, signal } from '@angular/core';
import { AppInfoService } from '#app/core/config/app-info.service';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import { AppShellComponent } from './app-shell.component';

/** Settles which build runs on which device, then hands over to the shell. */
@Component({
  selector: 'qlv-root',
  imports: [AppShellComponent],
  template: `<qlv-app-shell [appReady]="appReady()" />`,
})
export class RootComponent {
  protected readonly appReady = signal(false);

  private readonly appInfo = inject(AppInfoService);
  private readonly report = inject(ErrorReportService);

  constructor() {
    void this.start();
  }

  private async start(): Promise<void> {
    this.report.addBreadcrumb({ category: 'startup', message: 'platform_ready' });
    await this.settleAppInfo();
    this.report.addBreadcrumb({
      category: 'startup',
      message: 'appinfo_ready',
      data: { version: this.appInfo.version, platform: this.appInfo.appType },
    });
    this.appReady.set(true);
  }

  private async settleAppInfo(): Promise<void> {
    await this.appInfo.init();
    const [deviceId] = await Promise.allSettled([this.appInfo.initDeviceId(), this.appInfo.initDev()]);
    if (deviceId.status === 'fulfilled') return;
    // Blocked storage must not keep anybody out: the device is then new at every start.
    const now = Date.now();
    this.appInfo.deviceId = btoa(`${now}-${now}`);
    this.report.captureCritical(deviceId.reason, {
      tags: { startup_stage: 'device_id', app_platform: this.appInfo.appType, app_version: this.appInfo.version },
    });
  }
}
