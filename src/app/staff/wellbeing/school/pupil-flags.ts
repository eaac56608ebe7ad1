import type { SchoolPupilUsage } from '#app/core/net/endpoints/staff/wellbeing-records';

/** What a school's pupils can be listed for. */
export type PupilFlagFilter = 'heavyTotal' | 'lateNight' | 'heavyOut';

/** The figure that says how often it applies to a pupil. */
export const flagColumns: Readonly<Record<PupilFlagFilter, keyof SchoolPupilUsage>> = {
  heavyTotal: 'heavyTotalDays',
  lateNight: 'lateNightGames',
  heavyOut: 'heavyOutOfSchoolDays',
};
