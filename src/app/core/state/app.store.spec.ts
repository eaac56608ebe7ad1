/*
 * Exercises the shared store through its public fields, assigning state and then reading back what
 * is derived or cleared. TestBed is reset between tests, so each case starts from a newly built
 * store whose constructor has already run `reset`. Later steps within a case build on the
 * assignments before them.
 */
import { TestBed } from '@angular/core/testing';
import { AppStore } from './app.store';
import { familyNavItems, tutorNavItems } from './menus';
import { PermissionId } from './permission-id';

describe('AppStore', () => {
  let store: AppStore;
  beforeEach(() => (store = TestBed.inject(AppStore)));

  it.each([
    { permissions: null, excluded: null, permitted: true },
    { permissions: null, excluded: [PermissionId.Mtc], permitted: false },
    { permissions: [PermissionId.Mtc], excluded: [PermissionId.Mtc], permitted: false },
    { permissions: [PermissionId.Mtc], excluded: [], permitted: true },
    { permissions: [], excluded: null, permitted: false },
  ])('permits $permissions without $excluded: $permitted', ({ permissions, excluded, permitted }) => {
    // Exclusion wins over a grant. A null list skips its check, whereas an empty `permissions`
    // contains no id and so refuses.
    store.permissions = permissions;
    store.excludedPermissions = excluded;
    expect(store.hasPermission(PermissionId.Mtc)).toBe(permitted);
  });

  it('derives the class lists, and the favourites anew after a change in place', () => {
    // With `bands` still null the lists are null too, which keeps "not loaded" apart from "none
    // found".
    expect(store.favMathsBands).toBeNull();
    const left = { id: 3, name: 'Left', band_type: 'maths', unenrolled: true } as const;
    const pastoral = { id: 2, name: 'Form', band_type: 'pastoral', unenrolled: true } as const;
    const maths = { id: 1, name: 'Maths', band_type: 'maths' as const, favourite: false };
    store.bands = [maths, pastoral, left];
    expect([store.mathsBands, store.pastoralBands, store.favMathsBands]).toEqual([[maths], [pastoral], []]);
    maths.favourite = true;
    // The derived list is cached, and changing a property of an entry doesn't invalidate it;
    // `resetFavBands` assigns a copied array, which does.
    expect(store.favMathsBands).toEqual([]);
    store.resetFavBands();
    expect(store.favMathsBands).toEqual([maths]);
  });

  it('locks the shop until the very second that the class names', () => {
    vi.useFakeTimers({ now: 5_000_000 });
    const band = { id: 1, name: 'Maths', hasShopLock: true, shopLockEndTs: 5000 };
    store.user = { id: 1, bands: [band] };
    // The comparison is strict: 5000 * 1000 is not above 5,000,000 ms, but 5001 * 1000 is.
    expect(store.isShopLocked()).toBe(false);
    store.user = { id: 1, bands: [{ ...band, shopLockEndTs: 5001 }] };
    expect(store.isShopLocked()).toBe(true);
    vi.useRealTimers();
  });

  it('ends the session but keeps the settings', () => {
    store.user = { id: 1 };
    store.isLoggedIn = true;
    store.familyNav = [];
    // The setter writes to `ownSettings`, which `reset` leaves untouched.
    store.settings = { ...store.settings, hugeFont: true };
    store.userStats = { ...store.userStats, coins: 7 };
    store.soundCheckGames = [{ when_ts: 1, total_score: 25 }];
    store.disabled = true;
    store.skipSetupCheck = true;
    store.reset();
    expect([store.user, store.isLoggedIn, store.disabled, store.userStats.coins]).toEqual([null, false, false, null]);
    expect(store.skipSetupCheck).toBeNull();
    expect(store.soundCheckGames).toEqual([]);
    // Identity holds because `reset` puts back the imported menu array itself, not a copy.
    expect(store.familyNav).toBe(familyNavItems);
    expect(store.tutorNav).toBe(tutorNavItems);
    expect(store.settings.hugeFont).toBe(true);
  });

  it('keeps the user while the organisation changes', () => {
    store.user = { id: 1 };
    store.org = { id: 2 };
    store.isManager = true;
    store.switchOrgReset();
    // `user` survives because `switchOrgReset` copies back only the fields it picks from the
    // signed-out defaults.
    expect([store.user?.id, store.org, store.isManager]).toEqual([1, null, false]);
  });
});
