import type { BandRecord } from './band-record';

const names = new Intl.Collator(undefined, { numeric: true, sensitivity: 'base' });

/** Corrects a class's name: the server escapes ampersands in it once or twice. */
export function formatCorrectBandName<T extends string | null | undefined>(name: T): T {
  return (name ? name.replaceAll('&amp;', '&').replaceAll('amp;', '') : name) as T;
}

/** Gives a class that the server sent real numbers and flags. */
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

/** Compares the names of two classes for sorting; "2" comes before "10". */
export const byName = (first: Pick<BandRecord, 'name'>, second: Pick<BandRecord, 'name'>): number =>
  names.compare(first.name, second.name);

/** Sorts classes by name; those without pupils come last. */
export function sortBands<T extends Pick<BandRecord, 'name' | 'userCount'>>(bands: readonly T[]): T[] {
  return bands.toSorted(
    (first, second) => Number(!first.userCount) - Number(!second.userCount) || byName(first, second),
  );
}
