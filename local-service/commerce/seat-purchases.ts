import { randomBytes } from 'node:crypto';
import type { AccountDetails, BillingAddress } from '#app/commerce/seats/purchase/seat-purchase-records';
import type { PurchaseIntent, ServiceType } from '#app/commerce/seats/seat-purchase-codes';
import { money } from '#app/commerce/subscriptions/model/money';
import type {
  PricingSnapshot,
  PurchaseLogEntry,
  SeatPurchaseRecord,
} from '#app/core/net/endpoints/staff/purchase-records';
import { countryOf } from '#local/commerce/countries';
import { checkDiscount } from '#local/commerce/discounts';
import { foundHome } from '#local/commerce/founding';
import { dayText, latest, productIds, running, subscriptionsTo, today } from '#local/commerce/holdings';
import { intentOf, openPayment, type Payment } from '#local/commerce/payments';
import { addSeatYear, renewalEligibility, type SeatPlanType } from '#local/commerce/seat-plans';
import { asMail, mailTemplate, written } from '#local/commerce/seat-mails';
import { seatProducts } from '#local/commerce/seat-quotes';
import { type Call, refusal } from '#local/http/calls';
import { userByEmail } from '#local/world/find';
import { clientAddress, sendMail } from '#local/world/mail';
import type { World } from '#local/world/world';

/** What somebody orders, whether it has been paid for or not. */
export interface SeatOrder {
  readonly intent: PurchaseIntent;
  readonly service: ServiceType;
  readonly orgType: SeatPlanType;
  readonly countryCode: string;
  readonly seatCount: number;
  /** The buyer's address. With a new account it becomes the account's. */
  readonly email: string;
  readonly account?: AccountDetails;
  readonly orgName?: string;
  readonly billingAddress: BillingAddress;
  readonly orgId?: number;
  readonly userId?: number;
  readonly isTestMode: boolean;
}

export interface SeatPurchase {
  readonly order: SeatOrder;
  /** The purchase as the staff see it. */
  readonly record: SeatPurchaseRecord;
  readonly log: PurchaseLogEntry[];
  /** A random text. Whoever knows it may ask how the purchase is going. */
  readonly lookupToken: string;
  /** The key with which a new buyer is signed in after the purchase. */
  loginKey?: string;
}

/** For addresses of this kind the account can't be set up until the staff do it by hand, so that this can be tried. */
const unluckyMailbox = /^stuck@/i;
const hour = 3_600_000;

export const seatPurchaseTable = (world: World) => world.table<SeatPurchase>('seatPurchases');

const isoTime = (world: World) => new Date(world.now()).toISOString();

export function note(world: World, { log, record }: SeatPurchase, entry: Omit<PurchaseLogEntry, 'createdAt'>) {
  record.updatedAt = isoTime(world);
  log.push({ ...entry, createdAt: record.updatedAt });
}

/** The part of a quote that the record keeps. */
export type Priced = Omit<PricingSnapshot, 'discountAmount'> & { discountAmount?: number; paymentProvider: string };

/** Begins the record of a purchase whose checkout is opened. */
export function beginPurchase(world: World, order: SeatOrder, pricing: Priced) {
  const { currency, unitPrice, subtotal, taxRate, taxAmount, discountCode, discountAmount = 0, total } = pricing;
  const { title = '', firstName = '', lastName = '' } = order.account ?? {};
  const { addressLine1 = '', town = '', postcode = '', country = '', ...address } = order.billingAddress;
  const [id, now] = [world.nextId(), isoTime(world)];
  const purchase: SeatPurchase = {
    order,
    record: {
      id,
      status: 'processing',
      createdAt: now,
      updatedAt: now,
      isTestMode: order.isTestMode,
      email: order.email,
      productId: seatProducts[order.service][order.orgType],
      orgType: order.orgType,
      seatCount: order.seatCount,
      countryCode: order.countryCode,
      orgId: order.orgId ?? null,
      userId: order.userId ?? null,
      paymentProvider: pricing.paymentProvider,
      paymentProviderAccount: ['AU', 'NZ'].includes(order.countryCode) ? 'au' : null,
      pricingSnapshot: { currency, unitPrice, subtotal, taxRate, taxAmount, discountCode, discountAmount, total },
      formData: {
        ...(order.account && { accountDetails: { title, firstName, lastName } }),
        orgName: order.orgName,
        billingAddress: { addressLine1, town, postcode, country, ...address },
      },
    },
    log: [],
    lookupToken: randomBytes(16).toString('hex'),
  };
  seatPurchaseTable(world).set(id, purchase);
  return purchase;
}

