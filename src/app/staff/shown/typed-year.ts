/** Whether a year is still being typed. A date field reports a date after each digit, and "2" gives the year 0002. */
export const isYearBeingTyped = (day: string): boolean => day.startsWith('0');
