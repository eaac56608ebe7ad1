import { Component, computed, effect, inject, untracked } from '@angular/core';
import { ActivatedRoute, RouterOutlet } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { ThemeService } from '#app/core/display/theme/theme.service';
import { RouteContextService } from '#app/core/platform/start/route-context.service';
import { AppStore } from '#app/core/state/app.store';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { MainRegionDirective } from '#app/kit/frames/main-region.directive';
import { NotLoadedLineComponent } from '#app/kit/state/not-loaded-line.component';
import { MobileNavbarComponent } from '#app/shell/chrome/bars/mobile-navbar.component';
import { PublicBottomBarComponent } from '#app/shell/chrome/bars/public-bottom-bar.component';
import { SideMenuComponent } from '#app/shell/chrome/bars/side-menu.component';
import { ToolbarStudentComponent } from '#app/shell/chrome/bars/toolbar-student.component';
import { displayClasses } from './display-classes';
import { StorageNoticeComponent } from '#app/shell/notices/storage-notice.component';

/**
 * The page frame of every role area: what stands around the page follows who is signed in and where the client runs.
 */
@Component({
  selector: 'qlv-standard-layout',
  imports: [
    LoadingComponent,
    MainRegionDirective,
    MobileNavbarComponent,
    NotLoadedLineComponent,
    PublicBottomBarComponent,
    RouterOutlet,
    SideMenuComponent,
    StorageNoticeComponent,
    ToolbarStudentComponent,
    TranslatePipe,
  ],
  templateUrl: './standard-layout.component.html',
  styleUrl: './standard-layout.component.scss',
})
export class StandardLayoutComponent {
  protected readonly store = inject(AppStore);
  protected readonly theme = inject(ThemeService);
  protected readonly page = inject(RouteContextService);
  private readonly isForVisitors = inject(ActivatedRoute).snapshot.routeConfig?.path === 'public';

  protected readonly displayClasses = computed(() => {
    const { colourBlind, declutter } = this.store.settings;
    return { ...displayClasses(this.store), 'colour-blind': colourBlind, declutter };
  });
  /**
   * Whether this is one of the sign-in pages. After a sign-in it stands as it was, with its own sign of loading, until the
   * user's first page is there. What belongs around that one comes with it.
   */
  private readonly isSignIn = computed(() => this.isForVisitors && this.page.homePage());
  protected readonly isLoading = computed(() => this.store.loading && !this.isSignIn());
  protected readonly isInside = computed(() => this.store.isLoggedIn && !this.isSignIn());
  /** Whether a banner says whose account is open, as families have it. */
  protected readonly namesFamily = computed(() => this.isInside() && this.store.isFamily && !this.store.fullHeight);
  protected readonly hasToolbar = computed(() => {
    const { store } = this;
    const isAdultOnOwnBar = (store.isFamily || store.isTutor) && store.isManager && store.customToolbar;
    return this.isInside() && !store.fullHeight && (!store.isMobileBuild || isAdultOnOwnBar);
  });
  protected readonly hasSidenav = computed(() => this.store.isLoggedIn && (this.store.isFamily || this.store.isTutor));
  protected readonly isSidenavOpen = computed(
    () => this.isInside() && !!this.store.familySidebar && !this.store.isStudent,
  );
  protected readonly hasNavbar = computed(() => {
    const { store } = this;
    const isSmall = store.isMobileView || store.isMobileBuild;
    return this.isInside() && !store.fullHeight && isSmall && !!store.org && store.isMobileNavbarVisible;
  });
  protected readonly hasBottomBar = computed(
    () => this.isSignIn() && !this.store.offline && this.store.appInfo.id !== 'cogwick',
  );
  /** Whether nothing stands above the page: on phones, a pupil's page may have a top bar of its own. */
  protected readonly startsAtTop = computed(
    () => this.store.isMobileBuild && this.store.isStudent && this.store.customToolbar,
  );
  /** Whether the family's banner stands above such a bar. Elsewhere the toolbar leaves the banner its room. */
  protected readonly isBelowBanner = computed(() => this.startsAtTop() && this.namesFamily());
  /** Pixels above the side navigation: the toolbar, and for a family the banner too. */
  protected readonly sidenavGap = computed(() => {
    if (!this.store.isFamily) return 64;
    return this.startsAtTop() ? 0 : 84;
  });

  constructor() {
    // A side navigation that lies over the page stays closed until it is asked for. When there is room beside the page
    // again, as after turning a tablet, it opens again.
    let gaveWay = false;
    effect(() => {
      const isOver = this.store.sidebarMode === 'over';
      untracked(() => {
        const wasOpen = !!this.store.familySidebar;
        if (isOver) this.toggleFamilySidenav(false);
        else if (gaveWay && !this.store.fullHeight) this.toggleFamilySidenav(true);
        gaveWay = isOver && wasOpen;
      });
    });
  }

  toggleFamilySidenav(open: boolean): void {
    this.store.familySidebar = open;
  }

  /** A side navigation that lies over the page closes once a link was chosen. */
  familySidenavLinkClicked(): void {
    if (this.store.sidebarMode === 'over') this.toggleFamilySidenav(false);
  }
}
