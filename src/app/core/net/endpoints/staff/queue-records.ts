import type { AdminPage } from './admin-records';

export type QueueJobCounts = Partial<
  Record<'completed' | 'failed' | 'active' | 'waiting' | 'delayed' | 'remaining', number>
>;

export interface QueueStatus {
  /** The queue's name. */
  id: string;
  /** "active", "paused", "connectionTimeout", "error" or another state. */
  state: string;
  jobCounts?: QueueJobCounts;
}

/** A failed job, as the queue itself still has it. */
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

/** A failed job, as the database keeps it for longer. */
export interface PersistedFailure {
  id: number | string;
  queueName: string;
  jobId: string;
  errorMessage: string;
  failedAt?: number | string;
}

export type PersistedFailurePage = AdminPage<PersistedFailure>;

/** Chooses jobs by their ids, or by a text that their error contains, in capitals or not. */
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
  /** When failed jobs were last copied from the queues to the database, in unix seconds; missing or 0 for never. */
  timestamp?: number | null;
}
