/*
 * Fetches the server's log when the page is created and lists it with date, level and content. The
 * loader turns a whole entry into text once, and that one string then serves the cell, its tooltip
 * and the dialog that shows the entry in full.
 */
import { Component, inject, resource } from '@angular/core';
import { MatTableModule } from '@angular/material/table';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import { TableComponent } from '#app/kit/tables/table.component';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { DvIconButtonComponent } from '#app/kit/dv/icons/dv-icon-button.component';
import { Loaded } from '#app/kit/state/loaded.component';
import { AdminLogEntryComponent } from './admin-log-entry.component';

/**
 * What the table needs of an entry. The date and level stand apart for their own columns, though
 * the text contains them as well.
 */
interface LogRow {
  /**
   * Shown just as the service sends it, without conversion to another format or time zone.
   */
  timestamp: string;
  level: string;
  /** The whole entry as text. */
  data: string;
}

/** Lists the latest entries of the service's log. */
@Component({
  selector: 'qlv-admin-log',
  imports: [DvIconButtonComponent, Loaded, MatTableModule, TableComponent],
  template: `
    <h1>Server log</h1>
    <qlv-loaded>
      <ng-template let-rows [of]="log">
        <qlv-table [sticky]="true" [empty]="!rows.length" [margin]="false">
          <table mat-table aria-label="Server log" [dataSource]="rows">
            <ng-container matColumnDef="timestamp">
              <th *matHeaderCellDef mat-header-cell>Date</th>
              <td *matCellDef="let row" mat-cell class="date">{{ row.timestamp }}</td>
            </ng-container>
            <ng-container matColumnDef="level">
              <th *matHeaderCellDef mat-header-cell>Level</th>
              <td *matCellDef="let row" mat-cell>{{ row.level }}</td>
            </ng-container>
            <ng-container matColumnDef="data">
              <th *matHeaderCellDef mat-header-cell>Data</th>
              <td *matCellDef="let row" mat-cell class="data" [title]="row.data">{{ row.data }}</td>
            </ng-container>
            <ng-container matColumnDef="actions" stickyEnd>
              <th *matHeaderCellDef mat-header-cell class="row-actions"><span class="sr-only">Actions</span></th>
              <td *matCellDef="let row" mat-cell class="row-actions">
                <dv-icon-button fontIcon="visibility" ariaLabel="View the entry" (onClick)="view(row)" />
              </td>
            </ng-container>
            <tr *matHeaderRowDef="columns; sticky: true" mat-header-row></tr>
            <tr *matRowDef="let row; columns: columns" mat-row></tr>
          </table>
          <span empty>No logs</span>
        </qlv-table>
      </ng-template>
    </qlv-loaded>
  `,
  styles: `
    :host {
      --page-width: 1000px;
    }
    td.date {
      white-space: nowrap;
    }
    .data {
      max-inline-size: min(700px, 50vw);
      overflow: hidden;
      text-overflow: ellipsis;
      white-space: nowrap;
    }
  `,
  host: { class: 'work-page' },
})
export class AdminLogComponent {
  private readonly admin = inject(AdminApi);
  private readonly dialog = inject(DialogService);

  /**
   * These names have to match the `matColumnDef` names in the template, or the table throws an
   * error. Their order is the order of the columns, for the header and the rows alike.
   */
  protected readonly columns = ['timestamp', 'level', 'data', 'actions'];
  /**
   * Without params the loader runs once at the start, and again only on a reload.
   */
  protected readonly log = resource({
    loader: async (): Promise<LogRow[]> => {
      const entries = await this.admin.getServerLog();
      // Keeps the service's order. The indent of 4 puts each property on a line of its own: the
      // dialog keeps those lines, while the cell's `nowrap` folds them into one that is cut off at
      // the edge.
      return entries.map((entry) => ({
        timestamp: entry.timestamp,
        level: entry.level,
        data: JSON.stringify(entry, null, 4),
      }));
    },
  });

  /**
   * Passes the bare string, as the dialog injects its data as text and not as a row. The width is
   * half the window but at least 480px, or 95% of a window too narrow for that: 800px in a window
   * of 1600px, 480px in one of 700px, 380px in one of 400px.
   */
  protected view({ data }: LogRow): void {
    this.dialog.open(AdminLogEntryComponent, { data, width: 'max(50vw, min(480px, 95vw))', height: '70vh' });
  }
}
