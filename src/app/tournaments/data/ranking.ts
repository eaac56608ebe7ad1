import type { RankBy } from '#app/core/net/endpoints/tournament/viru2-records';
import type { PlayingClass, RankedRow, ServerRow } from './leaderboard-records';

export type ScoredRow = ServerRow & Pick<RankedRow, 'score' | 'position'>;
export type RowLabels = Pick<RankedRow, 'id' | 'name' | 'name2' | 'name3'>;

export const awardPlaces = 3;

/**
 * Copies the rows and sorts them, the best first. Equal scores keep their order.
 * @param renumber numbers the rows 1, 2, 3…; otherwise they keep the server's places, which several may share
 */
export function sortAddScores(rows: readonly ServerRow[], field: RankBy, renumber: boolean): ScoredRow[] {
  return rows
    .map((row) => ({ row, score: Number(row[field] ?? 0) }))
    .sort((one, other) => other.score - one.score)
    .map(({ row, score }, index) =>
      // For older browsers the build turns `{ ...row }` into something far slower, which shows with hundreds of rows.
      Object.assign({}, row, { score, position: (!renumber && Number(row.position)) || index + 1 }),
    );
}

export const areaLabels = ({ regionName = '' }: ServerRow): RowLabels => ({ id: regionName, name: regionName });

export const schoolLabels = (row: ServerRow): RowLabels => ({
  id: `s${row.orgId}`,
  name: row.orgName ?? '',
  name3: row.region,
});

export const classLabels = (row: ServerRow): RowLabels => ({
  id: `b${row.bandId}`,
  name: row.className ?? '',
  name3: row.orgName,
});

export const pupilLabels = (row: ServerRow): RowLabels => ({
  id: `p${row.userId}`,
  name: `${row.firstName ?? ''} ${row.lastName ?? ''}`.trim(),
  name2: row.vorlname,
  name3: row.className,
});

/** The classes of these pupils, each once. */
export function findUniqueClasses(rows: readonly ServerRow[]): PlayingClass[] {
  const names = new Map<number, string>();
  for (const { bandId, className } of rows) {
    if (Number(bandId) && !names.has(Number(bandId))) names.set(Number(bandId), className ?? '');
  }
  return [...names].map(([id, name]) => ({ id, name }));
}
