import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { buildState } from './dashboard-state';
import { SubscriptionStatusCardComponent } from './subscription-status-card.component';

@Component({ template: '' })
class Page {}

const pages = ['subscribe', 'renew/:orgId/:userId', 'add-seats/:orgId/:userId'];
const due = { eligible: true, daysRemaining: 20 };

it.each([
  ['a plan that is due', due, pages, true, ['renew', 'addSeats']],
  ['a plan for which it is too early', { reason: 'too_early', daysRemaining: 200 }, pages, true, ['addSeats']],
  ['an expired plan', { eligible: true }, pages, true, ['renew']],
  ['no plan', {}, pages, true, ['getSubscription']],
  ['a build that sells nothing', due, pages, false, []],
  ['a client without the pages', due, [], true, []],
])('the status card offers what can be bought with %s', async (_, eligibility, paths, paymentsEnabled, expected) => {
  const routes = paths.map((path) => ({ path: `family/parent/${path}`, component: Page }));
  TestBed.configureTestingModule({ providers: [provideRouter(routes), provideTranslateService()] });
  const card = TestBed.createComponent(SubscriptionStatusCardComponent);
  const inputs = { state: buildState(eligibility, 'qlvo'), serviceType: 'qlvo', isTutor: false, paymentsEnabled };
  for (const [name, value] of Object.entries(inputs)) card.componentRef.setInput(name, value);
  const asked: string[] = [];
  for (const name of ['renew', 'addSeats', 'getSubscription'] as const) {
    card.componentInstance[name].subscribe(() => asked.push(name));
  }
  await card.whenStable();
  (card.nativeElement as HTMLElement).querySelectorAll('button').forEach((button) => button.click());
  expect(asked).toEqual(expected);
});
