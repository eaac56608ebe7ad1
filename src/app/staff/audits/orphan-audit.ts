export interface OrphanAuditTableDef {
  name: string;
  type: 'log' | 'data';
  description: string;
}

/** What one of the two jobs found out about one table. */
export interface OrphanAuditTableResult {
  table: string;
  type: string;
  description?: string;
  totalRows: number | null;
  /** True if the number of rows is only an estimate by the database. */
  estimatedCount?: boolean;
  /** Rows whose user is deleted. Only the search for orphans has this number. */
  orphanedRows?: number | null;
  /** True if only a sample of the rows was looked at. */
  estimatedOrphans?: boolean;
  status?: 'success' | 'failed';
}

export interface OrphanAuditRun {
  ranAt?: string;
  /** In Unix seconds; used if `ranAt` is missing. */
  timestamp?: number;
  tables: OrphanAuditTableResult[];
}

/** A table's results as a row on the screen. */
export interface OrphanAuditRow extends Required<OrphanAuditTableResult> {
  /** Share of orphans among the rows, or "—" before they have been searched for. */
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
        table,
        type,
        description,
        totalRows,
        estimatedCount,
        status,
        orphanedRows: null,
        estimatedOrphans: false,
        percentage: '—',
      }),
    )
    .sort((one, other) => (other.totalRows ?? 0) - (one.totalRows ?? 0));
}

/** Adds the orphans found to the rows. Tables without such a result stay as they are. */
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

/** Replaces the result of a table. The new one comes last. */
export const mergeResult = (
  results: readonly OrphanAuditTableResult[],
  result: OrphanAuditTableResult,
): OrphanAuditTableResult[] => [...results.filter(({ table }) => table && table !== result.table), result];

/** The tables that still have no good result, in the order of the audit. */
export const incompleteTables = (
  tables: readonly OrphanAuditTableDef[],
  results: readonly OrphanAuditTableResult[],
): OrphanAuditTableDef[] =>
  tables.filter(({ name }) => !results.some(({ table, status }) => table === name && status === 'success'));

export function formatAuditDate({ ranAt, timestamp }: OrphanAuditRun): string | null {
  if (ranAt) return ranAt;
  return timestamp ? new Date(timestamp * 1000).toLocaleString() : null;
}
