/*
 * Turns a purchase record into titled sections of label and value rows, as plain data without any
 * markup. Small functions make the rows of the larger sections, and two helpers decide whether an
 * empty value still gets a row. The exported function puts the sections in their order of display
 * and then drops those with nothing to show. Nothing is kept between calls, so the same record and
 * status text lead to the same rows.
 */
import type { SeatPurchaseRecord } from '#app/core/net/endpoints/staff/purchase-records';
import { britishMoney } from '#app/commerce/subscriptions/model/money';
import { momentText } from '#app/staff/purchases/formats';
import {
  adminExternalLinks,
  customerLink,
  productBadgeColours,
  productNameFor,
  PurchaseProductName,
  purchaseStatusStyles,
} from '#app/staff/purchases/purchase-codes';

interface PurchaseRow {
  label: string;
  value: string | number;
  /** Address of a page on another site. */
  link?: string | null;
  /** Shows the value as a badge in this colour. */
  colour?: string;
  /**
   * Marks a row of the price list for special display. It is set only for the discount and the
   * total.
   */
  look?: 'discount' | 'total';
}

interface PurchaseSection {
  title: string;
  rows: PurchaseRow[];
}

type Value = string | number | null | undefined;
/** Makes a row, or none if the value is empty. */
const given = (label: string, value: Value, more?: Partial<PurchaseRow>): PurchaseRow[] =>
  value ? [{ label, value, ...more }] : [];
/**
 * Makes a row in any case. Null and undefined become an empty text, while 0 stays 0; the helper
 * above would leave out a 0 as well as an empty text.
 */
const row = (label: string, value: Value, more?: Partial<PurchaseRow>): PurchaseRow => ({
  label,
  value: value ?? '',
  ...more,
});

/**
 * The status text comes from the caller, while the colour is looked up here from the status code.
 * A status without an entry in the table yields undefined, and the default colour of darker takes
 * over.
 */
function basics(purchase: SeatPurchaseRecord, statusText: string): PurchaseRow[] {
  const product = productNameFor(purchase.productId);
  const { QLVO, COGWICK } = PurchaseProductName;
  return [
    row('Purchase ID:', purchase.id),
    row('Status:', statusText.toUpperCase(), { colour: darker(purchaseStatusStyles[purchase.status]?.colour) }),
    row('Email:', purchase.email),
    row('Org Type:', purchase.orgType),
    row('Payment Provider:', purchase.paymentProvider),
    ...given('Provider Account:', purchase.paymentProviderAccount?.toUpperCase()),
    row('Provider Ref:', purchase.paymentProviderRef || 'N/A'),
    ...given('Customer ID:', purchase.paymentCustomerId, { link: customerLink(purchase) }),
    row('Country:', purchase.countryCode),
    row('Seat Count:', purchase.seatCount),
    // An unknown product has Cogwick's colour here, though the list shows it in grey.
    row('Product:', product, { colour: productBadgeColours[product === QLVO ? QLVO : COGWICK] }),
    row('Test Mode:', purchase.isTestMode ? 'Yes' : 'No'),
  ];
}

/** Darkens a colour with a blue that is almost black, so that white text can be read on it. */
function darker(colour = '#6b7280'): string {
  // Expects "#" and six hex digits, from which index 0, 1 and 2 cut the characters 1-2, 3-4 and
  // 5-6. A short form such as "#fff" would give NaN for blue.
  const nearlyBlack = [17, 24, 39];
  // Each channel takes 55% of the colour and 45% of the dark blue. White, "#ffffff", becomes 148,
  // 151 and 158: for red, 0.55 * 255 + 0.45 * 17 = 147.9, rounded to 148.
  const mixed = nearlyBlack.map((dark, index) => {
    const own = parseInt(colour.slice(1 + 2 * index, 3 + 2 * index), 16);
    return Math.round(0.55 * own + 0.45 * dark);
  });
  return `rgb(${mixed.join()})`;
}

function created({ orgId, userId }: SeatPurchaseRecord): PurchaseRow[] {
  return [
    ...given('Organisation ID:', orgId, { link: adminExternalLinks.organisation(orgId ?? 0) }),
    ...given('User ID:', userId, { link: adminExternalLinks.user(userId ?? 0) }),
  ];
}

/**
 * Without a price snapshot there are no rows, and so the whole section disappears. The tax rate is
 * a fraction, shown with at most two decimals: 0.175 becomes 1750, then 17.5%. The discount is
 * tested as a number, because its text begins with a minus sign and would count as present even
 * for 0.
 */
function prices({ pricingSnapshot: price }: SeatPurchaseRecord): PurchaseRow[] {
  if (!price) return [];
  const amount = (value: number) => britishMoney(value, price.currency);
  return [
    row('Currency:', price.currency),
    row('Unit Price:', amount(price.unitPrice)),
    row('Subtotal:', amount(price.subtotal)),
    row('Tax Rate:', `${Math.round(price.taxRate * 10_000) / 100}%`),
    row('Tax Amount:', amount(price.taxAmount)),
    ...given('Discount Code:', price.discountCode),
    ...(price.discountAmount ? [row('Discount:', `-${amount(price.discountAmount)}`, { look: 'discount' })] : []),
    row('Total:', amount(price.total), { look: 'total' }),
  ];
}

/** Turns a purchase into the sections of the panel. Empty ones are left out. */
export function sectionsOf(purchase: SeatPurchaseRecord, statusText: string): PurchaseSection[] {
  // A purchase without form data yields undefined for all three, instead of failing here.
  const { accountDetails: account, orgName, billingAddress: address } = purchase.formData ?? {};
  // The flag "always" keeps a section that has no rows. Account and address use it, so once there
  // is form data their titles appear even if the details are missing.
  const sections: (PurchaseSection & { always?: boolean })[] = [
    { title: 'Basic Information', rows: basics(purchase, statusText) },
    { title: 'Created Resources', rows: created(purchase) },
    { title: 'Pricing Details', rows: prices(purchase) },
    {
      title: 'Account Details',
      always: !!purchase.formData,
      rows: [
        ...(account
          ? [row('Title:', account.title), row('First Name:', account.firstName), row('Last Name:', account.lastName)]
          : []),
        ...given('Org Name:', orgName),
      ],
    },
    {
      title: 'Billing Address',
      always: !!purchase.formData,
      rows: address
        ? [
            row('Address Line 1:', address.addressLine1),
            ...given('Address Line 2:', address.addressLine2),
            row('Town:', address.town),
            ...given('Region:', address.region),
            row('Postcode:', address.postcode),
            row('Country:', address.country),
            ...given('Phone:', address.phoneNumber),
          ]
        : [],
    },
    {
      title: 'Timestamps',
      rows: [
        row('Created:', momentText(purchase.createdAt)),
        row('Updated:', momentText(purchase.updatedAt)),
        ...given('Paid At:', purchase.paidAt && momentText(purchase.paidAt)),
        ...given('Completed At:', purchase.completedAt && momentText(purchase.completedAt)),
      ],
    },
  ];
  // Basic information and timestamps have fixed rows and pass in any case. The test matters for
  // the other four.
  return sections.filter(({ rows, always }) => rows.length || always);
}
