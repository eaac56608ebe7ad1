import { DateFactory, type DateValue } from '#app/core/display/date-factory';

/** Writes date and time to the second, in the browser's time zone. The list of purchases has a shorter form. */
export const momentText = (moment: DateValue): string => DateFactory.new(moment).format('MMM D, YYYY, HH:mm:ss');
