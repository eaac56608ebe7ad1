/*
 * Keeps the state of a table example: its rows, its sorting and the fields for its inputs. After
 * the first render the rows come from a service that is imported on demand, and setting them has
 * the data source built anew. The same rows also feed the CSV download.
 */
import { afterNextRender, Component, computed, inject, signal, viewChild } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatSort, MatSortHeader } from '@angular/material/sort';
import {
  MatCell,
  MatCellDef,
  MatColumnDef,
  MatHeaderCell,
  MatHeaderCellDef,
  MatHeaderRow,
  MatHeaderRowDef,
  MatRow,
  MatRowDef,
  MatTable,
} from '@angular/material/table';
import { injectAsync } from '#app/core/platform/inject-async';
import { TableComponent } from '#app/kit/tables/table.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { FigurePipe } from '#app/kit/pipes/figure.pipe';
import { TableService } from '#app/kit/tables/table.service';
import { ExampleFieldsComponent, type ExampleField, type ExampleValue } from './example-fields.component';
import { AdminGuiExampleHolderComponent } from './admin-gui-example-holder.component';

/**
 * Serves both the template and the CSV download, so the two work from the same columns.
 */
const columns = ['name', 'image', 'speed'];
/**
 * The switches come in two lists because the text fields stickyHeight and toolbarHeight stand
 * between them.
 */
const firstSwitches = ['loading', 'empty', 'sticky'];
const lastSwitches = [
  'hasInfoIconsInHead',
  'clearHeader',
  'margin',
  'fullscreenLink',
  'downloadCsv',
  'flat',
  'borderRadius',
  'restricted',
];
/**
 * Returns a function to pass to map: ['title', 'icon'].map(field('text')) gives two text fields.
 * That function takes the name alone, so the index that map passes along is ignored.
 */
const field = (kind: ExampleField['kind']) => (name: string) => ({ name, kind });

@Component({
  selector: 'qlv-admin-gui-table',
  imports: [
    AdminGuiExampleHolderComponent,
    DvIconComponent,
    ExampleFieldsComponent,
    FigurePipe,
    MatButton,
    MatCell,
    MatCellDef,
    MatColumnDef,
    MatHeaderCell,
    MatHeaderCellDef,
    MatHeaderRow,
    MatHeaderRowDef,
    MatRow,
    MatRowDef,
    MatSort,
    MatSortHeader,
    MatTable,
    TableComponent,
  ],
  templateUrl: './admin-gui-table.component.html',
})
export class AdminGuiTableComponent {
  private readonly tables = inject(TableService);

  protected readonly columns = columns;
  /** Any list would do as an example; this one is at hand. */
  private readonly bots = injectAsync(() =>
    import('#app/play/modes/live/bots/bots.service').then((module) => module.BotsService),
  );
  private readonly rows = signal<readonly object[]>([]);
  /**
   * Runs again when the rows or the sort directive change. The sort query is declared further
   * down, which works because a computed runs only when it is first read, after the fields are
   * set. The spread makes a mutable copy and leaves the signal's readonly array alone.
   */
  protected readonly source = computed(() => this.tables.setupDatasource([...this.rows()], this.sort()));
  /**
   * Undefined until the view has been created.
   */
  private readonly sort = viewChild(MatSort);
  protected readonly fields: ExampleField[] = [
    ...['title', 'icon'].map(field('text')),
    ...firstSwitches.map(field('switch')),
    ...['stickyHeight', 'toolbarHeight'].map(field('text')),
    ...lastSwitches.map(field('switch')),
  ];
  protected readonly values = signal<Record<string, ExampleValue>>({
    title: 'Table title',
    icon: 'guitar',
    loading: false,
    empty: false,
    sticky: true,
    stickyHeight: 'calc(50vh - 50px)',
    hasInfoIconsInHead: false,
    clearHeader: false,
    margin: false,
    fullscreenLink: true,
    downloadCsv: true,
    flat: false,
    borderRadius: true,
    restricted: false,
  });
  /**
   * Null while the switch is off. The data keeps the order in which the rows were loaded, not the
   * one the table is sorted by.
   */
  protected readonly csv = computed(() =>
    this.values()['downloadCsv'] ? { data: this.rows(), title: 'Example title.csv', cols: columns } : null,
  );

  constructor() {
    // This callback runs in the browser only, so a render on the server would not import the
    // service. Until the promise resolves, the rows stay an empty list.
    afterNextRender(() => void this.bots().then(({ all }) => this.rows.set(all)));
  }
}
