/*
 * Plays an audit that looks for rows whose users no longer exist. The rows aren't real: their
 * numbers are worked out from the number of users and a random factor with a fixed seed. The
 * client asks for one table at a time, first for its row count and then for its orphans, and saves
 * the collected results as a run. The world keeps the latest run of each kind, and the note that
 * the busy table has failed.
 */
import type { OrphanAuditRun, OrphanAuditTableDef, OrphanAuditTableResult } from '#app/staff/audits/orphan-audit';
import { Random } from '#local/demo/random';
import { type Call, type Calls, Refusal, staff } from '#local/http/calls';
import { type World } from '#local/world/world';

interface AuditedTable extends OrphanAuditTableDef {
  /** Number of rows for each user. In big tables the orphans are estimated. */
  perUser: number;
}

const table = (type: 'log' | 'data', name: string, description: string, perUser: number): AuditedTable => ({
  type,
  name,
  description,
  perUser,
});

const tables: readonly AuditedTable[] = [
  table('log', 'login_log', 'Every sign-in', 4200),
  table('log', 'game_log', 'Every game that was played', 26_000),
  table('log', 'device_log', 'Changes of device', 130),
  table('log', 'fine_log', 'Fines for reckless games', 3),
  table('log', 'mail_log', 'E-mails to adults', 18),
  table('data', 'user_settings', "Each user's own settings", 1),
  table('data', 'user_band', 'Who is in which class', 2),
  table('data', 'question_cache', 'Answer times of every fact', 664),
  table('data', 'avatar_prop', 'Items of the avatar shop that were bought', 14),
  table('data', 'certificate', 'Certificates that were awarded', 9),
  table('data', 'day_stat', 'Play of each day', 12_500),
  table('data', 'session_result', 'Sessions set by teachers', 31),
];

/**
 * Tables with more rows than this are reported as estimated. With 100 users the game log comes to
 * at least 2,080,000 rows and is above it; exactly a million is not.
 */
const estimatedFrom = 1_000_000;
/** Counting this table fails once, as it does when the database is busy. */
const busyTable = 'question_cache';

const runs = (world: World) => world.table<OrphanAuditRun>('orphanAudit');
/**
 * Keys under which the two kinds of run are stored in the same table.
 */
const [rowCounts, orphanScan] = [1, 2];
/** Holds the busy table once its count has failed. */
const failed = (world: World) => world.table<string>('orphanAuditFailures');

function tableOf({ params }: Call): AuditedTable {
  const found = tables.find(({ name }) => name === params['name']);
  if (!found) throw new Refusal(404, { error: 'invalidId', message: 'This table is not audited.' });
  return found;
}

/**
 * The seed depends on the name alone, so a table gets the same factor on every call, and its count
 * changes only with the number of users. The factor spreads the counts by up to a fifth either
 * way.
 */
const rowsIn = (world: World, { perUser, name }: AuditedTable) =>
  Math.round(world.users.size * perUser * new Random(name.length * 7).between(0.8, 1.2));

/**
 * The failure is noted before it is thrown, so the next try succeeds. The note lives in the world,
 * not in this module, so each world has its own single failure.
 */
function failOnce({ world }: Call, { name }: AuditedTable): void {
  if (name !== busyTable || failed(world).size) return;
  failed(world).set(0, name);
  throw new Refusal(503, { error: 'busy', message: 'The database replica is busy.' });
}

/** Each step takes long enough for the progress to be seen. */
const work = () => new Promise((done) => setTimeout(done, 150));

/**
 * Makes the handler that saves one kind of run. A new run replaces the earlier one of its kind.
 */
const save = (job: number) =>
  staff(({ world, body }: Call<{ tables: OrphanAuditTableResult[] }>) => {
    runs(world).set(job, { ranAt: new Date(world.now()).toISOString(), tables: body.tables });
    return { ok: true };
  });

/**
 * The plain table list leaves out perUser, which serves the calculation here and isn't part of the
 * client's definition.
 */
export const orphanAudit: Calls = {
  'GET adm/orphan-audit/tables': staff(() => tables.map(({ perUser: _, ...def }) => def)),
  'GET adm/orphan-audit/row-counts': staff(({ world }) => runs(world).get(rowCounts) ?? null),
  'GET adm/orphan-audit/orphan-scan': staff(({ world }) => runs(world).get(orphanScan) ?? null),
  'POST adm/orphan-audit/row-counts/save': save(rowCounts),
  'POST adm/orphan-audit/orphan-scan/save': save(orphanScan),

  'GET adm/orphan-audit/row-count/:name': staff(async (call: Call): Promise<OrphanAuditTableResult> => {
    // The name is checked before the wait, so an unknown table is refused at once, while the busy
    // table fails after the usual delay.
    const found = tableOf(call);
    await work();
    failOnce(call, found);
    const { name, type, description } = found;
    const totalRows = rowsIn(call.world, found);
    const estimatedCount = totalRows > estimatedFrom;
    return { table: name, type, description, totalRows, estimatedCount, status: 'success' };
  }),
  'POST adm/orphan-audit/orphan-scan/:name': staff(
    async (call: Call<{ totalRows: number }>): Promise<OrphanAuditTableResult> => {
      const found = tableOf(call);
      await work();
      const { name, type, description } = found;
      // The count from the earlier step is used again, so both steps show the same total. Zero or
      // no count leads to a new calculation.
      const totalRows = call.body.totalRows || rowsIn(call.world, found);
      // Every third table still has rows of users who were deleted.
      const share = tables.indexOf(found) % 3 ? 0 : new Random(name.length).between(0.0002, 0.03);
      // The tables at positions 0, 3, 6 and 9 have a share above zero, between 0.02 and 3 percent:
      // of 10,000 rows, 2 to 300 are orphans. The share is seeded by the name, so repeating a scan
      // with the same total gives the same result.
      return {
        table: name,
        type,
        description,
        totalRows,
        orphanedRows: Math.round(totalRows * share),
        estimatedOrphans: totalRows > estimatedFrom,
        status: 'success',
      };
    },
  ),
};
