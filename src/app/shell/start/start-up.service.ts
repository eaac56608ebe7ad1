import { computed, inject, Service, signal } from '@angular/core';
import {
  NavigationCancel,
  NavigationCancellationCode,
  NavigationEnd,
  NavigationError,
  Router,
  type Event,
} from '@angular/router';
import { defer, filter, firstValueFrom, take } from 'rxjs';
import { AppInfoService } from '#app/core/config/app-info.service';
import { NoticesService } from '#app/core/display/notices.service';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import { isMissingCode } from '#app/core/platform/missing-code';
import { BootstrapService } from '#app/core/platform/start/bootstrap.service';
import { AuthService } from '#app/core/session/auth.service';
import { AppStore } from '#app/core/state/app.store';
import { UiStore } from '#app/core/state/ui.store';
import { StorageService } from '#app/core/storage/storage.service';
import { routePaths } from '#app/shell/routes/route-paths';
import { showStartFailure } from './start-failure';

type Stage = 'bootstrap' | 'auth_init' | 'initial_navigation' | 'post_auth';

const WATCHDOG_MS = 20_000;
const STAGE_LIMIT_MS = 8000;

/**
 * Takes the client from its settled configuration to the first page, in four stages. A stage that hangs is reported and
 * left behind; it may still finish later, and then takes effect.
 */
@Service()
export class StartUpService {
  private readonly appInfo = inject(AppInfoService);
  private readonly auth = inject(AuthService);
  private readonly bootstrapService = inject(BootstrapService);
  private readonly notices = inject(NoticesService);
  private readonly report = inject(ErrorReportService);
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);
  private readonly store = inject(AppStore);
  private readonly ui = inject(UiStore);

  private readonly firstRouteResolved = signal(false);
  private stage: Stage = 'bootstrap';
  /**
   * How the latest navigation has ended. A restored session makes one of its own, before the first page is asked for.
   */
  private lastOutcome?: Event;

  /** True once the boot splash may go. */
  readonly bootDone = computed(() => this.ui.ready && this.firstRouteResolved());

  constructor() {
    const arrived = (event: Event) => event instanceof NavigationEnd;
    this.router.events.pipe(filter(arrived), take(1)).subscribe(() => this.firstRouteResolved.set(true));
    this.router.events.pipe(filter(isFinal)).subscribe((event) => (this.lastOutcome = event));
  }

  async run(): Promise<void> {
    let hasHung = false;
    const watchdog = setTimeout(() => {
      hasHung = true;
      this.report.captureCriticalMessage('startup: app stuck on loading screen after 20s', {
        level: 'error',
        tags: this.tags(this.stage),
      });
    }, WATCHDOG_MS);
    try {
      await this.bootstrap();
      await this.restoreSession();
      await this.openFirstPage();
      this.stage = 'post_auth';
      // With an organisation, the sign-in has set these two, and the page that is open by now may have changed them.
      if (!this.store.org) Object.assign(this.store, { fullHeight: true, familySidebar: false });
    } finally {
      clearTimeout(watchdog);
      if (hasHung) {
        const { startup_stage, app_platform, storage_driver } = this.tags(this.stage);
        this.report.captureCriticalMessage('startup: recovered after watchdog fired', {
          level: 'warning',
          tags: { startup_stage, recovered: 'true', app_platform, storage_driver },
        });
      }
    }
  }

  private async bootstrap(): Promise<void> {
    this.stage = 'bootstrap';
    // The step that failed has reported it; the client goes on without it.
    const settled = this.bootstrapService.bootstrap().catch((error) => console.warn('Start-up step failed:', error));
    if (await isLate(settled)) this.reportTimeout('bootstrap');
  }

  private async restoreSession(): Promise<void> {
    this.stage = 'auth_init';
    this.report.addBreadcrumb({ category: 'startup', message: 'auth_start' });
    const restored = firstValueFrom(
      defer(() => this.auth.init()),
      { defaultValue: undefined },
    ).then(
      () => this.report.addBreadcrumb({ category: 'startup', message: 'auth_complete' }),
      (error: unknown) => {
        const { startup_stage, app_platform, app_version } = this.tags('auth_init');
        this.report.captureCritical(error, { tags: { startup_stage, app_platform, app_version } });
        this.store.ready = true;
      },
    );
    if (!(await isLate(restored))) return;
    this.reportTimeout('auth_init');
    if (this.store.ready) return;
    this.store.ready = true;
    this.store.appReady$.next(true);
    this.store.isLoggedIn$.next(false);
  }

  /**
   * Opens the page of the address; when that fails, the user's home; when that fails too, it shows a way to start
   * again.
   */
  private async openFirstPage(): Promise<void> {
    this.stage = 'initial_navigation';
    if (this.firstRouteResolved()) return;
    const ended = this.router.currentNavigation() ? undefined : this.lastOutcome;
    const outcome = ended ?? firstValueFrom(this.router.events.pipe(filter(isFinal)));
    this.router.initialNavigation();
    if (hasArrived(await outcome)) return;
    this.reportNavigation(await outcome);
    await this.router.navigateByUrl(routePaths.home, { onSameUrlNavigation: 'reload' }).catch(() => false);
    if (this.firstRouteResolved()) return this.tellWhyHome(await outcome);
    this.reportNavigation(new Error('startup: no page could be opened'));
    showStartFailure();
  }

  private tellWhyHome(outcome: Event): void {
    if (outcome instanceof NavigationError && isMissingCode(outcome.error)) {
      void this.notices.missingCode(outcome.error);
    }
  }

  private reportNavigation(failure: unknown): void {
    const { startup_stage, app_platform, app_version } = this.tags('initial_navigation');
    const error = failure instanceof NavigationError ? failure.error : failure;
    this.report.captureCritical(error instanceof Error ? error : new Error(`startup: ${String(error)}`), {
      tags: { startup_stage, app_platform, app_version },
    });
  }

  private reportTimeout(stage: Stage): void {
    this.report.captureCriticalMessage(`startup: ${stage} timed out (continuing)`, {
      level: 'warning',
      tags: this.tags(`${stage}_timeout`),
    });
  }

  private tags(stage: string) {
    return {
      startup_stage: stage,
      app_platform: this.appInfo.appType,
      app_version: this.appInfo.version,
      is_mobile: String(this.store.isMobileBuild),
      storage_driver: this.storage.getDriver() || 'none',
    };
  }
}

/** Whether the limit passes before the work has settled. The work goes on in any case. */
async function isLate(work: Promise<unknown>): Promise<boolean> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const limit = new Promise<true>((resolve) => (timer = setTimeout(() => resolve(true), STAGE_LIMIT_MS)));
  const late = await Promise.race([work.then(() => false), limit]);
  clearTimeout(timer);
  return late;
}

const hasArrived = (event: Event): boolean => event instanceof NavigationEnd;

/** Whether a navigation has come to its end; one that another replaces has not. */
const isFinal = (event: Event): boolean =>
  event instanceof NavigationEnd ||
  event instanceof NavigationError ||
  (event instanceof NavigationCancel &&
    event.code !== NavigationCancellationCode.Redirect &&
    event.code !== NavigationCancellationCode.SupersededByNewNavigation);
