/*
 * Defines the columns of the country payment grid, and how their values are read, shown, searched
 * and converted for saving. The columns are put together by spreading small partial definitions,
 * where a later spread overrides an earlier one. A typed tax passes through parsePercent before it
 * gets into the row, and processFieldValue then prepares the changed value for the request. A
 * row's purchaseAllowed and ccProviderFamily decide how its B2B and family cells are coloured.
 */
import type { ColDef, EditableCallbackParams } from 'ag-grid-community';
import { capitalised } from '#app/core/display/capitalised';
import type { CountryPaymentSettings } from '#app/commerce/subscriptions/api/purchase-country';

type Row = CountryPaymentSettings;
type Shown = (value: unknown, row: Row | undefined) => string;

/**
 * The empty option stands for no provider: the cell shows it as '-', and processFieldValue turns
 * it into null.
 */
const paymentProviderOptions = {
  card: ['stripe', 'fastspring', ''],
  invoice: ['freeagent', 'xero', ''],
};

/**
 * The object gives the names at run time. The type of the same name is the union of its values:
 * 'number', 'boolean' or 'select'.
 */
const PaymentFieldType = { NUMBER: 'number', BOOLEAN: 'boolean', SELECT: 'select' } as const;
type PaymentFieldType = (typeof PaymentFieldType)[keyof typeof PaymentFieldType];

/** What the fields hold. Only numbers and booleans are converted when they are saved. */
const paymentFieldTypes: Readonly<Partial<Record<string, PaymentFieldType>>> = {
  ccProviderB2B: 'select',
  invProviderB2B: 'select',
  ccProviderFamily: 'select',
  reverseChargeB2B: 'boolean',
  requiresVatNumberB2B: 'boolean',
  vatPercent: 'number',
  vatPercentFamily: 'number',
  // No column lets staff change this one yet.
  exchangeRate: 'number',
};

/** Turns the value of a cell into the one that the service stores. */
export function processFieldValue(field: string, value: unknown): unknown {
  // Has to come before the conversions, because Number('') would give 0 and Boolean(null) would
  // give false where null is wanted. A real 0 or false isn't caught here and is kept.
  if (value === '' || value == null) return null;
  if (paymentFieldTypes[field] === PaymentFieldType.NUMBER) return Number(value);
  // A field that isn't listed above, such as bestCurrency, ends here as well and keeps its value
  // unchanged.
  return paymentFieldTypes[field] === PaymentFieldType.BOOLEAN ? Boolean(value) : value;
}

/**
 * Reads a percentage. An empty cell means 0. A text that is no number changes nothing, because every change takes
 * effect at once.
 */
export function parsePercent({ newValue, oldValue }: { newValue: string | null; oldValue: unknown }): unknown {
  // Turns ' 20% ' into '20', and null into an empty text, which Number() reads as 0.
  const text = String(newValue ?? '')
    .trim()
    .replace(/%$/, '');
  // '1,5' gives NaN, so the old value is returned; the grid then sees no change and nothing is
  // saved. isFinite also turns down the text 'Infinity'.
  return Number.isFinite(Number(text)) ? Number(text) : oldValue;
}

const provider: Shown = (value) => (value ? capitalised(String(value)) : '-');
const percent: Shown = (value) => (value == null ? '' : `${value}%`);
/**
 * Hides a stored tax behind '-' where purchaseAllowed is false. The value itself stays in the row.
 */
const b2bPercent: Shown = (value, row) => (row?.purchaseAllowed ? percent(value, row) : '-');
const yesOrDash: Shown = (value) => (value === true ? 'Yes' : '-');

/** A column that shows a value in words and is found by these words. */
const shownAs = (format: Shown): ColDef<Row> => ({
  valueFormatter: ({ value, data }) => format(value, data),
  getQuickFilterText: ({ value, data }) => format(value, data),
});
const choice = (values: readonly unknown[]): ColDef<Row> => ({
  cellEditor: 'agSelectCellEditor',
  cellEditorParams: { values },
});
/**
 * A row with data gets exactly one of the two classes; without data it gets neither.
 */
