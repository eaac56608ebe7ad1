import { DateFactory, type DateValue } from '#app/core/display/date-factory';

/** In the viewer's time zone. */
export const momentText = (moment: DateValue): string => DateFactory.new(moment).format('MMM D, YYYY, HH:mm:ss');
