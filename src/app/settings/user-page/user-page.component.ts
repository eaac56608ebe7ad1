/*
 * Decides which tabs the signed-in user gets and handles leaving the page. Each `show…` value
 * combines role flags from the store with the state of the connection or the daily play limit, and
 * is worked out again when its sources change. Creating the page also starts a refresh of the
 * daily play figures, which can make the wellbeing tab appear later. Of the two ways out, one just
 * logs out, and the other goes on to the family page.
 */
import { Dir } from '@angular/cdk/bidi';
import { Component, computed, inject, isDevMode } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatTabsModule } from '@angular/material/tabs';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { DailyPlayService } from '#app/core/domain/play/daily-play.service';
import { AuthService } from '#app/core/session/auth.service';
import { AppStore } from '#app/core/state/app.store';
import { normaliseCurfew } from '#app/core/state/curfew';
import { CenterPageComponent } from '#app/kit/frames/center-page.component';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { MobileToolbarComponent } from '#app/kit/frames/mobile-toolbar.component';
import { PageComponent } from '#app/kit/frames/page.component';
import { NotLoadedComponent } from '#app/kit/state/not-loaded.component';
import { DevtoolsComponent } from '#app/settings/devtools/devtools.component';
import { UserSettingsComponent } from '#app/settings/preferences/user-settings.component';
import { isTestOrg } from '#app/settings/test-org';
import { StudentWellbeingComponent } from '#app/settings/wellbeing/student-wellbeing.component';
import { kebabifyLabel } from '#app/shell/nav/tab-slugs';
import { TabToUrlDirective } from '#app/shell/nav/tab-to-url.directive';
import { routePaths } from '#app/shell/routes/route-paths';
import { ChartsTableComponent } from '#app/stats/charts/charts-table.component';
import { UserStatsComponent } from '#app/stats/user/user-stats.component';
import { StudentDownloadsComponent } from './student-downloads.component';
import { TabNavTrackerDirective } from './tab-nav-tracker.directive';
import { UserDetailsComponent } from './user-details.component';

/** The signed-in user's own page. The query parameter `t` names the open tab by its title. */
@Component({
  selector: 'qlv-main',
  imports: [
    CenterPageComponent,
    ChartsTableComponent,
    DevtoolsComponent,
    Dir,
    LoadingComponent,
    MatButton,
    MatTabsModule,
    MobileToolbarComponent,
    NotLoadedComponent,
    PageComponent,
    StudentDownloadsComponent,
    StudentWellbeingComponent,
    TabNavTrackerDirective,
    TabToUrlDirective,
    TranslatePipe,
    UserDetailsComponent,
    UserSettingsComponent,
    UserStatsComponent,
  ],
  templateUrl: './user-page.component.html',
  styleUrl: './user-page.component.scss',
})
export class UserPageComponent {
  protected readonly store = inject(AppStore);
  private readonly auth = inject(AuthService);
  private readonly dailyPlay = inject(DailyPlayService);
  private readonly router = inject(Router);

  protected readonly slugOf = kebabifyLabel;
  protected readonly wide = computed(() => (this.store.isMobileBuild ? null : 1300));
  /**
   * What to log for a tab, by its place. Without a connection the statistics are missing, so another tab has their
   * place.
   */
  protected readonly loggedTabs = computed((): Record<number, string> => {
    // `TabNavTrackerDirective` logs only places that have an entry here, so the empty object turns
    // logging off.
    return this.store.offline ? {} : { 1: 'User stats clicked' };
  });
  protected readonly showChartsTab = computed(() => {
    const { offline, isFamily, isTutor, isMerrowin, isStudent } = this.store;
    // Families and tutors are ruled out first, whatever their other flags. Of the rest, Merrowin
    // users see the charts only as students: a manager there doesn't, a pupil there does, and so
    // does a manager elsewhere.
    return !offline && !isFamily && !isTutor && (!isMerrowin || isStudent);
  });
  protected readonly showWellbeingTab = computed(() => {
    // Undefined until the figures have arrived; up to then the curfew alone can bring up the tab.
    const limit = this.dailyPlay.stats()?.limit;
    // A suspended limit counts as well as an active one, so the tab stays for a pupil whose limit
    // is only paused.
    return this.store.isStudent && !!(limit?.active || limit?.suspended || normaliseCurfew(this.store.org?.curfew));
  });
  protected readonly showDownloadsTab = computed(() => {
    const { offline, isStudent, isManager, isMerrowin } = this.store;
    // The manager flag is tested too, so an account with both flags gets no downloads tab.
    return !offline && isStudent && !isManager && !isMerrowin;
  });
  /**
   * Any one of the three is enough. `isTestOrg` gives false when the environment names no test
   * organisation, which leaves the other two to decide.
   */
  protected readonly showDevTools = computed(
    () => isTestOrg(this.store.org) || isDevMode() || this.store.adminOverride,
  );

  constructor() {
    // This is shared state in the store and isn't put back when the page closes, so a page that
    // wants full height has to set it itself.
    this.store.fullHeight = false;
    // Not awaited, so the page is drawn at once with whatever figures the service holds.
    void this.dailyPlay.refresh();
  }

  protected async switchFamilyUser(): Promise<void> {
    // Awaited so that the family page opens only after the logout has finished. If the logout
    // throws, the user stays here.
    await this.auth.logout(100, 'switch_family2');
    await this.router.navigateByUrl(`/${routePaths.family.root}`);
  }

  protected async logout(): Promise<void> {
    await this.auth.logout(20);
  }
}
