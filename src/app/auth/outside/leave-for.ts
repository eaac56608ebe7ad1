/**
 * Leaves for a page of another site. The promise ends if the user turns back and finds this page as it was left, which
 * browsers keep in memory.
 */
export function leaveFor(address: URL): Promise<void> {
  const isBack = new Promise<void>((resolve) => addEventListener('pageshow', () => resolve(), { once: true }));
  location.assign(address.href);
  return isBack;
}
