import { DateFactory } from '#app/core/display/date-factory';
import { isOfThisMonth, nextGigDate } from './next-gig-date';

type Row = Record<string, unknown>;

const average = (values: readonly number[]): number =>
  values.length ? Math.round(values.reduce((sum, value) => sum + value, 0) / values.length) : 0;

interface SoundcheckEntry {
  total_score: number | string;
  /** Date and time in UTC, as a text. */
  timestamp: string;
  /** JSON text; what it holds is passed on unread. */
  answers: unknown;
  /** Unix seconds. */
  when_ts?: number;
}

/** A pupil of a class with the figures of the Soundcheck games. */
export interface ClassSoundcheckRow extends Row {
  soundcheck: SoundcheckEntry[];
  first_score?: number | null;
  last_score?: number | null;
  high_score?: number | null;
  average_score?: number | null;
  /** Unix seconds. */
  first_played?: number;
  last_played?: number | null;
}

/**
 * Adds a pupil's figures to the row. The first and last scores follow the service's order of the games, and the highest
 * and the mean one are those of the last 20 games.
 */
export function summariseSoundchecks(row: ClassSoundcheckRow): ClassSoundcheckRow {
  const games = row.soundcheck;
  if (!games.length) {
    return Object.assign(row, {
      first_score: null,
      last_score: null,
      high_score: null,
      average_score: null,
      last_played: null,
    });
  }
  for (const game of games) {
    game.answers = typeof game.answers === 'string' ? JSON.parse(game.answers) : game.answers;
    game.when_ts = DateFactory.utc(game.timestamp).unix();
  }
  const score = (game: SoundcheckEntry) => Number(game.total_score);
  const times = games.map((game) => game.when_ts ?? 0);
  const newest = games.toSorted((a, b) => (b.when_ts ?? 0) - (a.when_ts ?? 0)).slice(0, 20);
  return Object.assign(row, {
    first_score: score(games[0]),
    last_score: score(games[games.length - 1]),
    first_played: Math.min(...times),
    last_played: Math.max(...times),
    high_score: Math.max(0, ...newest.map(score)),
    average_score: average(games.slice(-20).map(score)),
  });
}

/** One gig as the service keeps it. */
export interface GigRow {
  id: number;
  /** Unix seconds. */
  game_created_at: number;
  client_game_created_at?: number;
  correct_count: number | string;
  wrong_count: number | string;
  /** Milliseconds. */
  avg_time_correct: number | string;
}

interface GigHistoryEntry {
  name: string;
  gameId: number;
  date: string;
  game_created_at: number;
  client_game_created_at?: number;
  correct_answer: number;
  incorrect_answer: number;
  /** Whole percentage with "%". */
  accuracy: string;
  /** Seconds for a question. */
  avgSpeed: string;
}

/** A pupil of a class with the gigs played and their figures. */
export interface ClassGigRow extends Omit<Row, 'games'> {
  games: GigHistoryEntry[];
  games_count: number;
  first_score: number | null;
  last_score: number | null;
  high_score: number | null;
  average_score: number | null;
  first_played?: number;
  last_played: number | null;
  progress: number | null;
  next_gig: string | null;
}

/**
 * Sums up a pupil's gigs; the mean score is that of the last 20. The next gig falls due with the first sign-in of a
 * month, or at once when it is forced.
 */
export function summariseGigs(row: Row & { games: GigRow[]; force?: unknown }): ClassGigRow {
  const games = row.games.toSorted((a, b) => a.game_created_at - b.game_created_at);
  const first = games.at(0);
  const last = games.at(-1);
  if (!first || !last) {
    return {
      ...row,
      games: [],
      games_count: 0,
      first_score: null,
      last_score: null,
      high_score: null,
      average_score: null,
      last_played: null,
      progress: null,
      next_gig: null,
    };
  }
  const scores = games.map((game) => Number(game.correct_count));
  return {
    ...row,
    games: games.map(gigEntry),
    games_count: games.length,
    first_score: scores[0],
    last_score: scores[scores.length - 1],
    high_score: Math.max(...scores),
    average_score: average(scores.slice(-20)),
    first_played: first.game_created_at,
    last_played: last.game_created_at,
    progress: scores[scores.length - 1] - scores[0],
    next_gig:
      !row.force && isOfThisMonth(last.game_created_at)
        ? nextGigDate(DateFactory.new()).format('Do MMM')
        : 'Next log in',
  };
}

function gigEntry(game: GigRow, index: number): GigHistoryEntry {
  const correct = Number(game.correct_count);
  const wrong = Number(game.wrong_count);
  return {
    name: `Gig ${index + 1} ${index ? '' : '(Baseline)'}`,
    gameId: game.id,
    date: DateFactory.unix(game.game_created_at).format('ll'),
    game_created_at: game.game_created_at,
    client_game_created_at: game.client_game_created_at,
    correct_answer: correct,
    incorrect_answer: wrong,
    accuracy: `${Math.round((correct / (correct + wrong || 1)) * 100)}%`,
    avgSpeed: String(Number(game.avg_time_correct) / 1000).slice(0, 3),
  };
}
