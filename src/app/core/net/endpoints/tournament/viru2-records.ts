import type { CertificateColour, CertificateNameType, ViruArea } from './viru-records';

/** Correct answers in all, or on average for a pupil. */
export type RankBy = 'total' | 'userAvg';

/** Each one that is on leaves only the schools that share it with the viewer's. */
export type LeaderboardQuery = Partial<Record<ViruArea | 'nearby' | 'schoolType', boolean | null>>;
export type AreaQuery = Pick<LeaderboardQuery, 'schoolType'>;
export type PupilQuery = LeaderboardQuery & { orgOnly?: boolean | null };

interface Ranked {
  /** Equal scores share a place. */
  position: number;
  total: number;
  userAvg: number;
}

/** A region, a country, or a nation or region of the United Kingdom. */
export interface AreaResult extends Ranked {
  regionName: string;
}

export interface SchoolResult extends Ranked {
  orgId: number;
  orgName: string;
  region: string;
}

export interface ClassResult extends Ranked {
  orgId: number;
  orgName: string;
  bandId: number;
  className: string;
}

/** The names are empty or cut where the viewer may not see them. */
export interface PupilResult extends Omit<ClassResult, 'userAvg'> {
  userId: number;
  firstName: string;
  lastName: string;
  vorlname: string;
  /** The name as the server writes it for this viewer. */
  nameString: string;
  /** Where the viewer gets no full name: the two lines to show in its place. */
  name?: string;
  name2?: string;
  avatar: string;
  /** Seconds. */
  timePlayed: number;
  /** The pupil has chosen to be hidden from other pupils. */
  anonymise: boolean;
}

/** The headline figures of an event. */
export interface Viru2Stats {
  orgCount: number;
  classCount: number;
  userCount: number;
  /** Correct answers: of all, of the best pupil, and on average. */
  userTotal: number;
  maxScore: number;
  userAvg: number;
  /** The figures are not to be shown. */
  disabled: boolean;
}

/** A row of a leaderboard that gets a certificate. */
export interface Awardee {
  /** Such as "2nd". */
  positionText: string;
  /** The name to print. */
  nameString?: string;
  name?: string;
  score?: number;
}

export interface CertificateDownloadSettings {
  colour: CertificateColour;
  /** One PDF for all; else a ZIP with one for each. */
  grouped: boolean;
  /** Without an extension. */
  filename: string;
}

/** The labels that a leaderboard's title is made of. */
export type LeaderboardNameSettings = Partial<Record<ViruArea | 'leaderboard' | 'org' | 'schoolType', string>>;

export interface CertificatePackOptions {
  colour: CertificateColour;
  nameType: CertificateNameType;
  singleFile: boolean;
}

/** All certificates that the signed-in school has earned in an event, for one choice of options. */
export interface CertificatePackStatus {
  /** It has been ordered. */
  enqueued: boolean;
  complete: boolean;
  /** Of the finished file. */
  url: string | null;
  /** Certificates in it. */
  count: number;
}

/** For how long the server keeps a leaderboard. */
export interface LeaderboardCacheLength {
  /** Seconds. */
  ttl: number;
}
