/*
 * Fetches the statuses of an event's organisations once, when the dialog opens, and does the
 * sorting and paging in the browser. The answer passes through a chain of computed signals: the
 * raw reply, the organisations with their status as text, and the rows of the current page. A new
 * sort order or page therefore recalculates only the last step and sends no request. Changing the
 * order also returns to page 1.
 */
import { Component, computed, inject, resource, signal } from '@angular/core';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { MatSortModule, type Sort } from '@angular/material/sort';
import { MatTableModule } from '@angular/material/table';
import { answerOf } from '#app/core/net/clients/answer-of';
import type { STATUS } from '#app/core/net/endpoints/tournament/viru-records';
import { ViruApi } from '#app/core/net/endpoints/tournament/viru.api';
import { AppStore } from '#app/core/state/app.store';
import { PaginatorComponent } from '#app/kit/tables/paginator.component';
import { TableComponent } from '#app/kit/tables/table.component';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { Loaded } from '#app/kit/state/loaded.component';
import { TableService } from '#app/kit/tables/table.service';

/**
 * JavaScript turns the numeric keys into strings, so a status held as text finds its name. The
 * "satisfies" part makes the compiler demand a name for every key of STATUS, while the partial
 * type admits that a look-up may find nothing. The names also serve as CSS classes in the styles
 * below: renaming one here without its rule there loses the colour.
 */
const statusNames: Partial<Record<string, string>> = {
  0: 'Invited',
  10: 'Rejected',
  11: 'Revoked',
  20: 'Accepted',
} satisfies Record<keyof typeof STATUS, string>;
/**
 * Also the limit above which the paginator appears: 100 organisations fit without it, 101 make two
 * pages.
 */
const pageSize = 100;

/** Lists every organisation that is invited to an event, and whether it has had its invitation. */
@Component({
  selector: 'qlv-viru-builder-orgstatuses',
  imports: [DialogComponent, Loaded, MatSortModule, MatTableModule, PaginatorComponent, TableComponent],
  template: `
    <qlv-dialog title="Org Statuses" [actions]="!!sql()">
      <qlv-loaded>
        <ng-template [of]="statuses">
          <qlv-table [empty]="!orgs().length" [margin]="false" [flat]="true">
            <table
              mat-table
              matSort
              aria-label="Org Statuses"
              [dataSource]="rows()"
              (matSortChange)="sort.set($event); page.set(1)"
            >
              <ng-container matColumnDef="id">
                <th *matHeaderCellDef mat-header-cell mat-sort-header>Id</th>
                <td *matCellDef="let org" mat-cell>{{ org.id }}</td>
              </ng-container>
              <ng-container matColumnDef="name">
                <th *matHeaderCellDef mat-header-cell mat-sort-header>Org name</th>
                <td *matCellDef="let org" mat-cell class="name" [title]="org.name">{{ org.name }}</td>
              </ng-container>
              <ng-container matColumnDef="status">
                <th *matHeaderCellDef mat-header-cell mat-sort-header>Status</th>
                <td *matCellDef="let org" mat-cell>
                  @if (statusNames[org.status]; as name) {
                    <span class="status" [class]="name">{{ org.status }} ({{ name }})</span>
                  } @else {
                    Not yet invited
                  }
                </td>
              </ng-container>
              <tr *matHeaderRowDef="columns" mat-header-row></tr>
              <tr *matRowDef="let row; columns: columns" mat-row></tr>
            </table>
            @if (orgs().length > pageSize) {
              <qlv-paginator [items]="orgs()" [pageSize]="pageSize" [(selectedPage)]="page" />
            }
            <span empty>The saved locations hold no organisation.</span>
          </qlv-table>
        </ng-template>
      </qlv-loaded>
      <div actions [innerHTML]="sql()"></div>
    </qlv-dialog>
  `,
  styles: `
    .name {
      max-inline-size: 20rem;
      overflow: hidden;
      text-overflow: ellipsis;
      white-space: nowrap;
    }
    .status {
      padding: var(--space-1) var(--space-2);
      border-radius: var(--radius-sm);
      background: color-mix(in srgb, var(--tone) 35%, var(--surface));
      white-space: nowrap;
    }
    .Invited {
      --tone: var(--warning);
    }
    .Rejected {
      --tone: var(--danger);
    }
    .Revoked {
      --tone: color-mix(in srgb, var(--warning), var(--danger));
    }
    .Accepted {
      --tone: var(--success);
    }
  `,
})
export class ViruBuilderOrgStatusesComponent {
  private readonly api = inject(ViruApi);
  private readonly store = inject(AppStore);
  private readonly tables = inject(TableService);
  private readonly viru = inject<{ id: number }>(MAT_DIALOG_DATA);

  protected readonly columns = ['id', 'name', 'status'];
  protected readonly pageSize = pageSize;
  protected readonly statusNames = statusNames;
  /**
   * An empty direction means unsorted. The table starts that way, and Material's sort headers
   * return to it after ascending and descending.
   */
  protected readonly sort = signal<Sort>({ active: '', direction: '' });
  protected readonly page = signal(1);

  protected readonly statuses = resource({
    // Needs a signed-in user, whose id goes along with the event's. The loader has no reactive
    // parameters, so a later change of user doesn't run it again.
    loader: () => answerOf(this.api.orgsStatusesForCustomComp(this.viru.id, this.store.user!.id)),
  });
  /** A text that the service may send along for the staff. */
  protected readonly sql = computed(() => (this.statuses.hasValue() ? this.statuses.value().sql : ''));
  /**
   * A missing status becomes an empty text, which has no name and is shown as "Not yet invited".
   * Status 0 must not end up there: "??" keeps it, giving "0" and thus "Invited", where "||" would
   * lose it.
   */
  protected readonly orgs = computed(() =>
    (this.statuses.value()?.data ?? []).map((org) => ({ ...org, status: String(org.status ?? '') })),
  );
  protected readonly rows = computed(() => {
    const { active, direction } = this.sort();
    // The sort below works in place. Without this copy it would reorder the array cached by the
    // other signal, and the order of the answer could not be restored when sorting is switched
    // off.
    const orgs = [...this.orgs()];
    // Ids are sorted as numbers, since in text order 10 would come before 9.
    if (direction) this.tables.sortBy2(active, active === 'id' ? 'number' : 'string', direction, orgs);
    // Pages count from 1: page 2 takes the indexes 100 to 199. Cutting comes after sorting, so the
    // order runs across all pages and not just within one.
    return orgs.slice((this.page() - 1) * pageSize, this.page() * pageSize);
  });
}
