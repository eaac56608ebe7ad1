import type { StorageService } from './storage.service';

/** Ends the keys under which finished games lie that are not on the server yet. The user's id begins them. */
export const GAME_QUEUE_SUFFIX = '_gamespending';

const isGameQueue = (key: string) => key.endsWith(GAME_QUEUE_SUFFIX);

/** Forgets everything that the client keeps on this device, but for games that still have to be saved. */
export async function clearDevice(storage: StorageService): Promise<void> {
  for (const key of Object.keys(localStorage)) if (!isGameQueue(key)) localStorage.removeItem(key);
  const keys = await storage.getKeys();
  await Promise.all(keys.filter((key) => !isGameQueue(key)).map((key) => storage.removeItem(key)));
}
