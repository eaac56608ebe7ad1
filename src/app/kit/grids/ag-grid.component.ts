import {
  Component,
  computed,
  DestroyRef,
  effect,
  type ElementRef,
  inject,
  input,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { AgGridAngular } from 'ag-grid-angular';
import type {
  CellFocusedEvent,
  CellMouseOutEvent,
  CellMouseOverEvent,
  CellPosition,
  CellValueChangedEvent,
  ColDef,
  GridApi,
  GridOptions,
  RowClassRules,
  RowSelectionOptions,
  SelectionColumnDef,
  TabToNextCellParams,
} from 'ag-grid-community';
import { CsvExport } from '#app/core/platform/csv-export';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { CsvButtonComponent } from '#app/kit/dialogs/frame/csv-button.component';
import { DvButtonOutlinedComponent } from '#app/kit/dv/buttons/dv-button-outlined.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { LocaleService } from '#app/kit/pipes/locale.service';
import { action } from '#app/kit/state/action';
import { gridTheme } from './ag-grid-setup';
import { AgGridService, selectionColumnId } from './ag-grid.service';
import {
  type GridHeaderAction,
  GridHeaderActionsComponent,
  type GridHeaderFilter,
} from './grid-header-actions.component';
import { numberDataType, numericColumn } from './grid-numbers';

/** Milliseconds for which "All changes saved" stands. */
const savedNoticeMs = 3000;
/**
 * Longer lists are sorted with less effort: their rows don't glide, few are drawn ahead, and the browser shows the
 * tips.
 */
const mostMovingRows = 500;

let grids = 0;

const columnDefaults: ColDef = {
  sortable: true,
  filter: true,
  suppressMovable: true,
  sortingOrder: ['desc', 'asc'],
  // Called for each key in a cell. What it changes may show in other cells, too; none is kept from the grid.
  suppressKeyboardEvent: ({ event, api }) => {
    if (event.key === 'Tab') api.stopEditing();
    api.refreshCells({ force: true });
    return false;
  },
};

function csvCell(value: unknown): string {
  return typeof value === 'number' ? String(value) : CsvExport.keepText(String(value ?? ''));
}

/** The frame around the data grid: title, save indicator, download and refresh, filters and actions. */
@Component({
  selector: 'qlv-ag-grid',
  imports: [
    AgGridAngular,
    CsvButtonComponent,
    DvButtonOutlinedComponent,
    DvIconComponent,
    GridHeaderActionsComponent,
    LoadingComponent,
    TranslatePipe,
  ],
  templateUrl: './ag-grid.component.html',
  styleUrl: './ag-grid.component.scss',
})
export class AgGridComponent<Row extends object = Record<string, unknown>> {
  private readonly service = inject(AgGridService);
  private readonly csv = inject(CsvExport);

  readonly columnDefs = input<ColDef[]>();
  readonly rowData = input<Row[] | null>();
  readonly gridOptions = input<GridOptions<Row>>();
  /** Cell renderers and editors by name. */
  readonly components = input<Record<string, unknown>>();
  readonly rowClassRules = input<RowClassRules<Row>>();
  readonly defaultColDef = input<ColDef>(columnDefaults);
  readonly hideTopRow = input(false);
  readonly showRefresh = input(false);
  readonly showCsvDownload = input(false);
  readonly basicCsvIcon = input(false);
  readonly refreshing = input(false);
  /** Lays the grid's own sign of waiting over the rows. */
  readonly loading = input<boolean>();
  readonly csvCols = input<ColDef[]>();
  readonly csvFileName = input<string>();
  /** A counter: each new value above 0 saves the list as a CSV file. */
  readonly exportCsv = input<number>();
  readonly suppressRowClickSelection = input(true);
  readonly autoHeight = input(true);
  readonly purpleHeader = input(false);
  readonly noXBorder = input(false);
  readonly noCellPadding = input(false);
  readonly removeRowOddBg = input(false);
  readonly matTypography = input(false);
  readonly sortHoverPreview = input(false);
  readonly headerActions = input<readonly GridHeaderAction[]>([]);
  readonly headerFilters = input<readonly GridHeaderFilter[]>([]);
  readonly selectedHeaderFilter = input<unknown>('');
  /** Changes that the screen is saving just now. */
  readonly saving = input<readonly unknown[]>([]);
  /** Further fields for cell renderers and editors. */
  readonly context = input<object>();
  /** Each new value has all rows drawn anew. */
  readonly triggerRedraw = input<unknown>();
  /** What screen readers call the grid. */
  readonly ariaLabel = input.required<string>();

  readonly cellValueChanged = output<CellValueChangedEvent<Row>>();
  readonly selectionChanged = output<Row[]>();
  readonly cellMouseOver = output<CellMouseOverEvent<Row>>();
  readonly cellMouseOut = output<CellMouseOutEvent<Row>>();
  readonly cellFocused = output<CellFocusedEvent<Row>>();
  readonly cellBlurred = output<CellFocusedEvent<Row>>();
  readonly refresh = output<void>();
  readonly headerFilterChange = output<unknown>();

  protected readonly theme = gridTheme;
  protected readonly columnTypes = computed(() => ({ numeric: numericColumn, ...this.gridOptions()?.columnTypes }));
  protected readonly dataTypes = numberDataType(inject(LocaleService), () => this.rowData() ?? []);
  protected readonly movesRows = computed(() => (this.rowData()?.length ?? 0) <= mostMovingRows);
  protected readonly selected = signal<Row[]>([]);
  protected readonly queue = signal<readonly unknown[]>([]);
  protected readonly isSaved = signal(false);
  protected readonly hintId = `qlv-ag-grid-${(grids += 1)}`;
  private readonly end = viewChild.required<ElementRef<HTMLElement>>('end');
  private api: GridApi<Row> | undefined;
  private savedTimer: ReturnType<typeof setTimeout> | undefined;
  /** Whether one of the changes that are being saved together has failed. */
  private hasFailed = false;

  private readonly selectionColumn = computed(() =>
    this.columnDefs()?.find(({ colId }) => colId === selectionColumnId),
  );
  protected readonly columns = computed(() => this.columnDefs()?.filter((column) => column !== this.selectionColumn()));
  protected readonly selectionColumnDef = computed(() => {
    const { colId: _, ...column } = this.selectionColumn() ?? {};
    return column as SelectionColumnDef;
  });
  /** Without it no row can be selected: the space bar would do that even where there are neither tick boxes nor clicks. */
  protected readonly rowSelection = computed<RowSelectionOptions<Row> | undefined>(() => {
    const [hasBoxes, byClick] = [!!this.selectionColumn(), !this.suppressRowClickSelection()];
    if (!hasBoxes && !byClick) return undefined;
    return {
      mode: 'multiRow',
      checkboxes: hasBoxes,
      headerCheckbox: hasBoxes,
      selectAll: 'filtered',
      enableClickSelection: byClick,
    };
  });
  protected readonly gridContext = computed(() => ({ componentParent: this, ...this.context() }));

  constructor() {
    this.service.reloadData$.pipe(takeUntilDestroyed()).subscribe(() => this.reloadData());
    this.service.reloadCells$.pipe(takeUntilDestroyed()).subscribe(() => this.reloadCells());
    inject(DestroyRef).onDestroy(() => clearTimeout(this.savedTimer));

    effect(() => {
      this.rowData();
      this.api?.deselectAll();
    });
    effect(() => {
      if ((this.exportCsv() ?? 0) > 0) void untracked(() => this.exportCsvFn());
    });
    effect(() => this.api?.setGridAriaProperty('label', this.ariaLabel()));
    effect(() => {
      this.triggerRedraw();
      this.api?.redrawRows();
    });
    let first = true;
    effect(() => {
      const saving = this.saving();
      // A grid that has only just opened doesn't say that all is saved.
      if (first) this.queue.set(saving);
      else untracked(() => this.setQueue(saving));
      first = false;
    });
  }

  addToSaveQueue(items: unknown): void {
    this.setQueue([...this.queue(), ...[items].flat()]);
  }

  /** @param failed the change was not saved, so nothing claims that it was */
  removeFromSaveQueue(items: unknown, failed = false): void {
    const done = [items].flat();
    this.setQueue(
      this.queue().filter((item) => !done.includes(item)),
      failed,
    );
  }

  readonly exportCsvFn = action(async (columns: ColDef[] | undefined = this.csvCols()) => {
    const text = this.api?.getDataAsCsv({
      columnKeys: columns?.flatMap(({ colId, field }) => colId ?? field ?? []),
      processCellCallback: ({ value }) => csvCell(value),
      processHeaderCallback: ({ api, column }) => csvCell(api.getDisplayNameForColumn(column, 'csv')),
      processGroupHeaderCallback: ({ api, columnGroup }) =>
        csvCell(api.getDisplayNameForColumnGroup(columnGroup, 'csv')),
    });
    if (text === undefined) return;
    await this.csv.downloadBlob(text, `${(this.csvFileName() || 'export').replace(/\.csv$/i, '')}.csv`);
  });

  reloadData(): void {
    this.api?.setGridOption('rowData', this.rowData());
  }

  reloadCells(): void {
    this.api?.refreshCells({ force: true });
  }

  protected ready(api: GridApi<Row>): void {
    this.api = api;
    api.setGridAriaProperty('label', this.ariaLabel());
    api.setGridAriaProperty('describedby', this.hintId);
  }

  protected selectionMoved(): void {
    this.selected.set(this.api?.getSelectedRows() ?? []);
    this.selectionChanged.emit(this.selected());
  }

  protected focusMoved(event: CellFocusedEvent<Row>): void {
    (event.rowIndex == null ? this.cellBlurred : this.cellFocused).emit(event);
  }

  /**
   * Leads the focus out of the grid, which Tab never does. A cell that is being changed, or an open filter, takes the
   * key for itself.
   */
  protected leave(event: Event): void {
    const from = event.target as Element;
    if (!from.isConnected || from.closest('.ag-cell-inline-editing, .ag-popup')) return;
    event.stopPropagation();
    this.end().nativeElement.focus();
  }

  /** Tab stays in its row: after the last cell comes the first. */
  protected readonly tabToNextCell = ({
    api,
    backwards,
    previousCellPosition: from,
  }: TabToNextCellParams<Row>): CellPosition => {
    const columns = api.getAllDisplayedColumns();
    const at = columns.indexOf(from.column);
    const next = columns.at((at + (backwards ? -1 : 1)) % columns.length) ?? from.column;
    return { ...from, column: next };
  };

  private setQueue(queue: readonly unknown[], failed = false): void {
    clearTimeout(this.savedTimer);
    this.hasFailed = failed || (this.hasFailed && this.queue().length > 0);
    this.queue.set(queue);
    this.isSaved.set(!queue.length && !this.hasFailed);
    if (this.isSaved()) this.savedTimer = setTimeout(() => this.isSaved.set(false), savedNoticeMs);
  }
}
