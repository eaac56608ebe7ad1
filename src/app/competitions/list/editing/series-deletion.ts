import { isActive } from '#app/competitions/battle-rules';
import { calculateRecurringDates } from '#app/competitions/writing/recurrence';
import type { Competition } from '#app/core/net/endpoints/competition/competition-records';

/** This battle; this one and the later ones; the whole series. */
export type DeleteScope = 'current' | 'upcoming' | 'all';

export interface SeriesDeletion {
  scope: DeleteScope;
  /** Keys. */
  label: string;
  warning: string | null;
  count: number;
}

type Times = Pick<Competition, 'startTs' | 'endTs'>;
type Occurrence = Times & Pick<Competition, 'recurringPeriod' | 'recurringUntilTs' | 'parentStartTs'>;

/**
 * What may be deleted from this battle of a series, and what each choice takes away.
 * @param listed the series' battles; without them, every date of the series counts as one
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
      warning: warningFor(fromHere),
      count: 1,
    },
    { scope: 'upcoming', label: 'competition.upcomingBattles', warning: warningFor(fromHere), count: fromHere.length },
  ];
  if (inPlay) return choices;
  // Once the series has begun, "all" takes finished and running battles with it.
  const label = firstStart > now ? 'competition.allUpcoming' : 'competition.allBattles';
  return [...choices, { scope: 'all', label, warning: warningFor(whole), count: whole.length }];
}

function occurrencesFrom(battle: Occurrence, startTs: number): Times[] {
  const endTs = startTs + battle.endTs - battle.startTs;
  const later = calculateRecurringDates(startTs, endTs, battle.recurringPeriod, battle.recurringUntilTs ?? startTs);
  return [{ startTs, endTs }, ...later.map(({ start, end }) => ({ startTs: start, endTs: end }))];
}
