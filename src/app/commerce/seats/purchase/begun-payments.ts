import { inject, Service } from '@angular/core';
import { PURCHASE_KEY } from '#app/core/session/begun-purchases';
import { StorageService } from '#app/core/storage/storage.service';
import { tabMemory } from '#app/core/storage/tab-memory';
import type { PendingPurchaseRecord } from './seat-purchase-records';

const tabKey = 'seat_purchases_begun';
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

  /** All remembered payments, the newest first. */
  async all(): Promise<PendingPurchaseRecord[]> {
    const stored = await this.stored().catch(() => []);
    const records = [...new Map([...ownTabs(), ...stored].map((record) => [record.lookupToken, record])).values()];
    const old = records.filter(isOld);
    for (const record of old) void this.forget(record);
    return records.filter((record) => !old.includes(record)).toSorted((a, b) => b.createdAt - a.createdAt);
  }

  /** Stores the record at once, because the page may be left in the next moment. */
  async keep(record: PendingPurchaseRecord): Promise<void> {
    tabMemory.set(tabKey, JSON.stringify([record, ...ownTabs(record)]));
    await this.storage.storeJsonAtOnce(keyOf(record), record).catch(() => undefined);
  }

  async forget(record: PendingPurchaseRecord): Promise<void> {
    tabMemory.set(tabKey, JSON.stringify(ownTabs(record)));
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

/**
 * The payments begun in this tab, except for one. Some browsers store nothing else, as in frames, and a device may be so
 * busy at a start that another store takes over, which doesn't know what the database holds.
 */
const ownTabs = (except?: PendingPurchaseRecord): PendingPurchaseRecord[] =>
  (tabMemory.get<PendingPurchaseRecord[]>(tabKey) ?? []).filter(
    ({ lookupToken }) => lookupToken !== except?.lookupToken,
  );

function isOld({ changedAt, progress }: PendingPurchaseRecord): boolean {
  const age = Date.now() - changedAt;
  return (progress === 'open' && age > UNPAID_LIFETIME_MS) || (progress === 'done' && age > DONE_LIFETIME_MS);
}
