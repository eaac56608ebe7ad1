/*
 * Checks when the preloader fetches menu pages and when it holds back. A helper signs a user into
 * the real store and registers pages with the strategy, as the router would; the cases then move a
 * fake clock and count the loads.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { type Observable, of, Subject } from 'rxjs';
import { AuthService } from '#app/core/session/auth.service';
import { AppStore } from '#app/core/state/app.store';
import { FeaturePreloadStrategy } from './feature-preload.strategy';

describe('pages of the main menu', () => {
  const load = vi.fn(() => of(undefined));
  // These values lead to the area /school/student, whose ending matches the `student` key in the
  // routes' menu data.
  const pupil = { isLoggedIn: true, isStudent: true, orgType: 'org', fullHeight: false };
  /** @param pages by their places in the menu */
  const preload = (user: object, pages: Record<number, () => Observable<unknown>> = { 1: load }) => {
    TestBed.configureTestingModule({
      providers: [provideRouter([{ path: '**', children: [] }]), { provide: AuthService, useValue: {} }],
    });
    Object.assign(TestBed.inject(AppStore), user);
    const strategy = TestBed.inject(FeaturePreloadStrategy);
    // Number keys are listed in ascending order, so reversing registers the last place first. Only
    // sorting by place can then give the menu's order.
    for (const [place, fetch] of Object.entries(pages).reverse()) {
      // Each page needs a loader function of its own: the strategy keys its waiting pages by it,
      // and a shared one would overwrite the earlier entry.
      const route = { data: { menuOf: { student: Number(place) } }, loadComponent: async () => Component };
      strategy.preload(route, fetch).subscribe();
    }
  };

  beforeEach(() => {
    load.mockClear();
    // RxJS times with intervals and compares `Date`, so both must move together.
    vi.useFakeTimers({ toFake: ['setTimeout', 'setInterval', 'clearInterval', 'clearTimeout', 'Date'] });
  });
  afterEach(() => vi.useRealTimers());

  it('are fetched once the line has been quiet for a second', async () => {
    preload(pupil);
    await vi.advanceTimersByTimeAsync(500);
    expect(load).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(1000);
    expect(load).toHaveBeenCalledOnce();
  });

  it.each([
    ['the next one follows', '', 1],
    ['whoever presses another page waits for this one alone', '/elsewhere', 0],
  ])('come one after the other, in the order of the menu: %s', async (_case, pressed, loadedNext) => {
    // An open subject stands for a page still on its way; the next may start only after it
    // completes.
    const shop = new Subject();
    preload(pupil, { 2: () => shop, 3: load });
    await vi.advanceTimersByTimeAsync(1500);
    expect([shop.observed, load.mock.calls.length]).toEqual([true, 0]);
    if (pressed) await TestBed.inject(Router).navigateByUrl(pressed);
    shop.complete();
    await vi.advanceTimersByTimeAsync(500);
    expect(load).toHaveBeenCalledTimes(loadedNext);
  });

  it.each([
    ['without a connection', { offline: true }],
    ['in a game', { fullHeight: true }],
    ['for somebody with another menu', { isStudent: false, isManager: true }],
  ])('are not fetched %s', async (_when, state) => {
    // Offline nothing is registered, a game holds the quiet line back, and a manager's area ends
    // in /teacher, which has no place here.
    preload({ ...pupil, ...state });
    await vi.advanceTimersByTimeAsync(5000);
    expect(load).not.toHaveBeenCalled();
  });

  it('leave the line to whoever goes to another page meanwhile', async () => {
    preload(pupil);
    await TestBed.inject(Router).navigateByUrl('/elsewhere');
    await vi.advanceTimersByTimeAsync(5000);
    expect(load).not.toHaveBeenCalled();
  });
});
