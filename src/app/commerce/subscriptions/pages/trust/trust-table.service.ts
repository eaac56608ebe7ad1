import { Service } from '@angular/core';
import type { ColDef, GridOptions, ICellRendererParams } from 'ag-grid-community';
import { DateFactory } from '#app/core/display/date-factory';

/** How a subscription stands, in the order in which columns sort it. */
export enum SubStatus {
  Expired,
  Trial,
  Active,
}

export interface TrustGridRow {
  name?: string;
  msdSub: SubStatus;
  /** "DD-MM-YYYY". */
  msdExpiry: string;
  status: unknown;
  childSchoolsCount?: number;
}

export const shortDate = 'DD MMM YY';

/** Options of both tables of a trust. Their cells can't be used, so the Tab key skips them. */
export const trustGridOptions = {
  headerHeight: 72,
  rowHeight: 64,
  suppressCellFocus: true,
  tooltipShowDelay: 0,
} satisfies GridOptions;

export const centredColumn = {
  filter: false,
  suppressMovable: true,
  cellDataType: false,
  headerClass: 'text-center',
  cellClass: 'centred',
} satisfies ColDef;

export const nameColumn = { field: 'name', minWidth: 168, flex: 1, headerClass: '', cellClass: 'name' } as const;

const icons: Record<SubStatus, string> = {
  [SubStatus.Expired]:
    '<svg class="mark" viewBox="0 0 24 24" role="img" aria-label="Expired"><path d="M6 6l12 12M18 6 6 18"/></svg>',
  [SubStatus.Trial]: '<span class="trial">TRIAL</span>',
  [SubStatus.Active]:
    '<svg class="mark" viewBox="0 0 24 24" role="img" aria-label="Active"><path d="m4 13 5 5L20 7"/></svg>',
};

/**
 * Makes the columns of the table with the trust's own subscription. The other table uses its static methods as well.
 */
@Service()
export class TrustTableService {
  /** @param expiry in Unix seconds; undefined if there never was a subscription */
  static getSubStatus(type: string | undefined, expiry: number | undefined): SubStatus {
    if (!expiry || expiry <= DateFactory.new().unix()) return SubStatus.Expired;
    return type === 'trial' ? SubStatus.Trial : SubStatus.Active;
  }

  /** Gives the cell's markup, which `trust-grid.scss` styles. */
  static setCellIcon(status: SubStatus): string {
    return icons[status];
  }

  setupTableColumns(): ColDef<TrustGridRow>[] {
    const columns: ColDef<TrustGridRow>[] = [
      { ...nameColumn, headerName: 'Organisation' },
      {
        field: 'msdSub',
        headerName: 'Parent Organisation\nDashboard Subscription',
        width: 200,
        cellRenderer: ({ value }: ICellRendererParams) => TrustTableService.setCellIcon(value),
      },
      {
        field: 'msdExpiry',
        headerName: 'Expiry Date',
        width: 120,
        resizable: false,
        valueFormatter: ({ value }) => (value ? DateFactory.new(value, 'DD-MM-YYYY').format(shortDate) : 'N/A'),
      },
      { field: 'childSchoolsCount', headerName: 'Number of\nchild schools', width: 133 },
    ];
    return columns.map((column) => ({ ...centredColumn, sortable: false, ...column }));
  }
}
