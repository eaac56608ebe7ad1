import { RoleId, type OrgKind } from '#app/core/state/codes';
import type { PurchaseIntent, ServiceType } from '#app/commerce/seats/seat-purchase-codes';
import type { PricingSnapshot } from '#app/core/net/endpoints/staff/purchase-records';
import { countries, countryOf } from '#local/commerce/countries';
import { productIds } from '#local/commerce/holdings';
import { intentOf, settlePayments } from '#local/commerce/payments';
import { renewalEligibility, type SeatPlanType, seatPlanTypeOf } from '#local/commerce/seat-plans';
import {
  askForPayment,
  beginPurchase,
  type BillingAddress,
  checkOrder,
  type SeatOrder,
  type SeatPurchase,
  seatPurchaseTable,
} from '#local/commerce/seat-purchases';
import { additionQuote, isSoldTo, refusal, seatProduct, seatQuote, type Wanted } from '#local/commerce/seat-quotes';
import { adult, type Call, type Calls, open, Refusal } from '#local/http/calls';
import { userByEmail } from '#local/world/find';
import { checkedAddress } from '#local/world/mail';
import type { Org } from '#local/world/records';
import type { World } from '#local/world/world';

/** What both forms of a payment request have in common. */
interface Paying {
  service: ServiceType;
  billingAddress: BillingAddress & { orgName?: string };
  expectedTotal: number;
  testMode?: boolean;
}

interface PaymentForm extends Paying, Wanted {
  intent: PurchaseIntent;
  accountDetails?: Record<'title' | 'firstName' | 'lastName' | 'email' | 'password', string>;
  orgName?: string;
  orgId?: number;
  userId?: number;
}

type Addition = Call<{ orgId: number; service: ServiceType; additionalSeats: number }>;

const suggestedLanguages: Partial<Record<string, string>> = { FR: 'fr-FR', DE: 'de-DE', ES: 'es-ES', NL: 'nl-NL' };

function configuration({ world, params }: Call) {
  const [orgType, service] = [params['orgType'], params['service']] as [SeatPlanType, ServiceType];
  if (!['family', 'tutor'].includes(orgType) || !(service in productIds))
    throw new Refusal(404, { error: 'invalidId' });
  const rows = countries(world).map((country) => ({
    ...{ code: country.code, name: country.name, aliases: country.aliases ?? [], currency: country.bestCurrency },
    ...{ purchaseAllowed: isSoldTo(country), suggestedLang: suggestedLanguages[country.code] },
  }));
  const nowhere = { code: 'XX', name: 'Unknown', aliases: [], currency: 'GBP', purchaseAllowed: false };
  return {
    ...{ orgType, service, product: seatProduct(service, orgType) },
    ...{ countries: [...rows, nowhere], defaultCountryCode: 'GB' },
  };
}

/** Only its own adults buy for an organisation. */
function ownOrg({ me, orgOf }: Call, id: number | undefined): Org {
  if (me.role === RoleId.Student) throw new Refusal(403, { error: 'notAllowed' });
  return orgOf(id ?? 0);
}

/** Begins a purchase at the price that the buyer was shown, and answers what the provider's form needs. */
function beginPayment(
  call: Call,
  order: SeatOrder,
  pricing: PricingSnapshot & { paymentProvider: string },
  expected: number,
) {
  checkOrder(call, order);
  if (pricing.total !== expected) {
    const message = 'The price has changed. Please go back and check your order.';
    throw new Refusal(409, { error: 'priceChanged', message, price: pricing.total });
  }
  const purchase = beginPurchase(call.world, order, pricing);
  const payment = askForPayment(call, purchase);
  const { lookupToken } = purchase;
  if (pricing.paymentProvider === 'stripe') {
    const stripePublishableKey = order.isTestMode ? 'pk_test_local' : 'pk_local';
    return {
      provider: 'stripe',
      lookupToken,
      stripeClientSecret: intentOf(payment).clientSecret,
      stripePublishableKey,
    };
  }
  const securePayload = btoa(JSON.stringify({ id: payment.id }));
  const fastspringPayload = {
    storefront: 'local/embedded',
    accessKey: 'local',
    securePayload,
    secureKey: payment.secret,
  };
  return { provider: 'fastspring', lookupToken, fastspringPayload };
}

