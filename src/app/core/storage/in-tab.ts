/**
 * Works with the storage that a tab keeps until it is closed, also through reloads. Gives undefined where the browser
 * refuses it.
 */
export function inTab<T>(use: (storage: Storage) => T): T | undefined {
  try {
    return use(sessionStorage);
  } catch {
    return undefined;
  }
}
