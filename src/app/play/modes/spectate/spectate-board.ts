import type { LivePlayer } from '#app/game/engine/live/live-player';
import type { ScoreBarRow } from '#app/game/screens/score-bars/result-scores.component';
import { placesOf } from '#app/play/modes/live/results-table-rows';

/**
 * The players in order, the best first. Those with the same counts share a position, and the next has the one after it.
 */
export function boardRows(players: readonly LivePlayer[]): ScoreBarRow[] {
  const ranked = players
    .map(({ id, i, n, n2, c, w }) => ({
      id,
      avatar: i,
      vorlname: n ?? '',
      name: n2 ?? '',
      total: c ?? 0,
      wrong: w ?? 0,
    }))
    .toSorted((a, b) => b.total - a.total || a.wrong - b.wrong);
  const places = placesOf(ranked, (one, other) => one.total === other.total && one.wrong === other.wrong);
  return ranked.map((row, index) => {
    // "0 0 0%" is read as no length.
    const width = row.total ? `${(row.total / ranked[0].total) * 100}%` : '0 0 0%';
    return { ...row, position: places[index], width, type: 'user' };
  });
}

/**
 * Sizes of the bars in pixels: a few players fill the board, a whole class stays readable from the back of the room.
 */
export function barLayout(width: number, height: number, rows: number) {
  const largest = Math.max(44, Math.min(300, width / 10));
  const smallest = Math.max(44, Math.min(122, width / 20));
  const barHeight = Math.round(Math.max(smallest, Math.min(largest, (height - 40) / rows)));
  return {
    barHeight,
    fontSize: Math.round(barHeight * 0.4),
    scoresWidth: barHeight,
    positionWidth: Math.round(barHeight * 0.7),
  };
}
