import { dayStart } from '#local/world/clock';
import type { PlayedGame } from '#local/world/records';

const sum = (games: readonly PlayedGame[], key: 'correct' | 'wrong' | 'seconds' | 'coins') =>
  games.reduce((total, game) => total + game[key], 0);

/** What one or more pupils did in a span of time. */
export function effort(games: readonly PlayedGame[], zone: string) {
  return {
    coins_earned: sum(games, 'coins'),
    correct_answers: sum(games, 'correct'),
    wrong_answers: sum(games, 'wrong'),
    seconds_played: sum(games, 'seconds'),
    days: new Set(games.map(({ start }) => dayStart(start, zone))).size,
  };
}

/** Games by the day they were played on, oldest first. */
export function byDay(games: readonly PlayedGame[], zone: string): Map<number, PlayedGame[]> {
  const days = new Map<number, PlayedGame[]>();
  for (const game of games) {
    const day = dayStart(game.start, zone);
    days.set(day, [...(days.get(day) ?? []), game]);
  }
  return new Map([...days].sort(([a], [b]) => a - b));
}

/**
 * The figures of each day, under the names that the statistics screens use.
 * @param players for a whole school: how many pupils it has, and how to count those who played some games
 */
export function dayStats(
  games: readonly PlayedGame[],
  zone: string,
  players?: { all: number; of: (games: readonly PlayedGame[]) => number },
) {
  const stats = [...byDay(games, zone)].map(([day, played]) => {
    const studio = played.filter(({ code }) => code === 's');
    const correct = sum(played, 'correct');
    const studioCorrect = sum(studio, 'correct');
    const average = correct ? sum(played, 'seconds') / correct : 0;
    const studioAverage = studioCorrect ? (60 * studio.length) / studioCorrect : 0;
    const count = players?.of(played) ?? 0;
    const row = {
      num_games: played.length,
      num_correct: correct,
      num_incorrect: sum(played, 'wrong'),
      seconds_played: sum(played, 'seconds'),
      total_seconds_played: sum(played, 'seconds'),
      average,
      vorlant_average: average,
      num_studio_games: studio.length,
      num_studio_correct: studioCorrect,
      num_studio_incorrect: sum(studio, 'wrong'),
      percent_who_played: players ? Math.round((count / Math.max(1, players.all)) * 100) : 100,
      vorlant_studio_average: studioAverage,
      studio_average: studioAverage,
      ...(players && { count_who_played: count }),
    };
    return [day, row] as const;
  });
  return { stats: Object.fromEntries(stats) };
}
