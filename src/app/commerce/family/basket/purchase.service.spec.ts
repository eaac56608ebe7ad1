/*
 * Tests `PurchaseService` without a server or dialogs: the stub of `DataService.post` answers from
 * `replies` by function name, and `alert` only records its calls. The price functions are the real
 * ones, so the expected figures check `legacy-basket.ts` too. TestBed builds its services anew for
 * each test, so what a test assigns to `AppStore` doesn't reach the next.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';
import { DataService } from '#app/core/net/clients/data.service';
import { AppStore } from '#app/core/state/app.store';
import { MessageService } from '#app/kit/dialogs/message.service';
import type { LegacyPurchaseItem } from './legacy-basket';
import { PurchaseService } from './purchase.service';

describe('the older basket', () => {
  // Keyed by the third argument of `post`. It isn't emptied between tests, so a test that asks the
  // server sets its own entry first.
  const replies: Record<string, unknown> = {};
  const alert = vi.fn();
  let service: PurchaseService;
  const pounds = { value: 'GBP', data_rate: 1, data_format: '%s', data_precision: 2 };

  beforeEach(() => {
    alert.mockReset();
    // Months count from 0, so 5 is June. Only `Date` is faked; promises and timers run as usual.
    // Noon matters: from then to the start of 10 July is 29.5 days, which `diff` cuts to 29.
    vi.useFakeTimers({ now: new Date(2026, 5, 10, 12), toFake: ['Date'] });
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: DataService, useValue: { post: (_effect: string, _: object, func: string) => of(replies[func]) } },
        { provide: MessageService, useValue: { alert } },
      ],
    });
    service = TestBed.inject(PurchaseService);
  });
  afterEach(() => vi.useRealTimers());

  it('converts pounds and rounds only pounds', () => {
    // The rate of 3 has no say for pounds. For euros below, 10 / 1.25 is 8, and 8 * 1.65 is 13.2.
    expect(service.calculateAmount('GBP', 10.125, 3)).toBe(10.13);
    // Who pays in another currency pays 1.65 times the exchanged price.
    expect(service.calculateAmount('EUR', 10, 1.25)).toBeCloseTo(13.2, 10);
    expect(service.addIfVat('12.5', 20)).toBe(15);
    expect([7, 7.5, 12.345].map((cost) => service.formatCost(cost, 'GBP'))).toEqual([
      '7.00 GBP',
      '7.50 GBP',
      '12.345 GBP',
    ]);
  });

  // What differs in the plan and in the bolt-on, then the bolt-on's days and price: 10p a day, beside a plan of special
  // length in any case. The plan ends on 10 July, and it is noon on 10 June.
  it.each<[string, Partial<LegacyPurchaseItem>, Partial<LegacyPurchaseItem>, number, number]>([
    ['joins a running plan', {}, {}, 29, 2.9],
    ['is renewed with its plan', {}, { status: 'active' }, 365, 36.5],
    ['comes with a plan that is bought now', { status: 'expired' }, {}, 365, 36.5],
    ['comes with a plan that is extended', { added: true }, {}, 394, 39.4],
    ['follows a term of its own', { num_days: 100, fee_gbp: 50, status: 'expired' }, { fee: 3 }, 100, 10],
  ])('prices a bolt-on that %s', (_, plan, boltOn, days, cost) => {
    // The row's fields come last and so replace the defaults. An extended plan, for one, ends 365
    // days after 10 July, which is 394 whole days from now.
    const plans = [{ plan_id: 1, fee: 100, days: 365, status: 'active', expiry_date: '10-07-2026', ...plan }];
    const boltOns: LegacyPurchaseItem[] = [{ fee: 0.1, ...boltOn }];
    // The table lacks "Nowhere", so the home country's tax applies: 2.9 becomes 3.48.
    service.updateCosts(pounds, plans, boltOns, 'Nowhere');
    expect(boltOns[0]).toMatchObject({ days, cost, vat_cost: Number((cost * 1.2).toFixed(2)) });
  });

  it('takes a discount off what it covers, down to nothing', () => {
    const items: LegacyPurchaseItem[] = [
      { plan_id: 1, fee: 0, cost: 30 },
      { plan_id: 2, fee: 0, cost: 8 },
      { fee: 0, cost: 5 },
    ];
    // Collects what was really taken off: 8 and not 10 for the second plan, and no entry for the
    // bolt-on.
    const granted: number[] = [];
    // The code covers all plans, but no bolt-ons.
    service.setDiscounts(items, { planScope: 0, featureScope: -1, percent: 0, fixed: 10 }, granted);
    expect([items.map(({ finalCost }) => finalCost), granted]).toEqual([
      [20, 0, 5],
      [10, 8],
    ]);
  });

  // Plan 100 is a school's trial, 101 a family's plan.
  it.each([
    [{ isFamily: true }, { code: { plan_id: 100 } }, 'serviceMessage.discountErrorsFamily'],
    [{}, { code: { plan_id: 101 } }, 'serviceMessage.discountErrorsOrg'],
    [{}, { invalid: 'expired' }, 'serviceMessage.discountErrorsExpired'],
    [{}, { invalid: 'toString' }, 'serviceMessage.discountErrorsDefault'],
  ])('in %j refuses the code of %j', async (org, reply, key) => {
    Object.assign(TestBed.inject(AppStore), org);
    // "toString" is a name that all objects inherit, so it shows that only the listed reasons are
    // recognised.
    replies['discount_code'] = reply;
    expect(await service.discountCode('SAVE')).toBe(false);
    expect(alert).toHaveBeenCalledWith(expect.objectContaining({ message: { key } }));
  });

  // Plan 102 is a tutor's, 1 a school's.
  it.each([
    [{ isTutor: true }, 102],
    [{ isFamily: true }, 102],
    [{}, 1],
  ])('finds the plan of an organisation with %j', async (org, id) => {
    Object.assign(TestBed.inject(AppStore), org);
    // The ids are strings, as the server may send them, and the school's plan comes second, so
    // taking the first one would fail.
    replies['org_subscriptions2'] = { subscriptions: [{ id: '102' }, { id: '1' }] };
    expect(Number((await service.getFamilySubscription(5))?.id)).toBe(id);
  });
});
