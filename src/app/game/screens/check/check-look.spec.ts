/*
 * Checks that a forced look covers the pupil's settings and theme only as long as the page that
 * provides `CheckLook` lives. A child injector plays the part of that page, and destroying it
 * stands for leaving the page. The store and the theme service come from the parent, so they
 * outlive it and show what remains.
 */
import { createEnvironmentInjector, EnvironmentInjector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { A11yService } from '#app/core/display/a11y.service';
import { ThemeLoaderService } from '#app/core/display/theme/theme-loader.service';
import { ThemeService } from '#app/core/display/theme/theme.service';
import { AppStore } from '#app/core/state/app.store';
import { StorageService } from '#app/core/storage/storage.service';
import { CheckLook } from './check-look';

describe('CheckLook', () => {
  let store: AppStore;
  let theme: ThemeService;
  let page: EnvironmentInjector;
  let look: CheckLook;

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideTranslateService(), { provide: ThemeLoaderService, useValue: { ensure: vi.fn() } }],
    });
    store = TestBed.inject(AppStore);
    theme = TestBed.inject(ThemeService);
    // `CheckLook` isn't provided on its own, so it is listed here. That also ties its `DestroyRef`
    // to this page, and `page.destroy()` runs its clean-up while the test bed goes on.
    page = createEnvironmentInjector([CheckLook], TestBed.inject(EnvironmentInjector));
    look = page.get(CheckLook);
  });

  it('shows forced settings, stores none of them, and keeps what the pupil changes meanwhile', () => {
    const setItem = vi.spyOn(TestBed.inject(StorageService), 'setItem').mockResolvedValue(undefined as never);
    store.settings = { ...store.settings, declutter: true, enableMusic: true };
    look.force({ declutter: false, enableMusic: false });
    TestBed.inject(A11yService).enableQuestionReader(true);

    // The pupil's own settings after all three steps: two from the start and the reader turned on
    // under the forced look. Storage must receive these, and the store must show them again once
    // the page is gone.
    const own = { declutter: true, enableMusic: true, enableQuestionReader: true };
    expect(store.settings).toMatchObject({ ...own, declutter: false, enableMusic: false });
    expect(setItem).toHaveBeenCalledWith('lite-settings', expect.objectContaining(own));
    expect(setItem).toHaveBeenCalledWith('a11y-settings', expect.objectContaining({ declutter: true }));
    page.destroy();
    expect(store.settings).toMatchObject(own);
  });

  // The forced theme replaces pink, but a pupil's own accessibility theme stays. In the first row
  // `a11yTheme` is therefore true during the check, and false again after it.
  it.each([
    ['pink', false, 'black-on-white-theme'],
    ['yellow-on-black', true, 'yellow-on-black-theme'],
  ])('lends its theme to a pupil with %s, also when the sign-in sets theirs again', async (id, a11y, shown) => {
    // Forced before the pupil's theme is set, so that the later call has the chance to displace
    // it.
    look.blackOnWhite(true);
    Object.assign(store, { isStudent: true, user: { id: 1, settings: {} } });
    await theme.setMaterialTheme(id, a11y);
    expect([store.theme, store.a11yTheme, store.user?.settings?.themeColor]).toEqual([shown, true, id]);
    page.destroy();
    expect([store.theme, store.a11yTheme]).toEqual([theme.currentTheme(), a11y]);
  });
});
