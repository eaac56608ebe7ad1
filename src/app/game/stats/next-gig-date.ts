import { DateFactory, type Dayjs } from '#app/core/display/date-factory';

/** There is one gig a month. */
export const nextGigDate = (now: Dayjs): Dayjs => now.add(1, 'month').startOf('month');

/** @param at Unix seconds of a gig */
export const isOfThisMonth = (at?: number | null): boolean =>
  !!at && DateFactory.unix(at).isSame(DateFactory.new(), 'month');
