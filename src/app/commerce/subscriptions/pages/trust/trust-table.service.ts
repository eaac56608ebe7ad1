import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { ColDef, GridOptions, ICellRendererParams } from 'ag-grid-community';
import { DateFactory } from '#app/core/display/date-factory';
import { escapeMarkup } from '#app/core/display/escape-markup';

/** How a subscription stands, in the order in which columns sort it. */
export enum SubStatus {
  Expired,
  Trial,
  Active,
}

export interface TrustGridRow {
  name?: string;
  /** How the trust's own subscription stands. */
  msdSub: SubStatus;
  /** "DD-MM-YYYY". */
  msdExpiry: string;
  /** The service's own word for it, which no column shows. */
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

/** The cells' markup around the text of each status. */
const icons: Record<SubStatus, (text: string) => string> = {
  [SubStatus.Expired]: (text) =>
    `<svg class="mark" viewBox="0 0 24 24" role="img" aria-label="${text}"><path d="M6 6l12 12M18 6 6 18"/></svg>`,
  [SubStatus.Trial]: (text) => `<span class="trial">${text}</span>`,
  [SubStatus.Active]: (text) =>
    `<svg class="mark" viewBox="0 0 24 24" role="img" aria-label="${text}"><path d="m4 13 5 5L20 7"/></svg>`,
};
const statusKeys: Record<SubStatus, string> = {
  [SubStatus.Expired]: 'subscriptionOverview.status.expired',
  [SubStatus.Trial]: 'subscriptionTrust.trial',
  [SubStatus.Active]: 'subscriptionOverview.status.active',
};

/**
 * Makes the columns of the table with the trust's own subscription. The table of its schools also shows each status as
 * this service does.
 */
@Service()
export class TrustTableService {
  private readonly translate = inject(TranslateService);

  /** @param expiry in Unix seconds; undefined if there never was a subscription */
  static getSubStatus(type: string | undefined, expiry: number | undefined): SubStatus {
    if (!expiry || expiry <= DateFactory.new().unix()) return SubStatus.Expired;
    return type === 'trial' ? SubStatus.Trial : SubStatus.Active;
  }

  /** Gives the cell's markup, which `trust-grid.scss` styles. */
  setCellIcon(status: SubStatus): string {
    return icons[status](escapeMarkup(this.translate.instant(statusKeys[status])));
  }

  setupTableColumns(): ColDef<TrustGridRow>[] {
    const text = (key: string): string => this.translate.instant(`subscriptionTrust.${key}`);
    const columns: ColDef<TrustGridRow>[] = [
      { ...nameColumn, headerName: text('organisation') },
      {
        field: 'msdSub',
        headerName: text('ownSubscription'),
        width: 200,
        cellRenderer: ({ value }: ICellRendererParams) => this.setCellIcon(value),
      },
      {
        field: 'msdExpiry',
        headerName: text('expiryDate'),
        width: 120,
        resizable: false,
        valueFormatter: ({ value }) =>
          value ? DateFactory.new(value, 'DD-MM-YYYY').format(shortDate) : text('noDate'),
      },
      { field: 'childSchoolsCount', headerName: text('schoolCount'), width: 133 },
    ];
    return columns.map((column) => ({ ...centredColumn, sortable: false, ...column }));
  }
}
