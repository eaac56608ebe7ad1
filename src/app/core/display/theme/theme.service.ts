import { inject, Service, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { filter, firstValueFrom, Subject } from 'rxjs';
import { UserApi } from '#app/core/net/endpoints/account/user.api';
import { untilLoaded } from '#app/core/platform/once';
import { AppStore } from '#app/core/state/app.store';
import { OverlayClassesService } from '#app/core/display/overlay-classes.service';
import { RainbowService } from '#app/core/display/rainbow.service';
import { ThemeLoaderService } from './theme-loader.service';
import { a11yThemes, adminThemes, standardThemes, themeSuffix } from './theme-records';

const isHighContrast = (theme: string | null | undefined) => a11yThemes.some(({ themeId }) => themeId === theme);

/** Chooses, applies and saves the colour scheme. Staff see their own scheme on game pages only. */
@Service()
export class ThemeService {
  private readonly store = inject(AppStore);
  private readonly router = inject(Router);
  private readonly translate = inject(TranslateService);
  private readonly userApi = inject(UserApi);
  private readonly themeLoader = inject(ThemeLoaderService);
  private readonly overlay = inject(OverlayClassesService);
  private readonly rainbow = inject(RainbowService);

  readonly suffix = themeSuffix;
  /** Class of the user's own theme; `themeChange` emits it at every change. Nothing reads either yet. */
  readonly currentTheme = signal('');
  readonly themeChange = new Subject<string>();

  private own = { theme: '', a11y: false };
  private forced: string | null = null;

  constructor() {
    this.reset();
    this.router.events
      .pipe(
        filter((event) => event instanceof NavigationEnd && !this.store.isStudent),
        takeUntilDestroyed(),
      )
      .subscribe(() => void this.updateAdminTheme());
  }

  getAdminTheme(): string {
    if (this.store.isStudent) return this.store.theme ?? '';
    const [qlvo, cogwick, dranvel] = adminThemes;
    return { qlvo, cogwick, dranvel }[this.store.siteView ?? 'qlvo'] + themeSuffix;
  }

  getAdminRouteBasedTheme(): string {
    // Older addresses of the game pages have "gamel" for "game".
    const onGamePage = /gamel?\//.test(this.router.url);
    return !this.store.isStudent && onGamePage ? (this.store.theme ?? '') : this.getAdminTheme();
  }

  /** Puts staff into the theme of the page that they have reached. */
  async updateAdminTheme(): Promise<void> {
    if (this.getAdminRouteBasedTheme() === this.store.adminTheme) return;
    await this.load(this.getAdminRouteBasedTheme());
    this.showRouteBasedTheme();
  }

  stripThemeSuffix(theme: string | null | undefined): string {
    return theme?.endsWith(themeSuffix) ? theme.slice(0, -themeSuffix.length) : (theme ?? '');
  }

  /** Goes back to the default theme. */
  reset(): void {
    const { defaultTheme } = this.store;
    this.store.settings = { ...this.store.settings, themeColor: defaultTheme };
    this.store.adminTheme = defaultTheme + themeSuffix;
    void this.setMaterialTheme(defaultTheme, false);
  }

  /** Goes back to the user's saved theme. */
  revertToTheme(): void {
    const { themeColor } = this.store.settings;
    if (themeColor) void this.setMaterialTheme(themeColor, this.isA11Theme());
    else this.reset();
  }

  /** Whether the user's saved theme is one of high contrast. */
  isA11Theme(): boolean {
    return a11yThemes.some((theme) => theme.id === this.store.settings.themeColor);
  }

  /** @param a11y the theme is one of high contrast */
  async setMaterialTheme(id: string = this.store.defaultTheme, a11y = false): Promise<void> {
    if (!id) return;
    const userSettings = this.store.user?.settings;
    if (userSettings && !userSettings.themeColor) userSettings.themeColor = id;
    const siblingBuild = this.store.appInfo.build.service === 'cogwick' && !this.store.showAdminInterface;
    const theme = this.getValidTheme(siblingBuild ? 'cyan' : id) + themeSuffix;
    this.own = { theme, a11y };
    const shown = this.show();
    this.currentTheme.set(theme);
    this.themeChange.next(theme);
    await shown;
  }

  /**
   * Shows a high-contrast theme in place of the user's own, unless that one has high contrast itself. Nothing is saved.
   * @param id null to go back to the user's own theme
   */
  async forceTheme(id: string | null): Promise<void> {
    if (id === this.forced) return;
    this.forced = id;
    await this.show();
  }

  /** The theme that a saved id stands for: the ids of older schemes stand for their twins. */
  getValidTheme(id: string): string {
    return standardThemes.find((theme) => theme.id === id)?.fallback ?? id;
  }

  private async show(): Promise<void> {
    const { theme, a11y } = this.forced && !this.own.a11y ? { theme: this.forced + themeSuffix, a11y: true } : this.own;
    this.store.a11yTheme = a11y;
    this.store.theme = theme;
    await Promise.all([this.load(theme), this.load(this.getAdminRouteBasedTheme())]);
    this.showRouteBasedTheme();
    this.rainbow.init();
  }

  /**
   * Reads the state anew after every wait. So the last one chosen of several themes shows, whichever style sheet came
   * last.
   */
  private showRouteBasedTheme(): void {
    const theme = this.getAdminRouteBasedTheme();
    const { isManager, isAdmin, theme: ownTheme } = this.store;
    const isStaff = isManager || isAdmin;
    const contrast = isHighContrast(ownTheme);
    const overridden = isStaff && ownTheme !== this.getAdminTheme();
    this.store.adminThemeOverride = overridden;
    this.store.adminA11yThemeOverride = overridden && contrast;
    if (isStaff) this.store.a11yTheme = contrast && ownTheme === theme;
    this.overlay.swap(themeSuffix, theme);
    this.store.adminTheme = theme;
  }

  /** A theme whose style sheet can't be loaded is still applied, and the style sheet comes later. */
  private load(theme: string): Promise<void> {
    const load = () => this.themeLoader.ensure(this.stripThemeSuffix(theme));
    return untilLoaded('[theme]', load, () => [this.store.theme, this.getAdminRouteBasedTheme()].includes(theme));
  }

  // No screen asks for what follows yet

  /** Saves the theme that the user has chosen; a failure is shown and the theme stays until sign-out. */
  async saveTheme(id: string): Promise<void> {
    const { user, a11yTheme } = this.store;
    if (!user?.id) return;
    // Until the next sign-in, only themes of high contrast keep their hyphens. The text about the success wants none.
    const plainId = id.replaceAll('-', '');
    user.settings = { ...user.settings, themeColor: a11yTheme || isHighContrast(id + themeSuffix) ? id : plainId };
    const error = 'serviceMessage.saveThemeError';
    const success = 'serviceMessage.saveColourThemeSuccess';
    const texts = await firstValueFrom(this.translate.get([error, success], { color: plainId }));
    await this.userApi.saveSettings({ themeColor: id }, texts[error], texts[success]);
  }
}
