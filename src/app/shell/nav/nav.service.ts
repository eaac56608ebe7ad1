import { inject, Service, signal } from '@angular/core';
import { Router } from '@angular/router';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { AdminService } from '#app/core/platform/admin.service';
import { FeatureService } from '#app/core/platform/feature.service';
import { injectAsync } from '#app/core/platform/inject-async';
import type { BandListEntry } from '#app/core/session/account/session-records';
import { AppStore } from '#app/core/state/app.store';
import { OrgKind } from '#app/core/state/codes';
import {
  oldPaperMenu,
  schoolAccountMenu,
  trustAccountMenu,
  type MenuGroup,
  type MenuItem,
  type MenuLink,
  type MenuSection,
} from '#app/core/state/menus';
import { isRegistered } from '#app/core/state/is-registered';
import { findOwner, menuRoute, type NavParents } from './menu-lookup';
import { NavStateService } from './nav-state.service';
import { cogwickMenu, qlvoSchoolMenu, qlvoTrustMenu } from './product-menus';

/** Keeps the menus of the teacher's area: which there are, which group is open, and which class the pages show. */
@Service()
export class NavService {
  private readonly admin = inject(AdminService);
  private readonly features = inject(FeatureService);
  private readonly router = inject(Router);
  private readonly state = inject(NavStateService);
  private readonly store = inject(AppStore);
  private readonly userApi = injectAsync(() =>
    import('#app/core/net/endpoints/account/user.api').then((module) => module.UserApi),
  );

  /** Slug of the open group. */
  readonly openSection = signal<string | null>(null);
  /** For a class page that is to open its list of leavers. There is none yet. */
  shouldOpenLeaversPanel = false;

  /** Chooses the user's menus. Call it once the organisation and the user's settings are in the store. */
  buildSideNav(): void {
    const isTrust = this.isTrustOrganization();
    const accountNav = structuredClone(isTrust ? trustAccountMenu : schoolAccountMenu);
    const manageNav = isTrust
      ? [structuredClone(qlvoTrustMenu)]
      : [this.checkPaperSwitch(structuredClone(qlvoSchoolMenu)), structuredClone(cogwickMenu)];
    if (!isTrust && this.store.isMerrowin) {
      this.hideMenus(accountNav, manageNav, ['MENU.accounts.policiesAndGDPR', 'MENU.online.tournaments']);
    }
    manageNav[0].h1.logo = `assets/logo/${this.store.appInfo.logo.bar}`;
    this.store.accountNav = accountNav;
    this.store.manageNav = manageNav;
  }

  /** Whether the user may see the entry, and there is something behind it. */
  isVisible(entry: MenuItem | MenuGroup | MenuSection): boolean {
    const { requiredPermission, requiredFeature, requiresAdminOverride, hidden } = entry as Partial<MenuItem>;
    if (hidden || (requiresAdminOverride && !this.admin.enabled())) return false;
    if (requiredPermission !== undefined && !this.store.hasPermission(requiredPermission)) return false;
    if (requiredFeature && !this.features.isFeatureEnabled(requiredFeature)) return false;
    if ('children' in entry) return entry.children.some((child) => this.isVisible(child));
    return !!entry.link.isExternal || isRegistered(this.router, entry.link.url);
  }

  /** Follows a navigation to another page. Call it at the start of each. */
  processRoute(url: string, previousUrl: string): void {
    if (!this.store.manageNav.length || menuRoute(url) === menuRoute(previousUrl)) return;
    const { showSecondNav, secondNavUrl } = this.store;
    const current = secondNavUrl && menuRoute(secondNavUrl);
    const isBelowCurrent = current && `${menuRoute(url)}/`.startsWith(`${current}/`);
    if (!(showSecondNav && isBelowCurrent)) this.restoreSecondNavForRoute(url);
    this.openSectionForRoute(url);
  }

  /** Shows the classes or links beside the page, where its menu entry has some. */
  restoreSecondNavForRoute(url: string): void {
    const owner = findOwner(this.store.manageNav, url);
    if (owner?.item.link.secondNav) this.setupSecondNav(owner.item.link);
    else this.hide2ndNav();
  }

