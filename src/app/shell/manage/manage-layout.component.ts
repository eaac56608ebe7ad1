import { Component, computed, inject, linkedSignal, onIdle } from '@angular/core';
import { MatSidenavModule } from '@angular/material/sidenav';
import { Router, RouterOutlet } from '@angular/router';
import { injectMessages } from '#app/core/display/notices.service';
import { ThemeService } from '#app/core/display/theme/theme.service';
import { AppStore } from '#app/core/state/app.store';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { MainRegionDirective } from '#app/kit/frames/main-region.directive';
import { displayClasses } from '#app/shell/chrome/display-classes';
import { StorageNoticeComponent } from '#app/shell/notices/storage-notice.component';
import { NavStateService } from '#app/shell/nav/nav-state.service';
import { NavService } from '#app/shell/nav/nav.service';
import { ManageToolbarComponent } from './manage-toolbar.component';
import { SecondNavComponent } from './second-nav.component';
import { SideNavComponent } from './side-nav.component';

/** The frame of the teacher's pages: the menus at the side, a page's classes beside them. */
@Component({
  selector: 'qlv-manage-layout',
  imports: [
    LoadingComponent,
    MainRegionDirective,
    ManageToolbarComponent,
    MatSidenavModule,
    RouterOutlet,
    SecondNavComponent,
    SideNavComponent,
    StorageNoticeComponent,
  ],
  templateUrl: './manage-layout.component.html',
  styleUrl: './manage-layout.component.scss',
})
export class ManageLayoutComponent {
  protected readonly store = inject(AppStore);
  protected readonly theme = inject(ThemeService);
  protected readonly state = inject(NavStateService);

  /** The menu is open while it stands beside the page; where it lies over the page, it waits until it is asked for. */
  protected readonly isMenuOpen = linkedSignal(() => this.store.sidebarMode === 'side');
  protected readonly displayClasses = computed(() => displayClasses(this.store));

  constructor() {
    const nav = inject(NavService);
    const { url, currentNavigation } = inject(Router);
    const address = currentNavigation()?.finalUrl?.toString() ?? url;
    nav.buildSideNav();
    nav.restoreSecondNavForRoute(address);
    nav.openSectionForRoute(address);
    // Fetched ahead: the message that a page needs a connection must come without one.
    injectMessages({ prefetch: onIdle });
  }

  protected linkChosen(): void {
    if (this.store.sidebarMode === 'over') this.isMenuOpen.set(false);
  }
}
