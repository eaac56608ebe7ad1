import type { QueueStatus } from '#app/core/net/endpoints/staff/queue-records';

export const failureCountOf = ({ jobCounts }: QueueStatus): number => jobCounts?.failed ?? 0;

export const byFailures = (one: QueueStatus, other: QueueStatus): number =>
  failureCountOf(other) - failureCountOf(one) || one.id.localeCompare(other.id);

/** How far the lasting store holds the failures of the live one. */
type QueueSyncStatus = 'none' | 'empty' | 'synced' | 'partial';

/**
 * @param live failed jobs in the live store
 * @param kept records in the lasting one, also of jobs that have left the live one since
 * @param copied those of them whose jobs the live store still has
 */
export function syncStatusOf(live: number, kept: number, copied: number): QueueSyncStatus {
  if (!live && !kept) return 'none';
  if (!kept) return 'empty';
  return copied >= live ? 'synced' : 'partial';
}
