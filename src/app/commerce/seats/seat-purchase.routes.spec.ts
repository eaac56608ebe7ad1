/*
 * Mounts the purchase routes below an address of the test's own and checks which page, with which
 * data, each address opens.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { SEAT_PURCHASE_ROUTES } from './seat-purchase.routes';

it('the seat purchase can stand below any address', async () => {
  TestBed.configureTestingModule({ providers: [provideRouter([{ path: 'buy', children: SEAT_PURCHASE_ROUTES }])] });
  const router = TestBed.inject(Router);
  const opened: Record<string, unknown> = {};
  // The bare `/buy` is redirected, which is why the results are filed under `router.url` and
  // expected at `/buy/family`.
  for (const address of ['/buy', '/buy/tutor', '/buy/renew/201/7', '/buy/add-seats/201/7']) {
    await router.navigateByUrl(address);
    // The first child is the `buy` route, the second the page inside it.
    const route = router.routerState.snapshot.root.firstChild!.firstChild!;
    // The build puts an underscore before the names of some classes.
    const { name } = route.component as { name: string };
    // Sign-up pages are told apart by their route data, later purchases by the ids in the address.
    opened[router.url] = [name.replace(/^_/, ''), route.data['orgType'] ?? route.params];
  }
  expect(opened).toEqual({
    '/buy/family': ['SeatPurchaseComponent', 'family'],
    '/buy/tutor': ['SeatPurchaseComponent', 'tutor'],
    '/buy/renew/201/7': ['SeatPurchaseRenewalComponent', { orgId: '201', userId: '7' }],
    '/buy/add-seats/201/7': ['SeatPurchaseAddSeatsComponent', { orgId: '201', userId: '7' }],
  });
});
