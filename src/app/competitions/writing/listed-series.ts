import { computed, inject, resource, type ResourceRef } from '@angular/core';
import { battlesPageSize } from '#app/competitions/battle-rules';
import { type Competition, CompetitionStatus } from '#app/core/net/endpoints/competition/competition-records';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import { withTimeout } from '#app/core/platform/with-timeout';
import { serverClock } from '#app/core/state/server-clock';

/** Milliseconds. The dialogs can do without an exact count, and wait no longer for it. */
const patienceMs = 10_000;

/** Loads all pages of one of the school's lists. */
export async function battlesOf(api: CompetitionApi, status: CompetitionStatus): Promise<Competition[]> {
  const first = await api.search({ status });
  const more = Math.max(0, Math.ceil(first.total / battlesPageSize) - 1);
  const rest = await Promise.all(Array.from({ length: more }, (_, index) => api.search({ status }, index + 1)));
  return [first, ...rest].flatMap(({ data }) => data);
}

export const seriesIdOf = ({ id, recurringParentId }: Competition) => Number(recurringParentId ?? id);

/**
 * The battles that a series still has; call it where you inject. The series' dates don't tell, since single battles may
 * have been deleted or moved. The service has no call for this either, so the battles are picked from the school's
 * lists. It fails if these lists don't hold the battle.
 * @param since milliseconds; battles that start earlier may be left out
 * @param wanted nothing is loaded until this gives true
 */
export function listedSeries(
  battleId: number | undefined,
  since: number,
  wanted: () => boolean,
): ResourceRef<Competition[] | undefined> {
  const api = inject(CompetitionApi);
  return resource({
    params: computed(() => wanted() || undefined),
    loader: async () => {
      const { Past, Active, Upcoming } = CompetitionStatus;
      const statuses = since > serverClock.now() ? [Upcoming] : [Past, Active, Upcoming];
      const lists = await withTimeout(
        Promise.all(statuses.map((status) => battlesOf(api, status))),
        'list of the series',
        patienceMs,
      );
      const battle = lists.flat().find(({ id }) => Number(id) === Number(battleId));
      if (!battle) throw new Error('The battle is not listed');
      return lists.flat().filter((other) => seriesIdOf(other) === seriesIdOf(battle));
    },
  });
}
