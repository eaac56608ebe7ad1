/** Uses what a tab keeps until it is closed, also through a reload. Nothing comes back where the browser refuses it. */
export function inTab<T>(use: (storage: Storage) => T): T | undefined {
  try {
    return use(sessionStorage);
  } catch {
    return undefined;
  }
}
