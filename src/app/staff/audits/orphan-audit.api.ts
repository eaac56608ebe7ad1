import { inject, Service } from '@angular/core';
import { DvApi } from '#app/core/net/clients/dv.api';
import type { OrphanAuditRun, OrphanAuditTableDef, OrphanAuditTableResult } from './orphan-audit';

const base = 'adm/orphan-audit';

/**
 * Has the service count the rows of its tables, and those left behind by deleted users. Every call rejects when it
 * fails.
 */
@Service()
export class OrphanAuditApi {
  private readonly dvApi = inject(DvApi);

  tables(): Promise<OrphanAuditTableDef[]> {
    return this.dvApi.call('read', 'GET', `${base}/tables`);
  }

  /** The latest stored results; null or without tables if there are none. */
  rowCounts(): Promise<Partial<OrphanAuditRun> | null> {
    return this.dvApi.call('read', 'GET', `${base}/row-counts`);
  }

  orphanScan(): Promise<Partial<OrphanAuditRun> | null> {
    return this.dvApi.call('read', 'GET', `${base}/orphan-scan`);
  }

  countTable(name: string): Promise<OrphanAuditTableResult> {
    return this.resultOf(name, this.dvApi.call('read', 'GET', `${base}/row-count/${encodeURIComponent(name)}`));
  }

  /** @param totalRows number of rows in the table; 0 if they haven't been counted */
  scanTable(name: string, totalRows: number): Promise<OrphanAuditTableResult> {
    const path = `${base}/orphan-scan/${encodeURIComponent(name)}`;
    return this.resultOf(name, this.dvApi.call('read', 'POST', path, { body: { totalRows } }));
  }

  /** Stores the results of a run in place of the earlier ones. */
  saveRowCounts(tables: readonly OrphanAuditTableResult[]): Promise<void> {
    return this.dvApi.call('set', 'POST', `${base}/row-counts/save`, { body: { tables } });
  }

  saveOrphanScan(tables: readonly OrphanAuditTableResult[]): Promise<void> {
    return this.dvApi.call('set', 'POST', `${base}/orphan-scan/save`, { body: { tables } });
  }

  /** Rejects if the reply isn't about this table. */
  private async resultOf(name: string, reply: Promise<OrphanAuditTableResult | null>): Promise<OrphanAuditTableResult> {
    const result = await reply;
    if (result?.table !== name) throw new Error(`No result for the table ${name}`);
    return result;
  }
}
