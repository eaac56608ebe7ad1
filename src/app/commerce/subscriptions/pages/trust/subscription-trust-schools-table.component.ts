/*
 * Turns the schools that the parent passes in into rows for an ag-Grid table. The rows are
 * computed again whenever the input changes: they are sorted by name, then asGridRow replaces each
 * subscription's type with a status. The columns are made just once, by TrustSchoolsTableService.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AgGridComponent } from '#app/kit/grids/ag-grid.component';
import type { TrustSchoolRow } from '#app/commerce/subscriptions/api/purchase-records';
import { type TrustSchoolGridRow, TrustSchoolsTableService } from './trust-schools-table.service';
import { trustGridOptions, TrustTableService } from './trust-table.service';

/** Lists the schools of a trust with their subscriptions. */
@Component({
  selector: 'qlv-subscription-trust-schools-table',
  imports: [AgGridComponent, TranslatePipe],
  template: `
    <qlv-ag-grid
      [ariaLabel]="'subscriptionHome.schools' | translate"
      [columnDefs]="columnDefs"
      [rowData]="rows()"
      [gridOptions]="options"
      [hideTopRow]="true"
      [removeRowOddBg]="true"
      [noXBorder]="true"
      [noCellPadding]="true"
      [matTypography]="true"
    />
  `,
  styleUrl: './trust-grid.scss',
})
export class SubscriptionTrustSchoolsTableComponent {
  private readonly resultsTableService = inject(TrustSchoolsTableService);

  readonly schools = input.required<readonly TrustSchoolRow[] | undefined>();

  protected readonly options = trustGridOptions;
  /**
   * Must stay below resultsTableService, as fields are initialised in order. The headings are
   * translated at this moment and don't follow a later change of language.
   */
  protected readonly columnDefs = this.resultsTableService.setupTableColumns();
  /**
   * An undefined input gives an empty table. toSorted works on a copy, which leaves the parent's
   * array in its order.
   */
  protected readonly rows = computed(() =>
    (this.schools() ?? []).toSorted((a, b) => a.name.localeCompare(b.name)).map(asGridRow),
  );
}

/**
 * The status is worked out against the time of the mapping, so it stays as it is until the input
 * changes. A school without an expiry gets Expired, whatever its type says.
 */
function asGridRow(school: TrustSchoolRow): TrustSchoolGridRow {
  const { name, qlvoExpiry, qlvoStatsExpiry, qlvoSessionsExpiry, cwExpiry } = school;
  return {
    name,
    qlvoExpiry,
    qlvoStatsExpiry,
    qlvoSessionsExpiry,
    cwExpiry,
    qlvoSub: TrustTableService.getSubStatus(school.qlvoType, qlvoExpiry),
    qlvoStats: TrustTableService.getSubStatus(school.qlvoStatsType, qlvoStatsExpiry),
    qlvoSessions: TrustTableService.getSubStatus(school.qlvoSessionsType, qlvoSessionsExpiry),
    cwSub: TrustTableService.getSubStatus(school.cwType, cwExpiry),
  };
}
