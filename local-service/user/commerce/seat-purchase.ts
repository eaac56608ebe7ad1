/*
 * Takes a buyer of seats from the form's settings through price and payment to a finished account.
 * Both payment calls work out the price here, build a `SeatOrder` and end in `beginPayment`, which
 * refuses a changed price before it stores a purchase. The buyer gets a `lookupToken` back and
 * asks for the status with it; that call settles payments and translates the staff's states into
 * the buyer's. New customers bring their account details in the order, while existing ones are
 * tied to their organisation and user by `buyerOf`.
 */
import { OrgKind, RoleId } from '#app/core/state/codes';
import type {
  CreatePaymentRequest,
  EmailCheckResult,
  PaymentResponse,
  PricingRequest,
  PurchaseStatusResponse,
  SeatAdditionPaymentRequest,
  SeatAdditionPricingRequest,
  SeatPurchaseConfig,
} from '#app/commerce/seats/purchase/seat-purchase-records';
import type { PurchaseStatus, ServiceType } from '#app/commerce/seats/seat-purchase-codes';
import type { AdminPurchaseStatus } from '#app/core/net/endpoints/staff/purchase-records';
import { countries, countryOf } from '#local/commerce/countries';
import { productIds } from '#local/commerce/holdings';
import { intentOf, settlePayments } from '#local/commerce/payments';
import { renewalEligibility, type SeatPlanType, seatPlanTypeOf } from '#local/commerce/seat-plans';
import {
  askForPayment,
  beginPurchase,
  checkOrder,
  type Priced,
  type SeatOrder,
  type SeatPurchase,
  seatPurchaseTable,
} from '#local/commerce/seat-purchases';
import { additionQuote, isSoldTo, seatProduct, seatQuote } from '#local/commerce/seat-quotes';
import { adult, type Call, type Calls, open, refusal, Refusal } from '#local/http/calls';
import { userByEmail } from '#local/world/find';
import { checkedAddress } from '#local/world/mail';
import type { Org } from '#local/world/records';
import type { World } from '#local/world/world';

type Addition = Call<SeatAdditionPricingRequest>;

/**
 * Other countries get no suggestion, and the field is then absent from the answer.
 */
const suggestedLanguages: Partial<Record<string, string>> = { FR: 'fr-FR', DE: 'de-DE', ES: 'es-ES', NL: 'nl-NL' };

function configuration({ world, params }: Call): SeatPurchaseConfig {
  // The casts prove nothing about the address, so the next check does it at run time before either
  // value is used.
  const [orgType, service] = [params['orgType'], params['service']] as [SeatPlanType, ServiceType];
  if (!['family', 'tutor'].includes(orgType) || !(service in productIds))
    throw new Refusal(404, { error: 'invalidId' });
  const rows = countries(world).map((country) => ({
    code: country.code,
    name: country.name,
    aliases: country.aliases ?? [],
    currency: country.bestCurrency,
    purchaseAllowed: isSoldTo(country),
    suggestedLang: suggestedLanguages[country.code],
  }));
  // An entry for a buyer whose country can't be told. Nothing can be bought with it.
  const nowhere = { code: 'XX', name: 'Unknown', aliases: [], currency: 'GBP', purchaseAllowed: false };
  return {
    orgType,
    service,
    product: seatProduct(service, orgType),
    countries: [...rows, nowhere],
    defaultCountryCode: 'GB',
  };
}

/** The organisation for which seats are bought. Only its own adults can do that. */
function ownOrg({ me, orgOf }: Call, id: number | undefined): Org {
  // Pupils are refused before the id is looked at. A missing id is passed on as 0.
  if (me.role === RoleId.Student) throw new Refusal(403, { error: 'notAllowed' });
  return orgOf(id ?? 0);
}

/**
 * Begins a purchase and gives what the provider's form needs. It fails if the price is no longer what the buyer was
 * shown.
 */
function beginPayment(call: Call, order: SeatOrder, pricing: Priced, expected: number): PaymentResponse {
  // The order and the price are checked before `beginPurchase`, so that a refusal leaves no
  // purchase behind.
  checkOrder(call, order);
  // The comparison is exact. If the form showed 120 and the quote is now 126, the buyer gets a 409
  // with the price 126 and can be shown the new sum.
  if (pricing.total !== expected) {
    const message = 'The price has changed. Please go back and check your order.';
    throw new Refusal(409, { error: 'priceChanged', message, price: pricing.total });
  }
  const purchase = beginPurchase(call.world, order, pricing);
  // The payment is asked for on the stored purchase, whose token later leads the buyer back to it.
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
  // Base64 text of a small JSON object: a payment id of 7 gives "eyJpZCI6N30=".
  const securePayload = btoa(JSON.stringify({ id: payment.id }));
  const fastspringPayload = {
    storefront: 'local/embedded',
    accessKey: 'local',
    securePayload,
    secureKey: payment.secret,
  };
  return { provider: 'fastspring', lookupToken, fastspringPayload };
}

