/*
 * Shows the classes in a sortable table with a switch in each row that saves its own setting. A
 * press on a column heading only stores the new sort in a signal; the rows are then computed again
 * from that signal and the bands input. The table itself does no sorting, and the switch column
 * can't be sorted by.
 */
import { Component, computed, input, signal } from '@angular/core';
import { MatSortModule, type Sort } from '@angular/material/sort';
import { MatTableModule } from '@angular/material/table';
import { TranslatePipe } from '@ngx-translate/core';
import type { BaselineBand } from '#app/game/stats/game.api';
import { TableComponent } from '#app/kit/tables/table.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { naturalOrder } from '#app/kit/tables/table-sorting';
import { BaselineCollectToggleComponent } from './baseline-collect-toggle.component';

/** Chooses for which classes gigs are collected. */
@Component({
  selector: 'qlv-baseline-settings',
  imports: [
    BaselineCollectToggleComponent,
    DvIconComponent,
    MatSortModule,
    MatTableModule,
    TableComponent,
    TranslatePipe,
  ],
  template: `
    <qlv-table [sticky]="true" [margin]="false" [empty]="!bands().length">
      <table
        mat-table
        matSort
        matSortDisableClear
        [attr.aria-label]="'PLAY.gigReport.settings' | translate"
        [dataSource]="rows()"
        (matSortChange)="sort.set($event)"
      >
        <ng-container matColumnDef="favourited">
          <th *matHeaderCellDef mat-header-cell mat-sort-header>
            <span class="sr-only">{{ 'PLAY.gigReport.favourite' | translate }}</span>
          </th>
          <td *matCellDef="let band" mat-cell>
            <dv-icon [svgIcon]="band.favourite ? 'star' : 'star-open'" />
            <span class="sr-only">{{ 'COMMON.yesOrNo' | translate: { yes: !!band.favourite } }}</span>
          </td>
        </ng-container>
        <ng-container matColumnDef="name">
          <th *matHeaderCellDef mat-header-cell mat-sort-header>{{ 'PLAY.gigReport.band' | translate }}</th>
          <td *matCellDef="let band" mat-cell>{{ band.name }}</td>
        </ng-container>
        <ng-container matColumnDef="collectToggle">
          <th *matHeaderCellDef mat-header-cell>
            <span class="sr-only">{{ 'PLAY.gigReport.collection' | translate }}</span>
          </th>
          <td *matCellDef="let band" mat-cell><qlv-baseline-collect-toggle [band]="band" /></td>
        </ng-container>
        <tr *matHeaderRowDef="columns; sticky: true" mat-header-row></tr>
        <tr *matRowDef="let row; columns: columns" mat-row></tr>
      </table>
      <span empty>{{ 'PLAY.gigReport.noBands' | translate }}</span>
    </qlv-table>
  `,
  styles: `
    :host {
      display: block;
    }
    .mat-column-favourited,
    .mat-column-collectToggle {
      inline-size: 1%;
    }
  `,
})
export class BaselineSettingsComponent {
  readonly bands = input.required<readonly BaselineBand[]>();

  /**
   * The ids must match the matColumnDef names. The sortable ones also arrive as active in the sort
   * event, so renaming a column means changing the comparison in rows too.
   */
  protected readonly columns = ['favourited', 'name', 'collectToggle'];
  /** Until the user sorts the table, the favourite classes come last. */
  protected readonly sort = signal<Sort>({ active: 'favourited', direction: 'asc' });
  /**
   * Depends on both the sort and the bands, so either change gives a new order.
   */
  protected readonly rows = computed(() => {
    const { active, direction } = this.sort();
    // Sorts a copy, because the input array belongs to the parent and is shared with the other
    // tab. The sort is stable: classes that compare as equal keep the order in which they came.
    return this.bands().toSorted((one, other) => {
      // Every active column other than the name falls to the favourite comparison. The booleans
      // become 1 and 0, so a favourite against another class gives 1 - 0 = 1 and goes after it.
      const order = active === 'name' ? naturalOrder(one.name, other.name) : +one.favourite - +other.favourite;
      // Negating turns that 1 into -1, which puts the favourite first. A tie stays a tie, so equal
      // classes aren't reversed. The template's matSortDisableClear keeps presses on a heading
      // switching between the two directions, without an unsorted state.
      return direction === 'desc' ? -order : order;
    });
  });
}
