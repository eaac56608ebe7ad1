/*
 * Renders audit rows handed in by the parent as a Material table and keeps no state that changes.
 * The orphan figures and the percentage text come ready-made in each row, as `rowsOf` and
 * `withOrphans` build them, so the template just picks how to show them. A failed status takes the
 * place of the total, a null orphan count becomes a dash, and estimates get the mark "est.".
 */
import { Component, input } from '@angular/core';
import { MatTableModule } from '@angular/material/table';
import { TableComponent } from '#app/kit/tables/table.component';
import { FigurePipe } from '#app/kit/pipes/figure.pipe';
import type { OrphanAuditRow } from './orphan-audit';

/** Lists the audited tables of one kind with their results. */
@Component({
  selector: 'qlv-orphan-audit-table',
  imports: [FigurePipe, MatTableModule, TableComponent],
  template: `
    <qlv-table [margin]="false" [sticky]="true">
      <table mat-table [attr.aria-label]="label()" [dataSource]="rows()">
        <ng-container matColumnDef="table">
          <th *matHeaderCellDef mat-header-cell>Table</th>
          <td *matCellDef="let row" mat-cell>{{ row.table }}</td>
        </ng-container>
        <ng-container matColumnDef="description">
          <th *matHeaderCellDef mat-header-cell>Description</th>
          <td *matCellDef="let row" mat-cell class="small">{{ row.description }}</td>
        </ng-container>
        <ng-container matColumnDef="totalRows">
          <th *matHeaderCellDef mat-header-cell class="numeric">Total Rows</th>
          <td *matCellDef="let row" mat-cell class="numeric">
            @if (row.status === 'failed') {
              <em class="failed">Failed</em>
            } @else {
              {{ row.totalRows | figure }}
              @if (row.estimatedCount) {
                <span class="small">est.</span>
              }
            }
          </td>
        </ng-container>
        <ng-container matColumnDef="orphanedRows">
          <th *matHeaderCellDef mat-header-cell class="numeric">Orphaned Rows</th>
          <td *matCellDef="let row" mat-cell class="numeric">
            @if (row.orphanedRows === null) {
              <span class="small">—</span>
            } @else {
              <span [class.text-danger]="row.orphanedRows > 0">
                {{ row.orphanedRows | figure }}
                @if (row.estimatedOrphans) {
                  est.
                }
              </span>
            }
          </td>
        </ng-container>
        <ng-container matColumnDef="percentage">
          <th *matHeaderCellDef mat-header-cell class="numeric">%</th>
          <td *matCellDef="let row" mat-cell class="numeric">
            <span [class.text-danger]="!['—', '0.0%'].includes(row.percentage)">{{ row.percentage }}</span>
          </td>
        </ng-container>
        <tr *matHeaderRowDef="displayedColumns; sticky: true" mat-header-row></tr>
        <tr *matRowDef="let row; columns: displayedColumns" mat-row></tr>
      </table>
    </qlv-table>
  `,
  styles: `
    .small {
      color: var(--on-surface-dim);
      font-size: var(--text-sm);
    }
    .failed {
      /* --warning is too light for text. */
      color: #a34700;
    }
  `,
})
export class OrphanAuditTableComponent {
  /**
   * Shown in the order given, as nothing here sorts. The percentage cell compares finished text,
   * so 1 orphan among 10,000 rows (0.01 %, written "0.0%") leaves that cell plain while the orphan
   * count of 1 is still coloured.
   */
  readonly rows = input.required<readonly OrphanAuditRow[]>();
  /**
   * Becomes the `aria-label` of the table, which has no visible caption to tell one kind of tables
   * from another.
   */
  readonly label = input.required<string>();

  /**
   * Used by both the header row and the data rows, and sets the order of the columns. A name
   * without a matching `matColumnDef` in the template makes the table throw when it renders.
   */
  protected readonly displayedColumns = ['table', 'description', 'totalRows', 'orphanedRows', 'percentage'];
}
