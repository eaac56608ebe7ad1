import type { StorageService } from '#app/core/storage/storage.service';
import { tabMemory } from '#app/core/storage/tab-memory';

/** Keys that begin with this hold what the device knows of purchases that were begun on it. */
export const PURCHASE_KEY = 'seat_purchase_pending';

/** Holds what a visitor has filled in to buy for a school. */
export const SCHOOL_FORM_KEY = 'subscription';

interface BegunPurchase {
  /**
   * E-mail address of a new buyer. For others it is what is bought and the id of the organisation, joined by a hyphen.
   */
  email: string;
}

/**
 * Forgets the begun purchases of other buyers when somebody signs in or out: whoever resumed one would be signed in as
 * its buyer.
 */
export async function forgetPurchasesOfOthers(
  storage: StorageService,
  email: string | null | undefined,
  orgId: number | undefined,
): Promise<void> {
  tabMemory.clear();
  await storage.removeItem(SCHOOL_FORM_KEY);
  const keys = (await storage.getKeys()).filter((key) => key.startsWith(PURCHASE_KEY));
  for (const key of keys) {
    const buyer = (await storage.getJson<BegunPurchase>(key))?.email.toLowerCase();
    const isOwn = buyer?.includes('@') ? buyer === email?.toLowerCase() : buyer?.endsWith(`-${orgId}`);
    if (!isOwn) await storage.removeItem(key);
  }
}
