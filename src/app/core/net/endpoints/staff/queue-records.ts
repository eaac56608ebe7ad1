import type { AdminPage } from './admin-records';

export type QueueJobCounts = Partial<
  Record<'completed' | 'failed' | 'active' | 'waiting' | 'delayed' | 'remaining', number>
>;

export interface QueueStatus {
  /** The queue's name. */
  id: string;
  /** "active", "paused", "connectionTimeout", "error" or another. */
  state: string;
  jobCounts?: QueueJobCounts;
}

/** A failed job in the live store. */
export interface FailedQueueJob {
  id: string | number;
  name: string;
  data?: unknown;
  failedReason?: string;
  stacktrace?: string | string[];
  attemptsMade?: number;
  /** Milliseconds, or a date as text. */
  finishedOn?: number | string;
}

/** A failed job in the lasting store. */
export interface PersistedFailure {
  id: number | string;
  queueName: string;
  jobId: string;
  errorMessage: string;
  failedAt?: number | string;
}

export type PersistedFailurePage = AdminPage<PersistedFailure>;

/** Jobs by id, or all whose error contains the text in any case. */
export type JobSelector = { ids: readonly FailedQueueJob['id'][] } | { reason: string };

export interface QueueRetryResult {
  success: number;
  failed: number;
}

export interface QueueRemoveResult {
  removed: number;
  failed: number;
}

export interface BackfillResult {
  persisted: number;
  skipped: number;
}

export interface PersistedRetryResult {
  queued: number;
  notFound: number;
}

export interface PersistedFailureCount {
  total: number;
}

export interface LastBackfillRecord {
  /** Unix seconds; missing or 0 when there has been none. */
  timestamp?: number | null;
}
