/*
 * Runs the theme and accessibility services against the real store, router and overlay container;
 * only the server calls and the loading of style sheets are replaced. A test changes the store or
 * calls a service, waits for pending promises, then reads the classes on the overlay element and
 * the flags in the store. The order in the setup matters: the theme service resets itself to the
 * default theme when it is created, before the user is filled in.
 */
import { OverlayContainer } from '@angular/cdk/overlay';
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { Component } from '@angular/core';
import { UserApi } from '#app/core/net/endpoints/account/user.api';
import type { UserRecord } from '#app/core/session/account/session-records';
import { AppStore } from '#app/core/state/app.store';
import { A11yService } from '#app/core/display/a11y.service';
import { ThemeLoaderService } from './theme-loader.service';
import { ThemeService } from './theme.service';

@Component({ template: '' })
class PageComponent {}

describe('themes and accessibility', () => {
  const userApi = { saveSettings: vi.fn(), saveSettingsForUser: vi.fn() };
  /** While loading is slow: functions that end the loads of a theme, by its id. */
  const loads = new Map<string, () => void>();
  let slow: boolean;
  let store: AppStore;
  let themes: ThemeService;
  let a11y: A11yService;

  // Sorted, so that comparing the whole list doesn't depend on the order in which classes were
  // set.
  const classes = () => [...TestBed.inject(OverlayContainer).getContainerElement().classList].sort();
  // A timeout runs after the promise callbacks already queued, which covers work that the services
  // start without returning a promise.
  const settled = () => new Promise((resolve) => setTimeout(resolve));

  beforeEach(async () => {
    // `userApi` is shared by all tests here, so calls from an earlier one would otherwise still be
    // counted.
    vi.clearAllMocks();
    slow = false;
    loads.clear();
    const ensure = (id: string) => {
      if (!slow) return Promise.resolve();
      const others = loads.get(id);
      // For a learner, one change of theme asks for the same style sheet twice: as their own theme
      // and as that of the page. The map has one place for each id, so the new function also ends
      // the earlier load.
      return new Promise<void>((done) => loads.set(id, () => (others?.(), done())));
    };
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideTranslateService(),
        provideRouter([{ path: '**', component: PageComponent }]),
        { provide: UserApi, useValue: userApi },
        { provide: ThemeLoaderService, useValue: { ensure } },
      ],
    });
    store = TestBed.inject(AppStore);
    themes = TestBed.inject(ThemeService);
    a11y = TestBed.inject(A11yService);
    store.isStudent = true;
    store.isLoggedIn = true;
    store.user = { id: 42 } as UserRecord;
    // Creates the container; without it the overlay service only remembers its classes.
    TestBed.inject(OverlayContainer).getContainerElement();
    await settled();
  });

  it('shows the twin of the first themes and what else is asked for', async () => {
    for (const [id, shown] of [
      ['purple', 'purple2'],
      ['blue', 'blue2'],
      ['yellow', 'yellow'],
    ]) {
      await themes.setMaterialTheme(id);
      expect(store.theme).toBe(`${shown}-theme`);
      expect(classes()).toContain(`${shown}-theme`);
    }
    await themes.setMaterialTheme('black-on-white', true);
    expect(classes()).toEqual(['a11y-theme', 'black-on-white-theme', 'cdk-overlay-container']);
  });

  it('ends on the theme chosen last, whichever style sheet comes last', async () => {
    slow = true;
    const first = themes.setMaterialTheme('green');
    const second = themes.setMaterialTheme('yellow');
    // The later choice finishes first. When green's load ends afterwards, the theme service reads
    // the store again, finds yellow and leaves it in place.
    loads.get('yellow')!();
    await second;
    loads.get('green')!();
    await first;
    expect(classes()).toContain('yellow-theme');
    expect(store.adminTheme).toBe('yellow-theme');
  });

  it('shows staff their own theme on game pages only', async () => {
    store.isStudent = false;
    store.isManager = true;
    await themes.setMaterialTheme('black-on-white', true);
    // The address isn't a game page yet, so staff get the theme of `siteView`, which falls back to
    // the first of `adminThemes`.
    expect(classes()).toContain('purple-default-theme');
    expect(store.a11yTheme).toBe(false);
    const router = TestBed.inject(Router);
    // The theme service reacts to the end of a navigation without anyone awaiting it, hence the
    // extra wait after each one.
    await router.navigateByUrl('/game/studio');
    await settled();
    expect(classes()).toContain('black-on-white-theme');
    expect(store.a11yTheme).toBe(true);
    expect(store.adminThemeOverride).toBe(true);
    // Takes effect with the next navigation: `/school` is no game page, so the second staff theme,
    // cyan, replaces the user's own.
    store.siteView = 'cogwick';
    await router.navigateByUrl('/school');
    await settled();
    expect(classes()).toContain('cyan-theme');
    expect(store.a11yTheme).toBe(false);

    // the next to use the device
    store.isManager = false;
    store.isStudent = true;
    // For someone who isn't staff both override flags must fall back to false, or those of the
    // previous user would remain.
    await themes.setMaterialTheme('black-on-white', true);
    expect(store).toMatchObject({ a11yTheme: true, adminThemeOverride: false, adminA11yThemeOverride: false });
  });

  it('saves a changed setting for oneself, on the device and the server', async () => {
    a11y.hugeFontToggle(true);
    await settled();
    expect(store.settings.fontSize).toBe(40);
    expect(document.documentElement.style.fontSize).toBe('40px');
    expect(classes()).toContain('xl-font');
    expect(userApi.saveSettings.mock.lastCall?.[0]).toEqual({ hugeFont: true, fontSize: 40 });
    // No wait here: the class has to be gone as soon as the call returns.
    a11y.hugeFontToggle(false);
    expect(classes()).not.toContain('xl-font');
  });

  it("changes a learner's settings without touching the adult's", async () => {
    const before = store.settings;
    a11y.hideScoringToggle(true, true, 15);
    a11y.updateViewedState('colourScheme', true, 15);
    await settled();
    expect(userApi.saveSettingsForUser.mock.calls).toEqual([
      [15, { hideScoring: true }],
      [15, { viewedStates: { colourScheme: true } }],
    ]);
    // `toBe` compares identity, so even an equal copy put in place of the adult's settings would
    // fail.
    expect(store.settings).toBe(before);
    expect(userApi.saveSettings).not.toHaveBeenCalled();
  });

  it('goes to high contrast for colour-blind users and back for good', async () => {
    // Only the saved setting becomes green; the theme service still holds the default theme from
    // its reset. The way back must therefore take the colour from the settings.
    store.settings = { ...store.settings, themeColor: 'green' };
    a11y.colourBlindToggle(true);
    await settled();
    expect(classes()).toContain('a11y-theme');
    a11y.colourBlindToggle(false);
    await settled();
    expect(classes()).toContain('green-theme');
    expect(classes()).not.toContain('a11y-theme');
    // Neither save contains `themeColor`, so the high-contrast theme never replaces the user's
    // saved colour on the server.
    expect(userApi.saveSettings.mock.calls.map(([saved]) => saved)).toEqual([
      { colourBlind: true },
      { colourBlind: false },
    ]);
  });

  it('keeps the look of staff pages while the setting is stored', () => {
    // While the staff interface shows, a toggle changes the stored setting but neither the
    // overlay's classes nor the typography.
    store.showAdminInterface = true;
    a11y.declutterToggle(true);
    a11y.lexieFontToggle(true);
    expect(store.settings.declutter).toBe(true);
    expect(classes()).not.toContain('declutter');
    expect(store.typography).toBe('mat-typography');
  });
});
