import type { PupilRecord } from '#app/core/domain/users/pupil-record';

/** An adult or learner of a family or of a tutor's account. */
export interface FamilyMember extends PupilRecord {
  /** Copies on the device may hold the id as text, so compare its numeric value. */
  id: number;
  first_name: string;
  last_name: string;
  /** First and last name together. */
  name?: string;
  salutation?: string;
  /** Only adults have one. */
  email?: string | null;
  /** A learner's password. Only the adults get it, and it is never kept on the device. */
  password?: string | null;
  /** A learner's PIN of four digits. Only the adults get it. */
  pin?: string | null;
  /** "DD-MM-YYYY" */
  dob?: string | null;
  /** Whether the member uses this product. */
  qlvo?: boolean;
  cogwick?: boolean;
  activeTables?: number[];
  setOwnTables?: boolean;
  /** Seconds for a question: over the first ten Studio games, and over the last ten; "-" without one. */
  baseline_speed?: number | string;
  average_time?: number | string;
  coins?: number;
  total_coins?: number;
  /** Scores of the last ten Studio games by Unix time. */
  last10_studio?: Record<string, number | string>;
}

/** What the form for a further adult holds. */
export interface FamilyAdultForm {
  email: string;
  salutation: string;
  first_name: string;
  last_name: string;
}

/** How long a learner is to practise each day. It is switched off for learners who have no goal stored. */
export type PracticeGoal = { enabled: boolean; mins_per_day: number };

/** The fewest and the most minutes that a goal may ask for. */
export const practiceGoalMinutes = { min: 1, max: 360 } as const;

/** Minutes played on each day of a month, from "01" to "31". */
export type DayMinutes = Record<string, number>;

/** Minutes played on each day, by month, as "202609". */
export type PracticeGoalResults = Record<string, DayMinutes>;

/** A learner's minutes in one month, as they are sent. */
export interface PracticeMonth {
  childId: number;
  month: string;
  results: DayMinutes;
}
