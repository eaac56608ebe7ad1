/*
 * Defines the columns that show each school's subscriptions, with status cells, date cells and
 * their tooltips. setupTableColumns puts them together from two private builders: status pairs a
 * status field with its expiry, and expiry shows a date. Both builders leave the wording to the
 * public methods, which take an expiry in seconds and compare it with the current time when a cell
 * or tooltip is drawn. TrustTableService draws the status icons.
 */
import { inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { ColDef, ICellRendererParams } from 'ag-grid-community';
import { DateFactory } from '#app/core/display/date-factory';
import { escapeMarkup } from '#app/core/display/escape-markup';
import { serverClock } from '#app/core/state/server-clock';
import { AgGridService } from '#app/kit/grids/ag-grid.service';
import { centredColumn, nameColumn, shortDate, type SubStatus, TrustTableService } from './trust-table.service';

type StatusField = 'qlvoSub' | 'qlvoStats' | 'qlvoSessions' | 'cwSub';
type ExpiryField = 'qlvoExpiry' | 'qlvoStatsExpiry' | 'qlvoSessionsExpiry' | 'cwExpiry';

/** A school with its subscriptions and bolt-ons. Expiries are in Unix seconds. */
export type TrustSchoolGridRow = { name: string } & Record<StatusField, SubStatus> &
  Record<ExpiryField, number | undefined>;

type Column = ColDef<TrustSchoolGridRow>;

const dayMs = 86_400_000;
/**
 * Holds for 1 to 30. Day 0 and days gone by don't count as soon.
 */
const isSoon = (days: number) => days > 0 && days <= 30;
/**
 * The text ends up inside an attribute of the markup, so it has to be escaped.
 */
const warningRing = (text: string) =>
  `<svg class="mark warning" viewBox="0 0 24 24" role="img" aria-label="${escapeMarkup(text)}"><circle cx="12" cy="12" r="9"/><path d="M12 7.5v5.5m0 3.4v.1"/></svg>`;

/** Makes the columns of the table with a trust's schools. */
@Service()
export class TrustSchoolsTableService {
  private readonly translate = inject(TranslateService);
  private readonly trustTable = inject(TrustTableService);

  setupTableColumns(): Column[] {
    // As the list has no null, a click on the heading switches between the two orders and never
    // clears the sorting.
    const ascendingFirst: Column = { sortingOrder: ['asc', 'desc'] };
    // A column's cellClass replaces that of centredColumn instead of adding to it, so 'centred' is
    // repeated here.
    const [own, sibling] = ['own-product', 'sibling-product'].map((tint) => ({ cellClass: ['centred', tint] }));
    const columns: Column[] = [
      {
        ...nameColumn,
        ...ascendingFirst,
        headerName: this.text('school'),
        comparator: (a: string, b: string) => a.localeCompare(b),
      },
      { ...this.status('qlvoSub', 'qlvoExpiry', 'qlvoSubscription'), ...own, ...ascendingFirst, width: 130 },
      { ...this.expiry('qlvoExpiry'), ...own },
      { ...this.status('qlvoStats', 'qlvoStatsExpiry', 'statsBoltOn', true), ...own },
      { ...this.status('qlvoSessions', 'qlvoSessionsExpiry', 'sessionsBoltOn', true), ...own },
      { ...this.status('cwSub', 'cwExpiry', 'cogwickSubscription'), ...sibling, ...ascendingFirst, width: 130 },
      { ...this.expiry('cwExpiry'), ...sibling },
    ];
    // The defaults come first, so that a column's own settings win, such as the empty headerClass
    // of the name column.
    return columns.map((column) => ({ ...centredColumn, ...column }));
  }

  getSubStatusTooltip(expiry: number | undefined): string | undefined {
    // An expiry of 0 is treated like a missing one.
    if (!expiry) return this.text('neverHeld');
    const now = DateFactory.new().unix();
    // In the very second of the expiry neither "expired" nor "expires" is said.
    if (expiry === now) return undefined;
    const date = DateFactory.new(expiry * 1000).format(shortDate);
    return this.text(expiry < now ? 'expired' : 'expires', { date });
  }

  /** Says how many whole days are left. The warning in the cell counts calendar days instead. */
  getDaysReminingTooltip(expiry: number | undefined): string | undefined {
    // With 1.5 days left this gives 1 and a tooltip; with 0.25 it gives 0 and none. A missing
    // expiry also ends as 0.
    const days = expiry ? Math.trunc((expiry * 1000 - serverClock.now()) / dayMs) : 0;
    return isSoon(days) ? this.text('daysRemaining', { days }) : undefined;
  }

  /** Gives the cell's markup: the day in UTC, with a warning if it is near. */
  getDateWithErrorCell(expiry: number): string {
    // Counts the midnights in UTC between now and the expiry. From noon, 1.5 days ahead gives 2,
    // while an expiry later the same day gives 0 and so no warning.
    const days = Math.floor((expiry * 1000) / dayMs) - Math.floor(serverClock.now() / dayMs);
    // Only the UTC date is passed on, without the time: 23:30 UTC on 10 March goes in as
    // 2027-03-10. toISOString throws on an invalid date, so the expiry must be a real number.
    const day = DateFactory.new(new Date(expiry * 1000).toISOString().slice(0, 10), 'YYYY-MM-DD');
    return `<span class="date">${day.format(shortDate)}${isSoon(days) ? warningRing(this.text('expiresSoon')) : ''}</span>`;
  }

  private text(key: string, params?: Record<string, unknown>): string {
    return this.translate.instant(`subscriptionTrust.${key}`, params);
  }

  /** @param showsExpiry for a column without one of expiry dates beside it */
  private status(field: StatusField, expiry: ExpiryField, heading: string, showsExpiry = false): Column {
    return {
      field,
      headerName: this.text(heading),
      width: 105,
      cellRenderer: ({ value, data }: ICellRendererParams) => {
        const end = data?.[expiry];
        // The date is visible only where no date column stands beside this one and there is an
        // expiry. Otherwise the text gets the class sr-only.
        const look = showsExpiry && end ? 'until' : 'sr-only';
        return `${this.trustTable.setCellIcon(value)}<span class="${look}">${this.getSubStatusTooltip(end) ?? ''}</span>`;
      },
      tooltipValueGetter: ({ data }) => this.getSubStatusTooltip(data?.[expiry]),
    };
  }

  private expiry(field: ExpiryField): Column {
    return {
      field,
      headerName: this.text('expiryDate'),
      width: 120,
      resizable: false,
      comparator: AgGridService.numberComparator,
      // An empty or zero value is caught here, before it can reach getDateWithErrorCell.
      cellRenderer: ({ value }: ICellRendererParams) =>
        value ? this.getDateWithErrorCell(value) : this.text('noDate'),
      tooltipValueGetter: ({ data }) => this.getDaysReminingTooltip(data?.[field]),
    };
  }
}
