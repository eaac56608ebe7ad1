/*
 * Fills the queues with jobs and failures in varied states. Failures are derived from their place
 * in the list, so their ids, reasons and ages are predictable; the stack lines and some counts are
 * random.
 */
import { type Random } from '#local/demo/random';
import { addQueue, type FailedJob, keepFailure } from '#local/world/queues';
import { type World } from '#local/world/world';

const hour = 3_600_000;

/**
 * The loop at the end takes a remainder of 4, so this list needs at least four entries.
 */
const reasons = [
  'Mail server refused the connection',
  'Timed out after 30000ms',
  'Unknown column "<b>vorlname</b>" & "coins"',
  'The school has no time zone',
];

/**
 * Adds background jobs in every state, one queue with many failures, and old failures that nobody has copied lately.
 */
export function seed(world: World, random: Random): void {
  // Place 5 gives id "40035", the second reason, one attempt and an end six hours ago. Only place
  // 2 is locked, so a queue with one failure has no locked job.
  const failures = (count: number, name: string): FailedJob[] =>
    Array.from({ length: count }, (_, place) => ({
      id: String(40_000 + place * 7),
      name,
      data: { userId: 5001 + place, to: `pupil${place}@larkhill.example`, tables: [2, 5, 10] },
      failedReason: reasons[place % reasons.length]!,
      stacktrace: [`Error: ${reasons[place % reasons.length]}`, `    at run (${name}.js:${random.whole(10, 90)}:7)`],
      attemptsMade: place % 4,
      finishedOn: world.now() - (place + 1) * hour,
      locked: place === 2,
    }));
  const add = (name: string, state: string, failed: FailedJob[], { active = 0, delayed = 0 } = {}) =>
    addQueue(world, {
      name,
      state,
      counts: { completed: random.whole(200, 9000), active, waiting: random.whole(0, 40), delayed },
      failed,
    });
  const mails = failures(14, 'welcomeMail');
  add('mails', 'active', mails, { active: 3 });
  add('certificates', 'active', failures(3, 'certificatePdf'), { active: 1 });
  add('day-statistics', 'active', [], { active: 8, delayed: 2 });
  add('mis-sync', 'paused', failures(1, 'syncSchool'), { delayed: 5 });
  add('exports', 'connectionTimeout', []);
  add('avatars', 'error', []);
  add('marketing', 'draining', []);

  // Keeps nine of the fourteen; the newest five are only in the queue itself.
  for (const job of mails.slice(5)) keepFailure(world, 'mails', job);
  // These are 60 to 82 hours old, eight for mails and fifteen for certificates.
  for (let place = 0; place < 23; place++) {
    const finishedOn = world.now() - (place + 60) * hour;
    const id = String(10_000 + place);
    keepFailure(world, place % 3 ? 'certificates' : 'mails', { id, failedReason: reasons[place % 4]!, finishedOn });
  }
}
