/*
 * Follows the button of an expired plan from the billing page to the URL it opens. The two
 * requests are replaced by fixed answers, while the store, the router and the status card are
 * real, so the test covers the choice that the page's template makes between renewing and buying
 * anew.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';
import { AuthApi } from '#app/core/net/endpoints/account/auth.api';
import type { OrgRecord, UserRecord } from '#app/core/session/account/session-records';
import { AppStore } from '#app/core/state/app.store';
import { SeatPurchaseApi } from '#app/commerce/seats/purchase/seat-purchase.api';
import { SubscriptionDashboardComponent } from './subscription-dashboard.component';

@Component({ template: '' })
class Page {}

it.each([
  ['that can be renewed', { eligible: true }, '/family/parent/renew/201/7'],
  // The page for renewals then says that there is nothing more to pay.
  [
    'whose renewal is paid but not yet there',
    { reason: 'renewal_queued', daysRemaining: 0 },
    '/family/parent/renew/201/7',
  ],
  ['that can only be bought anew', { eligible: false, reason: 'no_active_subscription' }, '/family/parent/subscribe'],
])('the billing page has a way back to an expired plan %s', async (_, eligibility, url) => {
  // The router changes its URL only for a path that it knows, so both targets need a route, if
  // only to an empty page.
  const routes = ['renew/:orgId/:userId', 'subscribe'].map((path) => ({
    path: `family/parent/${path}`,
    component: Page,
  }));
  TestBed.configureTestingModule({ providers: [provideRouter(routes), provideTranslateService()] });
  const store = TestBed.inject(AppStore);
  // Must be set before the component is created: its constructor leads away from the page when the
  // store has no organisation. Both ids return in the expected URL, as 201 and 7.
  store.org = { id: 201 } as OrgRecord;
  store.user = { id: 7 } as UserRecord;
  // A past subscription is what makes a lapsed plan expired instead of never subscribed.
  const organisation = { subscriptions: [{ service: 1 }] };
  vi.spyOn(TestBed.inject(AuthApi), 'loginInfo').mockReturnValue(of({ organisation }) as never);
  vi.spyOn(TestBed.inject(SeatPurchaseApi), 'renewalEligibility').mockResolvedValue(eligibility);

  const page = TestBed.createComponent(SubscriptionDashboardComponent);
  await page.whenStable();
  (page.nativeElement as HTMLElement).querySelector<HTMLElement>('qlv-subscription-status-card button')!.click();
  // The click only starts the navigation and nothing hands back its promise, so the test polls the
  // URL.
  await vi.waitFor(() => expect(TestBed.inject(Router).url).toBe(url));
});
