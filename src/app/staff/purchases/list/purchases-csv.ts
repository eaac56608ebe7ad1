/*
 * Turns purchases into CSV text from one table that maps each heading to a function reading its
 * cell. Headings and cells both follow the order of that table, so they can't drift apart.
 */
import { CsvExport } from '#app/core/platform/csv-export';
import type { SeatPurchaseRecord } from '#app/core/net/endpoints/staff/purchase-records';
import { productNameFor } from '#app/staff/purchases/purchase-codes';

/** Writes a time as "2025-03-04 10:07:31 UTC". */
const utcText = (moment: string | null | undefined) =>
  moment ? `${new Date(moment).toISOString().slice(0, 19).replace('T', ' ')} UTC` : '';

/**
 * A new entry adds a heading and its cell together, at the same place in the file. Headings must
 * not be whole numbers, because JavaScript moves such keys to the front.
 */
const columns: Readonly<Record<string, (row: SeatPurchaseRecord) => string | number | null | undefined>> = {
  ID: ({ id }) => id,
  Email: ({ email }) => email,
  Status: ({ status }) => status,
  Product: ({ productId }) => productNameFor(productId),
  Type: ({ orgType }) => orgType,
  Provider: ({ paymentProvider }) => paymentProvider,
  'Provider Account': ({ paymentProviderAccount }) => paymentProviderAccount,
  // Stays a bare number, with the currency in a column of its own, so that a spreadsheet can add
  // it up.
  Total: ({ pricingSnapshot }) => pricingSnapshot?.total,
  Currency: ({ pricingSnapshot }) => pricingSnapshot?.currency,
  Seats: ({ seatCount }) => seatCount,
  Country: ({ countryCode }) => countryCode,
  'Org ID': ({ orgId }) => orgId,
  'User ID': ({ userId }) => userId,
  'Test Mode': ({ isTestMode }) => (isTestMode ? 'Yes' : 'No'),
  'Discount Code': ({ pricingSnapshot }) => pricingSnapshot?.discountCode,
  'Error Message': ({ errorMessage }) => errorMessage,
  Created: ({ createdAt }) => utcText(createdAt),
  'Paid At': ({ paidAt }) => utcText(paidAt),
  'Completed At': ({ completedAt }) => utcText(completedAt),
};

/**
 * Without rows the result is built from the headings alone.
 */
export const purchasesCsv = (rows: readonly SeatPurchaseRecord[]): string =>
  CsvExport.generateCsv(
    Object.keys(columns),
    rows.map((row) => Object.values(columns).map((cell) => cell(row))),
  );
