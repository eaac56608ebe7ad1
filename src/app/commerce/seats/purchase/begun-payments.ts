import { inject, Service } from '@angular/core';
import { PURCHASE_KEY } from '#app/core/session/begun-purchases';
import { StorageService } from '#app/core/storage/storage.service';
import type { PendingPurchaseRecord } from './seat-purchase-records';

const keyOf = ({ lookupToken }: PendingPurchaseRecord) => `${PURCHASE_KEY}:${lookupToken}`;

/** A payment that was begun but not made is forgotten after this many milliseconds. */
export const UNPAID_LIFETIME_MS = 1_800_000;
/** A finished purchase is remembered for this many milliseconds, so that other tabs don't offer it again. */
const DONE_LIFETIME_MS = 86_400_000;

/**
 * Remembers the payments begun on this device. Each has an entry of its own, so no tab overwrites what another one
 * knows. Payments that were never made and finished purchases are forgotten after a while, all others only when the
 * service says so.
 */
@Service()
export class BegunPayments {
  private readonly storage = inject(StorageService);
  /** Holds the payments in memory for browsers that store nothing, as in some frames. */
  private readonly here = new Map<string, PendingPurchaseRecord>();

  /** All remembered payments, the newest first. */
  async all(): Promise<PendingPurchaseRecord[]> {
    const records = await this.stored().catch(() => [...this.here.values()]);
    const old = records.filter(isOld);
    for (const record of old) void this.forget(record);
    return records.filter((record) => !old.includes(record)).toSorted((a, b) => b.createdAt - a.createdAt);
  }

  /** Stores the record at once, because the page may be left in the next moment. */
  async keep(record: PendingPurchaseRecord): Promise<void> {
    this.here.set(record.lookupToken, record);
    await this.storage.storeJsonAtOnce(keyOf(record), record).catch(() => undefined);
  }

  async forget(record: PendingPurchaseRecord): Promise<void> {
    this.here.delete(record.lookupToken);
    await this.storage.removeItem(keyOf(record)).catch(() => undefined);
  }

  private async stored(): Promise<PendingPurchaseRecord[]> {
    const keys = (await this.storage.getKeys()).filter((key) => key.startsWith(PURCHASE_KEY));
    const records = await Promise.all(keys.map((key) => this.storage.getJson<PendingPurchaseRecord>(key)));
    const known = records.filter((record) => !!record);
    // Earlier releases kept a single record under the bare key: it gets an entry like the others.
    if (!keys.includes(PURCHASE_KEY)) return known;
    // Such a record doesn't say what has become of the money, so a card may have been given.
    const complete = known.map((record): PendingPurchaseRecord => ({
      ...{ progress: 'sent', changedAt: record.createdAt },
      ...record,
    }));
    await Promise.all(complete.map((record) => this.keep(record)));
    await this.storage.removeItem(PURCHASE_KEY);
    return complete;
  }
}

function isOld({ changedAt, progress }: PendingPurchaseRecord): boolean {
  const age = Date.now() - changedAt;
  return (progress === 'open' && age > UNPAID_LIFETIME_MS) || (progress === 'done' && age > DONE_LIFETIME_MS);
}
