import type { SchoolPupilUsage } from '#app/core/net/endpoints/staff/wellbeing-records';

/** The kinds of striking play by which a school's pupils can be listed. */
export type PupilFlagFilter = 'heavyTotal' | 'lateNight' | 'heavyOut';

/** The field that says how often each flag applies to a pupil. */
export const flagColumns: Readonly<Record<PupilFlagFilter, keyof SchoolPupilUsage>> = {
  heavyTotal: 'heavyTotalDays',
  lateNight: 'lateNightGames',
  heavyOut: 'heavyOutOfSchoolDays',
};
