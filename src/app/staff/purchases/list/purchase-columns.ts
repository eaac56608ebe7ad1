/*
 * Defines the columns of the staff's purchase grid as plain data. Small objects and helpers hold
 * the settings that several columns share, and each column spreads them into its own definition. A
 * value that isn't a plain field of the row comes from a getter, which the grid also uses for
 * filtering, while formatters and cell renderers change only what is seen.
 */
import type { ColDef } from 'ag-grid-community';
import { capitalised } from '#app/core/display/capitalised';
import type { SeatPurchaseRecord } from '#app/core/net/endpoints/staff/purchase-records';
import { britishMoney } from '#app/commerce/subscriptions/model/money';
import { BadgeCellComponent } from '#app/staff/purchases/cells/badge-cell.component';
import { LinkCellComponent } from '#app/staff/purchases/cells/link-cell.component';
import { PurchaseStatusCellComponent } from '#app/staff/purchases/cells/purchase-status-cell.component';
import {
  adminExternalLinks,
  customerLink,
  orgTypeBadgeColours,
  productBadgeColours,
  productNameFor,
} from '#app/staff/purchases/purchase-codes';

type Row = SeatPurchaseRecord;

/**
 * No time zone is given, so times appear in the zone of the browser. The h23 cycle writes midnight
 * as 00, as in "04 Mar 2025, 00:15".
 */
const moment = new Intl.DateTimeFormat('en-GB', {
  day: '2-digit',
  month: 'short',
  year: 'numeric',
  hour: '2-digit',
  minute: '2-digit',
  hourCycle: 'h23',
});
const centred = { cellClass: 'centred', headerClass: 'text-center' };
const text = { filter: 'agTextColumnFilter' };
const number = { filter: 'agNumberColumnFilter' };
/** Filters a column by whole days and ignores the time of day. */
const date = {
  filter: 'agDateColumnFilter',
  filterParams: {
    // The grid passes the chosen day at midnight and expects a negative, zero or positive number
    // for a cell before, on or after it. A purchase at 15:30 on 4 March is cut to midnight and
    // gives 0 for that day. The cut is made on a new Date, because setHours would otherwise change
    // the cell's own value.
    comparator: (day: Date, value: Date) => new Date(value).setHours(0, 0, 0, 0) - day.getTime(),
    inRangeInclusive: true,
  },
};

const linked = (urlBuilder: (row: Row) => string | null): ColDef<Row> => ({
  cellRenderer: LinkCellComponent,
  cellRendererParams: { urlBuilder },
});
const badge = (colorMap: object): ColDef<Row> => ({
  cellRenderer: BadgeCellComponent,
  cellRendererParams: { colorMap },
});

/**
 * Provider "stripe" with account "uk" gives "Stripe (UK)"; without an account the brackets are
 * left out.
 */
const providerLabel = ({ paymentProvider, paymentProviderAccount }: Row): string =>
  capitalised(paymentProvider) + (paymentProviderAccount ? ` (${paymentProviderAccount.toUpperCase()})` : '');

export const purchaseColumns: ColDef<Row>[] = [
  { ...number, headerName: 'ID', field: 'id', width: 110 },
  { ...text, headerName: 'Email', field: 'email', flex: 1, minWidth: 180 },
  {
    ...number,
    headerName: 'Org ID',
    field: 'orgId',
    width: 100,
    ...linked(({ orgId }) => (orgId ? adminExternalLinks.organisation(orgId) : null)),
  },
  {
    ...number,
    headerName: 'User ID',
    field: 'userId',
    width: 100,
    ...linked(({ userId }) => (userId ? adminExternalLinks.user(userId) : null)),
  },
  { ...text, headerName: 'Status', field: 'status', width: 130, cellRenderer: PurchaseStatusCellComponent },
  {
    ...text,
    headerName: 'Product',
    width: 110,
    // Yields the name instead of the numeric id, so that the text filter and the colour map, which
    // is keyed by name, both work on what staff read.
    valueGetter: ({ data }) => productNameFor(data?.productId),
    ...badge(productBadgeColours),
  },
  { ...text, headerName: 'Type', field: 'orgType', width: 100, ...badge(orgTypeBadgeColours) },
  { ...text, headerName: 'Country', field: 'countryCode', width: 100, ...centred },
  {
    ...text,
    headerName: 'Provider',
    width: 125,
    valueGetter: ({ data }) => data && providerLabel(data),
    ...linked(customerLink),
  },
  {
    ...number,
    headerName: 'Total',
    width: 110,
    valueGetter: ({ data }) => data?.pricingSnapshot?.total,
    cellClass: 'numeric',
    headerClass: 'ag-right-aligned-header',
    // A missing or zero total reads "N/A". The number filter still works on the getter's number.
    valueFormatter: ({ value, data }) => (value ? britishMoney(value, data?.pricingSnapshot?.currency, 2) : 'N/A'),
  },
  { ...number, headerName: 'Seats', field: 'seatCount', width: 90, ...centred },
  {
    ...date,
    headerName: 'Created',
    width: 165,
    valueGetter: ({ data }) => (data?.createdAt ? new Date(data.createdAt) : null),
    // The check for null matters, since the formatter would write null as a day in 1970.
    valueFormatter: ({ value }) => (value ? moment.format(value as Date) : ''),
  },
];
