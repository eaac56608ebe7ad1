import type { Competition } from '#app/core/net/endpoints/competition/competition-records';
import type { ViruResults } from '#app/core/net/endpoints/tournament/viru-records';
import { serverClock } from '#app/core/state/server-clock';

/** States of a tournament, in the order in which the list shows them. */
const TournamentState = { InPlay: 'in-play', Completed: 'completed', ComingUp: 'coming-up' } as const;
type TournamentState = (typeof TournamentState)[keyof typeof TournamentState];

/** A battle of the pupil's school, or a tournament between schools. */
export type TournamentItem = Competition | ViruResults;

export const isViru = (item: TournamentItem): item is ViruResults => !('startTs' in item);

/** Start and end in milliseconds. */
export function getTournamentTimes(item: TournamentItem): { startTs: number; endTs: number } {
  if (!isViru(item)) return { startTs: Number(item.startTs), endTs: Number(item.endTs) };
  return { startTs: Number(item.start) * 1000, endTs: Number(item.end) * 1000 };
}

function getTournamentState(item: TournamentItem, now = serverClock.now()): TournamentState {
  const { startTs, endTs } = getTournamentTimes(item);
  if (endTs <= now) return TournamentState.Completed;
  return startTs <= now ? TournamentState.InPlay : TournamentState.ComingUp;
}

/** Sorts by what ends soonest, then what ended last, then what begins soonest. */
export function sortTournaments(items: readonly TournamentItem[], now = serverClock.now()): TournamentItem[] {
  const states = Object.values(TournamentState);
  const rank = (item: TournamentItem): [place: number, time: number] => {
    const state = getTournamentState(item, now);
    const { startTs, endTs } = getTournamentTimes(item);
    const time = { 'in-play': endTs, completed: -endTs, 'coming-up': startTs }[state];
    return [states.indexOf(state), time];
  };
  return items.toSorted((one, other) => {
    const [a, b] = [rank(one), rank(other)];
    return a[0] - b[0] || a[1] - b[1];
  });
}
