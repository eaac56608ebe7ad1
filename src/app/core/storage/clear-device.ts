import type { StorageService } from './storage.service';

/** Ends the keys under which finished games lie that are not on the server yet. The user's id begins them. */
export const GAME_QUEUE_SUFFIX = '_gamespending';
/** Begins the keys under which the scores of warm-ups lie that are not on the server yet. */
export const WARMUP_PREFIX = 'mtc-warmup/';
/** Begins the key under which a renewal waits that is paid for. The id of the organisation ends it. */
export const PAID_RENEWAL_KEY = 'paid_renewal_';
/** Under this key lies the language that a visitor has chosen; under the next, that of the signed-in user. */
export const VISITOR_LANGUAGE_KEY = 'lang';
export const USER_LANGUAGE_KEY = 'user_lang';

/** "did1" and "did2" make up the device's id. With a new one, it would seem to be another device. */
const deviceKeys = ['did1', 'did2', VISITOR_LANGUAGE_KEY];

const stays = (key: string) =>
  key.endsWith(GAME_QUEUE_SUFFIX) ||
  key.startsWith(WARMUP_PREFIX) ||
  key.startsWith(PAID_RENEWAL_KEY) ||
  deviceKeys.includes(key);

/**
 * Forgets what the client keeps on this device of its users, but for games that still have to be saved and renewals that
 * are paid for. What the device is known by stays too.
 */
export async function clearDevice(storage: StorageService): Promise<void> {
  try {
    for (const key of Object.keys(localStorage)) if (!stays(key)) localStorage.removeItem(key);
    const keys = await storage.getKeys();
    await Promise.all(keys.filter((key) => !stays(key)).map((key) => storage.removeItem(key)));
  } catch (failure) {
    // Where the browser forbids storage, nothing is kept.
    console.warn('The device could not be cleared', failure);
  }
}
