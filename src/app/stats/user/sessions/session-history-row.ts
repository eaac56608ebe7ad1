import { DateFactory } from '#app/core/display/date-factory';
import { CsvExport } from '#app/core/platform/csv-export';

/** How one pupil did in a session that a teacher set. */
export type PupilSession = {
  id: number;
  /** Written as "YYYY-MM-DD HH:mm". */
  start: string;
  end: string;
  gameType: string;
  gamesPlayed: number;
  numberOfGames: number;
  /** Milliseconds for each correct answer, on average. */
  avgTimeCorrect: number;
  /** The share of correct answers, from 0 to 1. */
  accuracy: number;
};

export type SessionHistoryRow = ReturnType<typeof sessionHistoryRow>;

/**
 * Turns a session into a row of the table.
 * @param session with its times in the device's time zone
 * @param modeTitle the title of the session's game mode
 */
export function sessionHistoryRow(session: PupilSession, modeTitle: string, csvTimeFormat: string) {
  const [start, end] = [DateFactory.new(session.start), DateFactory.new(session.end)];
  const completion = Math.round((100 * session.gamesPlayed) / session.numberOfGames);
  // Without `toFixed`, 0.58 × 100 would be slightly less than 58 and would become 57.
  const accuracy = Math.floor(Number((100 * session.accuracy).toFixed(6))) || 0;
  const shownCompletion = Number.isFinite(completion) ? completion : 0;
  return {
    ...session,
    start: start.unix(),
    end: end.unix(),
    startDate: start.format('D MMMM YYYY'),
    endDate: end.format('D MMMM YYYY'),
    startCsv: CsvExport.excelText(start.format(csvTimeFormat)),
    endCsv: CsvExport.excelText(end.format(csvTimeFormat)),
    gameType: modeTitle,
    requiredAmount: session.numberOfGames,
    completion: shownCompletion,
    completionCsv: `${shownCompletion}%`,
    outcome: shownCompletion >= 100 ? 'success' : shownCompletion > 0 ? 'warning' : 'error',
    avgSpeed: (session.avgTimeCorrect / 1000 || 0).toFixed(1),
    accuracy,
    accuracyCsv: `${accuracy}%`,
  };
}
