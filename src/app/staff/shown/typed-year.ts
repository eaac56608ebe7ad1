/** A date field tells of a new date at each digit of its year: "2" is the year 0002 first. */
export const isYearBeingTyped = (day: string): boolean => day.startsWith('0');
