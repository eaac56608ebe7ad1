import type { GigLevel } from '#app/core/domain/play/gig-level';

/** A gig that has been played. */
export interface PlayedGig {
  /** Of the game log. */
  id: number;
  /** Unix seconds. */
  game_created_at: number;
  correct_answer: number;
}

export interface GigAnswer {
  var1: number | string;
  /** The level's table. */
  var2: number | string;
  response: number | string;
  /** "y" when it was right. */
  is_correct: string;
  /** Milliseconds. */
  time: number | string;
}

export interface GigTableResult {
  table: number;
  answers: GigAnswer[];
  score: number;
  questionCount: number;
  /** "4.9 s / q", or "-" without a correct answer. */
  avgSpeed: string;
  scorePassed: boolean;
  speedPassed: boolean;
  passed: boolean;
}

/** One for each level, in their order. */
const gigTables = [10, 2, 5, 3, 4, 8, 6, 7, 9, 11, 12];

/** A level is passed only with correct answers that take less than this on average. */
const SLOWEST_MS = 5000;

/** Level by level; answers to other tables count nowhere. */
export function evaluateGig(all: readonly GigAnswer[], levels: readonly GigLevel[]): GigTableResult[] {
  return gigTables.map((table, index) => {
    const { questionCount = 0, pass_threshold: threshold = 0 } = levels.at(index) ?? {};
    const answers = all.filter(({ var2 }) => Number(var2) === table);
    const correct = answers.filter(({ is_correct }) => is_correct === 'y');
    const score = correct.length;
    const averageMs = correct.reduce((sum, { time }) => sum + Number(time), 0) / score;
    const [scorePassed, speedPassed] = [score >= threshold, averageMs < SLOWEST_MS];
    // Cut, not rounded: a passing 4.96 must not read as a failing 5.
    const avgSpeed = averageMs ? `${Math.floor(averageMs / 100) / 10} s / q` : '-';
    const passed = scorePassed && speedPassed;
    return { table, answers, score, questionCount, avgSpeed, scorePassed, speedPassed, passed };
  });
}

/** That of the first level that was not passed, whatever came after it; null for a complete gig. */
export function tableToPractise(results: readonly GigTableResult[]): number | null {
  return results.find(({ passed }) => !passed)?.table ?? null;
}
