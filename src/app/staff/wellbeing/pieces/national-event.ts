/** Of its days the service counts an hour at most. */
export const cappedDays = 'On the days of Rad ad ida Vezaz, play is counted up to 60 minutes.';
