/*
 * Shows the pupils it is given as a sortable table that draws more rows as the reader scrolls. The
 * input and the sort directive feed a data source, whose output becomes a signal again and goes
 * through `rowsAsScrolled` to the template. The state of a pupil's tables is a signal within the
 * row, so a cell can go from waiting to loaded without a new list.
 */
import { Component, computed, ElementRef, inject, input, viewChild, type WritableSignal } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { MatSort, MatSortModule } from '@angular/material/sort';
import { MatTableModule } from '@angular/material/table';
import { switchMap } from 'rxjs';
import type { JammingPupilRow } from '#app/core/net/endpoints/staff/admin-records';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { TableComponent } from '#app/kit/tables/table.component';
import { FigurePipe } from '#app/kit/pipes/figure.pipe';
import { TableService } from '#app/kit/tables/table.service';
import { rowsAsScrolled } from '#app/staff/shown/rows-as-scrolled';
import type { TableSpeed } from './jamming-speeds';

/**
 * The row from the service with what the table needs besides. Whoever builds it keeps hold of
 * `tables` and writes to it later; the table component just reads it.
 */
export interface JammingPupil extends JammingPupilRow {
  count: number;
  /** The tables that the pupil has chosen, or how far their loading is. */
  tables: WritableSignal<TableSpeed[] | 'waiting' | 'loading' | 'failed'>;
}

/** Lists pupils with the number of their Jamming games and their tables. The columns can be sorted. */
@Component({
  selector: 'qlv-jamming-table',
  imports: [FigurePipe, LoadingComponent, MatSortModule, MatTableModule, TableComponent],
  template: `
    <qlv-table [empty]="!pupils().length" [margin]="false" [sticky]="true">
      <table mat-table matSort aria-label="Jamming games" [dataSource]="list.rows()">
        <ng-container matColumnDef="first_name">
          <th *matHeaderCellDef mat-header-cell mat-sort-header>Name</th>
          <td *matCellDef="let pupil" mat-cell>{{ pupil.first_name }} {{ pupil.last_name }}</td>
        </ng-container>
        <ng-container matColumnDef="count">
          <th *matHeaderCellDef mat-header-cell mat-sort-header class="numeric">Games count</th>
          <td *matCellDef="let pupil" mat-cell class="numeric">{{ pupil.count | figure }}</td>
        </ng-container>
        <ng-container matColumnDef="tables">
          <th *matHeaderCellDef mat-header-cell mat-sort-header>Tables selected</th>
          <td *matCellDef="let pupil" mat-cell>
            @let tables = pupil.tables();
            @if (tables === 'loading') {
              <qlv-loading diameter="24" [mini]="true" />
            } @else if (tables === 'failed') {
              <span class="text-danger">Not loaded</span>
            } @else if (tables !== 'waiting') {
              <ul>
                @for (each of tables; track each.table) {
                  <li>
                    <strong>{{ each.table }}s</strong> : {{ each.speed }}
                  </li>
                }
              </ul>
            }
          </td>
        </ng-container>
        <tr *matHeaderRowDef="columns; sticky: true" mat-header-row></tr>
        <tr *matRowDef="let row; columns: columns" mat-row></tr>
      </table>
      <span empty>No data</span>
    </qlv-table>
  `,
  styles: `
    ul {
      columns: 2;
      margin: 0;
      padding: var(--space-2) 0;
      list-style: none;
      white-space: nowrap;
    }
    @media (width < 600px) {
      ul {
        columns: 1;
      }
    }
  `,
})
export class JammingTableComponent {
  private readonly tables = inject(TableService);

  readonly pupils = input.required<JammingPupil[]>();

  protected readonly columns = ['first_name', 'count', 'tables'];
  private readonly sort = viewChild(MatSort);
  /**
   * `viewChild` gives undefined until the view exists, so the source has to cope without a sort at
   * first. A change of the pupils or of the directive makes a new source.
   */
  private readonly dataSource = computed(() => {
    const source = this.tables.setupDatasource(this.pupils(), this.sort());
    // The usual accessor reads the property named like the column. For `tables` that would be the
    // signal itself, which has no useful order.
    source.sortingDataAccessor = (pupil, column) => {
      const tables = pupil.tables();
      // Sorts by how many tables were chosen: a pupil with 2, 3 and 10 counts as 3. While they are
      // waiting, loading or failed the pupil counts as 0, like one who chose none.
      if (column === 'tables') return Array.isArray(tables) ? tables.length : 0;
      // The name column shows both names but sorts by the first.
      return column === 'count' ? pupil.count : pupil.first_name;
    };
    return source;
  });
  /**
   * `switchMap` lets go of the old source when a new one comes. The empty start value is needed
   * because `toObservable` emits from an effect, later than the first read.
   */
  private readonly sorted = toSignal(toObservable(this.dataSource).pipe(switchMap((source) => source.connect())), {
    initialValue: [],
  });
  protected readonly list = rowsAsScrolled(this.sorted);

  constructor() {
    // The rows scroll in an element inside, and scroll events don't bubble. So the listener catches them on their way
    // in.
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // The target is the element that scrolled, not the host on which the listener sits.
    const drawMore = ({ target }: Event) => this.list.drawMore(target as HTMLElement);
    host.addEventListener('scroll', drawMore, { capture: true, passive: true });
  }
}
