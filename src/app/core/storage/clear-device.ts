import { playKey } from './play2.store';
import type { StorageService } from './storage.service';

/** The end of the keys that hold finished games until the server has them. Before it stands the user's id. */
export const GAME_QUEUE_SUFFIX = '_gamespending';
/** The beginning of the keys that hold the scores of warm-ups until the server has them. */
export const WARMUP_PREFIX = 'mtc-warmup/';
/**
 * The beginning of the keys that hold renewals which are paid for, but not carried out. The organisation's id follows.
 */
export const PAID_RENEWAL_KEY = 'paid_renewal_';
/** The key of the language that a visitor has chosen. The next one holds that of the signed-in user. */
export const VISITOR_LANGUAGE_KEY = 'lang';
export const USER_LANGUAGE_KEY = 'user_lang';

/** The end of the keys that hold a learner's minutes of practice, which are sent with the games. */
const MINUTES_SUFFIX = playKey('', 'goalResults');

/** "did1" and "did2" make up the device's id. With a new one, it would seem to be another device. */
const deviceKeys = ['did1', 'did2', VISITOR_LANGUAGE_KEY];

const stays = (key: string) =>
  key.endsWith(GAME_QUEUE_SUFFIX) ||
  key.endsWith(MINUTES_SUFFIX) ||
  key.startsWith(WARMUP_PREFIX) ||
  key.startsWith(PAID_RENEWAL_KEY) ||
  deviceKeys.includes(key);

/**
 * Forgets what the client keeps on this device of its users, but for games that still have to be saved, with their
 * minutes, and renewals that are paid for. What the device is known by stays too.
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
