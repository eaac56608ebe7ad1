import type { UserSettings } from '#app/core/state/user-settings';

/** An adult or learner of a family or of a tutor's account. */
export interface FamilyMember {
  /** Copies on the device may hold the id as text, so compare its numeric value. */
  id: number;
  first_name: string;
  last_name: string;
  /** First and last name together. */
  name?: string;
  salutation?: string;
  /** Only adults have one. */
  email?: string | null;
  username?: string;
  /** A learner's password. Only the adults get it, and it is never kept on the device. */
  password?: string | null;
  /** A learner's PIN of four digits. Only the adults get it. */
  pin?: string | null;
  /** Name of the avatar's picture. */
  image?: string;
  vorlname?: string;
  /** Whether the member uses this product. */
  qlvo?: boolean;
  cogwick?: boolean;
  activeTables?: number[];
  setOwnTables?: boolean;
  settings?: Partial<UserSettings>;
  /** The first and the present Studio speed in seconds; "-" without one. */
  baseline_speed?: number | string;
  average_time?: number | string;
  total_coins?: number;
  [further: string]: unknown;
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
