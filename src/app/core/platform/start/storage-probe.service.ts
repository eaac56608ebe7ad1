import { inject, Service } from '@angular/core';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import { withTimeout } from '#app/core/platform/with-timeout';
import { UiStore } from '#app/core/state/ui.store';
import { StorageService } from '#app/core/storage/storage.service';

const PROBE_KEY = '__dv_storage_probe__';
const LIMIT_MS = 2000;
/**
 * How long a busy device's database may take to answer. The start doesn't wait so long, but until then the user isn't
 * told of a fault.
 */
const PATIENCE_MS = 10_000;

/** Tests at start-up whether the device keeps data; if it doesn't, the browser's local storage takes over. */
@Service()
export class StorageProbeService {
  private readonly storage = inject(StorageService);
  private readonly ui = inject(UiStore);
  private readonly reports = inject(ErrorReportService);
  private done = false;

  async probe(): Promise<void> {
    if (this.done) return;
    this.done = true;
    void this.hardenIndexedDbVersionChange();
    const proof = this.writeAndRead();
    try {
      await withTimeout(proof, 'storage probe', LIMIT_MS);
      this.note('probe_ok', { driver: this.driver });
    } catch (error) {
      console.warn('[StorageProbe] persistent storage unusable:', error);
      await this.fallBack();
      withTimeout(proof, 'storage', PATIENCE_MS).catch(() => this.ui.setStorageNotice(true));
      proof.then(
        () => this.ui.setStorageNotice(false),
        () => undefined,
      );
    }
  }

  /** The underlying store: calls of `StorageService` itself would wait longer than a start-up may. */
  private get database(): LocalForage {
    return this.storage.getStorage();
  }

  private get driver(): string {
    return this.database.driver() ?? 'none';
  }

  private async writeAndRead(): Promise<void> {
    const { database } = this;
    const value = String(Date.now());
    await database.setItem(PROBE_KEY, value);
    const read = await database.getItem(PROBE_KEY);
    await database.removeItem(PROBE_KEY);
    if (read !== value) throw new Error('storage probe read-back mismatch');
  }

  private async fallBack(): Promise<void> {
    let switched = true;
    try {
      await withTimeout(this.storage.useLocalStorage(), 'storage driver switch', LIMIT_MS);
    } catch (error) {
      switched = false;
      console.warn('[StorageProbe] failed to switch to localStorage driver:', errorToText(error));
    }
    this.ui.setStorageDegraded(true);
    this.reports.setTag('storage.degraded', 'true');
    this.note('fallback_to_localstorage', { switched, driver: this.driver }, 'warning');
  }

  /** Closes the database when another tab with a newer client needs to change it. */
  private async hardenIndexedDbVersionChange(): Promise<void> {
    try {
      const { database } = this;
      await database.ready();
      // The storage library has no public way to its connection.
      const { _dbInfo: info } = database as unknown as { _dbInfo?: { db?: IDBDatabase } };
      const db = info?.db;
      if (!db || typeof db.close !== 'function') return;
      db.onversionchange = () => {
        db.close();
        this.note('idb_versionchange_closed', {}, 'warning');
      };
    } catch (error) {
      console.warn('[StorageProbe] could not attach onversionchange:', errorToText(error));
    }
  }

  private note(message: string, data: Record<string, unknown>, level?: 'warning'): void {
    this.reports.addBreadcrumb({ category: 'storage', message, data, ...(level && { level }) });
  }
}