const createPayment = open((call: Call<PaymentForm>) => {
  const { world, body } = call;
  const { intent, service, orgType, countryCode, billingAddress, accountDetails: account, orgId, userId } = body;
  if (!isSoldTo(countryOf(world, countryCode))) throw refusal('notAllowed', 'We are not able to sell there.', 403);
  const pricing = seatQuote(world, body);
  const isSignup = intent === 'signup';
  if (isSignup && !(account?.firstName && account.lastName && account.password)) {
    throw refusal('invalidData', 'An account needs a name and a password.');
  }
  const order: SeatOrder = {
    ...{ intent, service, countryCode, billingAddress, seatCount: pricing.seatCount },
    orgName: billingAddress.orgName || body.orgName,
    isTestMode: body.testMode === true,
    ...(isSignup
      ? { account, email: checkedAddress(account?.email), orgType }
      : { ...buyerOf(call, orgId, userId), orgType: seatPlanTypeOf(ownOrg(call, orgId)) }),
  };
  return beginPayment(call, order, pricing, body.expectedTotal);
});

function buyerOf(call: Call, orgId: number | undefined, userId: number | undefined) {
  const org = ownOrg(call, orgId);
  const user = call.userOf(userId ?? call.me.id);
  return { orgId: org.id, userId: user.id, email: user.email };
}

const createAdditionPayment = adult((call: Call<Paying & Addition['body']>) => {
  const { service, additionalSeats, billingAddress, orgId, testMode, expectedTotal } = call.body;
  const org = ownOrg(call, orgId);
  const quote = additionQuote(call.world, org, service, additionalSeats);
  const order: SeatOrder = {
    ...{ intent: 'add-seats', service, billingAddress, seatCount: additionalSeats, isTestMode: testMode === true },
    ...{ ...buyerOf(call, orgId, undefined), orgType: seatPlanTypeOf(org), orgName: org.name },
    countryCode: countryOf(call.world, org.country).code,
  };
  const pricing = { ...quote, unitPrice: quote.unitPricePreVat, taxRate: quote.vatRate };
  return beginPayment(call, order, pricing, expectedTotal);
});

function purchaseOf(world: World, token: string): SeatPurchase {
  const purchase = [...seatPurchaseTable(world).values()].find(({ lookupToken }) => lookupToken === token);
  if (!purchase) throw new Refusal(404, { error: 'invalidId', message: 'There is no such purchase.' });
  return purchase;
}

/** Paid purchases that wait for the staff stay "payment_complete": nobody is to pay for them again. */
const stages = {
  ...{ pending: 'pending', processing: 'pending', paid: 'payment_complete', completed: 'ready' },
  ...{ failed: 'failed', cancelled: 'failed' },
} as const;

export const seatPurchase: Calls = {
  'GET seat-purchase/config/:orgType/:service': open(configuration),
  'GET seat-purchase/check-email': open(({ world, query }) => {
    const user = userByEmail(world, query['email']);
    const kind: OrgKind | undefined = user && world.orgs.get(user.orgId)?.type;
    return { exists: Boolean(user), ...(kind && { orgTypeCode: kind }) };
  }),
  'POST seat-purchase/pricing': open(({ world, body }: Call<Wanted>) => seatQuote(world, body)),
  'POST seat-purchase/create-payment': createPayment,
  'GET seat-purchase/status/:token': open(({ world, params, origin }) => {
    settlePayments(world);
    const { order, record, loginKey } = purchaseOf(world, params['token']);
    const status = stages[record.status];
    return {
      status,
      ...(status === 'failed' && { errorMessage: record.errorMessage }),
      ...(status === 'ready' && { autoLoginToken: loginKey, guideUrl: `${origin}/content/help/${order.orgType}` }),
    };
  }),

  'GET seat-purchase/renewal-eligibility/:id/:service': adult(({ world, orgOf, params }) =>
    renewalEligibility(world, orgOf(params['id']), productIds[params['service'] as ServiceType]),
  ),
  'POST seat-purchase/seat-addition/pricing': adult(({ world, orgOf, body }: Addition) =>
    additionQuote(world, orgOf(body.orgId), body.service, body.additionalSeats),
  ),
  'POST seat-purchase/seat-addition/create-payment': createAdditionPayment,
};
