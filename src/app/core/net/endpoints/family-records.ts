import type { UserSettings } from '#app/core/state/user-settings';

/** An adult or learner of a family or of a tutor's account. */
export interface FamilyMember {
  /** Copies on the device may hold it as text: compare by numeric value. */
  id: number;
  first_name: string;
  last_name: string;
  /** Both names in one. */
  name?: string;
  salutation?: string;
  /** Only adults have one. */
  email?: string | null;
  username?: string;
  /** A learner's, told to the adults alone. It is never kept on the device. */
  password?: string | null;
  /** A learner's four digits, told to the adults alone. */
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

/** A learner's practice for each day; who has none stored has it switched off. */
export type PracticeGoal = { enabled: boolean; mins_per_day: number };

/** The whole minutes that a goal may ask for. */
export const practiceGoalMinutes = { min: 1, max: 360 } as const;

/** Whole minutes by the day of the month, "01" to "31". */
export type DayMinutes = Record<string, number>;

/** By month, "202609". */
export type PracticeGoalResults = Record<string, DayMinutes>;

/** One month of a learner's minutes, as it is sent. */
export interface PracticeMonth {
  childId: number;
  month: string;
  results: DayMinutes;
}
