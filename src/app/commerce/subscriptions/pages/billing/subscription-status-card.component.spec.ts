/*
 * Checks which requests the status card sends for each kind of plan by clicking all of its
 * buttons. The states come from buildState, so the card is tested with what the page really gives
 * it.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { buildState } from './dashboard-state';
import { SubscriptionStatusCardComponent } from './subscription-status-card.component';

/**
 * 20 days is within the 30 that count as expiring soon, so the plan still runs and can be both
 * renewed and extended.
 */
const due = { eligible: true, daysRemaining: 20 };

it.each([
  ['a plan that is due', due, true, ['renew', 'addSeats']],
  ['a plan for which it is too early', { reason: 'too_early', daysRemaining: 200 }, true, ['addSeats']],
  ['an expired plan', { eligible: true }, true, ['renew']],
  ['no plan', {}, true, ['getSubscription']],
  ['a build that sells nothing', due, false, []],
])('the status card offers what can be bought with %s', async (_, eligibility, paymentsEnabled, expected) => {
  TestBed.configureTestingModule({ providers: [provideRouter([]), provideTranslateService()] });
  const card = TestBed.createComponent(SubscriptionStatusCardComponent);
  // With no list of past subscriptions, the empty answer {} becomes "never subscribed" and not
  // "expired".
  const inputs = { state: buildState(eligibility, 'qlvo'), serviceType: 'qlvo', isTutor: false, paymentsEnabled };
  // All four inputs are required and have to be there before the first render, which whenStable
  // waits for.
  for (const [name, value] of Object.entries(inputs)) card.componentRef.setInput(name, value);
  const asked: string[] = [];
  for (const name of ['renew', 'addSeats', 'getSubscription'] as const) {
    card.componentInstance[name].subscribe(() => asked.push(name));
  }
  await card.whenStable();
  (card.nativeElement as HTMLElement).querySelectorAll('button').forEach((button) => button.click());
  // Compares the order too, so renewal must come before more seats in the card.
  expect(asked).toEqual(expected);
});
