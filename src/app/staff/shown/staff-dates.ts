const date = new Intl.DateTimeFormat('en-GB', { dateStyle: 'short' });
const dateTime = new Intl.DateTimeFormat('en-GB', { dateStyle: 'short', timeStyle: 'short' });

/** "07/03/2026", in the browser's time zone. */
export const shortDate = (unixSeconds: number): string => date.format(unixSeconds * 1000);

/** "07/03/2026, 16:45", in the browser's time zone. */
export const shortDateTime = (unixSeconds: number): string => dateTime.format(unixSeconds * 1000);
