/*
 * Fetches the schools once when the page opens and shows each with a link to its page on the staff
 * site and a button to tick it off. Ticking one off reports its id to the service and then has the
 * whole list loaded again; the row isn't removed here, so it goes only when the service stops
 * returning that school. The buttons are disabled during both steps, so that nobody acts on a list
 * that is about to change.
 */
import { Component, inject, resource } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatTableModule } from '@angular/material/table';
import { environment } from '#env';
import type { MisChangedOrg } from '#app/core/net/endpoints/school/wonde-records';
import { WondeQlvoApi } from '#app/core/net/endpoints/school/wonde-qlvo.api';
import { TableComponent } from '#app/kit/tables/table.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { action } from '#app/kit/state/action';
import { Loaded } from '#app/kit/state/loaded.component';
import { reloadAfterChange } from '#app/kit/state/reload-after-change';

/**
 * Lists schools that are connected to their information system and have changed to another one. Staff tick them off
 * once they have dealt with them.
 */
@Component({
  selector: 'qlv-admin-wonde',
  imports: [DvIconComponent, Loaded, MatButton, MatTableModule, TableComponent],
  template: `
    <h1>Changed MIS data</h1>
    <qlv-loaded waitingText="Loading...">
      <ng-template let-orgs [of]="orgs">
        <qlv-table [empty]="!orgs.length" [margin]="false">
          <table mat-table aria-label="Changed MIS data" [dataSource]="orgs" [trackBy]="byId">
            <ng-container matColumnDef="orgId">
              <th *matHeaderCellDef mat-header-cell class="id">Org Id</th>
              <td *matCellDef="let org" mat-cell class="id">{{ org.id }}</td>
            </ng-container>
            <ng-container matColumnDef="name">
              <th *matHeaderCellDef mat-header-cell>Name</th>
              <td *matCellDef="let org" mat-cell>{{ org.name }}</td>
            </ng-container>
            <ng-container matColumnDef="actions">
              <th *matHeaderCellDef mat-header-cell><span class="sr-only">Actions</span></th>
              <td *matCellDef="let org" mat-cell>
                <div class="actions">
                  <a matButton target="_blank" rel="noopener" [href]="misPage + org.id">
                    <dv-icon matButtonIcon svgIcon="wonde2" />Go to Wonde Page
                  </a>
                  <!-- "this.orgs" is the resource; "orgs" alone is the list that it has loaded. -->
                  <button
                    type="button"
                    matButton
                    [disabled]="resolve.busy() || this.orgs.isLoading()"
                    (click)="resolve(org)"
                  >
                    <dv-icon matButtonIcon fontIcon="check" />Mark as resolved
                  </button>
                </div>
              </td>
            </ng-container>
            <tr *matHeaderRowDef="columns" mat-header-row></tr>
            <tr *matRowDef="let row; columns: columns" mat-row></tr>
          </table>
          <span empty>No MIS Changes</span>
        </qlv-table>
      </ng-template>
    </qlv-loaded>
  `,
  styles: `
    .id {
      inline-size: 100px;
    }
    td.id {
      font-family: 'Fira Code', monospace;
    }
    .actions {
      display: flex;
      flex-wrap: wrap;
      justify-content: end;
      column-gap: 40px;
      text-decoration: underline;
    }
  `,
  host: { class: 'work-page' },
})
export class AdminWondeComponent {
  private readonly api = inject(WondeQlvoApi);

  /**
   * Each name has to match a matColumnDef in the template, or the table throws. Their order here
   * is the order on the screen.
   */
  protected readonly columns = ['orgId', 'name', 'actions'];
  /**
   * Ends with a slash because the template appends the id: school 42 opens ".../orgid/42".
   */
  protected readonly misPage = `${environment.staffAdminSiteBase}/member/organisation/wonde/orgid/`;
  protected readonly orgs = resource({ loader: () => this.api.misChangedOrgs() });
  /**
   * A reload brings new objects for the same schools. Tracking them by id lets the table keep the
   * rows that are still there instead of building them again.
   */
  protected readonly byId = (_: number, { id }: MisChangedOrg) => id;

  /**
   * One action serves all rows, so while one school is being reported, the buttons of the others
   * are disabled too.
   */
  protected readonly resolve = action(async ({ id }: MisChangedOrg) => {
    // If this rejects, the reload is skipped and the school stays in the list for another try.
    await this.api.misUpdated(id);
    // This isn't awaited, so the action can end while the list is still loading. That is why the
    // button checks isLoading as well as busy.
    reloadAfterChange(this.orgs);
  });
}
