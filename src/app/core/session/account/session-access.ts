import { computed, inject } from '@angular/core';
import { Router } from '@angular/router';
import { A11yService } from '#app/core/display/a11y.service';
import { DateFactory } from '#app/core/display/date-factory';
import { a11yThemes } from '#app/core/display/theme/theme-records';
import { ThemeService } from '#app/core/display/theme/theme.service';
import { TimeService } from '#app/core/display/time.service';
import { AppStore } from '#app/core/state/app.store';
import { RoleId } from '#app/core/state/codes';
import type { UserSettings } from '#app/core/state/user-settings';
import {
  hasRole,
  isFamilyOrg,
  isSetUp,
  isTutorOrg,
  mergeUserSettings,
  processRoles,
  roleList,
  studioGames,
} from './build-records';
import { userProfiles } from './profile-words';
import { SessionHost } from '#app/core/session/session-host';
import type { OrgRecord, StudioGameEntry, UserRecord } from './session-records';

/** What the sign-in of the current API and that of the legacy API have in common. */
export abstract class SessionAccess {
  protected readonly store = inject(AppStore);
  protected readonly time = inject(TimeService);
  protected readonly host = inject(SessionHost);
  private readonly router = inject(Router);
  private readonly a11y = inject(A11yService);
  private readonly themes = inject(ThemeService);

  // No screen asks for these here yet: they stand in `build-records.ts` and `profile-words.ts`.
  readonly roleList = roleList;
  readonly userProfiles = userProfiles;
  readonly processRoles = processRoles;

  /** What the adults of the organisation are called. */
  readonly managerProfile = computed(() => {
    if (this.store.isFamily) return userProfiles.parent;
    return this.store.isTutor ? userProfiles.tutor : userProfiles.teacher;
  });
  /** What the learners of the organisation are called. */
  readonly studentProfile = computed(() => {
    if (this.store.isFamily) return userProfiles.child;
    return this.store.isTutor ? userProfiles.tutee : userProfiles.student;
  });

  isAdmin(): boolean {
    return hasRole(this.store.roles, RoleId.Admin);
  }

  isManager(): boolean {
    return hasRole(this.store.roles, RoleId.Admin, RoleId.Teacher, RoleId.QlvoCbm, RoleId.Billing);
  }

  isStudent(): boolean {
    return hasRole(this.store.roles, RoleId.Student);
  }

  isFamily(org: OrgRecord | null = this.store.org): boolean {
    return isFamilyOrg(org);
  }

  isTutor(org: OrgRecord | null = this.store.org): boolean {
    return isTutorOrg(org);
  }

  setupComplete(): boolean {
    return isSetUp(this.store);
  }

  userRedirect(target?: string | null, familySidebar = false): Promise<unknown> {
    return this.host.routeAfterAuth(target, familySidebar);
  }

  convertGameHistoryObjToArr(history: Record<string, number | string> | null | undefined): StudioGameEntry[] {
    return studioGames(history, (seconds) => this.time.timeFromNow(seconds));
  }

  /** Notes what kind of organisation it is, for the screens that differ by it. */
  protected assignOrgTypeProps(): void {
    const { store } = this;
    store.isFamily = isFamilyOrg(store.org);
    store.isTutor = !store.isFamily && isTutorOrg(store.org);
    store.orgType = store.isFamily ? 'family' : store.isTutor ? 'tutor' : 'org';
    // On narrow windows the side menu would lie over the page, so it stays closed until it is asked for.
    store.familySidebar = store.orgType !== 'org' && !store.isStudent && store.sidebarMode !== 'over';
    if (store.isTutor && store.user) store.user = { ...store.user, tutor: true };
  }

  /** Notes in the user's record whether a baseline game is due, and whether the last one is older than six weeks. */
  protected setupBaselineRequired(): void {
    const { user, isStudent } = this.store;
    if (!user?.baseline) return;
    const baseline: UserRecord['baseline'] = { ...user.baseline };
    if (baseline.last) {
      const last = DateFactory.unix(baseline.last);
      baseline.last_date = last.toDate();
      baseline.isAfterSixWeeks = last.isBefore(this.time.serverNew().subtract(6, 'week'));
    }
    const baselineRequired = (isStudent && baseline.required) || user.baselineRequired;
    this.store.user = { ...user, baseline, baselineRequired };
  }

  /**
   * Takes up the settings that a sign-in answer brings.
   * @param staff whether the interface of school staff shows
   */
  protected applySettings(saved: Partial<UserSettings> | undefined, staff: boolean): void {
    this.store.settings = mergeUserSettings(saved, this.store.settings, staff);
    this.a11y.setFontFamily();
    this.a11y.setFontSize();
    this.a11y.setDeclutter();
    // Nothing is saved here: the choice is already saved as the user's own, or belongs to whoever used the device
    // before.
    this.a11y.setColourBlindTheme(false);
    this.a11y.setRemSize();
  }

  protected applyTheme(): void {
    const { themeColor, colourBlind } = this.store.settings;
    if (colourBlind) return;
    const highContrast = a11yThemes.some((theme) => theme.id === themeColor);
    this.themes.setMaterialTheme(themeColor, highContrast).catch((error) => console.warn('Theme not applied', error));
  }

  // No screen asks for what follows yet

  /**
   * Opens the user's page below "/wrangles", an area that this client doesn't have yet. Gives false when there is no
   * page for this user.
   */
  async rerouteUserToWranglesRoleDefault(): Promise<boolean> {
    const { isLoggedIn, isStudent, isAdmin, isManager, settings, org, user } = this.store;
    if (!isLoggedIn) return false;
    let address = '/wrangles/uninvited';
    if (isStudent && settings.wrangleId) address = `/wrangles/${settings.wrangleId}/user/${user?.id}`;
    else if (isAdmin) address = '/wrangles';
    else if (isManager && org?.wrangleId) address = `/wrangles/${org.wrangleId}/manager`;
    await this.router.navigateByUrl(address);
    return address !== '/wrangles/uninvited';
  }

  clean(text: string): string {
    return this.time.clean(text);
  }
}
