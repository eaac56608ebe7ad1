/** Safari, and every browser on iPhones and iPads. */
const isWebKit = () => /AppleWebKit/.test(navigator.userAgent) && !/Chrom|Android/.test(navigator.userAgent);

/**
 * WebKit sets a page aside that was left, for the way back. If the page was writing to a database, that one answers
 * nobody any more. So whatever is under way ends with the page: mostly copies of what the service has. Finished games
 * are noted in local storage first.
 */
export function endTransactionsWithPage(): void {
  if (!isWebKit() || !('IDBDatabase' in globalThis)) return;
  const { prototype } = IDBDatabase;
  const begin = prototype.transaction;
  const underWay = new Set<IDBTransaction>();
  let isAside = false;
  prototype.transaction = function (this: IDBDatabase, ...how: Parameters<typeof begin>) {
    const transaction = begin.apply(this, how);
    if (isAside) transaction.abort();
    else underWay.add(transaction);
    for (const end of ['complete', 'abort']) transaction.addEventListener(end, () => underWay.delete(transaction));
    return transaction;
  };
  addEventListener('pagehide', ({ persisted }) => {
    if (!persisted) return;
    isAside = true;
    for (const transaction of underWay) {
      try {
        transaction.abort();
      } catch {
        // It has just ended by itself.
      }
    }
  });
  addEventListener('pageshow', () => (isAside = false));
}
