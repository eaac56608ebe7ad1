import type { DstFixResult } from '#app/core/net/endpoints/staff/admin-records';
import { type Call, type Calls, Refusal, staff } from '#local/http/calls';
import { seriesOf } from '#local/play/battle-series';
import { type Battle, battles, groupScores } from '#local/play/battles';
import { inZone } from '#local/world/clock';
import { type World } from '#local/world/world';

type Ids = Call<{ ids: number[] }>;

const hour = 3_600_000;

/** The battle with this id, or all battles of the series with this id. */
function instancesOf(world: World, id: number): Battle[] {
  const found = [...battles(world).values()].filter((each) => each.id === id || each.recurringParentId === id);
  if (!found.length) throw new Refusal(404, { message: `There is no competition ${id}.` });
  return found.sort((one, other) => one.startTs - other.startTs);
}

/**
 * Moves battles back that a change of the clocks has moved by an hour. The id of one battle stands for its whole
 * series.
 */
function fixSeries(world: World, id: number): Pick<DstFixResult, 'fixed' | 'skipped'> {
  const series = seriesOf(world, instancesOf(world, id)[0]!);
  const clock = ({ startTs, orgId }: Battle) => inZone(startTs / 1000, world.orgs.get(orgId)!.timezone);
  const planned = clock(series[0]!);
  let fixed = 0;
  for (const battle of series) {
    const late = clock(battle).hour() - planned.hour();
    if (Math.abs(late) !== 1) continue;
    battle.startTs -= late * hour;
    battle.endTs -= late * hour;
    fixed++;
  }
  return { fixed, skipped: series.length - fixed };
}

export const staffBattles: Calls = {
  /** Scores are counted whenever somebody asks, so this only tells how many battles the ids stand for. */
  'POST competitions/admin/rebuildCompetitionScores': staff(({ world, body }: Ids) => ({
    rebuilt: body.ids.flatMap((id) => instancesOf(world, id)).length,
  })),
  'POST competitions/admin/cacheCompetitionScores': staff(({ world, body }: Ids) =>
    body.ids
      .flatMap((id) => instancesOf(world, id))
      .map((battle) => ({ competitionId: battle.id, groups: groupScores(world, battle).length })),
  ),
  'POST competitions/admin/fixDstExceptionEntities': staff(({ world, body }: Ids) => {
    const result: DstFixResult = { fixed: 0, skipped: 0, errors: 0 };
    for (const id of body.ids) {
      try {
        const { fixed, skipped } = fixSeries(world, id);
        result.fixed += fixed;
        result.skipped += skipped;
      } catch {
        result.errors++;
      }
    }
    return result;
  }),
};
