import type {
  FailedQueueJob,
  JobSelector,
  PersistedFailure,
  QueueJobCounts,
} from '#app/core/net/endpoints/staff/queue-records';
import { type World } from '#local/world/world';

/** A failed job as the live store keeps it. */
export interface FailedJob extends FailedQueueJob {
  readonly id: string;
  /** Milliseconds. */
  finishedOn: number;
  failedReason: string;
  /** Runs now, so it can be neither put back nor removed. */
  locked?: boolean;
}

export interface Queue {
  readonly name: string;
  state: string;
  counts: Required<Omit<QueueJobCounts, 'failed' | 'remaining'>>;
  /** Newest first. */
  failed: FailedJob[];
}

type KeptFailure = PersistedFailure & { readonly id: number };

const queueTable = (world: World) => world.table<Queue>('queues');
/** Failed jobs that were copied out of the live store, by ids of their own. */
const keptFailures = (world: World) => world.table<KeptFailure>('persistedFailures');
const backfills = (world: World) => world.table<number>('backfills');

export const queuesOf = (world: World): Queue[] => [...queueTable(world).values()];

export function addQueue(world: World, queue: Queue): void {
  queueTable(world).set(queueTable(world).size + 1, queue);
}

export function keepFailure(
  world: World,
  queueName: string,
  job: Pick<FailedJob, 'id' | 'failedReason' | 'finishedOn'>,
) {
  const id = world.nextId();
  const { id: jobId, failedReason: errorMessage, finishedOn: failedAt } = job;
  keptFailures(world).set(id, { id, queueName, jobId, errorMessage, failedAt });
}

export function textOf({ id, failedReason, data }: FailedJob): string {
  return `${id} ${failedReason} ${JSON.stringify(data ?? '')}`.toLowerCase();
}

function isChosen(job: FailedJob, selector: JobSelector): boolean {
  if ('ids' in selector) return selector.ids.map(String).includes(job.id);
  return job.failedReason.toLowerCase().includes(selector.reason.toLowerCase());
}

/**
 * Takes failed jobs out of a queue.
 * @returns how many were taken, and how many could not be
 */
export function takeOut(queue: Queue, selector: JobSelector): { taken: number; left: number } {
  const chosen = queue.failed.filter((job) => isChosen(job, selector));
  const taken = chosen.filter(({ locked }) => !locked);
  queue.failed = queue.failed.filter((job) => !taken.includes(job));
  const unknown = 'ids' in selector ? selector.ids.length - chosen.length : 0;
  return { taken: taken.length, left: chosen.length - taken.length + unknown };
}

/** Failures that were copied, the newest first. */
export function failuresKept(world: World, queueName?: string, withoutLive = false): KeptFailure[] {
  const live = new Set(queuesOf(world).flatMap(({ name, failed }) => failed.map(({ id }) => `${name} ${id}`)));
  return [...keptFailures(world).values()]
    .filter((failure) => !queueName || failure.queueName === queueName)
    .filter(({ queueName, jobId }) => !withoutLive || !live.has(`${queueName} ${jobId}`))
    .sort((one, other) => Number(other.failedAt) - Number(one.failedAt));
}

/** Puts the jobs of copied failures back into their queues, and removes the copies. */
export function requeue(world: World, ids: readonly number[]) {
  const found = ids.flatMap((id) => keptFailures(world).get(id) ?? []);
  for (const { id, queueName, jobId } of found) {
    keptFailures(world).delete(id);
    const queue = queuesOf(world).find(({ name }) => name === queueName);
    if (!queue) continue;
    queue.failed = queue.failed.filter((job) => job.id !== jobId);
    queue.counts.waiting += 1;
  }
  return { queued: found.length, notFound: ids.length - found.length };
}

/** Copies failed jobs that haven't been copied yet from the live store. */
export function backfill(world: World, queues: readonly Queue[]) {
  const kept = new Set(failuresKept(world).map(({ queueName, jobId }) => `${queueName} ${jobId}`));
  const live = queues.flatMap(({ name, failed }) => failed.map((job) => ({ name, job })));
  const fresh = live.filter(({ name, job }) => !kept.has(`${name} ${job.id}`));
  for (const { name, job } of fresh) keepFailure(world, name, job);
  backfills(world).set(1, world.seconds());
  return { persisted: fresh.length, skipped: live.length - fresh.length };
}

export const lastBackfill = (world: World): number => backfills(world).get(1) ?? 0;
