import type { BandRecord } from './band-record';

const names = new Intl.Collator(undefined, { numeric: true, sensitivity: 'base' });

/** Class names arrive with ampersands escaped once or twice. */
export function formatCorrectBandName<T extends string | null | undefined>(name: T): T {
  return (name ? name.replaceAll('&amp;', '&').replaceAll('amp;', '') : name) as T;
}

/** A class as the server sends it, with real numbers and flags. */
export function normaliseBand<T extends Partial<BandRecord>>(band: T): T & BandRecord {
  return {
    ...band,
    id: Number(band.id),
    name: formatCorrectBandName(band.name ?? ''),
    wondeSync: Boolean(Number(band.wonde ?? 0)),
    userCount: Number(band.userCount ?? 0),
    shopLockEndTs: band.shopLockEndTs ? Number(band.shopLockEndTs) : null,
    hasShopLock: Boolean(band.hasShopLock) && String(band.hasShopLock) !== '0',
  } as T & BandRecord;
}

/** "2" before "10". */
export const byName = (first: Pick<BandRecord, 'name'>, second: Pick<BandRecord, 'name'>): number =>
  names.compare(first.name, second.name);

/** By name; classes without pupils come last. */
export function sortBands<T extends Pick<BandRecord, 'name' | 'userCount'>>(bands: readonly T[]): T[] {
  return bands.toSorted(
    (first, second) => Number(!first.userCount) - Number(!second.userCount) || byName(first, second),
  );
}
