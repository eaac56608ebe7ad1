import type { BandListEntry } from '#app/core/session/account/session-records';

/** A class as list and detail deliver it. */
export interface BandRecord extends BandListEntry {
  /** The class's pupils; in the detail only. */
  users?: BandPupil[];
  /** "no" hides the class's charts. */
  showChart?: string;
  /** The class's set tables. */
  tables?: unknown;
}

/** A pupil of a class detail. Times in unix seconds, speeds in seconds for a question. */
export interface BandPupil {
  id: number;
  pin?: string;
  lastseen?: number | string | null;
  average_time?: number | string | null;
  band?: BandListEntry | null;
  last_login?: string;
  speed?: number | null;
  speed_string?: string;
  maths_band?: BandListEntry | null;
  pins?: readonly unknown[];
  [further: string]: unknown;
}

/** Figures of one class for the pupil's class page. */
export interface BandStats {
  band_type: string;
  [further: string]: unknown;
}
