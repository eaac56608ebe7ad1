/*
 * Checks that neither a visitor nor a manager without admin rights ends up on a staff address. The
 * addresses are collected from the route table itself, so a page added there is covered without a
 * change here.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router, type Routes } from '@angular/router';
import { AppStore } from '#app/core/state/app.store';
import { routePaths } from '#app/shell/routes/route-paths';
import { adminRoutes } from './admin.routes';

@Component({ template: '' })
class Page {}

const addressesOf = (routes: Routes, base: string): string[] =>
  routes.flatMap(({ path, children }) => {
    // An empty path adds no segment: the wrapper route and the redirect inside it both stay at
    // `/admin`, while `tools` becomes `/admin/tools`.
    const address = path ? `${base}/${path}` : base;
    return children ? addressesOf(children, address) : address;
  });

describe('adminRoutes', () => {
  it.each([
    ['a visitor', {}, '/'],
    ['a manager', { isLoggedIn: true, isManager: true }, routePaths.play.root],
  ])('lets %s open none of the pages', async (_, person, end) => {
    TestBed.configureTestingModule({
      providers: [
        provideRouter([
          { path: 'admin', children: adminRoutes },
          { path: '**', component: Page },
        ]),
      ],
    });
    // This has to come before the first navigation, when the guards run.
    Object.assign(TestBed.inject(AppStore), person);
    const router = TestBed.inject(Router);
    const addresses = addressesOf(adminRoutes, '/admin');
    // Without this, an empty list would let the test pass with nothing visited.
    expect(addresses).toContain('/admin/tools');
    for (const address of addresses) {
      await router.navigateByUrl(address);
      expect(router.url, address).toBe(end);
    }
  });
});
