export interface ProcessingPauseConfig {
  enabled: boolean;
  /** Times of day as "HH:MM". */
  startTime: string;
  endTime: string;
  /** ISO weekdays, 1 is Monday. */
  days: readonly number[];
  timezone: string;
}

/** The values that hold until the server's configuration has been loaded. */
export const processingPauseDefaults: ProcessingPauseConfig = {
  enabled: true,
  startTime: '08:45',
  endTime: '10:00',
  days: [1, 2, 3, 4, 5],
  timezone: 'Europe/London',
};