const coloured = (isOpen: (row: Row) => boolean): ColDef<Row>['cellClassRules'] => ({
  'is-open': ({ data }) => !!data && isOpen(data),
  'is-closed': ({ data }) => !!data && !isOpen(data),
});

const b2b: ColDef<Row> = {
  editable: true,
  headerClass: ['small-header', 'b2b-header'],
  cellClassRules: coloured(({ purchaseAllowed }) => purchaseAllowed),
};
const family: ColDef<Row> = {
  editable: true,
  headerClass: 'small-header',
  cellClassRules: coloured(({ ccProviderFamily }) => !!ccProviderFamily),
};
/**
 * Base of the two yes-or-no columns. The select offers false and true, which shownAs displays as
 * '-' and 'Yes'.
 */
const rule: ColDef<Row> = {
  ...b2b,
  width: 125,
  ...choice([false, true]),
  ...shownAs(yesOrDash),
  // Replaces the plain true that comes from b2b, so it must stay below that spread. These cells
  // are locked where purchases aren't allowed, while the B2B provider and tax cells remain
  // editable.
  editable: ({ data }: EditableCallbackParams<Row>) => data?.purchaseAllowed === true,
};
/**
 * The text editor delivers a string; parsePercent makes it a number before it is written to the
 * row.
 */
const tax: ColDef<Row> = { cellClass: 'numeric', cellEditor: 'agTextCellEditor', valueParser: parsePercent };
const pinned: ColDef<Row> = { pinned: 'left', lockPinned: true, lockPosition: 'left', suppressMovable: true };

/** Settings of all columns. Each can be filtered by a part of its text. */
export const countryColumnDefaults: ColDef = {
  sortable: true,
  resizable: true,
  cellDataType: false,
  wrapHeaderText: true,
  filter: 'agTextColumnFilter',
  filterParams: { filterOptions: ['contains'], maxNumConditions: 1 },
};

/**
 * Code, country and exchange rate set no editable, and neither do the defaults, so these three are
 * for reading only.
 */
export const countryColumns: ColDef<Row>[] = [
  { ...pinned, headerName: 'Code', headerClass: 'heard-only', field: 'code', width: 60 },
  { ...pinned, headerName: 'Country', field: 'name', minWidth: 150, flex: 1, initialSort: 'asc' },
  { headerName: 'Currency', field: 'bestCurrency', width: 130, headerClass: 'small-header', editable: true },
  { headerName: 'Exchange Rate', field: 'exchangeRate', width: 130, headerClass: 'small-header', cellClass: 'numeric' },
  {
    ...b2b,
    headerName: 'B2B CC Provider',
    field: 'ccProviderB2B',
    width: 140,
    ...choice(paymentProviderOptions.card),
    ...shownAs(provider),
  },
  {
    ...b2b,
    headerName: 'B2B Invoice Provider',
    field: 'invProviderB2B',
    width: 140,
    ...choice(paymentProviderOptions.invoice),
    ...shownAs(provider),
  },
  { ...b2b, ...tax, headerName: 'B2B Tax %', field: 'vatPercent', width: 100, ...shownAs(b2bPercent) },
  { ...rule, headerName: 'B2B Reverse Charge', field: 'reverseChargeB2B' },
  { ...rule, headerName: 'B2B Requires Tax Number', field: 'requiresVatNumberB2B' },
  {
    ...family,
    headerName: 'Family CC Provider',
    field: 'ccProviderFamily',
    width: 160,
    ...choice(paymentProviderOptions.card),
    ...shownAs(provider),
  },
  { ...family, ...tax, headerName: 'Family VAT %', field: 'vatPercentFamily', width: 120, ...shownAs(percent) },
];
