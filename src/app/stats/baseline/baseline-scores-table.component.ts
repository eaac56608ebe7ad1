import { Component, computed, input, output, signal } from '@angular/core';
import { MatSortModule, type Sort } from '@angular/material/sort';
import { MatTableModule } from '@angular/material/table';
import { TranslatePipe } from '@ngx-translate/core';
import type { BaselinePupilRow } from '#app/game/stats/baseline.service';
import { TableComponent } from '#app/kit/tables/table.component';
import { DvIconButtonComponent } from '#app/kit/dv/icons/dv-icon-button.component';

/**
 * The columns about gigs. The key of a heading's text ends with the column's own. A pupil without such a gig is sorted as
 * if the value were 0.
 */
const gigColumns = [
  { key: 'baselineScore', gig: 'baseline', shown: 'correct', sortedBy: 'correct' },
  { key: 'baselineDate', gig: 'baseline', shown: 'date', sortedBy: 'ts' },
  { key: 'latestScore', gig: 'last', shown: 'correct', sortedBy: 'correct' },
  { key: 'latestDate', gig: 'last', shown: 'date', sortedBy: 'ts' },
] as const;

/** The pupils of a class with their first and their latest gig: either the scores or the dates. */
@Component({
  selector: 'qlv-baseline-scores-table',
  imports: [DvIconButtonComponent, MatSortModule, MatTableModule, TableComponent, TranslatePipe],
  templateUrl: './baseline-scores-table.component.html',
  styles: `
    @media (width < 600px) {
      table.mat-mdc-table .mat-mdc-header-row > th,
      table.mat-mdc-table .mat-mdc-row > td {
        padding-inline: var(--space-2) 0;
      }
    }
  `,
})
export class BaselineScoresTableComponent {
  readonly users = input<readonly BaselinePupilRow[]>([]);
  readonly showDates = input(false);

  readonly viewUserChart = output<BaselinePupilRow>();

  protected readonly gigColumns = gigColumns;
  protected readonly displayedColumns = computed(() => [
    'first_name',
    ...(this.showDates() ? ['baselineDate', 'latestDate'] : ['baselineScore', 'latestScore']),
    'viewChart',
  ]);
  protected readonly sort = signal<Sort>({ active: 'baselineScore', direction: 'desc' });
  protected readonly rows = computed(() => {
    const { active, direction } = this.sort();
    const column = gigColumns.find(({ key }) => key === active);
    const figure = (pupil: BaselinePupilRow) => (column && Number(pupil[column.gig]?.[column.sortedBy])) || 0;
    return this.users().toSorted((one, other) => {
      const order = column ? figure(one) - figure(other) : one.first_name.localeCompare(other.first_name);
      return direction === 'desc' ? -order : order;
    });
  });
}
