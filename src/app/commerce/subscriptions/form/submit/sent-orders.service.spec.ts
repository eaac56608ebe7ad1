/*
 * Keeps a visitor's order and reads it back before and after the device changes hands, with and
 * without the tab's memory, to settle who is still told of it.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { leavePurchasesOfOthers } from '#app/core/session/begun-purchases';
import { StorageService } from '#app/core/storage/storage.service';
import { tabMemory } from '#app/core/storage/tab-memory';
import type { SubscriptionForm } from '#app/commerce/subscriptions/model/subscription-form';
import { SentOrdersService } from './sent-orders.service';

it("tells of a visitor's order until somebody else has used the device, and then in the buyer's own tab only", async () => {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const [orders, storage] = [TestBed.inject(SentOrdersService), TestBed.inject(StorageService)];
  const form = { school: { name: 'Zinnia Road School' } } as SubscriptionForm;
  // `at` has to be recent, because reading drops orders once they are 86,400,000 ms old.
  await orders.keep({ form, before: [], at: Date.now(), ...orders.owner() });
  tabMemory.clear();
  expect(await orders.list()).toHaveLength(1);

  await leavePurchasesOfOthers(storage);
  expect(await orders.list()).toHaveLength(1);
  tabMemory.clear();
  // The order is still stored, as `like` finds it below, but its `buyer` no longer matches that of
  // `owner()`.
  expect(await orders.list()).toEqual([]);
  // Nobody pays twice for one school.
  expect(await orders.like(form)).toBeDefined();
});
