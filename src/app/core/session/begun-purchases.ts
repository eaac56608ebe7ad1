import type { StorageService } from '#app/core/storage/storage.service';
import { tabMemory } from '#app/core/storage/tab-memory';

/** Keys that begin with this hold what the device knows of purchases that were begun on it. */
export const PURCHASE_KEY = 'seat_purchase_pending';

/** Holds what a visitor has filled in to buy for a school. */
export const SCHOOL_FORM_KEY = 'subscription';

/** Holds the number of the present visitor. It is in local storage, since nobody is to wait for a database here. */
const VISITOR_KEY = 'subscription_visitor';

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
  try {
    localStorage.removeItem(VISITOR_KEY);
  } catch {
    // Where the browser forbids storage, only the tab has known the number.
  }
  await storage.removeItem(SCHOOL_FORM_KEY);
  const keys = (await storage.getKeys()).filter((key) => key.startsWith(PURCHASE_KEY));
  for (const key of keys) {
    const purchase = await storage.getJson<BegunPurchase>(key);
    const isOthers = purchase?.email.includes('@') && purchase.email.toLowerCase() !== email?.toLowerCase();
    if (isOthers) await storage.storeJson(key, { ...purchase, left: true });
  }
}

/**
 * Tells the orders of the present visitor from those of earlier ones. The device forgets the number when somebody signs
 * in or out; a buyer who is at the checkout in another tab still has it there.
 */
export function visitorNumber(): number {
  let known = tabMemory.get<number>(VISITOR_KEY);
  try {
    known ??= Number(localStorage.getItem(VISITOR_KEY)) || null;
    if (!known) localStorage.setItem(VISITOR_KEY, String((known = Date.now())));
  } catch {
    // The tab alone keeps the number then.
  }
  const visitor = known ?? Date.now();
  tabMemory.set(VISITOR_KEY, String(visitor));
  return visitor;
}
