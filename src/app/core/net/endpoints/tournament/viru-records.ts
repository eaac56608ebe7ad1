/** Where a school stands with the invitation to a group, by the server's code. */
export const STATUS = { 0: 'pending', 10: 'rejected', 11: 'revoked', 20: 'accepted' } as const;
type ViruInvitationStatus = (typeof STATUS)[keyof typeof STATUS];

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

/** One certificate of a finished event. */
export interface TotvCertificateRow {
  /** Of the pupil, class or school. */
  name: string;
  /** From 1. */
  position: number;
  /** The class that the certificate belongs to, if any. */
  band?: string | null;
  /** The dates are Unix seconds. */
  viruData: { name: string; dateStart: number; dateEnd: number };
}

/** How far an event is released: a draft, live, or closed. */
export const ViruState = { Dev: 0, Open: 5, Closed: 10 } as const;
export type ViruState = (typeof ViruState)[keyof typeof ViruState];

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

/** The prize slide of an event's slideshow. */
export interface ViruSlides {
  showPrizesSlide: boolean;
  /** Markup. */
  prizeSlideText?: string;
  prize1Text?: string;
  prize2Text?: string;
  prize3Text?: string;
}

/** An event's entry on the events page of the marketing site. */
export interface ViruInfoPage {
  hidden: boolean;
  /** The lines for location, date and price. */
  desc1: string;
  desc2: string;
  desc3: string;
  prize1Image: string;
  prize2Image: string;
}

export interface ViruFileLink {
  /** The label of its button. */
  text: string;
  url: string;
}

/** The picture that certificates are printed on, and the colours of what is written on it. */
export interface ViruCertificateLink extends ViruFileLink {
  /** In reduced colour. */
  bnwUrl?: string;
  colorTextName?: string;
  colorTextDesc?: string;
  colorTextDate?: string;
}

/** An event's files in one language; any may be missing. */
export interface ViruPoster {
  /** The language's name, such as "English". */
  lang: string;
  prize1Image?: string;
  prize2Image?: string;
  infoPoster?: ViruFileLink;
  /** The classroom poster. */
  infoPosterPdf?: ViruFileLink;
  infoPosterPng?: ViruFileLink;
  resultPoster?: ViruCertificateLink;
  /** Blank certificates. */
  resultPosterBlank?: ViruFileLink;
  resultPosterBlankPdf?: ViruFileLink;
  resultPosterBlankPng?: ViruFileLink;
  powerPoint?: ViruFileLink;
  /** Terms and conditions. */
  tncs?: ViruFileLink;
  socialMediaPack?: ViruFileLink;
  bannerGameScreenshot?: ViruFileLink;
  heroEmail?: ViruFileLink;
  heroEvent?: ViruFileLink;
  /** The event's picture in the slideshow. */
  heroWebsite?: ViruFileLink;
}

/** The ways to divide schools by where they are; each is a field of an organisation. */
export const viruAreas = ['region', 'country', 'ukSubCountry', 'ukSubRegion'] as const;
export type ViruArea = (typeof viruAreas)[number];

/** Whether an event has a kind of leaderboard. */
export interface ViruLeaderboardSetting {
  type: ViruArea | LeaderboardLevel;
  enabled: boolean;
  /** In place of the kind's usual title. */
  name?: string;
  /** Of the regional one: the regions that take part, also as a text with commas, and the schools' field that forms them. */
  regions?: string | string[];
  field?: ViruArea | 'town' | 'timezone';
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
  /** One of {@link ViruState}. */
  state: number;
  startUtc: unknown;
  endUtc: unknown;
  /** The country or area whose champions it seeks. */
  population?: string;
  slug?: string;
  isCustomViru: boolean;
  brochureId: number;
  brochureUrl?: string;
  dailyLimitMinutes: number;
  timezoneOffset: number;
  timezone?: string;
  tzLocation?: string;
  emails: ViruEmails;
  slides?: ViruSlides | null;
  /** One for each language. */
  posters: ViruPoster[];
  /** The list that locations were last chosen from: "uk", "uk-regional", "country", "customLocation", or "ids". */
  competitionType?: string | null;
  /** The locations whose schools are invited, of any kind: "country:Ireland", "customLocation:Name,51.5,-0.1,10". */
  competitionSubType?: string[] | null;
  /** Invited wherever they are. */
  orgIds?: number[] | null;
  /** The group of schools that owns the event. */
  group: number;
  viru_group: number;
  accepted: boolean;
  /** Markup that the service builds. */
  infopage?: string | null;
  infoPage2?: Partial<ViruInfoPage> | null;
  /** Markup with placeholders, both. */
  parentLetter?: string;
  pressRelease?: string;
  /** Entries for the viewer's school; the staff's builder gets and sends their types, separated by commas. */
  schoolFilters?: ViruSchoolFilter[] | string;
  leaderboards?: ViruLeaderboardSetting[];
  minClassSize?: number | null;
  /** The region of the viewer's school. */
  regionName?: string;
  /** Shorter than 48 hours. */
  singleDay: boolean;
  userResult: LeaderboardRow | null;
}

/** The teacher who made a group or a tournament. */
export interface ViruOwner {
  ownerUserId: number;
  ownerUserSalutation?: string;
  ownerUserFirstname?: string;
  ownerUserLastname?: string;
  ownerUserEmail?: string;
}

/** An event in a school's list. */
export interface ViruListEntry extends ViruTimes, ViruOwner {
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
  ownerUserAvatar?: string;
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
  isCustomViru?: unknown;
  [further: string]: unknown;
}

export interface ViruGroupOrg {
  id: number;
  name: string;
  status: ViruInvitationStatus;
  lat: number;
  lng: number;
}

/** Schools that run events together. */
export interface ViruGroup extends ViruOwner {
  id: number;
  name: string;
  ownerOrgId: number;
  ownedByThisOrg: boolean;
  ownerOrgName: string;
  /** The viewer's school first, then by name. */
  orgs: ViruGroupOrg[];
  statusOfThisOrg: ViruInvitationStatus;
  [further: string]: unknown;
}

export interface ViruOrgDetail {
  id: number;
  orgId: number;
  group: number;
  enabled: boolean;
}

/** A row of a tournament's leaderboard; `type` says whether a region, a school, a class or a pupil. */
export interface LeaderboardRow {
  type: 'region' | 'school' | 'band' | 'user';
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
  wrong?: number;
  /** The pupil has chosen to be hidden from other pupils. */
  anonymise?: boolean;
  /** Length of the row's bar, such as "45%". */
  width?: string;
  /** The viewer's own row is "bg-accent-5", the same school's "bg-warn-5", another school's "bg-warn-8". */
  theme?: string;
  /** Of another school. */
  awayTeam?: boolean;
  /** "away" asks for the away team's layout. */
  team?: string;
  [further: string]: unknown;
}

/** The viewer's school only, or every school. */
export type PupilScope = 'org' | 'all';

export interface LeaderboardPage<Row = LeaderboardRow> {
  results: Row[];
  /** Participants. */
  count: number;
  /** Switched off. */
  disabled: boolean;
  /** Seconds until the server has newer rows; 0 or absent when it announces none. */
  autoRefresh?: number;
}

export interface SchoolFilter {
  type: 'lea' | 'nearby' | 'schoolType' | string;
  value?: unknown;
}

/** A filter that an event offers, with what it means for the viewer's school. */
export interface ViruSchoolFilter extends SchoolFilter {
  type: ViruArea | 'lea' | 'nearby' | 'schoolType';
  title: string;
  /** Empty where the school has none. */
  value: string | number;
}
