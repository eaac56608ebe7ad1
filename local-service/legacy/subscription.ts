/*
 * Sells seat plans to families and tutors, and answers the lookups that go with it: currencies,
 * countries, plans, discounts and present holdings. A sale runs through settle, which checks the
 * payment against the price and uses it up; only then is an organisation founded or an existing
 * one given its seats. If a registration is refused, its payment stays in the payment table, and
 * subscribeOrKeep notes the failure for staff.
 */
import { money } from '#app/commerce/subscriptions/model/money';
import type { FailedFamilyPayment } from '#app/core/net/endpoints/staff/purchase-records';
import { ProductId } from '#app/core/state/codes';
import { countries, type Country, countryOf, findCountry } from '#local/commerce/countries';
import { checkDiscount } from '#local/commerce/discounts';
import { foundHome } from '#local/commerce/founding';
import { holdingsOf, PlanId } from '#local/commerce/holdings';
import { paymentOfIntent, paymentTable } from '#local/commerce/payments';
import { addSeatYear, seatPlans, type SeatPlanType, seatPlanTypeOf, seatPrice } from '#local/commerce/seat-plans';
import { minSeats } from '#local/commerce/seat-quotes';
import { adult, type Call, type Calls, open } from '#local/http/calls';
import { userByEmail } from '#local/world/find';
import { checkedAddress, sendMail } from '#local/world/mail';
import type { World } from '#local/world/world';

/**
 * Every part is optional, so the functions that read a form have to cope with a missing plan,
 * payment or discount.
 */
interface PaidForm {
  Purchase?: { plan?: { id?: number; tuteeCount?: number; currency?: string; vat?: number } };
  /** The id of a card payment, as the card provider calls it. */
  StripeTokenV2?: string;
  Discount?: { code?: number | string };
}

export interface Registration extends PaidForm {
  Parent: Record<'title' | 'first_name' | 'last_name' | 'email_address' | 'password', string>;
  OrgDetails: Partial<Record<string, string>>;
}

/** Registrations that failed although they were paid for, by the number of the payment. Staff look into them. */
export const failedPaymentTable = (world: World) => world.table<FailedFamilyPayment>('failedFamilyPayments');

/**
 * subscribeOrKeep tells a refusal from a success by the errors key, so a successful answer must
 * not have one.
 */
const refused = (form: string) => ({ errors: { form } });
const unpaid = refused('The plan has not been paid for.');
/**
 * A missing count, one that isn't a number, and 0 all become minSeats. Price, receipt and seat
 * year take the number from here and so agree.
 */
const seatsOf = ({ Purchase }: PaidForm) => Number(Purchase?.plan?.tuteeCount) || minSeats;

/**
 * Takes the payment and the discount that the form names, if they cover the price, and sends the receipt.
 * @returns whether they did
 */
function settle(call: Call, body: PaidForm, type: SeatPlanType, country: Country, to: string): boolean {
  const { world } = call;
  // The reason why a code was turned down is dropped: such a code doesn't stop the sale, and the
  // price is worked out without a discount.
  const { discount } = checkDiscount(world, body.Discount?.code);
  const price = seatPrice(type, seatsOf(body), country, discount);
  const payment = paymentOfIntent(world, body.StripeTokenV2);
  // The client rounds the price to what the provider can collect, which may be a little less.
  const leeway = 10 ** -country.currencyPrecision;
  // Status, currency and amount must all fit. With a precision of 2 the leeway is 0.01, so a
  // payment of 49.99 covers a price of 49.995; with a precision of 0 it is one whole unit.
  const isCovered =
    payment?.status === 'paid' && payment.currency === country.bestCurrency && payment.amount + leeway >= price;
  // A price brought down to 0 by a discount needs no payment. This return comes before anything is
  // changed, so a refused payment and discount can be used again.
  if (price > 0 && !isCovered) return false;
  // A payment buys one plan: once it is deleted, a second form with the same id finds nothing.
  if (payment) paymentTable(world).delete(payment.id);
  if (discount) discount.usesLeft--;
  const text = `${seatsOf(body)} seats for a year. Total ${money(price, country.bestCurrency)}.`;
  sendMail(call, { to, subject: `Receipt for your ${seatPlans[type].name}`, text });
  return true;
}

