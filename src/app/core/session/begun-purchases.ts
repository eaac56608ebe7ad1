import type { StorageService } from '#app/core/storage/storage.service';
import { tabMemory } from '#app/core/storage/tab-memory';

/** What this device knows of the purchases that it has begun lies under keys that begin so. */
export const PURCHASE_KEY = 'seat_purchase_pending';

interface BegunPurchase {
  /** The address of a new buyer; otherwise what is bought and the id of the organisation, joined by a hyphen. */
  email: string;
}

/** Whoever takes up a begun purchase enters as its buyer: it goes once somebody else signs in or out here. */
export async function forgetPurchasesOfOthers(
  storage: StorageService,
  email: string | null | undefined,
  orgId: number | undefined,
): Promise<void> {
  tabMemory.clear();
  const keys = (await storage.getKeys()).filter((key) => key.startsWith(PURCHASE_KEY));
  for (const key of keys) {
    const buyer = (await storage.getJson<BegunPurchase>(key))?.email.toLowerCase();
    const isOwn = buyer?.includes('@') ? buyer === email?.toLowerCase() : buyer?.endsWith(`-${orgId}`);
    if (!isOwn) await storage.removeItem(key);
  }
}
