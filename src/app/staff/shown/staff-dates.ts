const date = new Intl.DateTimeFormat('en-GB', { dateStyle: 'short' });
const dateTime = new Intl.DateTimeFormat('en-GB', { dateStyle: 'short', timeStyle: 'short' });

/** Writes a date as "07/03/2026" in the browser's time zone. */
export const shortDate = (unixSeconds: number): string => date.format(unixSeconds * 1000);

/** Writes date and time as "07/03/2026, 16:45" in the browser's time zone. */
export const shortDateTime = (unixSeconds: number): string => dateTime.format(unixSeconds * 1000);
