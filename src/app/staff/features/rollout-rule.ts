/** Whether an organisation gets a feature at a rollout percentage, and why. */
export interface FeatureAccessResult {
  orgId: number;
  hasAccess: boolean;
  /** The checksum that decides; null for an organisation of the override list. */
  hashValue: number | null;
  /** From 0 to 99; null for an organisation of the override list. */
  percentileValue: number | null;
  isOverride: boolean;
  /** The percentage for which the result holds. */
  rolloutPercentage: number;
}

export interface AccessCounts {
  included: number;
  excluded: number;
  overridden: number;
  /** Share of the organisations with access, in per cent with two decimals. */
  actualPercentage: string;
}

export interface RequiredPercentageResult {
  orgId: number;
  isOverride: boolean;
  percentileValue: number | null;
  /** A rollout must be higher than this percentage to include the organisation. */
  requiredPercentage: string;
}

export interface MinimumPercentageResult {
  totalOrgs: number;
  overrideOrgs: number[];
  /** Figures of the organisations that aren't in the override list; null if all are. */
  calculated: {
    /** Rollouts above `requiredPercentage` include all organisations, those above `medianPercentage` half of them. */
    requiredPercentage: number;
    medianPercentage: number;
    minPercentile: number;
    maxPercentile: number;
    easiestOrgId: number;
    hardestOrgId: number;
  } | null;
}

let crc32Table: Uint32Array | undefined;

function makeCRC32Table(): Uint32Array {
  return Uint32Array.from({ length: 256 }, (_, byte) => {
    for (let bit = 0; bit < 8; bit++) byte = byte & 1 ? (byte >>> 1) ^ 0xedb88320 : byte >>> 1;
    return byte;
  });
}

/** The CRC-32 checksum, as in ZIP files, of a text's character codes. */
export function calculateCRC32(text: string): number {
  const table = (crc32Table ??= makeCRC32Table());
  let crc = 0xffffffff;
  for (let place = 0; place < text.length; place++) {
    crc = (crc >>> 8) ^ table[(crc ^ text.charCodeAt(place)) & 0xff];
  }
  return (crc ^ 0xffffffff) >>> 0;
}

const percentileOf = (orgId: number): number => calculateCRC32(String(orgId)) % 100;

/** @param overrideIds organisations that always have access */
export function featureAccess(
  orgId: number,
  rolloutPercentage: number,
  overrideIds: readonly number[],
): FeatureAccessResult {
  if (overrideIds.includes(orgId)) {
    return { orgId, hasAccess: true, hashValue: null, percentileValue: null, isOverride: true, rolloutPercentage };
  }
  const hashValue = calculateCRC32(String(orgId));
  const percentileValue = percentileOf(orgId);
  const hasAccess = percentileValue < rolloutPercentage;
  return { orgId, hasAccess, hashValue, percentileValue, isOverride: false, rolloutPercentage };
}

/**
 * Reads the ids in a list, in their order and with repetitions. Each piece counts as far as it begins with digits;
 * others are left out.
 */
export function parseOrgIds(text: string, separator: string | RegExp = /[\n,]+/): number[] {
  return text
    .split(separator)
    .map((piece) => Number.parseInt(piece, 10))
    .filter((id) => id > 0);
}

export function calculateBatchStats(results: readonly FeatureAccessResult[]): AccessCounts {
  const included = results.filter(({ hasAccess }) => hasAccess).length;
  return {
    included,
    excluded: results.length - included,
    overridden: results.filter(({ isOverride }) => isOverride).length,
    actualPercentage: ((included / results.length) * 100).toFixed(2),
  };
}

export function requiredPercentage(orgId: number, overrideIds: readonly number[]): RequiredPercentageResult {
  if (overrideIds.includes(orgId)) return { orgId, isOverride: true, percentileValue: null, requiredPercentage: '0' };
  const percentileValue = percentileOf(orgId);
  return { orgId, isOverride: false, percentileValue, requiredPercentage: percentileValue.toFixed(2) };
}

/** @param orgIds must have at least one id */
export function minimumPercentage(orgIds: readonly number[], overrideIds: readonly number[]): MinimumPercentageResult {
  const overrideOrgs = orgIds.filter((id) => overrideIds.includes(id));
  // Organisations with the same percentile stay in the order of the list.
  const others = orgIds
    .filter((id) => !overrideIds.includes(id))
    .map((id) => ({ id, percentile: percentileOf(id) }))
    .sort((one, other) => one.percentile - other.percentile);
  const easiest = others.at(0);
  const last = others.at(-1);
  if (!easiest || !last) return { totalOrgs: orgIds.length, overrideOrgs, calculated: null };

  const middle = Math.floor(others.length / 2);
  const median =
    others.length % 2 ? others[middle].percentile : (others[middle - 1].percentile + others[middle].percentile) / 2;
  const hardest = others.find(({ percentile }) => percentile === last.percentile) ?? last;
  return {
    totalOrgs: orgIds.length,
    overrideOrgs,
    calculated: {
      requiredPercentage: hardest.percentile,
      medianPercentage: median,
      minPercentile: easiest.percentile,
      maxPercentile: hardest.percentile,
      easiestOrgId: easiest.id,
      hardestOrgId: hardest.id,
    },
  };
}
