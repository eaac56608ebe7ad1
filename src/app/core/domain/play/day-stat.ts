/** Play statistics of one period, as a rule a day, of a pupil, a class or an organisation; the service's figures. */
export interface DayStat {
  /** Unix seconds within the day. */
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
  /** In the organisation's history only. */
  countWhoPlayed: number | null;
}

/** The answer from which day statistics are read, by Unix seconds. */
export interface DayStatReply {
  stats?: Record<string, Record<string, number>> | null;
}

/** In rising time order. */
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
