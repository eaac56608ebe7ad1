import type { GigLevel } from '#app/core/domain/play/gig-level';
import { groupedTables } from '#app/game/stats/heatmap/grid/shown-tables';

/** A gig that a pupil has played. */
export interface PlayedGig {
  /** The id of the game in the game log. */
  id: number;
  /** Unix seconds. */
  game_created_at: number;
  correct_answer: number;
}

export interface GigAnswer {
  var1: number | string;
  /** The table that the question belongs to. */
  var2: number | string;
  response: number | string;
  /** "y" if the answer was correct. */
  is_correct: string;
  /** Milliseconds until the answer. */
  time: number | string;
}

export interface GigTableResult {
  table: number;
  answers: GigAnswer[];
  score: number;
  questionCount: number;
  /** The average number of seconds, such as 4.9. Null if no answer was correct. */
  avgSpeed: number | null;
  scorePassed: boolean;
  speedPassed: boolean;
  passed: boolean;
}

/** To pass a level, a pupil needs less than so many milliseconds for each correct answer, on average. */
const SLOWEST_MS = 5000;

/**
 * Gives the result of each level. A gig has one for each table, in the order in which they are learnt. Answers to
 * questions of other tables are left out.
 */
export function evaluateGig(all: readonly GigAnswer[], levels: readonly GigLevel[]): GigTableResult[] {
  return groupedTables.map((table, index) => {
    const { questionCount = 0, pass_threshold: threshold = 0 } = levels.at(index) ?? {};
    const answers = all.filter(({ var2 }) => Number(var2) === table);
    const correct = answers.filter(({ is_correct }) => is_correct === 'y');
    const score = correct.length;
    const averageMs = correct.reduce((sum, { time }) => sum + Number(time), 0) / score;
    const [scorePassed, speedPassed] = [score >= threshold, averageMs < SLOWEST_MS];
    // The time isn't rounded up: 4.96 seconds are enough to pass, and "5" would look as if they weren't.
    const avgSpeed = averageMs ? Math.floor(averageMs / 100) / 10 : null;
    const passed = scorePassed && speedPassed;
    return { table, answers, score, questionCount, avgSpeed, scorePassed, speedPassed, passed };
  });
}

/** The table that the pupil should practise: that of the first level that was not passed. Null if all were. */
export function tableToPractise(results: readonly GigTableResult[]): number | null {
  return results.find(({ passed }) => !passed)?.table ?? null;
}
