import type { CertificateColour, CertificateNameType, ViruArea } from './viru-records';

/** What a leaderboard is sorted by: all correct answers, or their average for each pupil. */
export type RankBy = 'total' | 'userAvg';

/** Filters of a leaderboard. Each one that is on leaves only the schools that have the same value as the viewer's. */
export type LeaderboardQuery = Partial<Record<ViruArea | 'nearby' | 'schoolType', boolean | null>>;
export type AreaQuery = Pick<LeaderboardQuery, 'schoolType'>;
export type PupilQuery = LeaderboardQuery & { orgOnly?: boolean | null };

interface Ranked {
  /** Place in the leaderboard. Equal scores share a place. */
  position: number;
  total: number;
  userAvg: number;
}

/** The result of a region, a country, or a nation or region of the United Kingdom. */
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

/** A pupil's result. The names are empty or shortened where the viewer may not see them. */
export interface PupilResult extends Omit<ClassResult, 'userAvg'> {
  userId: number;
  firstName: string;
  lastName: string;
  vorlname: string;
  /** The name in the form that this viewer may see. */
  nameString: string;
  /** Only where the viewer may not see the full name: `name` and `name2` are the two lines that are shown instead. */
  name?: string;
  name2?: string;
  avatar: string;
  /** Seconds played. */
  timePlayed: number;
  /** Whether the pupil has chosen to be hidden from other pupils. */
  anonymise: boolean;
}

/** The most important figures of an event. */
export interface Viru2Stats {
  orgCount: number;
  classCount: number;
  userCount: number;
  /** Correct answers of all pupils; the next two figures are those of the best pupil and the average. */
  userTotal: number;
  maxScore: number;
  userAvg: number;
  /** Whether the figures are hidden. */
  disabled: boolean;
}

/** A row of a leaderboard for which a certificate is made. */
export interface Awardee {
  /** The place in words, such as "2nd". */
  positionText: string;
  /** The name that is printed. */
  nameString?: string;
  name?: string;
  score?: number;
}

export interface CertificateDownloadSettings {
  colour: CertificateColour;
  /** Whether all certificates come in one PDF. Otherwise there is a ZIP with a PDF for each. */
  grouped: boolean;
  /** Name of the file, without an extension. */
  filename: string;
}

/** The words of which the title of a leaderboard is made. */
export type LeaderboardNameSettings = Partial<Record<ViruArea | 'leaderboard' | 'org' | 'schoolType', string>>;

export interface CertificatePackOptions {
  colour: CertificateColour;
  nameType: CertificateNameType;
  singleFile: boolean;
}

/** The file with all certificates that the school has earned in an event. There is one for each choice of options. */
export interface CertificatePackStatus {
  /** Whether the file has been ordered. */
  enqueued: boolean;
  complete: boolean;
  /** Address of the finished file. */
  url: string | null;
  /** Number of certificates in the file. */
  count: number;
}

/** How long the server keeps a leaderboard before it makes it anew. */
export interface LeaderboardCacheLength {
  /** Seconds. */
  ttl: number;
}
