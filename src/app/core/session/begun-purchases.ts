import type { StorageService } from '#app/core/storage/storage.service';

/** Keys that begin with this hold what the device knows of purchases that were begun on it. */
export const PURCHASE_KEY = 'seat_purchase_pending';

/** Holds what a visitor has filled in to buy for a school. */
export const SCHOOL_FORM_KEY = 'subscription';

/** Holds what tells the orders for schools of the present visitor from those of earlier ones. */
export const VISITOR_KEY = 'subscription_visitor';

interface BegunPurchase {
  /**
   * E-mail address of a new buyer. For others it is what is bought and the id of the organisation, joined by a hyphen.
   */
  email: string;
  /** Whether the purchase is hidden, because its buyer has gone. */
  left?: boolean;
}

/**
 * Hides the purchases of new buyers when somebody signs in or out: whoever resumed one would be signed in as its buyer.
 * The payments stay known, so that the buyer, who gives the address again, doesn't pay twice.
 * @param email of whoever is signed in now, whose own purchase still shows
 */
export async function leavePurchasesOfOthers(storage: StorageService, email?: string | null): Promise<void> {
  await Promise.all([storage.removeItem(SCHOOL_FORM_KEY), storage.removeItem(VISITOR_KEY)]);
  const keys = (await storage.getKeys()).filter((key) => key.startsWith(PURCHASE_KEY));
  for (const key of keys) {
    const purchase = await storage.getJson<BegunPurchase>(key);
    const isOthers = purchase?.email.includes('@') && purchase.email.toLowerCase() !== email?.toLowerCase();
    if (isOthers) await storage.storeJson(key, { ...purchase, left: true });
  }
}
