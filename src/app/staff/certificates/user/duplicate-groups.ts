import type { CertRecord } from '#app/core/net/endpoints/staff/certificate-records';

/** Records of one level, of which one is to stay. */
interface DuplicateGroup {
  level: number;
  /** Oldest first. */
  records: CertRecord[];
  /** Null until it has been chosen. */
  selectedRecordId: number | null;
}

/** What a correction begins with. */
export interface CertRecordsData {
  userId: number;
  currentRecords: CertRecord[];
  /** What the service would add for the missing levels. */
  newRecords: CertRecord[];
  /** By level. */
  duplicateGroups: DuplicateGroup[];
}

export function findDuplicateGroups(records: readonly CertRecord[]): DuplicateGroup[] {
  const levels = new Map<number, CertRecord[]>();
  for (const record of records) levels.set(record.level, [...(levels.get(record.level) ?? []), record]);
  return [...levels]
    .filter(([, group]) => group.length > 1)
    .sort(([one], [other]) => one - other)
    .map(([level, group]) => ({
      level,
      records: group.sort((one, other) => one.timestamp - other.timestamp),
      selectedRecordId: null,
    }));
}
