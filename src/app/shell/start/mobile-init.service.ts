import { inject, Service } from '@angular/core';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import { PhoneService } from '#app/core/platform/phone/phone.service';
import { ClientService } from '#app/core/platform/start/client.service';
import { OfflineModeService } from '#app/core/session/offline-mode.service';

/** A device whose shorter side is below this many pixels is held upright. */
const TABLET_SIDE = 600;

/** The native part of the start-up. In a browser its plugins are absent and their steps do nothing. */
@Service()
export class MobileInitService {
  private readonly client = inject(ClientService);
  private readonly offlineMode = inject(OfflineModeService);
  private readonly phone = inject(PhoneService);
  private readonly reports = inject(ErrorReportService);

  initializeApp(): void {
    const dsn = this.reports.endpoint;
    if (dsn) this.attempt('error reports', this.phone.plugin('ErrorReports')?.init({ dsn }));
    this.attempt('status bar', this.phone.plugin('StatusBar')?.hide());
    this.offlineMode.listenToNetwork();
    this.client.init(this.client.getAppType());
    this.lockToPortrait();
  }

  private lockToPortrait(): void {
    if (Math.min(innerWidth, innerHeight) >= TABLET_SIDE) return;
    this.attempt('orientation', this.phone.plugin('ScreenOrientation')?.lock({ orientation: 'portrait' }));
  }

  private attempt(step: string, work: Promise<unknown> | undefined): void {
    work?.catch((error) => console.warn(`Native start-up, ${step}:`, error));
  }
}
