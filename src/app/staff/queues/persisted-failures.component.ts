import { Component, computed, effect, inject, input, linkedSignal, output, resource, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatSelectModule } from '@angular/material/select';
import { MatTooltip } from '@angular/material/tooltip';
import type { CellClickedEvent, ColDef, ICellRendererParams, SuppressKeyboardEventParams } from 'ag-grid-community';
import { NoticesService } from '#app/core/display/notices.service';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import type { PersistedFailure, QueueStatus } from '#app/core/net/endpoints/staff/queue-records';
import { DvIconButtonComponent } from '#app/kit/dv/icons/dv-icon-button.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { FromUnixPipe } from '#app/kit/pipes/from-unix.pipe';
import { secondPress } from '#app/kit/presses/press-guard';
import { ReasonDirective } from '#app/kit/presses/reason.directive';
import { action } from '#app/kit/state/action';
import { keptValue } from '#app/kit/state/kept-value';
import { AgGridComponent } from '#app/kit/grids/ag-grid.component';
import { AgGridService } from '#app/kit/grids/ag-grid.service';
import { widthOfGrid } from '#app/staff/shown/width-of-grid';
import { failureCountOf, syncStatusOf } from './queue-figures';

const persistedFailuresInfo = [
  'Persisted failures are a MySQL-backed snapshot of failed BullMQ jobs.',
  '',
  'How it works:',
  '• Press "Backfill from Redis" to copy current Redis failed jobs into MySQL.',
  '• The table hides jobs still in Redis by default — it only shows jobs cleared from Redis but safely stored in MySQL.',
  '• Use Re-run to re-queue a job. The MySQL record is deleted once re-queued.',
  '',
  'Sync status:',
  '• In sync — MySQL holds records for all current Redis failures.',
  '• Partial — some Redis failures are not yet in MySQL; run Backfill.',
  '• Not synced — Redis has failures but MySQL is empty; run Backfill.',
].join('\n');

interface Page {
  rows: PersistedFailure[];
  total: number;
  /** How many jobs "Re-run all" would run. It can be limited to a queue, but it includes jobs that the list hides. */
  totalToRun: number;
}

function rerunCell(_: ICellRendererParams<PersistedFailure>): HTMLElement {
  const button = document.createElement('button');
  button.type = 'button';
  button.className = 'dv-text-link';
  button.style.color = 'var(--mark-text)';
  button.textContent = 'Re-run';
  return button;
}

/** Lists the failed jobs that are kept permanently, page by page, with buttons to run them again. */
@Component({
  selector: 'qlv-persisted-failures',
  imports: [
    AgGridComponent,
    DvIconButtonComponent,
    DvIconComponent,
    FromUnixPipe,
    MatButton,
    MatCheckbox,
    MatSelectModule,
    MatTooltip,
    ReasonDirective,
  ],
  templateUrl: './persisted-failures.component.html',
  styleUrl: './persisted-failures.component.scss',
  host: { class: 'paper' },
})
export class PersistedFailuresComponent {
  private readonly admin = inject(AdminApi);
  private readonly notices = inject(NoticesService);

  /** The queues with their present numbers of jobs. */
  readonly queues = input.required<QueueStatus[]>();
  /** Says that jobs were put back into their queues. */
  readonly changed = output<void>();

  protected readonly info = persistedFailuresInfo;
  protected readonly pageSizeOptions = [10, 25, 50, 100, 500];

  /** Name of the chosen queue; empty for all queues. */
  protected readonly selectedQueue = signal('');
  protected readonly excludeRedis = signal(true);
  protected readonly pageSize = signal(10);
  /** Another choice above leads back to the first page. */
  protected readonly currentPage = linkedSignal(() => {
    this.selectedQueue();
    this.excludeRedis();
    this.pageSize();
    return 1;
  });
  protected readonly allQueueNames = computed(() =>
    this.queues()
      .map(({ id }) => id)
      .sort(),
  );

  private readonly loads = signal(0);
  private readonly syncs = signal(0);
  protected readonly page = resource({
    params: () => ({
      load: this.loads(),
      queue: this.selectedQueue() || null,
      limit: this.pageSize(),
      offset: (this.currentPage() - 1) * this.pageSize(),
      excludeRedis: this.excludeRedis(),
    }),
    loader: async ({ params: { queue, limit, offset, excludeRedis } }): Promise<Page> => {
      const [{ data, total }, all] = await Promise.all([
        this.admin.getPersistedFailuresPaginated(queue, limit, offset, excludeRedis),
        excludeRedis ? this.admin.getPersistedFailuresPaginated(queue, 1, 0, false) : null,
      ]);
      return { rows: data, total, totalToRun: all?.total ?? total };
    },
  });
  private readonly lastPage = keptValue(this.page);
  protected readonly persistedFailures = computed(() => this.lastPage()?.rows ?? []);
  protected readonly totalRecords = computed(() => this.lastPage()?.total ?? 0);
  protected readonly totalPages = computed(() => Math.max(1, Math.ceil(this.totalRecords() / this.pageSize())));
  protected readonly paginationLabel = computed(() => {
    if (!this.totalRecords()) return 'No records';
    const offset = (this.currentPage() - 1) * this.pageSize();
    return `Showing ${offset + 1}–${offset + this.persistedFailures().length} of ${this.totalRecords()}`;
  });

