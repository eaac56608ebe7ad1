/*
 * Tests `NavService` together with the real `NavStateService`, store and menu constants; the
 * admin, feature and user services are stubs. Before each test the store gets three classes and
 * the menus are built, as visibility, ownership and the panels all start from the store's menus.
 * The tests call `processRoute` by hand with the new and the previous address, then read the
 * panels that follow from the store.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { AdminService } from '#app/core/platform/admin.service';
import { FeatureService } from '#app/core/platform/feature.service';
import { UserApi } from '#app/core/net/endpoints/account/user.api';
import { AppStore } from '#app/core/state/app.store';
import { OrgKind } from '#app/core/state/codes';
import { oldPaperMenu, type MenuGroup } from '#app/core/state/menus';
import { PermissionId } from '#app/core/state/permission-id';
import { NavStateService } from './nav-state.service';
import { NavService } from './nav.service';

@Component({ template: '' })
class Page {}

const online = '/school/teacher/qlvo/online';

describe('NavService', () => {
  // One mock serves all tests, so its calls are cleared before each; otherwise the count of
  // exactly one call could include those of another test.
  const userApi = { editSetting: vi.fn().mockResolvedValue(null) };
  let nav: NavService;
  let state: NavStateService;
  let store: AppStore;

  // Asks only about the entries themselves, not the groups around them. An entry is therefore
  // listed even where its group's own permission would hide it.
  const titles = () =>
    store.manageNav
      .flatMap((menu) =>
        (menu.children as MenuGroup[]).flatMap((group) => group.children.filter((item) => nav.isVisible(item))),
      )
      .map((item) => item.title);

  beforeEach(() => {
    userApi.editSetting.mockClear();
    TestBed.configureTestingModule({
      providers: [
        provideRouter([
          { path: 'school/teacher/qlvo/online/sessions', component: Page },
          { path: 'school/teacher/qlvo/online/tournaments', component: Page },
          { path: '**', component: Page },
        ]),
        { provide: AdminService, useValue: { enabled: () => false } },
        { provide: FeatureService, useValue: { isFeatureEnabled: () => false } },
        { provide: UserApi, useValue: userApi },
      ],
    });
    nav = TestBed.inject(NavService);
    state = TestBed.inject(NavStateService);
    store = TestBed.inject(AppStore);
    store.bands = [
      { id: 17, name: '4 Maple', band_type: 'maths', favourite: true },
      { id: 18, name: '5 Oak', band_type: 'maths' },
      { id: 19, name: 'Form 4', band_type: 'pastoral' },
    ];
    nav.buildSideNav();
  });

  it('shows entries whose page is registered and permitted', () => {
    expect(titles()).toContain('MENU.online.sessions');
    // The catch-all route matches this address, too, yet it doesn't count as a registered page.
    expect(titles()).not.toContain('MENU.online.gameSettings');
    store.permissions = [PermissionId.Sessions];
    expect(titles()).toContain('MENU.online.sessions');
    // The tournaments page has a route, so here it is the missing permission that hides the entry.
    expect(titles()).not.toContain('MENU.online.tournaments');
  });

  it.each([
    [`${online}/sessions/all?t=today`, { l1Key: 'header_Online', l2Key: 'QLVO_Sessions', service: 'qlvo' }],
    [
      '/school/teacher/cogwick/stats/school/maths',
      { l1Key: 'header_Cogwick_StatsProgress', l2Key: 'Cogwick_SchoolStats', service: 'cogwick' },
    ],
    [`${online}/mtc/oumtc`, { l1Key: 'header_mtc_hub_nav', l2Key: 'mtc_hub_oumtc', service: 'qlvo' }],
    ['/play', null],
  ])('finds the entry of %s', (url, parents) => {
    // `menuRoute` first takes off the query and a last part such as `all` or `maths`. For
    // `mtc/oumtc` both the hub's home and the entry itself match, and the longer address wins. No
    // entry lies above `/play`, hence null.
    expect(nav.resolveNavParents(url)).toEqual(parents);
  });

  it('keeps the classes beside a page while moving among them', () => {
    nav.processRoute(`${online}/sessions`, '/school/teacher/qlvo/dashboard');
    expect(nav.openSection()).toBe('qlvo-online');
    const [panel] = state.panels();
    expect(panel.links.map((link) => link.data)).toEqual([`${online}/sessions/all`]);
    expect(panel.sections.map((section) => section.links.map((link) => link.label))).toEqual([
      ['4 Maple', '5 Oak'],
      ['Form 4'],
    ]);
    state.toggleSection('classes', panel.sections[0], true);
    // Both addresses come down to `/sessions` once the class id 17 is gone, so `processRoute`
    // returns early and the fold survives.
    nav.processRoute(`${online}/sessions/17`, `${online}/sessions`);
    expect(state.panels()[0].sections[0].collapsed).toBe(true);

    nav.processRoute(`${online}/game-settings`, `${online}/sessions/17`);
    // Game settings set up a list of their own: that clears the fold, and the entry's
    // configuration leaves out the pastoral classes.
    expect(state.panels()[0].sections.map(({ id, collapsed }) => [id, collapsed])).toEqual([['maths', false]]);
    nav.processRoute(`${online}/tournaments`, `${online}/game-settings`);
    // The tournaments entry has no second navigation, so the panel goes.
    expect(state.panels()).toEqual([]);
  });

  it('marks the class of the address', async () => {
    nav.processRoute(`${online}/sessions`, '/');
    await TestBed.inject(Router).navigateByUrl(`${online}/sessions/18?t=x`);
    expect(state.panels()[0].sections[0].links.map((link) => link.active)).toEqual([false, true]);
  });

  it('remembers the class once', async () => {
    // The empty `settings` matter: the store notes the new class only where the user has settings,
    // and the check for a repeat relies on that note.
    store.user = { id: 5, settings: {} } as AppStore['user'];
    nav.storeActiveBandFromParam('all');
    nav.storeActiveBandFromParam('99');
    nav.storeActiveBandFromParam('17');
    // The first call put 17 into the store before it waited for anything, so this one finds the
    // class already remembered and sends nothing. Neither `all` nor the unknown 99 got as far as
    // saving.
    nav.storeActiveBandFromParam('17');
    // The user API is loaded on demand, so the request goes out some time after the calls have
    // returned.
    await vi.waitFor(() => expect(userApi.editSetting).toHaveBeenCalledExactlyOnceWith(5, { activeClassBand: 17 }));
    expect(nav.defaultClassBand()?.id).toBe(17);
  });

  it('gives trusts their own menus, and the classic paper pages to who keeps them', () => {
    store.user = { settings: { 'featureSetting.paper2': false } } as unknown as AppStore['user'];
    // The classic pages need both: the user's setting at `false` and the feature switched on. With
    // either missing, the new paper entries stay.
    store.featureToggles = { paper2: true };
    nav.buildSideNav();
    expect((store.manageNav[0].children[0] as MenuGroup).children).toEqual(oldPaperMenu);
    store.org = { type: OrgKind.Trust } as AppStore['org'];
    nav.buildSideNav();
    expect(store.manageNav.map((menu) => menu.h1.url)).toEqual(['/school/teacher/qlvo/mat/stats']);
    expect(store.accountNav?.children[0].title).toBe('MENU.accounts.colleagues');
  });
});
