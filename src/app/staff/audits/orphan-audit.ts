export interface OrphanAuditTableDef {
  name: string;
  type: 'log' | 'data';
  description: string;
}

/** What one job found out about one table. */
export interface OrphanAuditTableResult {
  table: string;
  type: string;
  description?: string;
  totalRows: number | null;
  /** The total is the database's own estimate. */
  estimatedCount?: boolean;
  /** Rows whose user is gone; of scans only. */
  orphanedRows?: number | null;
  /** Only a sample was scanned. */
  estimatedOrphans?: boolean;
  status?: 'success' | 'failed';
}

export interface OrphanAuditRun {
  ranAt?: string;
  /** Unix seconds; counts where `ranAt` is missing. */
  timestamp?: number;
  tables: OrphanAuditTableResult[];
}

/** A table as it is shown. */
export interface OrphanAuditRow extends Required<OrphanAuditTableResult> {
  /** Of orphans in the table; "—" before a scan. */
  percentage: string;
}

export function rowsOf(results: readonly OrphanAuditTableResult[]): OrphanAuditRow[] {
  return results
    .map(
      ({
        table,
        type,
        description = '',
        totalRows = null,
        estimatedCount = false,
        status = 'success',
      }): OrphanAuditRow => ({
        ...{ table, type, description, totalRows, estimatedCount, status },
        ...{ orphanedRows: null, estimatedOrphans: false, percentage: '—' },
      }),
    )
    .sort((one, other) => (other.totalRows ?? 0) - (one.totalRows ?? 0));
}

/** Rows without a result of the scan stay as they are. */
export function withOrphans(
  rows: readonly OrphanAuditRow[],
  scanned: readonly OrphanAuditTableResult[],
): OrphanAuditRow[] {
  return rows
    .map((row): OrphanAuditRow => {
      const result = scanned.find(({ table }) => table === row.table);
      if (!result) return row;
      const { orphanedRows = null, estimatedOrphans = false, status = 'success' } = result;
      const totalRows = result.totalRows || row.totalRows;
      const percentage = calcPercentage(totalRows, orphanedRows);
      return { ...row, orphanedRows, estimatedOrphans, status, totalRows, percentage };
    })
    .sort((one, other) => (other.orphanedRows ?? 0) - (one.orphanedRows ?? 0));
}

export const calcPercentage = (total: number | null, orphaned: number | null): string =>
  total === null || orphaned === null || total <= 0 ? '—' : `${((orphaned / total) * 100).toFixed(1)}%`;

/** The newest result stands last. */
export const mergeResult = (
  results: readonly OrphanAuditTableResult[],
  result: OrphanAuditTableResult,
): OrphanAuditTableResult[] => [...results.filter(({ table }) => table && table !== result.table), result];

/** In the order of the audit. */
export const incompleteTables = (
  tables: readonly OrphanAuditTableDef[],
  results: readonly OrphanAuditTableResult[],
): OrphanAuditTableDef[] =>
  tables.filter(({ name }) => !results.some(({ table, status }) => table === name && status === 'success'));

export function formatAuditDate({ ranAt, timestamp }: OrphanAuditRun): string | null {
  if (ranAt) return ranAt;
  return timestamp ? new Date(timestamp * 1000).toLocaleString() : null;
}
