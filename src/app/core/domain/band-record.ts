import type { BandListEntry } from '#app/core/session/account/session-records';

/** A class, as the list of classes and the detail of one give it. */
export interface BandRecord extends BandListEntry {
  /** The class's pupils. Only the detail has them. */
  users?: BandPupil[];
  /** The pupils under the name that older answers give them. */
  students?: BandPupil[];
  /** "no" hides the class's charts. */
  showChart?: string;
  /** The class's set tables. */
  tables?: unknown;
}

/** A pupil in the detail of a class. Times are in unix seconds, speeds in seconds for a question. */
export interface BandPupil {
  id: number;
  first_name?: string;
  last_name?: string;
  pin?: string;
  lastseen?: number | string | null;
  average_time?: number | string | null;
  band?: BandListEntry | null;
  last_login?: string;
  speed?: number | null;
  speed_string?: string;
  maths_band?: BandListEntry | null;
  pins?: readonly unknown[];
  /** The pupil has left the school. */
  leaver?: boolean | number;
}

/** Figures of one class for the pupil's class page. */
export interface BandStats {
  id: number;
  name: string;
  band_type: string;
  /** How members are named: "both", "initial" or "vorl". */
  nameFormat?: string;
  /** "no" hides all speeds, statuses and coins. */
  showChart?: string;
  users?: BandMemberStats[];
}

/** A member of the class. Where the pupil is hidden, both names are the service's words for that. */
export interface BandMemberStats {
  id: number;
  /** The real name. This and `vorlname` may be empty. */
  name: string;
  vorlname: string;
  image: string;
  /** Seconds for a question; "-" without a speed. */
  average_time: number | string;
  coins: number;
  total_coins: number;
  /** The status that staff have given the pupil. */
  vorl_status?: string | null;
}
