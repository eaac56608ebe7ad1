import { DOCUMENT, inject, Service } from '@angular/core';
import { AppInfoService } from '#app/core/config/app-info.service';
import { PlatformStore } from '#app/core/config/platform.store';
import { A11yService } from '#app/core/display/a11y.service';
import { TimeService } from '#app/core/display/time.service';
import { VisitorDisplayService } from '#app/core/display/visitor-display.service';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import { SharedSessionService } from '#app/core/session/shared-session.service';
import { DeviceService } from '#app/core/state/device.service';
import { NetworkStatusService } from '#app/core/state/network-status.service';
import { UiStore } from '#app/core/state/ui.store';
import { BackButtonService } from './back-button.service';
import { BrowserSecurityService } from './browser-security.service';
import { ClientService } from './client.service';
import { GuiService } from './gui.service';
import { ProductContextService } from './product-context.service';
import { RouteContextService } from './route-context.service';
import { StartupHost } from './startup-host';
import { StorageProbeService } from './storage-probe.service';

/** Starts everything that all pages rely on, in the order in which one thing needs another. */
@Service()
export class BootstrapService {
  private readonly appInfo = inject(AppInfoService);
  private readonly platforms = inject(PlatformStore);
  private readonly ui = inject(UiStore);
  private readonly reports = inject(ErrorReportService);
  private readonly storageProbe = inject(StorageProbeService);
  private readonly client = inject(ClientService);
  private readonly network = inject(NetworkStatusService);
  private readonly device = inject(DeviceService);
  private readonly productContext = inject(ProductContextService);
  private readonly routeContext = inject(RouteContextService);
  private readonly time = inject(TimeService);
  private readonly a11y = inject(A11yService);
  private readonly visitorDisplay = inject(VisitorDisplayService);
  private readonly gui = inject(GuiService);
  private readonly browserSecurity = inject(BrowserSecurityService);
  private readonly backButton = inject(BackButtonService);
  private readonly sharedSession = inject(SharedSessionService);
  private readonly host = inject(StartupHost);
  private readonly location = inject(DOCUMENT).location;
  private done = false;
  /**
   * The stages reached so far. A report about a failing stage includes them: before a sign-in nothing else is recorded.
   */
  private readonly trail: string[] = [];

  constructor() {
    this.ui.setFullHeight(true);
    this.captureRedirectUrl();
  }

  async bootstrap(): Promise<void> {
    if (this.done) return;
    this.done = true;
    const { appType: platform, version } = this.appInfo;
    this.note('bootstrap_start', { platform, version });
    await this.storageProbe.probe();
    // The phone app's start has recorded its platform, and the phone tells of its network by itself.
    if (this.platforms.appType === 'web') {
      this.client.init('web');
      this.network.init();
    }
    this.device.init();
    this.productContext.init();
    this.routeContext.init();
    // This isn't awaited, because it tries until it succeeds.
    void this.safe('time_sync', () => this.time.correctServerOffset());
    await this.safe('language', () => this.host.initLanguage());
    this.a11y.init();
    await this.safe('display', () => this.visitorDisplay.restore());
    this.host.initFocusReset();
    this.gui.init();
    this.browserSecurity.disableRightClickInProduction();
    this.backButton.init();
    this.sharedSession.init();
    this.note('bootstrap_complete');
  }

  /** Notes the address that the client was opened with: a sign-in leads there. */
  private captureRedirectUrl(): void {
    const { pathname, search } = this.location;
    const opened = pathname === '/' || this.appInfo.appType === 'mobileApp' ? null : pathname.trim() + search.trim();
    this.ui.setRedirectUrl(opened);
  }

  /** Carries out one stage. If it fails, that is reported, and the start goes on. */
  private async safe(stage: string, action: () => Promise<unknown>): Promise<void> {
    try {
      await action();
      this.note(`${stage}_complete`);
    } catch (error) {
      console.warn(`[Bootstrap] ${stage} failed:`, error);
      this.reports.captureCritical(error, {
        tags: { startup_stage: stage, app_platform: this.appInfo.appType },
        extra: { trail: [...this.trail] },
      });
    }
  }

  private note(message: string, data?: Record<string, unknown>): void {
    this.trail.push(message);
    this.reports.addBreadcrumb({ category: 'startup', message, data });
  }
}
