import { DateFactory, type DateValue } from '#app/core/display/date-factory';

/** Writes date and time in the browser's time zone. */
export const momentText = (moment: DateValue): string => DateFactory.new(moment).format('MMM D, YYYY, HH:mm:ss');
