import type { RankBy } from '#app/core/net/endpoints/tournament/viru2-records';
import type { PlayingClass, RankedRow, ServerRow } from './leaderboard-records';

export type ScoredRow = ServerRow & Pick<RankedRow, 'score' | 'position'>;
export type RowLabels = Pick<RankedRow, 'id' | 'name' | 'name2' | 'name3'>;

export const awardPlaces = 3;

/**
 * Copies of the rows, the best first; equal scores keep their order.
 * @param renumber count 1, 2, 3… in place of the server's positions, which may be shared
 */
export function sortAddScores(rows: readonly ServerRow[], field: RankBy, renumber: boolean): ScoredRow[] {
  return rows
    .map((row) => ({ row, score: Number(row[field] ?? 0) }))
    .sort((one, other) => other.score - one.score)
    .map(({ row, score }, index) =>
      // The build writes a spread out as a helper that takes far longer, which shows with hundreds of rows.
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

/** In the order of the rows. */
export function findUniqueClasses(rows: readonly ServerRow[]): PlayingClass[] {
  const names = new Map<number, string>();
  for (const { bandId, className } of rows) {
    if (Number(bandId) && !names.has(Number(bandId))) names.set(Number(bandId), className ?? '');
  }
  return [...names].map(([id, name]) => ({ id, name }));
}
