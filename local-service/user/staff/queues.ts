/*
 * Lets staff watch the job queues and retry or drop what has failed. The live calls find their
 * queue with named and work on its failed list, changing it through takeOut. The calls about
 * persisted failures read with failuresKept and put jobs back with requeue. Lists are filtered
 * first and cut by page last.
 */
import type { JobSelector, PersistedFailure, QueueStatus } from '#app/core/net/endpoints/staff/queue-records';
import { type Call, type Calls, Refusal, staff } from '#local/http/calls';
import { backfill, failuresKept, lastBackfill, queuesOf, requeue, takeOut, textOf } from '#local/world/queues';
import { type World } from '#local/world/world';

/**
 * The name must match exactly. An absent or unknown one ends the call with a 404, so callers use
 * the result without a check.
 */
function named(world: World, name: string | undefined) {
  const queue = queuesOf(world).find((queue) => queue.name === name);
  if (!queue) throw new Refusal(404, { error: 'invalidId', message: `There is no queue ${name}.` });
  return queue;
}

/**
 * Query values are text, so both are converted here. A limit of '5' with an offset of '10' gives
 * slice(10, 15), the eleventh to fifteenth rows; an offset past the end gives an empty page.
 */
const page = <Row>(rows: readonly Row[], { limit = '10', offset = '0' }: Readonly<Record<string, string>>) =>
  rows.slice(Number(offset), Number(offset) + Number(limit));

/** Calls about background jobs, both in the live store and among the failures that are kept for good. */
export const queues: Calls = {
  'GET queues/all/status': staff(({ world }) =>
    queuesOf(world).map(({ name, state, counts, failed }): QueueStatus => {
      // Failures stay out of this sum: 3 waiting, 1 delayed and 2 active make 6, however many have
      // failed.
      const remaining = counts.waiting + counts.delayed + counts.active;
      return { id: name, state, jobCounts: { ...counts, failed: failed.length, remaining } };
    }),
  ),
  'GET queues/:queue/failed-jobs': staff(({ world, params, query }) =>
    page(named(world, params['queue']).failed, query),
  ),
  'GET queues/:queue/failed-jobs/search': staff(({ world, params, query }) => {
    // Without q the text is empty, which every string includes, so all failures are found.
    const text = (query['q'] ?? '').toLowerCase();
    const found = named(world, params['queue']).failed.filter((job) => textOf(job).includes(text));
    return page(found, query);
  }),
  'POST queues/:queue/retry': staff(({ world, params, body }: Call<JobSelector>) => {
    const queue = named(world, params['queue']);
    const { taken, left } = takeOut(queue, body);
    // Retried jobs count as waiting again, which is what sets this call apart from remove-jobs.
    queue.counts.waiting += taken;
    return { success: taken, failed: left };
  }),
  'POST queues/:queue/remove-jobs': staff(({ world, params, body }: Call<JobSelector>) => {
    const { taken, left } = takeOut(named(world, params['queue']), body);
    return { removed: taken, failed: left };
  }),

  'GET queues/persisted-failures': staff(({ world, query }) => {
    // Only the exact text 'false' switches excludeRedis off; leaving it out keeps it on. The total
    // is counted before paging.
    const rows = failuresKept(world, query['queue'], query['excludeRedis'] !== 'false');
    return { data: page(rows, query), total: rows.length };
  }),
  'GET queues/persisted-failures/count': staff(({ world }) => ({ total: failuresKept(world).length })),
  'GET queues/persisted-failures/last-backfill': staff(({ world }) => ({ timestamp: lastBackfill(world) })),
  'GET queues/:queue/persisted-failures': staff(({ world, params, query }) =>
    page(failuresKept(world, named(world, params['queue']).name), query),
  ),
  'POST queues/:queue/persisted-failures/backfill': staff(({ world, params: { queue } }) =>
    backfill(world, queue === 'all' ? queuesOf(world) : [named(world, queue)]),
  ),
  'POST queues/persisted-failures/:id/retry': staff(({ world, params: { id } }) => {
    // The bulk calls hand on what requeue returns, but for a single job a count of zero becomes a
    // refusal.
    const { queued } = requeue(world, [Number(id)]);
    if (!queued) throw new Refusal(404, { error: 'invalidId', message: 'This job has been run again already.' });
    return { ok: true };
  }),
  'POST queues/persisted-failures/bulk-retry': staff(({ world, body }: Call<{ ids: PersistedFailure['id'][] }>) =>
    requeue(world, body.ids.map(Number)),
  ),
  'POST queues/persisted-failures/retry-all': staff(({ world, body }: Call<{ queue?: string }>) =>
    requeue(
      world,
      failuresKept(world, body.queue).map(({ id }) => id),
    ),
  ),
};
