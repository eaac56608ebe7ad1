import type { ProcessingPauseConfig } from '#app/core/platform/processing-pause-config';

/** The pause at night in which the service processes its data. It is off, so that the local service is always open. */
export const processingPause: ProcessingPauseConfig = {
  enabled: false,
  startTime: '08:45',
  endTime: '10:00',
  days: [1, 2, 3, 4, 5],
  timezone: 'Europe/London',
};
