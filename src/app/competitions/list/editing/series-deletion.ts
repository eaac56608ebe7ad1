import { isActive, panelKeyOf } from '#app/competitions/battle-rules';
import { seriesIdOf } from '#app/competitions/writing/listed-series';
import { calculateRecurringDates } from '#app/competitions/writing/recurrence';
import type { Competition } from '#app/core/net/endpoints/competition/competition-records';

/** Deletes this battle only, this one and all later ones, or the whole series. */
export type DeleteScope = 'current' | 'upcoming' | 'all';

export interface SeriesDeletion {
  scope: DeleteScope;
  /** Key of the choice's text; `warning` is a key too. */
  label: string;
  warning: string | null;
  count: number;
}

/** Gives a filter for the battles of a list that a change of this battle, or of its series, concerns. */
export function concernedBy(battle: Competition, scope: DeleteScope): (listed: Competition) => boolean {
  if (scope === 'current') return (listed) => panelKeyOf(listed) === panelKeyOf(battle);
  const since = scope === 'all' ? 0 : battle.startTs;
  return (listed) => seriesIdOf(listed) === seriesIdOf(battle) && listed.startTs >= since;
}

type Times = Pick<Competition, 'startTs' | 'endTs'>;
type Occurrence = Times & Pick<Competition, 'recurringPeriod' | 'recurringUntilTs' | 'parentStartTs'>;

/**
 * The ways to delete battles of a series, beginning at `battle`, each with the number of battles that it deletes.
 * @param listed the battles that the series still has; without them, every date of the series counts as one
 */
export function seriesDeletions(battle: Occurrence, now: number, listed?: Times[]): SeriesDeletion[] {
  const firstStart = battle.parentStartTs ?? battle.startTs;
  const fromHere =
    listed?.filter(({ startTs }) => startTs >= battle.startTs) ?? occurrencesFrom(battle, battle.startTs);
  const whole = listed ?? occurrencesFrom(battle, firstStart);
  const inPlay = isActive(battle, now);
  const warningFor = (battles: Times[]) => {
    if (inPlay) return 'competition.battleInPlay';
    return battles.some((other) => isActive(other, now)) ? 'competition.recurringBattleInPlay' : null;
  };
  const choices: SeriesDeletion[] = [
    {
      scope: 'current',
      label: inPlay ? 'competition.currentOnly2' : 'deleteRecurringBattle.currentOnly',
      // A later battle in play is told of here too, although it stays.
      warning: warningFor(fromHere),
      count: 1,
    },
    { scope: 'upcoming', label: 'competition.upcomingBattles', warning: warningFor(fromHere), count: fromHere.length },
  ];
  if (inPlay) return choices;
  // If the series has begun, "all" also deletes battles that are over or in play.
  const label = firstStart > now ? 'competition.allUpcoming' : 'competition.allBattles';
  return [...choices, { scope: 'all', label, warning: warningFor(whole), count: whole.length }];
}

function occurrencesFrom(battle: Occurrence, startTs: number): Times[] {
  const endTs = startTs + battle.endTs - battle.startTs;
  const later = calculateRecurringDates(startTs, endTs, battle.recurringPeriod, battle.recurringUntilTs ?? startTs);
  return [{ startTs, endTs }, ...later.map(({ start, end }) => ({ startTs: start, endTs: end }))];
}
