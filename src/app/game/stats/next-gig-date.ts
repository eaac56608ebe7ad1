import type { Dayjs } from '#app/core/display/date-factory';

/** There is one gig a month. */
export const nextGigDate = (now: Dayjs): Dayjs => now.add(1, 'month').startOf('month');
