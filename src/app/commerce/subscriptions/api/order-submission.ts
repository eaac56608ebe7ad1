/*
 * Flattens the nested subscription form into the single record that the service takes for an
 * order. Each group of fields is spread into the result, and a group that is null or undefined
 * adds no fields at all. `quickTrialOrder` needs no form and builds a smaller record from a user
 * and a product; both share `person` for the prefixed names.
 */
import type { Person, SubscriptionForm } from '#app/commerce/subscriptions/model/subscription-form';

/**
 * An order as it is sent. The people, the organisation and the billing address add fields of their own, whose names
 * begin with a prefix for each group.
 */
export interface OrderSubmission {
  /**
   * Holds the id of the form's location, which is a country, not a currency.
   */
  payment_currency_id?: number;
  payment_expected_price: number;
  /**
   * Ids of paid plans and of trials together; bolt-ons go into `upgrades`.
   */
  plans: number[];
  upgrades: number[];
  discounts: string[];
  /** Missing from a quick trial. */
  matchPlans?: boolean;
  /**
   * `trialOnly` follows from a missing payment type, not from a look at the plans.
   */
  purchaseType: 'trialOnly' | 'cc' | 'invoice' | 'free';
  [field: string]: unknown;
}

/**
 * `mcode` is present even when null, whereas a full order leaves it out. The fields from `person`
 * aren't declared here, and the compiler accepts them because they are spread in.
 */
interface QuickTrialOrder {
  organisation_id?: number;
  plans: number[];
  upgrades: number[];
  discounts: string[];
  payment_expected_price: 0;
  mcode: string | null;
}

const trialPlans = { qlvo: 100, cogwick: 200 };
const purchaseTypes = { card: 'cc', invoice: 'invoice', free: 'free' } as const;

/**
 * With the prefix `billing`, `firstName` becomes `billing_first_name`. A missing person is
 * returned as it is, and spreading that adds nothing; an empty record gives four undefined fields,
 * which JSON drops.
 */
const person = (prefix: string, who: Partial<Person> | null | undefined) =>
  who && {
    [`${prefix}_salutation`]: who.salutation,
    [`${prefix}_first_name`]: who.firstName,
    [`${prefix}_last_name`]: who.lastName,
    [`${prefix}_email`]: who.email,
  };

/** Turns the form into an order. It throws if an order is marked as free but has a price. */
export function formatSubmission(
  form: SubscriptionForm,
  via: string | null | undefined,
  activeUser?: Partial<Person> | null,
): OrderSubmission {
  const { location, school, products, teachers, billing, newUser, payment, comments, total, mcode } = form;
  if (payment?.type === 'free' && Number(total.total) > 0) throw new Error('Invalid value');
  const entries = Object.values(products.productSelection ?? {});
  // The catalogue may give ids as strings, so "1" is sent as 1.
  const ids = (offers: { id?: number | string }[]) => offers.map(({ id }) => Number(id));
  // Billing is an empty record if its step was never shown.
  const billed = Object.keys(billing ?? {}).length ? billing : null;
  // The choice is all or nothing: a billing record with a single key replaces the school's whole
  // address, and no field is filled in from the other.
  const address = billed ?? school;

  // `matchPlans` turns false only if a product with plans has `matchExpiry` set to false; an unset
  // value or a lone trial counts as a match. A teacher listed for both products fills both the
  // `user` and the `cogwick` fields.
  return {
    payment_currency_id: location?.id,
    payment_expected_price: total.total,
    plans: entries.flatMap(({ subscriptions = [], trial }) => ids(trial ? [...subscriptions, trial] : subscriptions)),
    upgrades: entries.flatMap(({ boltOns = [] }) => ids(boltOns)),
    discounts: products.discountCode?.code ? [products.discountCode.code] : [],
    // The service expects this field, but the client sells no merchandise.
    merch: [],
    matchPlans: entries.every(({ subscriptions, matchExpiry }) => !subscriptions || matchExpiry !== false),
    ...person('active_user', activeUser),
    ...person(
      'user',
      teachers.find(({ productSlugs }) => productSlugs.includes('qlvo')),
    ),
    ...person(
      'cogwick',
      teachers.find(({ productSlugs }) => productSlugs.includes('cogwick')),
    ),
    ...(school && {
      organisation_id: school.id,
      organisation_type_of_school: school.typeOfSchool,
      organisation_name: school.name,
      organisation_address1: school.address1,
      organisation_address2: school.address2,
      organisation_town: school.town,
      organisation_region: school.region,
      organisation_postcode: school.postcode,
      organisation_country: school.country,
      organisation_phone: school.phone_number,
      organisation_URN: school.urn,
      organisation_vatNo: school.vat_number,
    }),
    ...person('billing', billed),
    ...(address && {
      billing_organisation_name: school?.name,
      billing_address1: address.address1,
      billing_address2: address.address2,
      billing_town: address.town,
      billing_region: address.region,
      billing_postcode: address.postcode,
      billing_country: address.country,
      billing_phone: address.phone_number,
    }),
    ...person('new', newUser),
    ...(payment?.invoice && {
      invoice_vendor_number: payment.invoice.vendorNo,
      invoice_comment: comments.comments ?? null,
    }),
    invoice_purchase_order: comments.purchaseOrderNumber || payment?.invoice?.purchaseOrderNo || null,
    comments: comments.comments,
    ...(payment && { card_payment: payment.type === 'card' }),
    purchaseType: payment?.type ? purchaseTypes[payment.type] : 'trialOnly',
    paymentProvider: payment?.via,
    ...(via && { via }),
    ...(mcode && { mcode }),
  };
}

/**
 * The user is entered for both products, whichever is tried; only `plans` tells them apart, for
 * example [200] for `cogwick`.
 */
export const quickTrialOrder = (
  orgId: number | undefined,
  user: Partial<Person>,
  product: keyof typeof trialPlans,
  mcode: string | null,
): QuickTrialOrder => ({
  organisation_id: orgId,
  ...person('cogwick', user),
  ...person('user', user),
  plans: [trialPlans[product]],
  upgrades: [],
  discounts: [],
  payment_expected_price: 0,
  mcode,
});
