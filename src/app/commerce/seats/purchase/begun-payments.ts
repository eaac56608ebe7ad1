import { inject, Service } from '@angular/core';
import { PURCHASE_KEY } from '#app/core/session/begun-purchases';
import { StorageService } from '#app/core/storage/storage.service';
import type { PendingPurchaseRecord } from './seat-purchase-records';

const keyOf = ({ lookupToken }: PendingPurchaseRecord) => `${PURCHASE_KEY}:${lookupToken}`;

/** After this time a payment that nobody has made is forgotten. */
export const UNPAID_LIFETIME_MS = 1_800_000;
/** As long as another tab may still offer what has been bought here. */
const DONE_LIFETIME_MS = 86_400_000;

/**
 * The payments that this device has begun, each kept by itself: no page and no tab overwrites what another one knows.
 * Only those without money, and those whose purchase is complete, are forgotten by age.
 */
@Service()
export class BegunPayments {
  private readonly storage = inject(StorageService);
  /** Where the browser keeps nothing, as in some frames, they last as long as the client runs. */
  private readonly here = new Map<string, PendingPurchaseRecord>();

  /** The newest first. */
  async all(): Promise<PendingPurchaseRecord[]> {
    const records = await this.stored().catch(() => [...this.here.values()]);
    const old = records.filter(isOld);
    for (const record of old) void this.forget(record);
    return records.filter((record) => !old.includes(record)).toSorted((a, b) => b.createdAt - a.createdAt);
  }

  /** Also for a page that may go in the next moment. */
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
    // The one record that earlier releases kept.
    if (!keys.includes(PURCHASE_KEY)) return known;
    // It doesn't tell what has become of the money.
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
