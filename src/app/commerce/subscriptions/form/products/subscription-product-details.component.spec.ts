/*
 * Drives the product step of the subscription form against a local service, from loading the
 * offers to placing an order, and checks the prices and the days that a school has afterwards.
 * `start` prepares a school, renders the component and feeds its emitted section back as input, as
 * a parent form would. The helpers it returns press controls by their text, read the chosen days
 * and costs, and order by invoice. One service runs for the whole suite and is reset before each
 * test, so orders don't leak from one test into the next. Costs from `lines` are before tax, those
 * from `total` include it.
 */
import { TestBed } from '@angular/core/testing';
import { MatIconTestingModule } from '@angular/material/icon/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';
import { DateFactory } from '#app/core/display/date-factory';
import { NoticesService } from '#app/core/display/notices.service';
import { orgProductInfo } from '#app/core/session/account/org-products';
import { SessionHost } from '#app/core/session/session-host';
import { AppStore } from '#app/core/state/app.store';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { IconService } from '#app/kit/dv/icons/icon.service';
import { SubscriptionApi } from '#app/commerce/subscriptions/api/subscription.api';
import { totalOf } from '#app/commerce/subscriptions/model/form-rules';
import type { ProductsSection, SubscriptionSchool } from '#app/commerce/subscriptions/model/subscription-form';
import { type RequestedProduct, SubscriptionService } from '#app/commerce/subscriptions/model/subscription.service';
import { type Service, startService } from '#local/service';
import { provideCallsTo } from '#testing/local-service-client';
import { SubscriptionProductDetailsComponent } from './subscription-product-details.component';

/**
 * Schools of the demo world, whose seeds are in `local-service/demo/seeds/subscriptions.ts`. `due` has 20 days left,
 * `onTrial` 10 and `midway` 90; `queued` has renewed already, and `small` may buy until a given day.
 */
const org = { due: 601, onTrial: 602, expired: 603, queued: 604, midway: 605, small: 606 };
const lead = { salutation: 'Ms', firstName: 'Ada', lastName: 'Fern', email: 'ada@fern.example' };

/**
 * Without any of these, `start` gives a new British school that came to purchase and has no stored
 * answers.
 */
interface Start {
  orgId?: number;
  type?: string;
  country?: string;
  stored?: ProductsSection;
  mcode?: string | null;
  requested?: RequestedProduct;
}

