import type { HeatmapHistoryRow } from '#app/game/stats/class/class-stats.api';

export const CertificateKind = { GoneGreen: 'gone-green', Status: 'status' } as const;
export type CertificateKind = (typeof CertificateKind)[keyof typeof CertificateKind];

/**
 * A period is a number of days. These two numbers stand for all time, and for a first and a last day that the user
 * chooses.
 */
export const FROM_START = -42;
export const DATE_RANGE = 100_000;

export type AllOrBest = 'all' | 'best';
export type NameType = 'real' | 'vorl' | 'initial';
export type ColorType = 'full' | 'reduced';

interface StatusLevelUp {
  /** 0 is the best status, 10 the lowest. */
  level: number;
  /** Unix seconds. */
  levelTs: number;
  /** Milliseconds for each question. Missing or 0 if it was not recorded. */
  studioSpeed?: number;
}

/** A pupil as the service sends them. Some calls write the names as `firstName`, others as `first_name`. */
export interface CertificatePupil {
  id: number;
  firstName?: string;
  first_name?: string;
  lastName?: string;
  last_name?: string;
  vorlname?: string;
  /** The name of the best status. `levelup_timestamp` says when it was reached, in unix seconds. */
  best_vorlstatus?: string | null;
  levelup_timestamp?: number;
  levels?: StatusLevelUp[];
  /** Seconds for each question. */
  best_average_time?: number;
  /** The heatmap in which the tables 2 to 12 are green. */
  greenHeatmap?: HeatmapHistoryRow;
}

/** A pupil at the time when they reached a status. */
export interface StatusCertificateRecord extends CertificatePupil {
  levelup_timestamp: number;
  /** The number of the status, from 1 to 11. 1 is the best. */
  this_level: number;
  this_status: string;
  levelup_speed?: number;
}

/** What a certificate is printed from. The fields of a status are missing if it is for tables that have gone green. */
export type Certificate = CertificatePupil & Partial<StatusCertificateRecord>;

export interface CertificateDownloadOptions {
  usersWithCerts: readonly Certificate[];
  /** "single" makes one PDF of all certificates, "multiple" a ZIP with one PDF for each. */
  fileType: 'single' | 'multiple';
  colorType: ColorType;
  nameType: NameType;
  /** The length of the period. It is only written into the log of what teachers do. */
  days?: number;
  allOrBest?: AllOrBest;
}

/** The statuses for which there is a certificate, by their key. */
export const certifiedStatuses: Readonly<Record<string, { name: string; file: string } | undefined>> = {
  vorlHero: { name: 'Vorl Hero', file: 'vorl-hero' },
  vorlLegend: { name: 'Vorl Legend', file: 'vorl-legend' },
  vorlant: { name: 'Vorlant', file: 'vorlant' },
  headliner: { name: 'Headliner', file: 'headliner' },
  supportAct: { name: 'Support Act', file: 'support-act' },
  breakthroughArtist: { name: 'Breakthrough Artist', file: 'breakthrough-artist' },
  unsignedAct: { name: 'Unsigned Act', file: 'unsigned-act' },
  gigger: { name: 'Gigger', file: 'gigger' },
  busker: { name: 'Busker', file: 'busker' },
  garageVorler: { name: 'Garage Vorler', file: 'garage-vorler' },
  wannabe: { name: 'Wannabe', file: 'wannabe' },
};
