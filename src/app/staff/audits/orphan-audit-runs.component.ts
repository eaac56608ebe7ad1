import { Component, computed, DestroyRef, inject, input, type OnInit, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { action } from '#app/kit/state/action';
import {
  formatAuditDate,
  incompleteTables,
  mergeResult,
  type OrphanAuditRow,
  type OrphanAuditRun,
  type OrphanAuditTableDef,
  type OrphanAuditTableResult,
  rowsOf,
  withOrphans,
} from './orphan-audit';
import { OrphanAuditApi } from './orphan-audit.api';
import { OrphanAuditTableComponent } from './orphan-audit-table.component';

const confirmFullMessage =
  'This will scan all tables and may take 10-30 minutes. Only run during quiet periods to avoid replica load.\n\nContinue?';
const confirmFinishMessage = 'This will re-scan failed/missing tables. Only run during quiet periods.\n\nContinue?';

const now = () => new Date().toISOString();

/**
 * Runs the audit's two jobs, counting rows and looking for orphans, on one table after the other. The results are
 * stored after each table, so that a run can be finished later if it was interrupted.
 */
@Component({
  selector: 'qlv-orphan-audit-runs',
  imports: [MatButton, OrphanAuditTableComponent],
  templateUrl: './orphan-audit-runs.component.html',
  styleUrl: './orphan-audit-runs.component.scss',
  host: { class: 'stack' },
})
export class OrphanAuditRunsComponent implements OnInit {
  private readonly api = inject(OrphanAuditApi);

  readonly tableDefs = input.required<readonly OrphanAuditTableDef[]>();
  /** The stored results of both jobs when the screen opens. */
  readonly counts = input.required<Partial<OrphanAuditRun> | null>();
  readonly scan = input.required<Partial<OrphanAuditRun> | null>();

  /** The latest results of both jobs. */
  private readonly lastRowCountResults = signal<OrphanAuditTableResult[]>([]);
  private readonly lastOrphanScanResults = signal<OrphanAuditTableResult[]>([]);
  private readonly incompleteRowCounts = computed(() => incompleteTables(this.tableDefs(), this.lastRowCountResults()));
  private readonly incompleteOrphanScan = computed(() =>
    incompleteTables(this.tableDefs(), this.lastOrphanScanResults()),
  );
  protected readonly hasIncompleteRowCounts = computed(
    () => this.hasRowCounts() && this.incompleteRowCounts().length > 0,
  );
  protected readonly hasIncompleteOrphanScan = computed(
    () => this.lastOrphanScanResults().length > 0 && this.incompleteOrphanScan().length > 0,
  );

  protected readonly hasRowCounts = computed(() => this.lastRowCountResults().length > 0);

  private readonly rows = signal<readonly OrphanAuditRow[]>([]);
  protected readonly logTables = computed(() => this.rows().filter(({ type }) => type === 'log'));
  protected readonly dataTables = computed(() => this.rows().filter(({ type }) => type === 'data'));
  protected readonly rowCountsRanAt = signal<string | null>(null);
  protected readonly orphanScanRanAt = signal<string | null>(null);

  protected readonly isRunning = computed(() => this.countRows.busy() || this.scanOrphans.busy());
  protected readonly progressCurrent = signal('');
  protected readonly progressDone = signal(0);
  protected readonly progressTotal = signal(0);
  protected readonly progressPercent = computed(() =>
    Math.round((this.progressDone() / (this.progressTotal() || 1)) * 100),
  );
  protected readonly isUnsaved = signal(false);
  /**
   * True once the user has left the screen. Results that arrive later aren't stored, as they might overwrite those of
   * another run.
   */
  private isLeft = false;

  constructor() {
    inject(DestroyRef).onDestroy(() => (this.isLeft = true));
  }

  ngOnInit(): void {
    const [counts, scan] = [this.counts(), this.scan()];
    if (counts?.tables) this.setRowCountData({ ...counts, tables: counts.tables });
    if (scan?.tables) this.overlayOrphanData({ ...scan, tables: scan.tables });
  }

  protected runRowCounts(): void {
    if (!confirm(confirmFullMessage)) return;
    this.lastRowCountResults.set([]);
    void this.countRows(this.tableDefs());
  }

  protected finishRowCounts(): void {
    if (confirm(confirmFinishMessage)) void this.countRows(this.incompleteRowCounts());
  }

  protected runOrphanScan(): void {
    if (!confirm(confirmFullMessage)) return;
    this.lastOrphanScanResults.set([]);
    void this.scanOrphans(this.tableDefs());
  }

  protected finishOrphanScan(): void {
    if (confirm(confirmFinishMessage)) void this.scanOrphans(this.incompleteOrphanScan());
  }

  protected readonly countRows = action((tables: readonly OrphanAuditTableDef[]) =>
    this.runForTables(tables, async (table) => {
      const result = await this.api.countTable(table.name).catch(failedResult(table, null));
      if (this.isLeft) return;
      this.setRowCountData({ ranAt: now(), tables: mergeResult(this.lastRowCountResults(), result) });
      await this.api.saveRowCounts(this.lastRowCountResults());
    }),
  );

  protected readonly scanOrphans = action((tables: readonly OrphanAuditTableDef[]) =>
    this.runForTables(tables, async (table) => {
      const row = this.rows().find(({ table: name, status }) => name === table.name && status === 'success');
      const total = row?.totalRows ?? 0;
      const result = await this.api.scanTable(table.name, total).catch(failedResult(table, total));
      if (this.isLeft) return;
      this.overlayOrphanData({ ranAt: now(), tables: mergeResult(this.lastOrphanScanResults(), result) });
      await this.api.saveOrphanScan(this.lastOrphanScanResults());
    }),
  );

  /**
   * @param run does the job for one table and stores its result. If storing fails, the next table's result is stored
   * with it.
   */
  private async runForTables(
    tables: readonly OrphanAuditTableDef[],
    run: (table: OrphanAuditTableDef) => Promise<void>,
  ): Promise<void> {
    this.progressDone.set(0);
    this.progressTotal.set(tables.length);
    for (const table of tables) {
      if (this.isLeft) return;
      this.progressCurrent.set(table.name);
      try {
        await run(table);
        this.isUnsaved.set(false);
      } catch (failure) {
        console.warn(`The audit was not stored after ${table.name}:`, errorToText(failure));
        this.isUnsaved.set(true);
      }
      this.progressDone.update((done) => done + 1);
    }
  }

  /** Shows new counts. They hide the orphans found so far, until the results of that job are added again. */
  private setRowCountData(run: OrphanAuditRun): void {
    this.lastRowCountResults.set(run.tables);
    this.rowCountsRanAt.set(formatAuditDate(run));
    this.rows.set(rowsOf(run.tables));
  }

  private overlayOrphanData(run: OrphanAuditRun): void {
    this.lastOrphanScanResults.set(run.tables);
    this.orphanScanRanAt.set(formatAuditDate(run));
    this.rows.update((rows) => withOrphans(rows, run.tables));
  }
}

/** Makes the result of a table that failed, so that the run can go on with the next one. */
const failedResult =
  ({ name, type, description }: OrphanAuditTableDef, totalRows: number | null) =>
  (failure: unknown): OrphanAuditTableResult => {
    console.warn(`The table ${name} was not audited:`, errorToText(failure));
    return { table: name, type, description, totalRows, orphanedRows: null, estimatedOrphans: false, status: 'failed' };
  };
