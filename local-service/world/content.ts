import type { ProcessingPauseConfig } from '#app/core/platform/processing-pause-config';

/** Off, so that the local service is open at any hour. */
export const processingPause: ProcessingPauseConfig = {
  enabled: false,
  startTime: '08:45',
  endTime: '10:00',
  days: [1, 2, 3, 4, 5],
  timezone: 'Europe/London',
};
