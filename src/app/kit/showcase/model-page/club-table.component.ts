import { Component, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatSortModule, type Sort } from '@angular/material/sort';
import { MatTableModule } from '@angular/material/table';
import { TranslatePipe } from '@ngx-translate/core';
import { PaginatorComponent } from '#app/kit/tables/paginator.component';
import { TableComponent } from '#app/kit/tables/table.component';
import { DvIconButtonComponent } from '#app/kit/dv/icons/dv-icon-button.component';
import { FigurePipe } from '#app/kit/pipes/figure.pipe';
import { TableService } from '#app/kit/tables/table.service';
import type { Club } from './club.api';

const pageSize = 8;

/** Shows the clubs sorted and by pages; what is done with one is the page's business. */
@Component({
  selector: 'qlv-club-table',
  imports: [
    DvIconButtonComponent,
    FigurePipe,
    MatButton,
    MatSortModule,
    MatTableModule,
    PaginatorComponent,
    TableComponent,
    TranslatePipe,
  ],
  templateUrl: './club-table.component.html',
})
export class ClubTableComponent {
  private readonly tables = inject(TableService);

  readonly clubs = input.required<readonly Club[]>();
  readonly busy = input(false);

  readonly added = output<void>();
  readonly edited = output<Club>();
  readonly removed = output<Club>();

  protected readonly columns = ['name', 'day', 'places', 'speed', 'coins', 'actions'];
  protected readonly pageSize = pageSize;
  protected readonly sort = signal<Sort>({ active: '', direction: '' });
  /** The page of the table. A reload leaves it as it is, unless that page is gone. */
  protected readonly page = linkedSignal<number, number>({
    source: () => Math.max(1, Math.ceil(this.clubs().length / pageSize)),
    computation: (last, before) => Math.min(before?.value ?? 1, last),
  });
  protected readonly rows = computed(() => {
    const { active, direction } = this.sort();
    const clubs = [...this.clubs()];
    if (direction) this.tables.sortBy2(active, active === 'name' ? 'string' : 'number', direction, clubs);
    return clubs.slice((this.page() - 1) * pageSize, this.page() * pageSize);
  });

  /** A row that is loaded anew keeps its elements, and with them the keyboard's focus. */
  protected readonly byId = (_: number, { id }: Club) => id;
}
