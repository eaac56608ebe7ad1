/** Safari, and every browser on iPhones and iPads. */
const isWebKit = () => /AppleWebKit/.test(navigator.userAgent) && !/Chrom|Android/.test(navigator.userAgent);

/**
 * Ends the database transactions of a page that is left. WebKit keeps such a page in memory for the way back, and a
 * database that it was writing to would no longer answer any page. What is lost is mostly copies of what the service
 * has; finished games are noted in local storage first.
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
        // The transaction has just ended by itself.
      }
    }
  });
  addEventListener('pageshow', () => (isAside = false));
}