/** Founds the organisation of a family or a tutor, once it has been paid for. */
export function subscribeFamily(call: Call, body: Registration) {
  const { world } = call;
  const { Parent: parent, OrgDetails: details } = body;
  const email = checkedAddress(parent.email_address);
  // This refusal and the next come before settle, so the payment is still in its table for
  // subscribeOrKeep to find.
  if (userByEmail(world, email)) return refused(`There is an account for ${email} already.`);
  const country = findCountry(world, details['country']);
  // A country that isn't found is refused in the same way as one closed to sales.
  if (!country?.purchaseAllowed) return refused('We are not able to sell to that country.');
  // A missing or unknown plan id counts as a family plan, and the price follows from that type.
  const type = Number(body.Purchase?.plan?.id) === PlanId.Tutor ? 'tutor' : 'family';
  // After this line the payment is spent, so new reasons to refuse belong above it.
  if (!settle(call, body, type, country, email)) return unpaid;

  // The details are spread first so that the fields named after them win: the name comes from
  // org_name even if the form also has a name.
  const { org } = foundHome(
    world,
    type,
    {
      ...details,
      name: details['org_name'],
      country: country.name,
      address1: details['first_line'],
      address2: details['second_line'],
    },
    {
      email,
      password: parent.password,
      salutation: parent.title,
      firstName: parent.first_name,
      lastName: parent.last_name,
    },
  );
  addSeatYear(world, org, ProductId.Qlvo, seatsOf(body));
  return { org_id: org.id };
}

function subscribeOrKeep(call: Call<Registration>) {
  const { world, body } = call;
  const answer = subscribeFamily(call, body);
  // Looked up after the attempt on purpose: success has deleted the payment, and a refusal has
  // left it in place.
  const payment = paymentOfIntent(world, body.StripeTokenV2);
  if ('errors' in answer && payment?.status === 'paid') {
    // Filed under the payment's id, so another failed try with the same payment replaces the
    // earlier record instead of adding one.
    const failure = { id: payment.id, email: body.Parent.email_address, ts: world.seconds(), form: { ...body } };
    failedPaymentTable(world).set(payment.id, failure);
  }
  return answer;
}

export const legacySubscription: Calls = {
  'Subscription/subsAndUpgrades': adult(({ world, orgOf, body }: Call<{ orgId: number }>) =>
    holdingsOf(world, orgOf(body.orgId)),
  ),
  'Subscription/currencies': open(({ world }) => {
    const rows = countries(world).map(({ bestCurrency, exchangeRate, currencyPrecision }) => ({
      best_currency: bestCurrency,
      exchange_rate: exchangeRate,
      currency_precision: currencyPrecision,
    }));
    // One row for each currency. Where several countries share one, the rate and precision of the
    // last country in the list are kept.
    return [...new Map(rows.map((row) => [row.best_currency, row])).values()];
  }),
  'Subscription/countries': open(({ world }) =>
    Object.fromEntries(
      countries(world).map(({ id, name, code, bestCurrency, vatPercentFamily }) => [
        name,
        { id, name, countryCode: code, currency: bestCurrency, vat: vatPercentFamily },
      ]),
    ),
  ),
  'Subscription/lastCurrency': adult(({ world, orgOf, body }: Call<{ orgId: number }>) => ({
    currency: countryOf(world, orgOf(body.orgId).country).bestCurrency,
  })),
  'Subscription/plan': open(({ body }: Call<{ type: SeatPlanType }>) => seatPlans[body.type]),
  'Subscription/discountCode': open(({ world, body }: Call<{ code: string; planId: number }>) => {
    const { discount, error } = checkDiscount(world, body.code);
    // Problems are answered as an errorCode and not thrown. A valid code still gets the code plan
    // if the plan id matches none of the seat plans.
    if (!discount) return { errorCode: error };
    if (!Object.values(seatPlans).some(({ id }) => id === Number(body.planId))) return { errorCode: 'plan' };
    // A discount is either kind or both; the part it lacks goes out as 0.
    return { id: discount.id, percent: discount.percent ?? 0, amount: discount.pounds ?? 0 };
  }),
  'Subscription/subscribeFamily': open(subscribeOrKeep),
  'Subscription/extendFamily': adult((call: Call<PaidForm & { orgId: number }>) => {
    const { world, me, orgOf, body } = call;
    const org = orgOf(body.orgId);
    // Without a plan both are undefined.
    const { currency, vat } = body.Purchase?.plan ?? {};
    // The buyer may have chosen another country for the bill than the organisation's.
    const chosen = countries(world).find((row) => row.bestCurrency === currency && row.vatPercentFamily === vat);
    // If no country has both this currency and this VAT, the organisation's own country sets the
    // price and the currency that the payment must have. The receipt goes to the caller.
    if (!settle(call, body, seatPlanTypeOf(org), chosen ?? countryOf(world, org.country), me.email)) return unpaid;
    addSeatYear(world, org, ProductId.Qlvo, seatsOf(body));
    return { success: true };
  }),
};