/** Asks the country's payment provider to collect the money. */
export function askForPayment(call: Call, purchase: SeatPurchase): Payment {
  const { record } = purchase;
  const { total, currency } = record.pricingSnapshot!;
  const payment = openPayment(call.world, {
    amount: total,
    currency,
    description: contentOf(purchase),
    onPaid: () => {
      markPaid(call, purchase);
      if (purchase.order.intent === 'signup' && unluckyMailbox.test(record.email)) failDelivery(call.world, purchase);
      else deliver(call, purchase);
    },
    onUnpaid: (why) => {
      const reason = why === 'declined' ? 'The card was declined.' : 'The payment was not completed.';
      if (why === 'cancelled') Object.assign(record, { status: 'cancelled', errorMessage: reason });
      note(call.world, purchase, { action: 'PAYMENT_CONFIRMED', status: 'failure', reason });
    },
  });
  const isStripe = record.paymentProvider === 'stripe';
  record.paymentProviderRef = isStripe ? intentOf(payment).id : `Q-${payment.id}`;
  if (isStripe) record.paymentCustomerId = `cus_${payment.id}`;
  note(call.world, purchase, {
    action: 'PAYMENT_CREATED',
    status: 'success',
    entityType: 'Payment',
    entityId: payment.id,
  });
  return payment;
}

/**
 * Refuses an order that couldn't be delivered. It is checked before the payment begins, and again before the money is
 * taken.
 * @param isUnderWay money may take days to arrive, and a plan that has ended meanwhile is renewed all the same
 */
export function checkOrder({ world }: Call, { intent, service, email, orgId }: SeatOrder, isUnderWay = false): void {
  if (intent === 'signup') {
    if (userByEmail(world, email)) throw refusal('emailTaken', `There is an account for ${email} already.`, 409);
    return;
  }
  const org = world.orgs.get(orgId!)!;
  const current = running(world, subscriptionsTo(org, productIds[service]));
  if (intent === 'add-seats' && !current) {
    throw refusal('no_active_subscription', 'There is no subscription to add seats to.', 409);
  }
  if (intent === 'add-product' && current) throw refusal('hasProduct', `${org.name} has this product already.`, 409);
  if (intent === 'renewal') {
    const { eligible, reason } = renewalEligibility(world, org, productIds[service]);
    const hasEnded = isUnderWay && reason === 'no_active_subscription';
    if (!eligible && !hasEnded) throw refusal(reason!, 'This subscription cannot be renewed now.', 409);
  }
}

/** Refuses a purchase that is over, or that can't be delivered any more. */
export function markPaid(call: Call, purchase: SeatPurchase): void {
  const { world } = call;
  const { record, order } = purchase;
  if (record.status !== 'processing') throw refusal('notOpen', 'This purchase has been dealt with already.', 409);
  checkOrder(call, order, true);
  Object.assign(record, { status: 'paid', paidAt: isoTime(world) });
  note(world, purchase, { action: 'PAYMENT_CONFIRMED', status: 'success' });
  const { discount } = checkDiscount(world, record.pricingSnapshot?.discountCode ?? '');
  if (discount) discount.usesLeft--;
}

function failDelivery(world: World, purchase: SeatPurchase): void {
  const reason = 'The account could not be set up: the queue did not answer.';
  purchase.record.errorMessage = reason;
  note(world, purchase, { action: 'ACCOUNT_CREATION', status: 'failure', reason });
}

