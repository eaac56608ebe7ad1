/*
 * Builds at most one grid row from the subscription and the number of schools that the parent
 * passes in, and adds the organisation's name from the store. TrustTableService supplies both the
 * columns, made once, and the status, worked out each time the row is computed.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { OrgSubscriptionRow } from '#app/core/session/account/org-products';
import { AppStore } from '#app/core/state/app.store';
import { AgGridComponent } from '#app/kit/grids/ag-grid.component';
import { trustGridOptions, type TrustGridRow, TrustTableService } from './trust-table.service';

/** Shows the trust's own subscription in a single row. */
@Component({
  selector: 'qlv-subscription-trust-table',
  imports: [AgGridComponent, TranslatePipe],
  template: `
    <qlv-ag-grid
      [ariaLabel]="'subscriptionOverview.subscription' | translate"
      [columnDefs]="columnDefs"
      [rowData]="rows()"
      [gridOptions]="options"
      [hideTopRow]="true"
      [removeRowOddBg]="true"
      [noXBorder]="true"
      [matTypography]="true"
    />
  `,
  styleUrl: './trust-grid.scss',
})
export class SubscriptionTrustTableComponent {
  private readonly store = inject(AppStore);
  private readonly tableService = inject(TrustTableService);

  readonly subscription = input.required<OrgSubscriptionRow | undefined>();
  readonly schoolsCount = input.required<number | undefined>();

  protected readonly options = trustGridOptions;
  /**
   * Needs tableService, so it has to be initialised after that field.
   */
  protected readonly columnDefs = this.tableService.setupTableColumns();
  protected readonly rows = computed((): TrustGridRow[] => {
    const row = this.subscription();
    // Without a subscription the grid gets no rows, rather than a row of blanks.
    if (!row) return [];
    // The timestamp serves for the status and the ready-made date string for display. Number()
    // turns a missing timestamp into NaN, which getSubStatus treats like no expiry and reports as
    // Expired.
    return [
      {
        name: this.store.org?.name,
        msdSub: TrustTableService.getSubStatus(row.type, Number(row.expiry_date_ts)),
        msdExpiry: row.expiry_date,
        status: row.status,
        childSchoolsCount: this.schoolsCount(),
      },
    ];
  });
}
