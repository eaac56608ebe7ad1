/*
 * Fills the demo's records of sales: a family whose products end in 20 days, 140 seat purchases
 * for the staff's list, and two paid registrations that failed. The family has to come first,
 * because its parent is looked up as one of the buyers of the purchases. Each purchase is begun in
 * the ordinary way, and then its record and log are changed in place as if it had reached its
 * status some time ago. The failed registrations go to a table of their own.
 */
import type { SeatPurchaseRecord } from '#app/core/net/endpoints/staff/purchase-records';
import { OrgKind, OrgType, RoleId } from '#app/core/state/codes';
import { countryOf } from '#local/commerce/countries';
import { founderRoles } from '#local/commerce/founding';
import { period, PlanId } from '#local/commerce/holdings';
import { intentOf, openPayment } from '#local/commerce/payments';
import { beginPurchase, type SeatPurchase } from '#local/commerce/seat-purchases';
import { seatQuote } from '#local/commerce/seat-quotes';
import { account } from '#local/demo-accounts';
import { addBand, addOrg, addPupil, knownPupil, person } from '#local/demo/builders';
import { boys, girls, surnames } from '#local/demo/names';
import type { Random } from '#local/demo/random';
import { failedPaymentTable } from '#local/legacy/subscription';
import { addUser } from '#local/world/people';
import type { World } from '#local/world/world';

const renewing = account('parent, both products end', 'Fairlop family', 'parent@fairlop.example', 'Parent12');

export const accounts = [renewing];

export function seed(world: World, random: Random): void {
  addRenewingFamily(world, random);
  addPurchases(world, random);
  addFailedRegistrations(world);
}

function addRenewingFamily(world: World, random: Random): void {
  const org = addOrg(world, {
    id: 212,
    name: renewing.organisation,
    type: OrgKind.Family,
    type_of_school: OrgType.FAMILY,
    products: { qlvo: true, cogwick: true, mtc: false },
  });
  // Object.assign replaces only the fields that `period` returns, so each plan keeps its service
  // and other details while all of them end on the same day.
  for (const plan of org.subscriptions) Object.assign(plan, period(world, -344, 20));
  // Parent and pupil share this object's values, which match the two products the family holds.
  const access = { qlvo: true, cogwick: true };
  addUser(world, {
    orgId: org.id,
    role: RoleId.Teacher,
    roles: [...founderRoles],
    email: renewing.name,
    access,
    password: renewing.password,
    salutation: 'Mr',
    firstName: 'Nils',
    lastName: 'Fairlop',
  });
  const bandIds = [addBand(world, org, 'Fairlop Band', 'maths').id];
  addPupil(world, random, { orgId: org.id, year: 5, bandIds, own: { ...knownPupil('uma.fairlop'), access } });
}

/**
 * Taken from the record's type, so that a status renamed there makes the list below fail to
 * compile.
 */
type Status = SeatPurchaseRecord['status'];
/** The states of the purchases. Most of them are complete, and there is at least one in every other state. */
const statuses: readonly Status[] = [
  ...Array<Status>(12).fill('completed'),
  ...Array<Status>(4).fill('processing'),
  ...(['cancelled', 'cancelled', 'failed', 'paid', 'pending'] as const),
];
/**
 * GB stands 6 times among 11 entries, which weights a random pick towards it.
 */
const places = [...Array<string>(6).fill('GB'), ...['IE', 'US', 'AU', 'NZ', 'JP']];
const day = 86_400_000;

/** Adds purchases of the last 30 days, for the staff's list. */
function addPurchases(world: World, random: Random): void {
  // These people must exist by now. Completed purchases are tied to them, although the names on
  // the forms are invented.
  const buyers = ['parent@osterley.example', 'parent@marlow.example', renewing.name].map((name) => person(world, name));
  for (let count = 0; count < 140; count++) {
    // The list has 21 entries and repeats in a fixed order, whatever the random numbers are. 140
    // purchases make 6 full rounds and 14 more, which gives 84 completed, 26 processing, 12
    // cancelled, and 6 each of failed, paid and pending.
    const status = statuses[count % statuses.length]!;
    const [firstName, lastName] = [random.pick([...girls, ...boys]), random.pick(surnames)];
    const [orgType, service, countryCode] = [
      random.chance(0.7) ? ('family' as const) : ('tutor' as const),
      random.chance(0.7) ? ('qlvo' as const) : ('cogwick' as const),
      random.pick(places),
    ];
    // One purchase alone uses the discount code. Number 20 falls on `pending`, so `conclude` gives
    // it no payment reference and no log entries.
    const isFree = count === 20;
    const wanted = { orgType, countryCode, seatCount: random.whole(3, 12), discountCode: isFree ? 'FREEYEAR' : '' };
    // Eight purchases are in test mode: 5, 22, 39 and so on up to 124. As 17 and 21 share no
    // factor, they land on different places in the list of statuses. The count in the e-mail
    // address keeps it unique when a name is drawn twice.
    const purchase = beginPurchase(
      world,
      {
        ...wanted,
        service,
        intent: 'signup',
        isTestMode: count % 17 === 5,
        email: `${firstName}.${lastName}${count}@homemail.example`.toLowerCase(),
        account: {
          title: '',
          firstName,
          lastName,
          password: random.pick(['Drum', 'Flute']) + random.whole(1000, 9999),
        },
        orgName: orgType === 'tutor' ? `${lastName} Tutoring` : undefined,
        billingAddress: {
          addressLine1: `${random.whole(1, 90)} Orchard Lane`,
          town: 'Fenwater',
          postcode: 'FE1 4QT',
          country: countryOf(world, countryCode).name,
        },
      },
      seatQuote(world, wanted),
    );
    // The limit stays a little under 30 days, so that the oldest purchase doesn't leave a 30-day
    // range as soon as it is made.
    const started = world.now() - random.between(0, 29.9) * day;
    conclude(purchase, status, started, random);
    // Drawn for every purchase, even if unused, so that a change of status doesn't shift the
    // random numbers that follow.
    const { id: userId, orgId } = random.pick(buyers);
    if (status === 'completed') Object.assign(purchase.record, { orgId, userId });
  }
}