  protected readonly sync = resource({
    params: this.syncs,
    loader: async () => {
      // The last call leaves out the records whose jobs are still in Redis; only its total is of use.
      const [{ total }, { timestamp }, gone] = await Promise.all([
        this.admin.getMysqlFailedJobCount(),
        this.admin.getLastBackfill(),
        this.admin.getPersistedFailuresPaginated(null, 1),
      ]);
      return { total, copied: total - gone.total, lastBackfillAt: timestamp ? timestamp * 1000 : null };
    },
  });
  protected readonly figures = keptValue(this.sync);
  protected readonly redisFailedTotal = computed(() =>
    this.queues().reduce((sum, queue) => sum + failureCountOf(queue), 0),
  );
  protected readonly syncStatus = computed(() => {
    const figures = this.figures();
    // Says nothing until the figures of both stores are loaded.
    if (!figures || !this.queues().length) return 'none';
    return syncStatusOf(this.redisFailedTotal(), figures.total, figures.copied);
  });

  protected readonly selected = signal<readonly PersistedFailure[]>([]);
  /** What came of this action and the next two stands in the console only, as a warning: lint allows no messages. */
  protected readonly bulkRetrySelected = action(async () => {
    const ids = this.selected().map(({ id }) => id);
    const { queued, notFound } = await this.admin.bulkRetryPersistedFailures(ids);
    console.warn(`Bulk re-run: ${queued} queued, ${notFound} not found`);
    this.changed.emit();
  });
  protected readonly retryAll = action(async () => {
    const { queued, notFound } = await this.admin.retryAllPersistedFailures(this.selectedQueue() || null);
    console.warn(`Retry all: ${queued} queued, ${notFound} not found`);
    this.currentPage.set(1);
    this.changed.emit();
  });
  protected readonly anyRetrying = computed(() => this.bulkRetrySelected.busy() || this.retryAll.busy());
  /** Copies the failed jobs of all queues into the permanent store, whichever queue is chosen. */
  protected readonly backfillFromRedis = action(async () => {
    const { persisted, skipped } = await this.admin.backfillPersistedFailures();
    console.warn(`Backfill complete: ${persisted} persisted, ${skipped} skipped`);
    this.currentPage.set(1);
    this.reload();
  });
  protected readonly totalToRun = computed(() => this.lastPage()?.totalToRun ?? 0);
  /** Ids of the records whose jobs are being put back, or have been: their rows stay until the list is loaded again. */
  private readonly rerun = new Set<PersistedFailure['id']>();

  protected readonly columnDefs: ColDef[] = [
    inject(AgGridService).checkboxCol,
    { field: 'queueName', headerName: 'Queue', width: 200 },
    { field: 'jobId', headerName: 'Job ID', width: 180 },
    {
      field: 'errorMessage',
      headerName: 'Error',
      width: 300,
      tooltipField: 'errorMessage',
      cellStyle: { color: 'var(--text-danger)' },
    },
    {
      field: 'failedAt',
      headerName: 'Failed At',
      width: 210,
      cellDataType: false,
      valueFormatter: ({ value }) => (value ? new Date(value as string | number).toLocaleString() : ''),
    },
    {
      colId: 'action',
      headerName: 'Action',
      width: 80,
      sortable: false,
      cellRenderer: rerunCell,
      onCellClicked: ({ data }: CellClickedEvent<PersistedFailure>) => void this.retryPersistedFailure(data!),
      // A second press is ignored: the next job may have moved up to this row meanwhile. The grid's event for keys comes
      // too late to know one.
      suppressKeyboardEvent: ({ event, data }: SuppressKeyboardEventParams<PersistedFailure>) => {
        if (event.key === 'Enter' && data && !secondPress()) void this.retryPersistedFailure(data);
        return false;
      },
    },
  ];
  protected readonly tableWidth = widthOfGrid(this.columnDefs);
  protected readonly defaultColDef: ColDef = { sortable: true, resizable: true, suppressMovable: true };

  constructor() {
    // If the last page has lost all its rows, the list goes back to the page before.
    effect(() => {
      if (this.currentPage() > this.totalPages()) this.currentPage.set(this.totalPages());
    });
  }

  /** Runs a job again. Several can be on their way at a time, but each only once. */
  private async retryPersistedFailure({ id }: PersistedFailure): Promise<void> {
    if (this.rerun.has(id)) return;
    this.rerun.add(id);
    try {
      await this.admin.retryPersistedFailure(id);
      this.changed.emit();
    } catch (error) {
      console.error('Error retrying persisted failure:', errorToText(error));
      void this.notices.failure(error, { title: { key: 'failure.title' }, message: { key: 'failure.notDone' } });
      this.rerun.delete(id);
    }
  }

  /** Loads the page again, and the figures above it. */
  reload(): void {
    this.loads.update((loads) => loads + 1);
    this.syncs.update((syncs) => syncs + 1);
  }

  /** Loads the list again from its first page. The figures above it are loaded again only if that had failed. */
  protected onRefreshPersisted(): void {
    this.currentPage.set(1);
    this.loads.update((loads) => loads + 1);
    if (this.sync.error()) this.syncs.update((syncs) => syncs + 1);
  }

  protected goToPage(page: number): void {
    if (page >= 1 && page <= this.totalPages()) this.currentPage.set(page);
  }
}
