import { isDeepStrictEqual } from 'node:util';
import { money } from '#app/commerce/subscriptions/model/money';
import type { OrderSubmission } from '#app/commerce/subscriptions/api/order-submission';
import type { SubmitResult } from '#app/commerce/subscriptions/api/purchase-records';
import type { ProductSlug } from '#app/core/session/account/org-products';
import { OrgKind, OrgType, RoleId } from '#app/core/state/codes';
import type { Buyer } from '#local/commerce/catalogue';
import { countryOf, countryTable } from '#local/commerce/countries';
import { checkSchoolDiscount } from '#local/commerce/discounts';
import { founderRoles, foundOrg } from '#local/commerce/founding';
import { addBoltOn, addSubscription, productIds } from '#local/commerce/holdings';
import { openPayment } from '#local/commerce/payments';
import { type Quote, quote } from '#local/commerce/quote';
import { type Call, refusal } from '#local/http/calls';
import { sendInvitation } from '#local/world/adults';
import { accountsOf } from '#local/world/find';
import { checkedAddress, clientAddress, sendLink, sendMail } from '#local/world/mail';
import { addUser } from '#local/world/people';
import type { Org } from '#local/world/records';
import type { World } from '#local/world/world';

type Order = Call<OrderSubmission>;

/** A placed order with its price. It is kept whole, as staff would look it up, though no screen shows it yet. */
export interface PlacedOrder extends Quote {
  readonly id: number;
  readonly orgId: number;
  readonly body: OrderSubmission;
  /** Unix milliseconds. */
  readonly at: number;
}

/**
 * Milliseconds within which the same order counts only once, for a browser repeats a call whose connection breaks
 * before the answer.
 */
const repeatedWithin = 10_000;

/** The main teacher of each product: the prefix of the form's fields, and the role that the teacher gets. */
const leads = [
  { slug: 'qlvo', prefix: 'user', role: RoleId.QlvoCbm },
  { slug: 'cogwick', prefix: 'cogwick', role: RoleId.CwCbm },
] as const;

const placedOrders = (world: World) => [...world.table<PlacedOrder>('orders').values()];

const field = ({ body }: Order, name: string) => String(body[name] ?? '').trim();

/** Places an invoice, free or trial order at once; a card order takes effect when it has been paid. */
export function order(call: Order): SubmitResult & { orgId?: number } {
  const repeated = placedOrders(call.world).find(
    ({ at, body }) => call.world.now() - at < repeatedWithin && isDeepStrictEqual(body, call.body),
  );
  if (repeated) return { orgId: repeated.orgId };

  const { buyer, priced } = check(call);
  const { total: amount, currency } = priced.total;
  if (call.body.purchaseType !== 'cc' || amount === 0) return { orgId: place(call).id };

  const form =
    clientAddress(call) + (signedInTo(call) ? '/school/teacher/manage/subscriptions' : '/public/subscription');
  const { id, secret } = openPayment(call.world, {
    amount,
    currency,
    description: linesOf(priced).join(', '),
    buyer: `school ${buyer.org?.id ?? field(call, 'organisation_name')}`,
    successUrl: `${form}/success`,
    cancelUrl: `${form}/cancelled`,
    onPaid: () => void place(call),
  });
  if (buyer.country.ccProviderB2B === 'stripe') {
    return { stripeCheckout: { url: `${call.origin}/account/checkout/${secret}` } };
  }
  const securePayload = btoa(JSON.stringify({ id }));
  return {
    fastSpringCheckout: {
      reference: `Q-${id}`,
      currency,
      amount,
      storefront: 'local/popup',
      accessKey: 'local',
      payload: { securePayload, secureKey: secret },
    },
  };
}

/** The organisation of the session, if there is one. */
function signedInTo(call: Call): Org | undefined {
  try {
    return call.me.role === RoleId.Student ? undefined : call.org;
  } catch {
    return undefined;
  }
}

/** Checks an order before anything is done, so that it is never carried out by half. */
function check(call: Order): { buyer: Buyer; priced: Quote } {
  const { world, body } = call;
  const org = world.orgs.get(Number(body['organisation_id']));
  // A school of this name or an account for its teacher may exist. The client has asked the buyer, who wants a new one.
  if (!org && !(field(call, 'organisation_name') && teachersOf(call).length)) {
    throw refusal('invalidData', 'A school needs a name and a teacher.');
  }
  const chosenCountry = !org && countryTable(world).get(Number(body.payment_currency_id));
  const country = chosenCountry || countryOf(world, org?.country);
  const [code] = body.discounts;
  const { discount } = checkSchoolDiscount(world, code);
  if (code && !discount) throw refusal('invalidDiscount', `The discount ${code} can no longer be used.`);

  const buyer = { country, org, discount, mcode: field(call, 'mcode') };
  const priced = quote(world, buyer, body);
  if (Object.values(priced.selection).some(({ paymentRequired }) => paymentRequired)) {
    if (!country.purchaseAllowed) throw refusal('notAllowed', `We are not able to sell to ${country.name}.`, 403);
    if (!org && country.requiresVatNumberB2B && !field(call, 'organisation_vatNo')) {
      throw refusal('vatNumber', 'Please give the VAT number of your school.');
    }
  }
  const providers: Record<string, unknown> = { cc: country.ccProviderB2B, invoice: country.invProviderB2B };
  if (priced.total.total > 0 && !providers[body.purchaseType]) {
    throw refusal('paymentMethod', `That way to pay is not open in ${country.name}.`);
  }
  for (const { email } of teachersOf(call, org)) checkedAddress(email);
  return { buyer, priced };
}