  setupSecondNav(link: MenuLink): void {
    const { store } = this;
    const { allBtn, staticLinks, ...config } = link.secondNav ?? {};
    this.state.resetCollapse();
    store.secondNavUrl = link.url;
    store.secondNavAllBtn = allBtn ? { ...allBtn, route: `${link.url}/all`, icon: link.icon } : null;
    store.secondNavStaticLinks = staticLinks?.length
      ? staticLinks.map(({ id, title, path, intercomTarget }) => ({
          id,
          label: title,
          route: `${link.url}/${path}`,
          intercomTarget,
        }))
      : null;
    // Nothing reads `secondNavClassTypeLink`, `secondNavListHeaderDisableNav` and `intercomTarget` yet.
    store.secondNavHidePastoralClass = config.secondNavHidePastoralClass ?? null;
    store.secondNavClassTypeLink = config.secondNavClassTypeLink ?? null;
    store.secondNavListHeaderDisableToggle = config.secondNavListHeaderDisableToggle ?? null;
    store.secondNavListHeaderDisableNav = config.secondNavListHeaderDisableNav ?? null;
    store.secondNavYeargroups = config.secondNavYeargroups ?? null;
    store.intercomTarget = config.intercomTarget ?? null;
    store.showSecondNav = true;
  }

  hide2ndNav(): void {
    const { store } = this;
    store.secondNavAllBtn = null;
    store.secondNavStaticLinks = null;
    store.showSecondNav = false;
  }

  openSectionForRoute(url: string): void {
    this.openSection.set(findOwner(this.store.manageNav, url)?.group.slug ?? null);
  }

  /** The menu entry that a page belongs to, as the log of navigation clicks names it. */
  resolveNavParents(url: string): NavParents | null {
    const owner = findOwner(this.store.manageNav, url);
    return (
      owner && {
        l1Key: `header_${owner.group.intercomTarget ?? owner.group.slug}`,
        l2Key: owner.item.intercomTarget ?? owner.item.title,
        service: owner.menu.slug === 'cogwick' ? 'cogwick' : 'qlvo',
      }
    );
  }

  isTrustOrganization(): boolean {
    return this.store.org?.type === OrgKind.Trust;
  }

  /** Puts the classic paper pages in the place of the new ones, for users who have kept them. */
  private checkPaperSwitch(menu: MenuSection<MenuGroup>): MenuSection<MenuGroup> {
    const keepsClassic = this.store.user?.settings?.['featureSetting.paper2'] === false;
    if (keepsClassic && this.store.featureToggles?.['paper2'])
      menu.children[0].children = structuredClone(oldPaperMenu);
    return menu;
  }

  private hideMenus(
    accountNav: MenuSection<MenuItem>,
    manageNav: MenuSection<MenuGroup>[],
    titles: readonly string[],
  ): void {
    const items = [
      accountNav.children,
      ...manageNav.flatMap((menu) => menu.children.map((group) => group.children)),
    ].flat();
    for (const item of items) if (titles.includes(item.title)) item.hidden = true;
  }

  // No screen asks for what follows yet

  storeActiveBand(band: BandListEntry | null): void {
    void this.persistActiveClassBand(band);
  }

  /** @param param a class id of the address, or "all"; an id that the user has no class for changes nothing */
  storeActiveBandFromParam(param: string | null | undefined): void {
    if (!param || param === 'all') return this.storeActiveBand(null);
    const band = this.store.bands?.find(({ id }) => String(id) === param);
    if (band) this.storeActiveBand(band);
  }

  /** The class that the user looked at last, else the first maths class, else any. */
  defaultClassBand(): BandListEntry | undefined {
    const bands = this.store.bands ?? [];
    const last = this.store.user?.settings?.activeClassBand;
    return bands.find(({ id }) => id === last) ?? bands.find((band) => band.band_type === 'maths') ?? bands[0];
  }

  async persistActiveClassBand(band: BandListEntry | null): Promise<void> {
    const { user } = this.store;
    if (!band?.id || !user?.id || user.settings?.activeClassBand === band.id) return;
    if (user.settings) this.store.user = { ...user, settings: { ...user.settings, activeClassBand: band.id } };
    try {
      await (await this.userApi()).editSetting(user.id, { activeClassBand: band.id });
    } catch (error) {
      console.warn(`Failed to persist active class band: ${errorToText(error)}`);
    }
  }
}
