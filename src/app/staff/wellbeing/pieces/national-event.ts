/** A note below charts: on the days of this event, the service counts an hour of play at most. */
export const cappedDays = 'On the days of Rad ad ida Vezaz, play is counted up to 60 minutes.';
