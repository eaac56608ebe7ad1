import { inject, Service } from '@angular/core';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import { injectAsync } from '#app/core/platform/inject-async';
import { PhoneService } from '#app/core/platform/phone/phone.service';
import { ClientService } from '#app/core/platform/start/client.service';
import { OfflineModeService } from '#app/core/session/offline/offline-mode.service';

/** A device whose shorter side is below this many pixels is held upright. */
const TABLET_SIDE = 600;

/** The native part of the start-up. In a browser its plugins are absent and their steps do nothing. */
@Service()
export class MobileInitService {
  private readonly client = inject(ClientService);
  private readonly offlineMode = inject(OfflineModeService);
  private readonly phone = inject(PhoneService);
  private readonly reports = inject(ErrorReportService);
  private readonly assets = injectAsync(() =>
    import('#app/shell/chrome/asset-loader.service').then((module) => module.AssetLoaderService),
  );
  private readonly liveDeploy = injectAsync(() =>
    import('#app/core/platform/phone/live-deploy.service').then((module) => module.LiveDeployService),
  );

  initializeApp(): void {
    const dsn = this.reports.endpoint;
    if (dsn) this.attempt('error reports', this.phone.plugin('ErrorReports')?.init({ dsn }));
    this.attempt('status bar', this.phone.plugin('StatusBar')?.hide());
    this.offlineMode.listenToNetwork();
    this.client.init(this.client.getAppType());
    if (this.phone.isPhoneApp) {
      this.attempt('updates', this.startUpdates());
      // The phone app has its pictures from a server, and so asks for the first ones ahead.
      this.attempt('pictures', this.assets());
    }
    this.lockToPortrait();
  }

  /** Confirms that this release has started: the plugin takes back one that doesn't at the next start. */
  private async startUpdates(): Promise<void> {
    const step = 'notifyApplicationReady';
    const liveDeploy = await this.liveDeploy();
    void liveDeploy.startLiveDeploy();
    const plugin = this.phone.plugin('LiveUpdate');
    if (!plugin) return;
    if (liveDeploy.updatesDisabled()) {
      liveDeploy.record(step, 'Updates are off: the start is not confirmed, a pending update will roll back', 'warn');
      return;
    }
    liveDeploy.record(step, 'Confirming the successful start');
    try {
      liveDeploy.record(step, 'Start acknowledged, update confirmed', 'success', await plugin.notifyApplicationReady());
    } catch (error) {
      const reason = error instanceof Error ? { name: error.name, message: error.message } : errorToText(error);
      liveDeploy.record(step, 'Confirmation rejected, the update may roll back', 'error', reason);
    }
  }

  private lockToPortrait(): void {
    if (Math.min(innerWidth, innerHeight) >= TABLET_SIDE) return;
    this.attempt('orientation', this.phone.plugin('ScreenOrientation')?.lock({ orientation: 'portrait' }));
  }

  private attempt(step: string, work: Promise<unknown> | undefined): void {
    work?.catch((error) => console.warn(`Native start-up, ${step}:`, error));
  }
}