/** Makes what was bought real: the organisation and its account, another year, or more seats. */
export function deliver(call: Call, purchase: SeatPurchase): void {
  const { world } = call;
  const { order, record } = purchase;
  const service = productIds[order.service];
  if (order.intent === 'signup') {
    const { org, user } = foundFor(world, order);
    Object.assign(record, { orgId: org.id, userId: user.id });
    purchase.loginKey = randomBytes(16).toString('hex');
    world.keys.set(purchase.loginKey, { userId: user.id, expires: world.now() + hour });
    note(world, purchase, { action: 'ORG_CREATED', status: 'success', entityType: 'Organisation', entityId: org.id });
    note(world, purchase, { action: 'USER_CREATED', status: 'success', entityType: 'User', entityId: user.id });
  }
  const org = world.orgs.get(record.orgId!)!;
  if (order.intent === 'add-seats') {
    const plan = running(world, subscriptionsTo(org, service))!;
    plan.seats = (plan.seats ?? 0) + order.seatCount;
  } else {
    addSeatYear(world, org, service, order.seatCount);
  }
  for (const { access } of world.usersOf(org.id)) access[order.service] = true;
  const plan = latest(subscriptionsTo(org, service))!;
  note(world, purchase, {
    action: 'SUBSCRIPTION_UPDATED',
    status: 'success',
    entityType: 'Subscription',
    entityId: plan.id,
  });
  Object.assign(record, { status: 'completed', errorMessage: null, completedAt: isoTime(world) });
  sendWelcome(call, purchase, record.email);
  sendNotification(call, purchase, 'sales@quilvo.example');
  note(world, purchase, { action: 'WELCOME_EMAIL_SENT', status: 'success', reason: `To ${record.email}` });
}

function foundFor(world: World, { orgType, orgName, account, billingAddress, countryCode, email }: SeatOrder) {
  const { addressLine1, addressLine2, phoneNumber, ...place } = billingAddress;
  return foundHome(
    world,
    orgType,
    {
      ...place,
      name: orgName,
      country: countryOf(world, countryCode).name,
      address1: addressLine1,
      address2: addressLine2,
      phone_number: phoneNumber,
    },
    {
      email,
      password: account?.password ?? '',
      salutation: account?.title ?? '',
      firstName: account?.firstName ?? '',
      lastName: account?.lastName ?? '',
    },
  );
}

const productNames = { qlvo: 'Quilvo', cogwick: 'Cogwick' };
const seatWords = {
  signup: 'seats for a year',
  renewal: 'seats for another year',
  'add-product': 'seats for a year',
  'add-seats': 'more seats',
};

const contentOf = ({ order }: SeatPurchase) =>
  `${productNames[order.service]}: ${order.seatCount} ${seatWords[order.intent]}`;

function totalOf({ record }: SeatPurchase): string {
  const { total, currency } = record.pricingSnapshot!;
  return money(total, currency);
}

/** Sends the welcome, which is also the receipt. */
export function sendWelcome(call: Call, purchase: SeatPurchase, to: string): void {
  const { order, record } = purchase;
  const org = call.world.orgs.get(record.orgId ?? 0);
  const plan = org && latest(subscriptionsTo(org, productIds[order.service]));
  const product = productNames[order.service];
  const content = written(mailTemplate(call.origin, 'welcome')!, {
    name: order.account?.firstName || org?.name || '',
    what: contentOf(purchase),
    total: totalOf(purchase),
    expires: plan?.expiry ?? dayText(today(call.world).add(1, 'year')),
    signIn: `${clientAddress(call)}/auth/${order.orgType === 'tutor' ? 'tutor/tutor' : 'family'}`,
  });
  const subject = order.intent === 'signup' ? `Welcome to ${product}` : `Your ${product} subscription`;
  sendMail(call, asMail(to, subject, content));
}

/** Tells the service's own people. */
export function sendNotification(call: Call, purchase: SeatPurchase, to: string): void {
  const content = written(mailTemplate(call.origin, 'purchase')!, {
    email: purchase.record.email,
    what: contentOf(purchase),
    total: totalOf(purchase),
    record: `${clientAddress(call)}/admin/tools?t=purchases`,
  });
  sendMail(call, asMail(to, `Purchase ${purchase.record.id}`, content));
}
