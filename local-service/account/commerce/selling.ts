/*
 * Answers the calls of the shop: countries, the catalogue, discount codes, orders, and extra seats
 * on a running subscription. Seats take several calls in order: `tuteeSeatCosts` gives the price,
 * `stripeSetup` opens a payment, and `tutorPurchaseSeats` adds the seats once that payment is
 * paid. The payment table and the plans in `world` are the state that these calls share.
 */
import { standardLength } from '#app/commerce/subscriptions/model/pricing/pricing';
import { ProductId, RoleId } from '#app/core/state/codes';
import { catalogueFor } from '#local/commerce/catalogue';
import { countries, countryDetail, countryOf } from '#local/commerce/countries';
import { checkSchoolDiscount } from '#local/commerce/discounts';
import { daysUntil, running, subscriptionsTo } from '#local/commerce/holdings';
import { order } from '#local/commerce/orders';
import { intentOf, openPayment, paymentOfIntent, paymentTable } from '#local/commerce/payments';
import { seatPlanTypeOf, seatPrice } from '#local/commerce/seat-plans';
import { adult, type Call, type Calls, open, Refusal } from '#local/http/calls';
import type { Org } from '#local/world/records';
import type { World } from '#local/world/world';

/** Domains of the kind that people use at home. */
const privateDomains = ['homemail', 'freemail', 'private'];

/**
 * For calls that can't go on without a running plan: it throws a 409 where `seatCosts` carries on
 * with zeros.
 */
function currentPlan(world: World, org: Org) {
  const plan = running(world, subscriptionsTo(org, ProductId.Qlvo));
  if (!plan)
    throw new Refusal(409, { error: 'no_active_subscription', message: 'There is no subscription to add to.' });
  return plan;
}

/** The price of a seat for each day, the number of seats, and the address for the bill. */
function seatCosts(world: World, org: Org) {
  // A missing plan is allowed here, and shows as no remaining days and no seats.
  const plan = running(world, subscriptionsTo(org, ProductId.Qlvo));
  const country = countryOf(world, org.country);
  const { name: org_name, address1: first_line, address2: second_line, town, region, postcode, phone_number } = org;
  return {
    dailyCostPerSeat: {
      postVat: seatPrice(seatPlanTypeOf(org), 1, country) / standardLength,
      vatPercent: country.vatPercentFamily,
      currency: country.bestCurrency,
    },
    currentSubscription: {
      remainingDays: plan ? daysUntil(world, plan.expiry) : 0,
      currentTuteeCount: world.usersOf(org.id).filter(({ role }) => role === RoleId.Student).length,
      maxTuteesAllowed: plan?.seats ?? 0,
    },
    billing: { org_name, first_line, second_line, town, region, postcode, country: org.country, phone_number },
  };
}

export const selling: Calls = {
  'GET country-list': open(({ world }) => countries(world).map(countryDetail)),
  'GET country-detail': open(({ world, query }) => countryDetail(countryOf(world, query['n']))),
  'GET client-location': open(() => ({ country_code: 'GB' })),
  'GET barredEmails': open(() => privateDomains),

  'GET items': open(({ world, query }) =>
    catalogueFor(world, {
      country: countryOf(world, query['country']),
      org: world.orgs.get(Number(query['orgId'])),
      discount: checkSchoolDiscount(world, query['discountCode']).discount,
      mcode: query['mcode'],
    }),
  ),
  'GET discountCode': open(({ world, query }) => {
    const { discount, error } = checkSchoolDiscount(world, query['code']);
    // A code that doesn't hold is an ordinary answer with the reason and the code echoed, not a
    // `Refusal`.
    if (!discount) return { error, code: query['code'] };
    const { id, code, desc, mainDesc } = discount;
    return { id, code, desc, mainDesc };
  }),
  'POST buy3': open(order),
  'POST buyCC': open(() => {
    throw new Refusal(422, { error: 'invalidData', message: 'There is nothing to pay for.' });
  }),

  'POST stripeKey': open(() => ({ key: 'pk_local' })),
  /** The amount comes in the smallest units of the currency, such as pence. */
  'POST stripeSetup': open(({ world, body }: Call<{ amount: number; currency: string }>) => {
    const currency = body.currency.toUpperCase();
    // The first country with this currency tells its decimals. With 2, an amount of 1250 becomes
    // 12.5; with 0 it stays 1250, since `??` keeps a zero. A currency that no country has counts
    // as having 2.
    const decimals = countries(world).find(({ bestCurrency }) => bestCurrency === currency)?.currencyPrecision ?? 2;
    return intentOf(openPayment(world, { amount: body.amount / 10 ** decimals, currency, description: 'Seats' }));
  }),
  'GET tuteeSeatCosts': adult(({ world, orgOf, query }) => seatCosts(world, orgOf(query['orgId']))),
  'POST tutorPurchaseSeats': adult((call: Call<{ orgId: number; tuteeCount: number; StripeTokenV2?: string }>) => {
    const { world, orgOf, body } = call;
    // This comes before the payment is looked at, so an organisation without a plan gets the 409
    // and its payment stays in the table.
    const plan = currentPlan(world, orgOf(body.orgId));
    const payment = paymentOfIntent(world, body.StripeTokenV2);
    // `!(… > 0)` also refuses a missing count, which `<= 0` would let through. A token without a
    // payment fails the first test, as its status is undefined.
    if (payment?.status !== 'paid' || !(body.tuteeCount > 0)) {
      throw new Refusal(402, { error: 'unpaid', message: 'The seats have not been paid for.' });
    }
    // A payment is used up by the seats that it buys, so it leaves the table in the same step.
    paymentTable(world).delete(payment.id);
    // Changes the plan itself, so later calls see the new number. A plan without seats counts from
    // 0, and 3 seats plus 2 make 5.
    plan.seats = (plan.seats ?? 0) + body.tuteeCount;
    return { success: true };
  }),
};
