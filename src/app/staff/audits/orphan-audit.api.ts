import { inject, Service } from '@angular/core';
import { DvApi } from '#app/core/net/clients/dv.api';
import type { OrphanAuditRun, OrphanAuditTableDef, OrphanAuditTableResult } from './orphan-audit';

const base = 'adm/orphan-audit';

/** Counts the rows of the service's tables, and those that a deleted user has left behind. Every call rejects when it fails. */
@Service()
export class OrphanAuditApi {
  private readonly dvApi = inject(DvApi);

  tables(): Promise<OrphanAuditTableDef[]> {
    return this.dvApi.call('GET', `${base}/tables`);
  }

  /** The latest run; none or one without tables before the first. */
  rowCounts(): Promise<Partial<OrphanAuditRun> | null> {
    return this.dvApi.call('GET', `${base}/row-counts`);
  }

  orphanScan(): Promise<Partial<OrphanAuditRun> | null> {
    return this.dvApi.call('GET', `${base}/orphan-scan`);
  }

  countTable(name: string): Promise<OrphanAuditTableResult> {
    return this.resultOf(name, this.dvApi.call('GET', `${base}/row-count/${encodeURIComponent(name)}`));
  }

  /** @param totalRows 0 when they haven't been counted */
  scanTable(name: string, totalRows: number): Promise<OrphanAuditTableResult> {
    const path = `${base}/orphan-scan/${encodeURIComponent(name)}`;
    return this.resultOf(name, this.dvApi.call('POST', path, { body: { totalRows } }));
  }

  /** Takes the place of the run that is stored. */
  saveRowCounts(tables: readonly OrphanAuditTableResult[]): Promise<void> {
    return this.dvApi.call('POST', `${base}/row-counts/save`, { body: { tables } });
  }

  saveOrphanScan(tables: readonly OrphanAuditTableResult[]): Promise<void> {
    return this.dvApi.call('POST', `${base}/orphan-scan/save`, { body: { tables } });
  }

  /** A reply about anything else than this table is no result. */
  private async resultOf(name: string, reply: Promise<OrphanAuditTableResult | null>): Promise<OrphanAuditTableResult> {
    const result = await reply;
    if (result?.table !== name) throw new Error(`No result for the table ${name}`);
    return result;
  }
}
