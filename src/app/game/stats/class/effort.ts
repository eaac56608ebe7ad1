/** One pupil's row in the service's answer about a class's effort, with "-" for a missing figure. */
export interface EffortClassRow {
  id: number;
  coins_earned: number | '-';
  correct_answers: number | '-';
  wrong_answers: number | '-';
  /** Seconds of the whole period, until `normaliseEffort` turns them into seconds for each day. */
  seconds_played: number | '-';
  days: number | '-';
  total_coins: number | '-';
}

/** How much one pupil has played in a period. Pages don't show all of these figures yet. */
export interface EffortStudent {
  coinsEarned: number;
  correctAnswers: number;
  secondsPlayed: number;
  wrongAnswers: number;
  days: number;
  totalCoins: number;
  minutesPlayed: number;
  remainingSecondsPlayed: number;
  minutesPlayedPerDay: number;
  remainingSecondsPlayedPerDay: number;
  weekMinutesPlayedPerDay: number;
  remainingWeekSecondsPlayedPerDay: number;
  avgCorrectAnswers: number;
  avgCoinsEarned: number;
  /** Whole percentage. */
  accuracy: number;
}

const figure = (value: unknown): number => {
  const number = Number(value ?? 0);
  return Number.isFinite(number) ? number : 0;
};

export function effortStudent(reply: Record<string, unknown>): EffortStudent {
  const coinsEarned = figure(reply['coinsEarned']);
  const correctAnswers = figure(reply['correctAnswers']);
  const secondsPlayed = figure(reply['secondsPlayed']);
  const wrongAnswers = figure(reply['wrongAnswers']);
  const days = figure(reply['days']);
  const perDay = (value: number) => (days ? value / days : 0);
  return {
    coinsEarned,
    correctAnswers,
    secondsPlayed,
    wrongAnswers,
    days,
    totalCoins: figure(reply['totalCoins']),
    minutesPlayed: Math.floor(secondsPlayed / 60),
    remainingSecondsPlayed: Math.round(secondsPlayed % 60),
    minutesPlayedPerDay: Math.floor(perDay(secondsPlayed) / 60),
    remainingSecondsPlayedPerDay: Math.round(perDay(secondsPlayed) % 60),
    weekMinutesPlayedPerDay: Math.floor(secondsPlayed / 60 / 7),
    remainingWeekSecondsPlayedPerDay: Math.round((secondsPlayed / 7) % 60),
    avgCorrectAnswers: Math.round(perDay(correctAnswers)),
    avgCoinsEarned: Math.round(perDay(coinsEarned)),
    accuracy: Math.round((correctAnswers / (correctAnswers + wrongAnswers || 1)) * 100),
  };
}

/**
 * Changes a row: missing figures become 0, and the seconds played become seconds for each day.
 * @param period number of days; without it, the days on which the pupil played
 */
export function normaliseEffort(row: EffortClassRow, period?: number | null): EffortClassRow {
  if (row.correct_answers === '-') row.correct_answers = 0;
  if (row.seconds_played === '-') row.seconds_played = 0;
  if (row.days === '-') row.days = row.seconds_played ? 1 : 0;
  const days = period || row.days;
  if (row.seconds_played && days) row.seconds_played = Math.round(row.seconds_played / days);
  return row;
}

const topUps = ['coins_earned', 'correct_answers', 'seconds_played', 'total_coins', 'wrong_answers'] as const;

/** Adds today's figures to a row of a period that ended yesterday. */
export function addToday(row: EffortClassRow, today: EffortClassRow): void {
  for (const name of topUps) {
    const more = figure(today[name]);
    if (more) row[name] = figure(row[name]) + more;
  }
}