/**
 * Gives a begun purchase its final state. `started` is in milliseconds and the steps are minutes
 * after it: created at 0, payment opened at 1, paid at 2, completed at 3.
 */
function conclude({ record, log }: SeatPurchase, status: Status, started: number, random: Random): void {
  const after = (minutes: number) => new Date(started + minutes * 60_000).toISOString();
  const paid = status === 'completed' || status === 'paid';
  const isStripe = record.paymentProvider === 'stripe';
  const number = random.whole(100_000, 899_999);
  // A false condition spreads nothing, so such a field keeps the value it had when the purchase
  // was begun. The one random number serves the payment reference, the customer id and the log,
  // which ties the three together.
  Object.assign(record, {
    status,
    createdAt: after(0),
    updatedAt: after(paid ? 3 : 1),
    paymentProviderRef: status === 'pending' ? null : isStripe ? `pi_${number}` : `Q-${number}`,
    ...(isStripe && paid && { paymentCustomerId: `cus_${number}` }),
    ...(paid && { paidAt: after(2) }),
    // Such a text would be a formula and a second row in a careless export.
    ...(status === 'paid' && { errorMessage: '=1+1 is no organisation name:\nthe account could not be set up.' }),
    ...(status === 'failed' && { errorMessage: 'The bank took the payment back.' }),
    ...(status === 'completed' && { completedAt: after(3) }),
  });
  // A pending purchase has a null payment reference, so there is no payment to log.
  if (status === 'pending') return;
  log.push({
    action: 'PAYMENT_CREATED',
    status: 'success',
    createdAt: after(1),
    entityType: 'Payment',
    entityId: number,
  });
  if (paid) log.push({ action: 'PAYMENT_CONFIRMED', status: 'success', createdAt: after(2) });
  if (status === 'completed') log.push({ action: 'WELCOME_EMAIL_SENT', status: 'success', createdAt: after(3) });
  else if (record.errorMessage) {
    // The error texts set above belong to two cases: for `paid` the money arrived but the account
    // failed, and for `failed` the payment itself did. The log names the step accordingly.
    const action = paid ? 'ACCOUNT_CREATION' : 'PAYMENT_CONFIRMED';
    log.push({ action, status: 'failure', createdAt: after(3), reason: record.errorMessage });
  }
}

/**
 * Adds registrations that failed after the payment. The first succeeds once the staff correct its country; the other
 * has no e-mail address.
 */
function addFailedRegistrations(world: World): void {
  const failures = [
    { email: 'rowan@sedge.example', lastName: 'Sedge', country: 'United Kingdon', hours: 5 },
    { email: '', lastName: 'Moorhen', country: 'United Kingdom', hours: 49 },
  ];
  for (const { email, lastName, country, hours } of failures) {
    // The payment's id is also the key of the failed registration, and the form carries the id of
    // its intent, so both lead back to a payment already marked as paid.
    const payment = openPayment(world, { amount: 9, currency: 'GBP', description: 'Seats' });
    payment.status = 'paid';
    const { id } = payment;
    const form = {
      Parent: { title: 'Mx', first_name: 'Rowan', last_name: lastName, email_address: email, password: 'Parent12' },
      OrgDetails: { org_name: '', first_line: '3 Mill Race', town: 'Fenwater', postcode: 'FE2 2AB', country },
      Children: [null],
      Purchase: { plan: { id: PlanId.Family, tuteeCount: 3, currency: 'GBP', vat: 20 }, upgrades: null },
      StripeTokenV2: intentOf(payment).id,
    };
    failedPaymentTable(world).set(id, { id, email, ts: world.seconds() - hours * 3600, form });
  }
}
