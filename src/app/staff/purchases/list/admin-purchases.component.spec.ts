/*
 * Tests the list of purchases together with its date filter, its CSV export and the data of its
 * chart. The component runs with a fake service, an empty template and fake timers, so the tests
 * drive its state directly and control when the search pause ends. After each action they wait for
 * effects and answers to settle, then look at the requests made or the total shown. The last three
 * tests call plain functions and need no component.
 */
import type { WritableSignal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import { SeatPurchaseProductId, type SeatPurchaseRecord } from '#app/core/net/endpoints/staff/purchase-records';
import { activityOf } from './admin-purchases-chart.component';
import { AdminPurchasesComponent } from './admin-purchases.component';
import { purchaseColumns } from './purchase-columns';
import { purchasesCsv } from './purchases-csv';

describe('the list of purchases', () => {
  // A total of 70 makes two pages at 50 a page, so that tests can turn to page 2. The search
  // answers with a total of 1, which tells its result apart from that of the list.
  const api = {
    getPendingPurchases: vi.fn(async (..._asked: unknown[]) => ({ data: [], total: 70 })),
    searchPurchases: vi.fn(async (..._asked: unknown[]) => ({ data: [], total: 1 })),
  };

  // Names the members that the tests use. Several are protected in the class, so the instance is
  // cast to this shape.
  interface List {
    viewMode: WritableSignal<string>;
    totalRecords(): number;
    turnTo(page: number): void;
    refresh(): void;
    typed(text: string): void;
    clearSearch(): void;
    onViewModeChange(change: { previous: string; current: string }): void;
  }

  /** Opens the list without its template, to test its state alone. */
  function open() {
    TestBed.configureTestingModule({
      providers: [provideRouter([]), provideTranslateService(), { provide: AdminApi, useValue: api }],
    });
    // Without template and imports no grid, chart or filter component is created, and only
    // signals, effects and requests remain.
    TestBed.overrideComponent(AdminPurchasesComponent, { set: { template: '', imports: [] } });
    return TestBed.createComponent(AdminPurchasesComponent).componentInstance as unknown as List;
  }
  // The order counts: the timers run first, then the tick runs the effects that start a load, and
  // the last step lets the promised answers arrive. An effect that sets a signal in response to an
  // answer may need a second wait.
  const wait = async (ms = 0) => {
    await vi.advanceTimersByTimeAsync(ms);
    TestBed.tick();
    await vi.advanceTimersByTimeAsync(0);
  };

  beforeEach(() => {
    // Must come before the component is opened, so that its search timer is a fake one. The real
    // timers return after each test.
    vi.useFakeTimers();
    vi.clearAllMocks();
  });
  afterEach(() => vi.useRealTimers());

  it('searches for the same text again after it was cleared', async () => {
    const list = open();
    await wait();
    // Page 2 makes the later check meaningful: a new search has to begin on page 1.
    list.turnTo(2);
    list.typed('an');
    list.typed('ann');
    await wait(400);
    // Both texts were typed within one pause, so only the last one is searched for.
    expect(api.searchPurchases.mock.calls).toEqual([['ann', 1, 50]]);
    // Clearing must also forget the text searched for. If "ann" were still remembered, typing it
    // again would change nothing and send no second request.
    list.clearSearch();
    await wait();
    list.typed('ann');
    await wait(400);
    expect(api.searchPurchases).toHaveBeenCalledTimes(2);
    expect(list.totalRecords()).toBe(1);
  });

  it('shows what the service knew at the latest refresh, also when an earlier one is still on its way', async () => {
    const list = open();
    await wait();
    let late!: (page: { data: []; total: number }) => void;
    // This answer stays open until the test calls "late", so a newer refresh can overtake it.
    api.getPendingPurchases.mockReturnValueOnce(new Promise((resolve) => (late = resolve)));
    list.refresh();
    await wait();
    api.getPendingPurchases.mockResolvedValueOnce({ data: [], total: 71 });
    list.refresh();
    await wait();
    // The older answer with 70 arrives after the newer one with 71 and must not replace it.
    late({ data: [], total: 70 });
    await wait();
    expect(list.totalRecords()).toBe(71);
  });

  it('goes back to the last page that has purchases left', async () => {
    const list = open();
    await wait();
    list.turnTo(2);
    // Page 2 is answered with a total of 50, which leaves a single page. The first wait brings
    // this answer, and the second covers the return to page 1 and its load.
    api.getPendingPurchases.mockResolvedValueOnce({ data: [], total: 50 });
    await wait();
    await wait();
    expect(api.getPendingPurchases.mock.calls.map(([page]) => page)).toEqual([1, 2, 1]);
  });

  it('asks the service anew for the failed ones only', async () => {
    const list = open();
    await wait();
    // Sets the mode and then reports the change, in the order in which the filter component does
    // it.
    const change = async (previous: string, current: string) => {
      list.viewMode.set(current);
      list.onViewModeChange({ previous, current });
      await wait();
    };
    await change('all', 'focus');
    // One call is the first load alone: "focus" asks the service for the same as "all".
    expect(api.getPendingPurchases).toHaveBeenCalledOnce();
    await change('focus', 'failed');
    expect(api.getPendingPurchases).toHaveBeenLastCalledWith(
      1,
      50,
      expect.objectContaining({ statuses: ['failed', 'paid', 'cancelled'] }),
    );
  });
});

// The second value is the expected sign when a purchase is compared with the filter day, 4 March.
// One minute before midnight is still the day before, while 10:07 counts as equal to the day.
it.each([
  [new Date(2025, 2, 3, 23, 59), -1],
  [new Date(2025, 2, 4), 0],
  [new Date(2025, 2, 4, 10, 7), 0],
  [new Date(2025, 2, 5), 1],
])('filters for whole days: a purchase of %s', (created, place) => {
  // Relies on the last column being the one with this date comparison.
  const { comparator } = purchaseColumns.at(-1)!.filterParams;
  expect(Math.sign(comparator(new Date(2025, 2, 4), created))).toBe(place);
});

it('exports a total of 0, times in UTC, and no formula', () => {
  // The e-mail looks like a formula and must come out with an apostrophe in front. The total of 0
  // must appear as 0 rather than as an empty field, and the time loses its milliseconds.
  const row = {
    id: 7,
    email: '=1+1',
    status: 'paid',
    productId: SeatPurchaseProductId.COGWICK_TUTOR,
    orgType: 'tutor',
    paymentProvider: 'stripe',
    pricingSnapshot: { total: 0, currency: 'GBP' },
    seatCount: 3,
    countryCode: 'GB',
    isTestMode: false,
    createdAt: '2025-03-04T10:07:31.412Z',
  } as unknown as SeatPurchaseRecord;
  expect(purchasesCsv([row]).split('\n')[1]).toBe(
    "7,'=1+1,paid,Cogwick,tutor,stripe,,0,GBP,3,GB,,,No,,,2025-03-04 10:07:31 UTC,,",
  );
});

it('counts the purchases of the last 30 days, today the last', () => {
  // With now at 23:30 UTC on 5 March, the count of 4 March belongs in the last place but one, and
  // today has 0. Index 0 of the data sets is "completed", the first status in the order of the
  // chart.
  const stats = [{ date: '2025-03-04T00:00:00Z', status: 'completed' as const, count: 4 }];
  const { labels, datasets } = activityOf(stats, Date.UTC(2025, 2, 5, 23, 30));
  expect([labels?.length, labels?.at(-1), datasets[0]?.data.slice(-2)]).toEqual([30, '5 Mar', [4, 0]]);
});
