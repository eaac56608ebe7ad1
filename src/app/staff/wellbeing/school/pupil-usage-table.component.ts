/*
 * Renders a table of pupils in the order in which the parent passes them; it neither sorts nor
 * filters. The number columns are generated from one list, which also sets their place between the
 * name and the last-played date. The all input changes only the title, the label and whether the
 * button for showing all pupils is there. Pressing that button just emits allWanted, and the
 * parent must then pass the longer list and set all.
 */
import { Component, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatTableModule } from '@angular/material/table';
import type { SchoolPupilUsage } from '#app/core/net/endpoints/staff/wellbeing-records';
import { TableComponent } from '#app/kit/tables/table.component';
import { shortDateTime } from '#app/staff/shown/staff-dates';
import { healthAddress } from '#app/staff/wellbeing/pieces/health-link';

/**
 * Each key is at once the field that is read, the column's id and its tracking key, so it must be
 * unique. A flagged column tints its cell only above zero: 2 late-night games are highlighted, 0
 * are not.
 */
const figureColumns: readonly { key: keyof SchoolPupilUsage; title: string; flagged?: boolean }[] = [
  { key: 'inSchoolMins', title: 'In-school mins' },
  { key: 'outSchoolMins', title: 'Out-of-school mins' },
  { key: 'totalMins', title: 'Total mins' },
  { key: 'activeDays', title: 'Active days' },
  { key: 'heavyTotalDays', title: 'Heavy-total days', flagged: true },
  { key: 'lateNightGames', title: 'Late-night games', flagged: true },
];

/** Lists pupils with how much they have played. Each name leads to the tool that examines a user. */
@Component({
  selector: 'qlv-pupil-usage-table',
  imports: [MatButton, MatTableModule, TableComponent],
  template: `
    <qlv-table [title]="all() ? 'All pupils' : 'Flagged pupils'" [sticky]="true" [margin]="false">
      @if (!all()) {
        <button toolbar-actions matButton="text" type="button" (click)="allWanted.emit()">Show all pupils</button>
      }
      <table
        mat-table
        [dataSource]="pupils()"
        [trackBy]="byId"
        [attr.aria-label]="all() ? 'All pupils' : 'Flagged pupils'"
      >
        <ng-container matColumnDef="name">
          <th *matHeaderCellDef mat-header-cell>Name</th>
          <td *matCellDef="let pupil" mat-cell>
            <a class="dv-text-link" target="_blank" rel="noopener noreferrer" [href]="addressOf(pupil.userId)"
              >{{ pupil.firstName }} {{ pupil.lastName }} ({{ pupil.username }})<span class="sr-only">
                (opens in new tab)</span
              ></a
            >
          </td>
        </ng-container>
        @for (column of figures; track column.key) {
          <ng-container [matColumnDef]="column.key">
            <th *matHeaderCellDef mat-header-cell class="numeric">{{ column.title }}</th>
            <td
              *matCellDef="let pupil"
              mat-cell
              class="numeric"
              [class.total]="column.key === 'totalMins'"
              [class.flagged]="column.flagged && pupil[column.key] > 0"
            >
              {{ pupil[column.key] }}
            </td>
          </ng-container>
        }
        <ng-container matColumnDef="lastPlayedAt">
          <th *matHeaderCellDef mat-header-cell class="numeric">Last played</th>
          <td *matCellDef="let pupil" mat-cell class="numeric">
            @if (pupil.lastPlayedAt) {
              {{ dateOf(pupil.lastPlayedAt) }}
            } @else {
              <span class="text-dim">Never</span>
            }
          </td>
        </ng-container>
        <tr *matHeaderRowDef="columns; sticky: true" mat-header-row></tr>
        <tr *matRowDef="let row; columns: columns" mat-row></tr>
      </table>
    </qlv-table>
  `,
  styles: `
    .total {
      font-weight: 700;
    }
    .flagged {
      background: color-mix(in srgb, var(--danger) 12%, var(--surface));
    }
  `,
})
export class PupilUsageTableComponent {
  /**
   * The parent owns the order and the choice of rows. What is passed here is shown as it is.
   */
  readonly pupils = input.required<SchoolPupilUsage[]>();
  /** True if all pupils are listed, not only those with a flag. */
  readonly all = input(false);

  /**
   * Carries no value. The table doesn't change its own rows, so nothing happens unless the parent
   * reacts.
   */
  readonly allWanted = output<void>();

  protected readonly figures = figureColumns;
  /**
   * These ids must match the matColumnDef names in the template, because the table throws for an
   * id without a definition. Deriving the middle part from figureColumns keeps both in step when a
   * column is added.
   */
  protected readonly columns = ['name', ...figureColumns.map(({ key }) => key), 'lastPlayedAt'];
  /**
   * Templates reach only members of the class, so imported functions need a field to be called
   * there.
   */
  protected readonly addressOf = healthAddress;
  protected readonly dateOf = shortDateTime;
  /**
   * Identifies rows by user, so a new array with the same pupils keeps their table rows instead of
   * building them again.
   */
  protected readonly byId = (_: number, { userId }: SchoolPupilUsage) => userId;
}
