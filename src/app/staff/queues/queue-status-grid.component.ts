/*
 * Shows queue records as rows of an ag-grid and hands a chosen row back through `opened`. One
 * test, `hasFailures`, decides the warning sign, the row's class, the number in the header and
 * whether a row opens, so these agree with one another. The component loads nothing itself: its
 * refresh button emits `refresh`, and new rows come in through `queues`.
 */
import { Component, computed, input, output } from '@angular/core';
import type { ColDef, GridOptions, ICellRendererParams } from 'ag-grid-community';
import type { QueueStatus } from '#app/core/net/endpoints/staff/queue-records';
import { AgGridComponent } from '#app/kit/grids/ag-grid.component';
import { widthOfGrid } from '#app/staff/shown/width-of-grid';
import { failureCountOf } from './queue-figures';

/**
 * A missing row, or a queue without `jobCounts`, counts as having no failures.
 */
const hasFailures = (queue: QueueStatus | undefined): boolean => !!queue && failureCountOf(queue) > 0;

const stateLooks: Record<string, string> = {
  active: 'success',
  paused: 'warning',
  connectionTimeout: 'error',
  error: 'error',
};

/**
 * Builds elements and text nodes rather than HTML, so an id with "<" in it appears as written.
 */
function nameCell({ data }: ICellRendererParams<QueueStatus>): HTMLElement {
  const cell = document.createElement('span');
  if (hasFailures(data)) {
    const sign = cell.appendChild(document.createElement('span'));
    sign.className = 'sign';
    sign.textContent = '⚠ ';
  }
  cell.append(data?.id ?? '');
  return cell;
}

/**
 * A state that `stateLooks` doesn't list still shows its text, but its pill gets no class for a
 * colour.
 */
function stateCell({ value }: ICellRendererParams<QueueStatus, string>): HTMLElement {
  const pill = document.createElement('span');
  pill.className = `pill ${stateLooks[value ?? ''] ?? ''}`;
  pill.textContent = value ?? '';
  return pill;
}

/**
 * The grid reads the dots in `field` as a path, so `count('failed', …)` shows `jobCounts.failed`.
 */
const count = (name: string, headerName: string, width: number, style?: ColDef<QueueStatus>['cellStyle']): ColDef => ({
  field: `jobCounts.${name}`,
  headerName,
  width,
  type: 'numeric',
  cellStyle: style,
});

/**
 * The window is measured once, when the module loads, so resizing it later doesn't change the
 * width of the first column.
 */
const columnDefs: ColDef[] = [
  {
    field: 'id',
    headerName: 'Queue',
    width: window.innerWidth < 600 ? 180 : 350,
    filter: 'agTextColumnFilter',
    // Sorts as people do, with "b" before "C"; plain string comparison would put capitals first.
    comparator: (one: string, other: string) => one.localeCompare(other),
    cellRenderer: nameCell,
    // The sign beside the name comes and goes, though the name stays the same.
    equals: () => false,
  },
  { field: 'state', headerName: 'State', width: 175, cellRenderer: stateCell },
  count('completed', 'Completed', 110),
  count('failed', 'Failed', 90, ({ value }) =>
    value > 0 ? { color: 'var(--text-danger)', fontWeight: 700 } : { color: 'var(--text-dim)', fontWeight: 400 },
  ),
  count('active', 'Active', 90, ({ value }) =>
    value > 0 ? { color: 'var(--dv-alert-info-text)', fontWeight: 600 } : null,
  ),
  count('waiting', 'Waiting', 90),
  count('delayed', 'Delayed', 90),
  count('remaining', 'Remaining', 105),
];

/** Lists all queues with their jobs by state. A click or Enter opens a queue that has failed jobs. */
@Component({
  selector: 'qlv-queue-status-grid',
  imports: [AgGridComponent],
  template: `
    <qlv-ag-grid
      ariaLabel="Queue Status"
      [style.max-inline-size.px]="tableWidth"
      [columnDefs]="columnDefs"
      [defaultColDef]="defaultColDef"
      [rowData]="queues()"
      [rowClassRules]="rowClassRules"
      [gridOptions]="gridOptions"
      [autoHeight]="false"
      [showRefresh]="true"
      [refreshing]="loading()"
      (refresh)="refresh.emit()"
    >
      <h2 title>Queue Status</h2>
      <span header class="cluster">
        @if (failureCount(); as count) {
          <span class="badge">{{ count }} {{ count === 1 ? 'queue' : 'queues' }} with failures</span>
        }
        <span class="text-dim">Click a row with failures to see details</span>
      </span>
    </qlv-ag-grid>
  `,
  styleUrl: './queue-status-grid.component.scss',
})
export class QueueStatusGridComponent {
  readonly queues = input.required<QueueStatus[]>();
  readonly loading = input(false);
  readonly refresh = output<void>();
  readonly opened = output<QueueStatus>();

  protected readonly failureCount = computed(() => this.queues().filter(hasFailures).length);
  protected readonly columnDefs = columnDefs;
  /**
   * Comes to 1102 pixels in a wide window: 1100 for the columns and 2 for the borders. A column
   * without `width` would count as 0 and make the table too narrow.
   */
  protected readonly tableWidth = widthOfGrid(columnDefs);
  protected readonly defaultColDef: ColDef = { sortable: true, resizable: true, suppressMovable: true };
  /**
   * The grid checks these rules again when a row's data changes, so a row loses its old class once
   * its failures are gone.
   */
  protected readonly rowClassRules = {
    'has-failures': ({ data }: { data?: QueueStatus }) => hasFailures(data),
    'no-failures': ({ data }: { data?: QueueStatus }) => !hasFailures(data),
  };
  protected readonly gridOptions: GridOptions<QueueStatus> = {
    // Lets the grid match new records to the rows it has, so a refresh updates rows instead of
    // replacing them. Ids must therefore be unique.
    getRowId: ({ data }) => data.id,
    onCellClicked: ({ data }) => this.open(data),
    onCellKeyDown: ({ data, event }) => {
      if ((event as KeyboardEvent | null)?.key === 'Enter') this.open(data);
    },
  };

  /**
   * Clicks and Enter both end here, so a row without failures ignores both.
   */
  private open(queue: QueueStatus | undefined): void {
    if (queue && hasFailures(queue)) this.opened.emit(queue);
  }
}
