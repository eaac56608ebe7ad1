/*
 * Lists the marketing codes with their usage, and lets staff add, change and delete them. Deletion
 * happens here, while adding and changing are left to a dialog that gets a callback. Both ways end
 * in `showCodes`, which brings the list up to date after the service has taken the change.
 */
import { Component, inject, resource } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatTableModule } from '@angular/material/table';
import { TableComponent } from '#app/kit/tables/table.component';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { DvIconButtonComponent } from '#app/kit/dv/icons/dv-icon-button.component';
import { FigurePipe } from '#app/kit/pipes/figure.pipe';
import { action } from '#app/kit/state/action';
import { Loaded } from '#app/kit/state/loaded.component';
import { showChange } from '#app/kit/state/reload-after-change';
import { MarketingApi, type MarketingCode } from '#app/commerce/subscriptions/api/marketing.api';
import { AdminWebinarEditComponent, type WebinarEditData } from './admin-webinar-edit.component';

/** Lists the codes that tell which marketing campaign led to a purchase. */
@Component({
  selector: 'qlv-admin-webinars',
  imports: [DvIconButtonComponent, FigurePipe, Loaded, MatButton, MatTableModule, TableComponent],
  template: `
    <div class="page-head">
      <h1>Marketing codes</h1>
      <button type="button" matButton="filled" (click)="edit()">New Marketing Code</button>
    </div>
    <qlv-loaded waitingText="Loading...">
      <ng-template let-codes [of]="codes">
        <qlv-table [empty]="!codes.length" [margin]="false">
          <table mat-table aria-label="Marketing codes" [dataSource]="codes" [trackBy]="byId">
            <ng-container matColumnDef="code">
              <th *matHeaderCellDef mat-header-cell>Code</th>
              <td *matCellDef="let code" mat-cell class="code">
                <b>{{ code.code }}</b>
              </td>
            </ng-container>
            <ng-container matColumnDef="description">
              <th *matHeaderCellDef mat-header-cell>Description</th>
              <td *matCellDef="let code" mat-cell>{{ code.description }}</td>
            </ng-container>
            <ng-container matColumnDef="count">
              <th *matHeaderCellDef mat-header-cell class="numeric">Usage Count</th>
              <td *matCellDef="let code" mat-cell class="numeric">{{ code.count | figure }}</td>
            </ng-container>
            <ng-container matColumnDef="actions" stickyEnd>
              <th *matHeaderCellDef mat-header-cell class="row-actions"><span class="sr-only">Actions</span></th>
              <td *matCellDef="let code" mat-cell class="row-actions">
                <dv-icon-button fontIcon="mode_edit" [ariaLabel]="'Edit ' + code.code" (onClick)="edit(code)" />
                <dv-icon-button
                  fontIcon="delete"
                  [ariaLabel]="'Delete ' + code.code"
                  [disabled]="remove.busy()"
                  (onClick)="remove(code)"
                />
              </td>
            </ng-container>
            <tr *matHeaderRowDef="columns" mat-header-row></tr>
            <tr *matRowDef="let row; columns: columns" mat-row></tr>
          </table>
          <span empty>No Codes</span>
        </qlv-table>
      </ng-template>
    </qlv-loaded>
  `,
  styles: `
    .code {
      max-inline-size: 24rem;
      font-family: 'Fira Code', monospace;

      b {
        overflow-wrap: break-word;
      }
    }
  `,
  host: { class: 'work-page' },
})
export class AdminMarketingComponent {
  private readonly api = inject(MarketingApi);
  private readonly dialog = inject(DialogService);

  /**
   * Has to name the template's `matColumnDef` entries; the order here is the order on the screen.
   */
  protected readonly columns = ['code', 'description', 'count', 'actions'];
  protected readonly codes = resource({ loader: () => this.api.listCodes() });
  /**
   * A fresh list consists of new objects. Tracking by id lets the table keep the rows of codes
   * that are still there, where comparing objects would draw them all again.
   */
  protected readonly byId = (_: number, { id }: MarketingCode) => id;

  /**
   * There is one busy state for the whole table, so during a deletion the delete buttons of all
   * rows are disabled.
   */
  protected readonly remove = action(async ({ id }: MarketingCode) => {
    // Declining ends the action before any request, and the list isn't loaded again.
    if (!window.confirm('Are you sure you want to delete that code?')) return;
    await this.api.deleteCode(id);
    // Reached only if the deletion succeeded: a rejected request leaves the action at the line
    // before, and the list stays as it was.
    await this.showCodes();
  });

  /** @param webinar the code to change; undefined to add one */
  protected edit(webinar?: MarketingCode): void {
    // The dialog awaits the promise from `saved` before it closes, so the callback must return it.
    // "New Marketing Code" calls this without an argument, and the undefined `webinar` tells the
    // dialog to add a code.
    const data: WebinarEditData = { webinar, saved: () => this.showCodes() };
    // With `disableClose`, Escape or a click beside the dialog doesn't throw away what was typed.
    // The selector puts the focus into the code field, the dialog's one input besides the
    // textarea.
    this.dialog.open(AdminWebinarEditComponent, { data, disableClose: true, width: '480px', autoFocus: 'input' });
  }

  /**
   * Makes the same request as the loader of `codes`. The two have to stay alike, or the list would
   * show something else after a change than when the page was opened.
   */
  private showCodes(): Promise<void> {
    return showChange(this.codes, () => this.api.listCodes());
  }
}
