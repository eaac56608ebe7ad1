/**
 * The service's play statistics of one period, mostly a day, for a pupil, a class or an organisation. Pages use only
 * the time played and the correct answers.
 */
export interface DayStat {
  /** The period, as unix seconds within the day. */
  id: number;
  numGames: number;
  numCorrect: number;
  numIncorrect: number;
  secondsPlayed: number;
  totalSecondsPlayed: number;
  average: number;
  vorlantAverage: number;
  numStudioGames: number;
  numStudioCorrect: number;
  numStudioIncorrect: number;
  percentWhoPlayed: number;
  vorlantStudioAverage: number;
  studioAverage: number;
  /** How many pupils played. Only the organisation's history has it. */
  countWhoPlayed: number | null;
}

/** An answer with statistics by their time in unix seconds. */
export interface DayStatReply {
  stats?: Record<string, Record<string, number>> | null;
}

/** Reads the statistics of an answer, the earliest first. */
export const dayStats = (reply: DayStatReply | null | undefined, withPlayers = false): DayStat[] =>
  Object.entries(reply?.stats ?? {}).map(([key, stat]) => ({
    id: Number(key),
    numGames: stat['num_games'],
    numCorrect: stat['num_correct'],
    numIncorrect: stat['num_incorrect'],
    secondsPlayed: stat['seconds_played'],
    totalSecondsPlayed: stat['total_seconds_played'],
    average: stat['average'],
    vorlantAverage: stat['vorlant_average'],
    numStudioGames: stat['num_studio_games'],
    numStudioCorrect: stat['num_studio_correct'],
    numStudioIncorrect: stat['num_studio_incorrect'],
    percentWhoPlayed: stat['percent_who_played'],
    vorlantStudioAverage: stat['vorlant_studio_average'],
    studioAverage: stat['studio_average'],
    countWhoPlayed: withPlayers ? stat['count_who_played'] : null,
  }));
