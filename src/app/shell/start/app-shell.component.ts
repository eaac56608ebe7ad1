/*
 * Frames the routed pages and sets the start-up going once appReady turns true. The constructor
 * connects the document and the device to services: device changes to the text sizes, key presses
 * to the admin service, and the start-up's bootDone to a class on the body. The computed values
 * combine store, page and session state into yes-or-no answers about the notices and the
 * navigation. The setup calls sit in the constructor because inject, effect and a bare
 * takeUntilDestroyed need an injection context.
 */
import { Component, computed, DOCUMENT, effect, inject, input, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router, RouterOutlet } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { fromEvent } from 'rxjs';
import { A11yService } from '#app/core/display/a11y.service';
import { ThemeService } from '#app/core/display/theme/theme.service';
import { AdminService } from '#app/core/platform/admin.service';
import { isField } from '#app/core/platform/is-field';
import { RouteContextService } from '#app/core/platform/start/route-context.service';
import { AuthService } from '#app/core/session/auth.service';
import { LogoutService } from '#app/core/session/logout.service';
import { AppStore } from '#app/core/state/app.store';
import { DeviceService } from '#app/core/state/device.service';
import { UiStore } from '#app/core/state/ui.store';
import { DvCookieNotificationComponent } from '#app/kit/cookies/dv-cookie-notification.component';
import { DvAlertComponent } from '#app/kit/dv/notices/dv-alert.component';
import { NotLoadedLineComponent } from '#app/kit/state/not-loaded-line.component';
import { routePaths } from '#app/shell/routes/route-paths';
import { SplashComponent } from '#app/shell/splash/splash.component';
import { MaintenanceBannerService } from '#app/shell/notices/maintenance-banner.service';
import { OfflineIndicatorComponent } from '#app/shell/notices/offline-indicator.component';
import { bringStaffLauncher } from './staff-launcher';
import { StartUpService } from './start-up.service';
import { tellMissingCode } from './tell-missing-code';
import { WaitingSessionComponent } from '#app/shell/notices/waiting-session.component';

/** The frame around the routed pages: start-up, and the notices that any page may carry. */
@Component({
  selector: 'qlv-app-shell',
  imports: [
    DvAlertComponent,
    DvCookieNotificationComponent,
    NotLoadedLineComponent,
    OfflineIndicatorComponent,
    RouterOutlet,
    SplashComponent,
    TranslatePipe,
    WaitingSessionComponent,
  ],
  templateUrl: './app-shell.component.html',
  styleUrl: './app-shell.component.scss',
  host: { '(document:keydown.tab)': 'store.tabbing = true', '(document:keydown.shift.tab)': 'store.tabbing = true' },
})
export class AppShellComponent {
  /**
   * Stays false until the root component has settled the app's details and device id;
   * StartUpService.run waits for it.
   */
  readonly appReady = input(false);

  protected readonly store = inject(AppStore);
  protected readonly ui = inject(UiStore);
  protected readonly theme = inject(ThemeService);
  private readonly page = inject(RouteContextService);
  private readonly auth = inject(AuthService);
  protected readonly banner = inject(MaintenanceBannerService);
  /** The operators' announcement, which shows on the sign-in pages only. */
  protected readonly notice = computed(() => (this.page.authPage() ? this.banner.activeWindow() : null));
  /**
   * Needs ui.ready first, so that a session still being restored does not count as signed out.
   */
  protected readonly hasWaitingSession = computed(
    () => this.ui.ready && !this.store.isLoggedIn && !!this.auth.waitingSession(),
  );
  /**
   * Pupils get no cookies that would need a notice. While a family's or tutor's menu lies over the page, the notice would
   * cover its entries.
   */
  protected readonly hasCookieNotice = computed(() => {
    const { isLoggedIn, isStudent, familySidebar, sidebarMode } = this.store;
    const isUnderMenu = !!familySidebar && sidebarMode === 'over';
    return isLoggedIn && !isStudent && !isUnderMenu && this.page.cookieNoticePage();
  });
  /**
   * Families and tutors go by familySidebar, everybody else by sidebar. A tutor with familySidebar
   * false gets false even while sidebar is true, and mode 'over' or a mobile build gives false for
   * everybody.
   */
  protected readonly isBesideNavigation = computed(() => {
    const { isFamily, isTutor, familySidebar, sidebar, sidebarMode, isMobileBuild } = this.store;
    return (isFamily || isTutor ? !!familySidebar : sidebar) && sidebarMode === 'side' && !isMobileBuild;
  });
  private readonly logoutService = inject(LogoutService);
  private readonly router = inject(Router);
  private readonly startUp = inject(StartUpService);

  constructor() {
    tellMissingCode();
    const document = inject(DOCUMENT);
    const a11y = inject(A11yService);
    inject(DeviceService)
      .change$.pipe(takeUntilDestroyed())
      .subscribe(() => {
        a11y.setMaxFontSize();
        a11y.setFontSize();
        a11y.setRemSize();
      });
    const admin = inject(AdminService);
    // This is no host listener, since that would draw the shell anew at each key of a game.
    fromEvent<KeyboardEvent>(document, 'keypress')
      .pipe(takeUntilDestroyed())
      .subscribe((event) => isField(event.target) || admin.processKeyPress(event));
    bringStaffLauncher();
    // The body lies outside this component's template, so an effect sets the class. It follows
    // bootDone both ways.
    effect(() => document.body.classList.toggle('boot-done', this.startUp.bootDone()));
    // The synchronous part of run may read signals. Without untracked they would become
    // dependencies of this effect, and a later change to one of them would run the whole start-up
    // again.
    effect(() => {
      if (this.appReady()) untracked(() => void this.startUp.run());
    });
    this.banner.init();
  }

  /**
   * Lifts the disabled state, then signs out before it navigates, so the sign-in page does not
   * open on a session that is still ending. If the logout rejects, the navigation does not take
   * place and the caller gets the rejection.
   */
  protected async returnToLogin(): Promise<void> {
    this.ui.setDisabled(false);
    await this.logoutService.logout('multidevice');
    await this.router.navigateByUrl(routePaths.auth.root);
  }
}
