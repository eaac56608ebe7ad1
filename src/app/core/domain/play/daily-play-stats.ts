/** What a pupil has played today, as the server counts it. */
export interface DailyPlayStats {
  secondsPlayed: number;
  gamesPlayed: number;
  gameTypesPlayed: number;
  questionsAnswered: number;
  correctAnswers: number;
  coinsEarned: number;
  limit: {
    active: boolean;
    minutes: number;
    /** There is a limit, but it does not apply now. */
    suspended: boolean;
    outOfHoursOnly: boolean;
  };
  /** Game modes for which a session set by a teacher extends the limit. */
  sessionGameTypes: string[];
}
