import type { CertRecord } from '#app/core/net/endpoints/staff/certificate-records';

/** Several records of one level, of which only one may stay. */
interface DuplicateGroup {
  level: number;
  /** The records, the oldest first. */
  records: CertRecord[];
  /** Id of the record to keep; null until somebody has chosen. */
  selectedRecordId: number | null;
}

/** A pupil's certificate records, as a correction begins. */
export interface CertRecordsData {
  userId: number;
  currentRecords: CertRecord[];
  /** Records that the service suggests for missing levels. */
  newRecords: CertRecord[];
  /** The levels that have several records. */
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