/** The teachers whom the form names. For an organisation that exists, only its own people can name any. */
function teachersOf(call: Order, org?: Org) {
  if (org && signedInTo(call)?.id !== org.id) return [];
  return leads
    .map(({ prefix, ...lead }) => ({
      ...lead,
      email: field(call, `${prefix}_email`),
      salutation: field(call, `${prefix}_salutation`),
      firstName: field(call, `${prefix}_first_name`),
      lastName: field(call, `${prefix}_last_name`),
    }))
    .filter(({ email }) => email);
}

function place(call: Order): Org {
  const { world, body } = call;
  const { buyer, priced } = check(call);
  const org = buyer.org ?? foundSchool(call, buyer.country.name);
  for (const [slug, entry] of Object.entries(priced.selection)) {
    const service = productIds[slug as ProductSlug];
    const { trial, subscriptions = [], boltOns = [], subscriptionExpiry } = entry;
    const expiry = subscriptionExpiry!;
    if (trial) addSubscription(world, org, { service, planId: trial.id!, type: 'trial' }, trial.expiryDate!);
    for (const { id } of subscriptions) {
      addSubscription(world, org, { service, planId: Number(id), type: 'subscription' }, expiry);
    }
    for (const { id } of boltOns) addBoltOn(world, org, Number(id), expiry);
  }
  if (buyer.discount) buyer.discount.usesLeft--;
  const id = world.nextId();
  world.table<PlacedOrder>('orders').set(id, { id, orgId: org.id, body, at: world.now(), ...priced });
  addTeachers(call, org, !buyer.org);
  answerRequest(call, org);
  if (priced.total.total > 0) sendBill(call, org, id, priced);
  return org;
}

function foundSchool(call: Order, country: string): Org {
  const own = (name: string) => field(call, `organisation_${name}`);
  const type_of_school = Number(own('type_of_school') || OrgType.PRIMARY) as OrgType;
  return foundOrg(
    call.world,
    { name: own('name'), type: OrgKind.School, type_of_school, country },
    {
      address1: own('address1'),
      address2: own('address2'),
      town: own('town'),
      region: own('region'),
      postcode: own('postcode'),
      phone_number: own('phone'),
      urn: own('URN'),
    },
  );
}

const accountIn = ({ world }: Order, org: Org, email: string) =>
  accountsOf(world, email).find(({ orgId }) => orgId === org.id);

/**
 * Gives the teachers their accounts. Whoever has no password yet gets one link, even as the main teacher of both
 * products.
 */
function addTeachers(call: Order, org: Org, isNew: boolean): void {
  const teachers = teachersOf(call, isNew ? undefined : org).map(({ slug, role, ...person }) => {
    const known = accountIn(call, org, person.email);
    const user = known ?? addUser(call.world, { ...person, orgId: org.id, role: RoleId.Teacher, needsPw: true });
    if (org.products[slug]) {
      user.roles = [...new Set([...user.roles, ...(isNew ? founderRoles : []), role])];
      user.access[slug] = true;
    }
    return user;
  });
  for (const user of new Set(teachers)) if (user.needsPw) sendInvitation(call, user);
}

/**
 * Writes to a school for which somebody outside has asked for a trial, since only the school itself can let a stranger
 * in.
 */
function answerRequest(call: Order, org: Org): void {
  const to = field(call, 'new_email');
  if (!to) return;
  const subject = `The trial of ${org.name} has begun`;
  const user = accountIn(call, org, to);
  if (user) return sendLink(call, user, subject, 'The link signs you in.');
  sendMail(call, { to, subject, text: 'We have asked your school to invite you.' });
  for (const { email } of call.world.usersOf(org.id).filter(({ roles }) => roles.includes(RoleId.Billing))) {
    sendMail(call, { to: email, subject, text: `${to} asked for it, and waits for your invitation.` });
  }
}

const linesOf = ({ selection, total }: Quote) =>
  Object.values(selection).flatMap(({ name, subscriptions = [], boltOns = [] }) => [
    ...subscriptions.map(({ days, cost }) => `${name} for ${days} days ${money(cost, total.currency)}`),
    ...boltOns.map((boltOn) => `${boltOn.name} for ${boltOn.days} days ${money(boltOn.cost, total.currency)}`),
  ]);

function sendBill(call: Order, org: Org, id: number, priced: Quote): void {
  const { total, subTotal, vat, currency } = priced.total;
  const purchaseOrder = field(call, 'invoice_purchase_order');
  const lines = [
    ...linesOf(priced),
    ...(vat ? [`Tax ${money(total - subTotal, currency)}`] : []),
    `Total ${money(total, currency)}`,
    ...(purchaseOrder ? [`Purchase order ${purchaseOrder}`] : []),
  ];
  sendMail(call, {
    to: field(call, 'billing_email') || field(call, 'active_user_email') || field(call, 'user_email'),
    subject: `${call.body.purchaseType === 'cc' ? 'Receipt' : 'Invoice'} Q-${id} for ${org.name}`,
    text: `${lines.join('. ')}.`,
  });
}