const createPayment = open((call: Call<CreatePaymentRequest>) => {
  const { world, body } = call;
  const { intent, service, orgType, countryCode, billingAddress, accountDetails: account, orgId, userId } = body;
  if (!isSoldTo(countryOf(world, countryCode))) throw refusal('notAllowed', 'We are not able to sell there.', 403);
  // The price comes from the server's own quote; the buyer's `expectedTotal` is only compared with
  // it later.
  const pricing = seatQuote(world, body);
  const isSignup = intent === 'signup';
  if (isSignup && !(account?.firstName && account.lastName && account.password)) {
    throw refusal('invalidData', 'An account needs a name and a password.');
  }
  // A signup takes its e-mail address and kind of organisation from the form. Otherwise both come
  // from the existing user and organisation, and the `orgType` in the body is not used for the
  // order.
  const order: SeatOrder = {
    intent,
    service,
    countryCode,
    billingAddress,
    seatCount: pricing.seatCount,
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
  // Without a user id the caller is the buyer, which is how additions of seats use it.
  const user = call.userOf(userId ?? call.me.id);
  return { orgId: org.id, userId: user.id, email: user.email };
}

const createAdditionPayment = adult((call: Call<SeatAdditionPaymentRequest>) => {
  const { service, additionalSeats, billingAddress, orgId, testMode, expectedTotal } = call.body;
  const org = ownOrg(call, orgId);
  // The quote depends on what the organisation has, and the order's country is taken from its
  // record rather than from the form.
  const quote = additionQuote(call.world, org, service, additionalSeats);
  const order: SeatOrder = {
    intent: 'add-seats',
    service,
    billingAddress,
    seatCount: additionalSeats,
    isTestMode: testMode === true,
    ...buyerOf(call, orgId, undefined),
    orgType: seatPlanTypeOf(org),
    orgName: org.name,
    countryCode: countryOf(call.world, org.country).code,
  };
  // The addition quote names its price and rate differently, so they are copied to the names that
  // `Priced` uses; the total stays as quoted.
  const pricing = { ...quote, unitPrice: quote.unitPricePreVat, taxRate: quote.vatRate };
  return beginPayment(call, order, pricing, expectedTotal);
});

function purchaseOf(world: World, token: string): SeatPurchase {
  const purchase = [...seatPurchaseTable(world).values()].find(({ lookupToken }) => lookupToken === token);
  if (!purchase) throw new Refusal(404, { error: 'invalidId', message: 'There is no such purchase.' });
  return purchase;
}

/**
 * The states of a purchase as the buyer is told them. One that was paid for and waits for the staff stays
 * "payment_complete", so that nobody pays a second time.
 */
const stages: Readonly<Record<AdminPurchaseStatus, PurchaseStatus>> = {
  pending: 'pending',
  processing: 'pending',
  paid: 'payment_complete',
  completed: 'ready',
  failed: 'failed',
  cancelled: 'failed',
};

export const seatPurchase: Calls = {
  'GET seat-purchase/config/:orgType/:service': open(configuration),
  'GET seat-purchase/check-email': open(({ world, query }): EmailCheckResult => {
    const user = userByEmail(world, query['email']);
    if (!user) return { exists: false };
    // Every user is expected to belong to an organisation that exists; without one this line
    // throws. A trust is reported as a school.
    const { type } = world.orgs.get(user.orgId)!;
    return { exists: true, orgTypeCode: type === OrgKind.Trust ? OrgKind.School : type };
  }),
  'POST seat-purchase/pricing': open(({ world, body }: Call<PricingRequest>) => seatQuote(world, body)),
  'POST seat-purchase/create-payment': createPayment,
  'GET seat-purchase/status/:token': open(({ world, params, origin }): PurchaseStatusResponse => {
    // Settling first means that a payment which has just gone through shows in this very answer.
    settlePayments(world);
    const { order, record, loginKey } = purchaseOf(world, params['token']);
    // Both "pending" and "processing" reach the buyer as "pending", and a cancelled purchase as
    // "failed". The login key is handed out only once the state is "ready", and the error message
    // only for "failed".
    const status = stages[record.status];
    return {
      status,
      ...(status === 'failed' && { errorMessage: record.errorMessage ?? undefined }),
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
