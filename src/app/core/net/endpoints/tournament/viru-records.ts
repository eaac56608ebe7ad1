/** Where a school stands with the invitation to a group, by the server's code. */
export const STATUS = { 0: 'pending', 10: 'rejected', 11: 'revoked', 20: 'accepted' } as const;
export type InvitationStatus = (typeof STATUS)[keyof typeof STATUS];

export const LeaderboardLevel = { Pupil: 'pupil', Class: 'class', School: 'school' } as const;
export type LeaderboardLevel = (typeof LeaderboardLevel)[keyof typeof LeaderboardLevel];

export const CertificateGrouping = { Class: 'class', School: 'school', Competition: 'competition' } as const;
export type CertificateGrouping = (typeof CertificateGrouping)[keyof typeof CertificateGrouping];

/** The name on a certificate: the pupil's own, or the game name. */
export const CertificateNameType = { Real: 'real', Vorl: 'vorl' } as const;
export type CertificateNameType = (typeof CertificateNameType)[keyof typeof CertificateNameType];

export const CertificateColour = { Full: 'full', Reduced: 'reduced' } as const;
export type CertificateColour = (typeof CertificateColour)[keyof typeof CertificateColour];

/** One PDF, or a ZIP of several. */
export const CertificateFileType = { Single: 'single', Multiple: 'multiple' } as const;
export type CertificateFileType = (typeof CertificateFileType)[keyof typeof CertificateFileType];

export type ViruStatus = 'future' | 'present' | 'past';

/** An event's colours; an empty one leaves the page's own. */
export interface ViruStyles {
  bgColor: string;
  textColor: string;
  borderColor: string;
  resultsBarBgColor: string;
  resultsBarTextColor: string;
  buttonBgColor: string;
  buttonTextColor: string;
}

export interface ViruEmails {
  titleExistingOrg: string;
  bodyExistingOrg: string;
  titleExpiredOrg: string;
  bodyExpiredOrg: string;
}

interface ViruTimes {
  id: number;
  name: string;
  /** Unix seconds. */
  start: number;
  end: number;
  status: ViruStatus;
  /** The event is open only between two times of day, "HH:mm". */
  restrictedTimes: boolean;
  startTime: string | null;
  endTime: string | null;
  dailyLimitSetting: boolean;
  dailyLimitMinutes: number | null;
  showSchoolResults: boolean;
  styles: ViruStyles;
}

interface ViruBanner {
  bannerImg?: string | null;
  /** For a background picture. */
  safeBannerImg: string | null;
  /** For a picture's source. */
  safeBannerImgUrl: string | null;
}

/** A custom event, as the event pages and their administration use it. */
export interface ViruEvent extends ViruTimes, ViruBanner {
  state: number;
  startUtc: unknown;
  endUtc: unknown;
  population?: unknown;
  slug?: string;
  isCustomViru: boolean;
  brochureId: number;
  brochureUrl?: string;
  dailyLimitMinutes: number;
  timezoneOffset: number;
  timezone?: string;
  tzLocation?: string;
  emails: ViruEmails;
  slides?: unknown;
  posters: unknown[];
  competitionType?: unknown;
  competitionSubType?: unknown;
  orgIds?: unknown;
  /** The group of schools that owns the event. */
  group: number;
  viru_group: number;
  accepted: boolean;
  infopage?: unknown;
  infoPage2?: unknown;
  parentLetter?: unknown;
  pressRelease?: unknown;
  schoolFilters?: unknown;
  leaderboards?: unknown;
  minClassSize?: unknown;
  regionName?: unknown;
  /** Shorter than 48 hours. */
  singleDay: boolean;
  userResult: LeaderboardRow | null;
}

/** An event in a school's list. */
export interface ViruListEntry extends ViruTimes {
  group_name?: string;
  group: number;
  viru_group: number;
  originalStartTime?: string;
  originalEndTime?: string;
  timezoneOffset: number;
  timezone?: string;
  tzLocation?: string;
  ownerOrgId: number;
  ownerOrgName?: string;
  ownerUserId: number;
  ownerUserSalutation?: string;
  ownerUserFirstname?: string;
  ownerUserLastname?: string;
  ownerUserAvatar?: string;
  ownerUserEmail?: string;
  ownedByThisOrg: boolean;
  statusOfThisOrg?: unknown;
  isCustomViru?: unknown;
  brochureId: number;
  brochureUrl?: string;
  singleDay: boolean;
}

/** A national event with its results; the server's other fields stay. */
export interface ViruResults extends ViruTimes, ViruBanner {
  /** Classes, the best average first. */
  results: LeaderboardRow[];
  userResult?: LeaderboardRow | null;
  /** Closed at this time of day. */
  restrictedActive?: boolean;
  originalStartTime?: string;
  originalEndTime?: string;
  delayedMsg?: unknown;
  [further: string]: unknown;
}

export interface ViruGroupOrg {
  id: number;
  name: string;
  status: InvitationStatus;
  lat: number;
  lng: number;
}

/** Schools that run events together. */
export interface ViruGroup {
  id: number;
  ownerOrgId: number;
  ownerUserId: number;
  ownedByThisOrg: boolean;
  ownerOrgName: string;
  /** The viewer's school first, then by name. */
  orgs: ViruGroupOrg[];
  statusOfThisOrg: InvitationStatus;
  [further: string]: unknown;
}

export interface ViruOrgDetail {
  id: number;
  orgId: number;
  group: number;
  enabled: boolean;
}

/** A row of a tournament's leaderboard; `type` says whether a school, a class or a pupil. */
export interface LeaderboardRow {
  type: 'school' | 'band' | 'user';
  orgId: number;
  position?: number;
  total: number;
  userAvg: number;
  user_avg?: number;
  orgName?: string;
  org_name?: string;
  /** The viewer's own school. */
  highlight?: boolean;
  id?: number;
  viruId?: number;
  bandId?: number;
  bandName?: string;
  band_name?: string;
  userId?: number;
  vorlname?: string;
  avatar?: string;
  firstName?: string;
  first_name?: string;
  lastName?: string;
  last_name?: string;
  name?: string;
  /** Seconds, and in words. */
  timePlayed?: number;
  timePlayedStr?: string;
  /** The viewer's own row. */
  active?: boolean;
  overLimit?: boolean;
  [further: string]: unknown;
}

export interface LeaderboardPage {
  results: LeaderboardRow[];
  /** Participants. */
  count: number;
  /** Switched off. */
  disabled: boolean;
}

export interface SchoolFilter {
  type: 'lea' | 'nearby' | 'schoolType' | string;
  value?: unknown;
}
