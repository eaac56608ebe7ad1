import type { HeatmapHistoryRow } from '#app/game/stats/class/class-stats.api';

export const CertificateKind = { GoneGreen: 'gone-green', Status: 'status' } as const;
export type CertificateKind = (typeof CertificateKind)[keyof typeof CertificateKind];

/** Periods are numbers of days, but for these two. */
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
  /** Milliseconds for a question; 0 or absent where it was not recorded. */
  studioSpeed?: number;
}

/** The service spells the names in two ways. */
export interface CertificatePupil {
  id: number;
  firstName?: string;
  first_name?: string;
  lastName?: string;
  last_name?: string;
  vorlname?: string;
  /** The display name of the best status, and when it was reached in Unix seconds. */
  best_vorlstatus?: string | null;
  levelup_timestamp?: number;
  levels?: StatusLevelUp[];
  /** Seconds for a question. */
  best_average_time?: number;
  /** The heatmap in which the tables 2 to 12 are green. */
  greenHeatmap?: HeatmapHistoryRow;
}

/** A pupil at one level-up. */
export interface StatusCertificateRecord extends CertificatePupil {
  levelup_timestamp: number;
  /** 1 to 11. */
  this_level: number;
  this_status: string;
  levelup_speed?: number;
}

/** What one page is printed from; for a gone-green certificate the pupil alone. */
export type Certificate = CertificatePupil & Partial<StatusCertificateRecord>;

export interface CertificateDownloadOptions {
  usersWithCerts: readonly Certificate[];
  /** One PDF, or a ZIP of them. */
  fileType: 'single' | 'multiple';
  colorType: ColorType;
  nameType: NameType;
  /** For the audit log only. */
  days?: number;
  allOrBest?: AllOrBest;
}

/** The statuses that have a certificate, by key. */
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