describe('choosing products at the service', () => {
  let service: Service;
  // Read by the fake dialog when it closes, so it has to be set before the button is pressed that
  // opens the dialog.
  let typedCode = '';
  beforeAll(async () => (service = await startService({ quiet: true })), 60_000);
  afterAll(() => service.close());
  beforeEach(() => {
    service.reset();
    vi.spyOn(console, 'log').mockImplementation(() => undefined);
    TestBed.configureTestingModule({
      imports: [MatIconTestingModule],
      providers: [
        provideCallsTo(service),
        provideRouter([]),
        provideTranslateService(),
        { provide: SessionHost, useValue: {} },
        { provide: IconService, useValue: {} },
        { provide: NoticesService, useValue: {} },
        { provide: DialogService, useValue: { open: () => ({ afterClosed: () => of({ id: 1, code: typedCode }) }) } },
      ],
    });
  });
  // Undoes the fake clock, the time zone and the spies, which would otherwise carry over into the
  // next test.
  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllEnvs();
    vi.restoreAllMocks();
  });

  async function start({ orgId, type = 'purchase', country = 'GB', stored = {}, mcode, requested }: Start) {
    const api = TestBed.inject(SubscriptionApi);
    // Has to be set before the component is created, because the component reads it once, while
    // its fields are initialised.
    TestBed.inject(SubscriptionService).requestedProducts = requested ?? null;
    const found = (await api.countryList2()).find(({ code }) => code === country)!;
    const location = { ...found, currency: found.best_currency };
    // The records are fetched again on each start, so a second start in the same test sees what
    // was ordered before it.
    const school: SubscriptionSchool = orgId
      ? { id: orgId, existingOrg: { id: orgId, ...(await api.existingOrgDetails(orgId)) } }
      : { name: 'Fern School', postcode: 'FE1 1AA' };
    const fixture = TestBed.createComponent(SubscriptionProductDetailsComponent);
    const inputs = { school, location, initType: type, productsForm: stored, mcode };
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    const form = { products: stored, mcode };
    // Subscribes before the first wait, because the step emits as soon as its offers are loaded.
    // Handing the section back as input checks as well that the step copes with its own answers
    // coming in again.
    fixture.componentInstance.productSelected.subscribe((products) => {
      form.products = products;
      fixture.componentRef.setInput('productsForm', products);
    });
    fixture.componentInstance.mcodeSelected.subscribe((code) => (form.mcode = code));
    await fixture.whenStable();

    const element = fixture.nativeElement as HTMLElement;
    // Worked out on each call, because `form.products` is replaced with every emission.
    const total = () => totalOf(location, form.products.productSelection);
    // Clicks the first label or button whose text contains the given text. `within` is put before
    // both selectors, so it limits labels and buttons alike. If nothing matches, the click throws,
    // so a press also proves that the control is there.
    const press = async (text: string, within = '') => {
      const controls = element.querySelectorAll<HTMLElement>(`${within} label, ${within} button`);
      [...controls].find((control) => control.textContent.includes(text))!.click();
      await fixture.whenStable();
    };
    return {
      form,
      element,
      press,
      fixture,
      total: () => total().total,
      /** Days and price of each chosen plan and bolt-on, such as "365 124.5". */
      lines: () =>
        Object.values(form.products.productSelection ?? {})
          .flatMap(({ subscriptions = [], boltOns = [] }) => [...subscriptions, ...boltOns])
          .map(({ days, cost }) => `${days} ${cost}`),
      applyCode: (code: string) => ((typedCode = code), press('addADiscountCode')),
      /** Orders by invoice, and gives the days that the school has left of each product afterwards. */
      async order(price = total().total) {
        await api.submit({
          ...form,
          location,
          school,
          billing: lead,
          newUser: {},
          comments: {},
          terms: {},
          summary: true,
          preSummary: true,
          submission: false,
          payment: { type: 'invoice' },
          teachers: [{ ...lead, productSlug: 'qlvo', productName: '', productSlugs: ['qlvo'], completed: true }],
          total: { ...total(), total: price },
        });
        // The rows are read back from the service and not from the component. The lookup by school
        // is needed because a new school has no id until its order has created the organisation.
        const rows = await api.existingOrgDetails((await api.orgDetailsCheckExisting(school))!.id!);
        const { qlvo, cogwick } = orgProductInfo(rows.subscriptions, rows.upgrades).products;
        // The order is fixed as qlvo, cogwick, then bolt-ons by ascending id, so [385, undefined,
        // 385, 20] means no cogwick and two bolt-ons that end on different days.
        const ends = [
          qlvo?.subscription,
          cogwick?.subscription,
          ...(qlvo?.boltOns ?? []).toSorted((a, b) => a.id! - b.id!),
        ];
        // Counts from the start of today. A lapsed item gives a negative number and a product that
        // isn't held gives undefined.
        return ends.map((held) => held?.expiryDate?.diff(DateFactory.new().startOf('day'), 'day'));
      },
    };
  }

  const plan = 'subscriptionOverview.subscription';
  // Both cards carry the same texts, so these selectors tell `press` which card is meant.
  const [qlvo, cogwick] = ['[aria-label=Quilvo]', '[aria-label=Cogwick]'];
  // A round trip through JSON turns dates into texts and drops undefined values, as storing the
  // answers and loading them again would.
  const reloaded = (section: ProductsSection) => JSON.parse(JSON.stringify(section)) as ProductsSection;

  it.each([
    ['GB', 239.04],
    ['JP', 28_869],
  ])('sells a new school in %s both products for less, once, and at no other price', async (country, total) => {
    // The second order must leave 365 days and not 730, so repeating an order doesn't sell another
    // year. The refused one comes first, to show that it doesn't block the proper order.
    const step = await start({ country });
    expect(step.total()).toBe(total);
    await expect(step.order(total - 0.01)).rejects.toMatchObject({ error: { error: 'priceChanged' } });
    expect(await step.order()).toEqual([365, 365]);
    expect(await step.order()).toEqual([365, 365]);
  });

  // The last two are shortly before midnight, in the weeks before the clocks go forward and back.
  it.each(['2027-01-15T12:00Z', '2027-03-20T23:30Z', '2027-10-20T23:30Z'])(
    'renews, matches and adds bolt-ons by whole days, at %s in London',
    async (moment) => {
      // The next line checks that the time zone took effect: London is an hour ahead of UTC in
      // July, which gives an offset of -60.
      vi.stubEnv('TZ', 'Europe/London');
      expect(new Date('2027-07-01').getTimezoneOffset()).toBe(-60);
      // Fakes nothing but the date. Real timers keep running, so that calls to the service and
      // `whenStable` can still finish.
      vi.useFakeTimers({ toFake: ['Date'], now: new Date(moment) });
      // The reset in `beforeEach` ran under the real clock. This one sets up the schools at the
      // faked moment, so that `due` has its 20 days left from there.
      service.reset();

      // The new year is added to the 20 days that are left: 20 + 365 = 385, for the plan and both
      // bolt-ons.
      const renewal = await start({ orgId: org.due, type: 'renew' });
      expect(renewal.lines()).toEqual(['365 124.5', '365 36.5', '365 29.2']);
      expect(await renewal.order()).toEqual([385, undefined, 385, 385]);

      // Everything added ends with the 90 days of the existing plan. Stats at 36.5 a year costs
      // 36.5 × 90 / 365 = 9, and cogwick at 93.4 costs 93.4 × 90 / 365 = 23.03014. With a fifth of
      // tax on 32.03 that makes 38.44.
      const step = await start({ orgId: org.midway, type: 'upgrade' });
      expect(step.lines()).toEqual([]);
      await step.press('buyASubscription', cogwick);
      await step.press('Stats');
      expect(step.lines()).toEqual(['90 9', '90 23.03014']);
      expect(step.total()).toBe(38.44);
      expect(await step.order()).toEqual([90, 90, 90]);
    },
  );

  // With matching switched off, cogwick runs for 365 days from today. Once qlvo is renewed too,
  // its year begins after the 90 days left, so cogwick gets 90 + 365 = 455 days to end with it, at
  // 93.4 × 455 / 365 = 116.43014. When qlvo is unticked and matching is off again, the order
  // leaves qlvo at 90 days.
  it('sells a whole year where the expiry is not to match, and ends both together when both are bought', async () => {
    const step = await start({ orgId: org.midway });
    await step.press('buyASubscription', cogwick);
    await step.press('matchWithProductExpiryDate');
    expect(step.lines()).toEqual(['365 93.4']);
    await step.press(plan, qlvo);
    expect(step.lines()).toEqual(['365 105.8', '455 116.43014']);
    await step.press(plan, qlvo);
    await step.press('matchWithProductExpiryDate');
    expect(await step.order()).toEqual([90, 365]);
  });

  // After the trial the year is added to the 10 days left, which gives 375. After a lapse it
  // counts from today, so it stays at 365. The bolt-on isn't bought in either case and keeps its
  // old end.
  it.each([
    ['after a trial from its end', org.onTrial, [375, undefined, 10]],
    ['after a lapse from today', org.expired, [365, undefined, -11]],
  ])('sells a year %s', async (_, orgId, left) => {
    const step = await start({ orgId, type: 'renew' });
    // A bolt-on that the school has is ticked from the start.
    if (orgId === org.onTrial) await step.press('Stats');
    expect(step.lines()).toEqual(['365 124.5']);
    expect(await step.order()).toEqual(left);
  });

  it('offers nothing that runs for more than six months, and no plan where bolt-ons were asked for', async () => {
    const queued = await start({ orgId: org.queued, type: 'renew' });
    expect(queued.lines()).toEqual([]);
    expect(queued.element.querySelectorAll('.maxed')).toHaveLength(3);

    const due = await start({ orgId: org.due, requested: { slug: 'qlvo', type: 'sub', subType: 'bolton' } });
    // The emitted section leaves the key out when nothing is chosen, so it is undefined and not an
    // empty object.
    expect(due.form.products.productSelection).toBeUndefined();
    expect(due.element.querySelectorAll('qlv-product-card')).toHaveLength(1);
  });

  // Pressing Sessions unticks it, because a renewal starts with the bolt-ons that the school has.
  // Ten per cent off gives 124.5 × 0.9 = 112.05 and 36.5 × 0.9 = 32.85. Sessions isn't renewed and
  // so keeps its 20 days.
  it('puts exactly the choice on fresh offers, after a discount and after a reload', async () => {
    const step = await start({ orgId: org.due, type: 'renew' });
    await step.press('Sessions');
    await step.press('COMMON.continue');
    await step.applyCode('SAVE10');
    expect(step.lines()).toEqual(['365 112.05', '365 32.85']);

    const again = await start({ orgId: org.due, type: 'renew', stored: reloaded(step.form.products) });
    expect(again.lines()).toEqual(step.lines());
    expect(again.form.products).toMatchObject({ productsConfirmed: true, discountCode: { code: 'SAVE10' } });
    expect(await again.order()).toEqual([385, undefined, 385, 20]);
  });

  // A new school starts with both products, so pressing the cogwick plan takes that one away and
  // qlvo goes back to its price without the reduction for both.
  it('keeps a single product of a new school, and asks again when an offer has gone', async () => {
    const step = await start({});
    await step.press(plan, cogwick);
    await step.press('COMMON.continue');
    const stored = reloaded(step.form.products);
    expect((await start({ stored })).lines()).toEqual(['365 124.5']);

    const entry = stored.productSelection!.qlvo!;
    // Adds a plan whose id isn't on offer. Two plans are wanted and one is kept, so the valid one
    // stays chosen but the confirmation is withdrawn.
    entry.subscriptions!.push({ ...entry.subscriptions![0], id: 77 });
    const again = await start({ stored });
    expect([again.lines(), again.form.products.productsConfirmed]).toEqual([['365 124.5'], false]);
  });

  // Stats for 90 days costs 9, and 9 × 0.9 = 8.1. The struck price is that of the same 90 days,
  // £9.00, and not the 36.5 of a year.
  it('reprices bolt-ons that are bought alone, and strikes through the price of the same days', async () => {
    const step = await start({ orgId: org.midway, requested: { slug: 'qlvo', type: 'sub', subType: 'bolton' } });
    await step.press('Stats');
    await step.applyCode('SAVE10');
    expect(step.lines()).toEqual(['90 8.1']);
    expect(step.element.querySelector('del')?.textContent).toBe('£9.00');
  });

  it('sells pro rata with an automatic discount, also after a reload', async () => {
    const step = await start({ orgId: org.small });
    await step.press('subscribeUntil');
    await step.press('COMMON.continue');
    await step.press('buyASubscription', qlvo);
    expect(step.lines()).toEqual(['200 51.165']);

    const again = await start({ orgId: org.small, stored: reloaded(step.form.products), mcode: step.form.mcode });
    expect(again.element.querySelector('.price strong')?.textContent).toBe('£51.16');
    // The total builds on the rounded price: 51.16 × 1.2 = 61.392 gives 61.39, whereas 51.165 ×
    // 1.2 = 61.398 would give 61.40.
    expect(again.total()).toBe(61.39);
    expect(await again.order()).toEqual([200, undefined]);
  });

  it('starts with the trials for who came for one, and offers them to nobody else', async () => {
    const trial = await start({ type: 'trial' });
    expect(trial.form.products.productSelection).toMatchObject({
      qlvo: { trial: { id: 100 } },
      cogwick: { trial: {} },
    });
    // The stored trials aren't among the offers of a purchase. Nothing is kept, so the step
    // preselects both plans and asks for confirmation.
    const purchase = await start({ stored: reloaded(trial.form.products) });
    expect([purchase.total(), purchase.form.products.productsConfirmed]).toEqual([239.04, false]);
  });

  it('offers another try, and no price without its discount, when a call fails', async () => {
    vi.spyOn(console, 'warn').mockImplementation(() => undefined);
    for (const path of ['items/extras', 'discountCode', 'account/items']) service.fault({ path, how: 503 });
    const step = await start({ orgId: org.small });
    await step.press('tryAgain');
    await step.press('tryAgain');
    await step.press('COMMON.continue');
    // Without its discount the offer until a given day must not show a price, so nothing is chosen
    // until a further try succeeds.
    expect(step.lines()).toEqual([]);
    await step.press('tryAgain');
    expect(step.form.products.discountCode?.code).toBe('SMALLSCHOOL');
  });

  it('shows staff how the price came about, or why it cannot', async () => {
    vi.spyOn(console, 'error').mockImplementation(() => undefined);
    HTMLDialogElement.prototype.showModal = vi.fn();
    TestBed.inject(AppStore).adminOverride = true;
    const step = await start({ orgId: org.small });
    await vi.waitFor(() => expect(step.element.textContent).toContain('SMALLSCHOOL'));
    // Set after the panel has loaded once, so that it is the refresh that fails.
    service.fault({ path: 'extras', how: 503, times: 1 });
    await step.press('refresh', 'dialog');
    expect(step.element.querySelector('dialog [role=alert]')?.textContent).toContain('HTTP 503');
  });
});
