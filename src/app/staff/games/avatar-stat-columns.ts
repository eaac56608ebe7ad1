/*
 * Defines the grid's columns for the statistics of avatar items, along with the keys for sorting
 * on the service. The grid leaves the order of the rows alone, formats the purchases for the
 * locale and reports a press in the last column through the `copy` callback.
 */
import type { ColDef, ICellRendererParams } from 'ag-grid-community';
import { environment } from '#env';
import type { AvatarStatRow } from '#app/core/net/endpoints/staff/admin-records';
import type { LocaleService } from '#app/kit/pipes/locale.service';

/** The service's names for the columns by which it can sort. */
export const sortKeys: Readonly<Record<string, string>> = {
  id: 'id',
  name: 'name',
  mainCategory: 'category',
  subCategory: 'subCategory',
  purchases: 'purchases',
};

/** Shows an item's id as a link to its page on the staff's older site. */
function idLink({ value }: ICellRendererParams<AvatarStatRow>): HTMLElement | string {
  // A missing value turns into the text "undefined" or "null", which parses to NaN, so the cell
  // stays empty instead of getting a dead link.
  if (!Number.isFinite(Number.parseInt(String(value), 10))) return '';
  const link = document.createElement('a');
  link.href = `${environment.staffAdminSiteBase}/admin/avatar/edit?id=${Number.parseInt(String(value), 10)}`;
  link.target = '_blank';
  link.rel = 'noopener noreferrer';
  link.textContent = String(value);
  return link;
}

/**
 * Has no listener of its own: the column's `onCellClicked` does the work, for a click anywhere in
 * the cell.
 */
function copyButton(): HTMLElement {
  const button = document.createElement('button');
  button.type = 'button';
  button.title = 'Copy User IDs';
  button.tabIndex = -1;
  button.setAttribute('aria-label', button.title);
  button.className = 'icon-button material-symbols';
  button.textContent = 'content_paste';
  return button;
}

/** Keeps the grid from sorting the rows, which the service has sorted. */
const comparator = () => 0;

export function avatarStatColumns(locale: LocaleService, copy: (row: AvatarStatRow) => void): ColDef<AvatarStatRow>[] {
  return [
    { field: 'id', headerName: 'ID', width: 80, comparator, cellRenderer: idLink },
    { field: 'name', headerName: 'Name', flex: 1, minWidth: 150, initialSort: 'asc', comparator },
    { field: 'mainCategory', headerName: 'Category', width: 130, comparator },
    { field: 'subCategory', headerName: 'Sub-Category', width: 140, comparator },
    {
      field: 'purchases',
      headerName: 'Purchases',
      width: 130,
      comparator,
      // A missing number of purchases shows as 0.
      valueFormatter: ({ value }) => locale.figure(value ?? 0),
    },
    {
      headerName: 'Copy User IDs',
      width: 130,
      sortable: false,
      cellRenderer: copyButton,
      // The grid types `data` as optional, so a row without it is passed over.
      onCellClicked: ({ data }) => data && copy(data),
    },
  ];
}
