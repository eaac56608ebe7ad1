import type { QueueStatus } from '#app/core/net/endpoints/staff/queue-records';

export const failureCountOf = ({ jobCounts }: QueueStatus): number => jobCounts?.failed ?? 0;

export const byFailures = (one: QueueStatus, other: QueueStatus): number =>
  failureCountOf(other) - failureCountOf(one) || one.id.localeCompare(other.id);

/** Whether the failed jobs in the queues have been copied to the permanent store. */
type QueueSyncStatus = 'none' | 'empty' | 'synced' | 'partial';

/**
 * @param live number of failed jobs in the queues
 * @param kept number of records in the permanent store, some of whose jobs may have left the queues
 * @param copied number of those records whose jobs are still in the queues
 */
export function syncStatusOf(live: number, kept: number, copied: number): QueueSyncStatus {
  if (!live && !kept) return 'none';
  if (!kept) return 'empty';
  return copied >= live ? 'synced' : 'partial';
}
