/** How a school has answered the invitation to a group, by the server's code. */
export const STATUS = { 0: 'pending', 10: 'rejected', 11: 'revoked', 20: 'accepted' } as const;
type ViruInvitationStatus = (typeof STATUS)[keyof typeof STATUS];

export const LeaderboardLevel = { Pupil: 'pupil', Class: 'class', School: 'school' } as const;
export type LeaderboardLevel = (typeof LeaderboardLevel)[keyof typeof LeaderboardLevel];

export const CertificateGrouping = { Class: 'class', School: 'school', Competition: 'competition' } as const;
export type CertificateGrouping = (typeof CertificateGrouping)[keyof typeof CertificateGrouping];

/** Which name is printed on a certificate: the pupil's own, or the name in games. */
export const CertificateNameType = { Real: 'real', Vorl: 'vorl' } as const;
export type CertificateNameType = (typeof CertificateNameType)[keyof typeof CertificateNameType];

export const CertificateColour = { Full: 'full', Reduced: 'reduced' } as const;
export type CertificateColour = (typeof CertificateColour)[keyof typeof CertificateColour];

/** Whether certificates come as one PDF, or as a ZIP of several. */
export const CertificateFileType = { Single: 'single', Multiple: 'multiple' } as const;
export type CertificateFileType = (typeof CertificateFileType)[keyof typeof CertificateFileType];

/** One certificate of a finished event. */
export interface TotvCertificateRow {
  /** Name of the pupil, class or school. */
  name: string;
  /** Place in the leaderboard, from 1. */
  position: number;
  /** Name of the pupil's class, if there is one. */
  band?: string | null;
  /** The event; its dates are in unix seconds. */
  viruData: { name: string; dateStart: number; dateEnd: number };
}

/** Whether an event is a draft, live or closed. */
export const ViruState = { Dev: 0, Open: 5, Closed: 10 } as const;
export type ViruState = (typeof ViruState)[keyof typeof ViruState];

export type ViruStatus = 'future' | 'present' | 'past';

/** The colours of an event's page. Where one is empty, the page keeps its own. */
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
  /** The text of the slide, as markup. */
  prizeSlideText?: string;
  prize1Text?: string;
  prize2Text?: string;
  prize3Text?: string;
}

/** An event's entry on the events page of the public site. */
export interface ViruInfoPage {
  hidden: boolean;
  /** Three lines of text: location, date and price. */
  desc1: string;
  desc2: string;
  desc3: string;
  prize1Image: string;
  prize2Image: string;
}

export interface ViruFileLink {
  /** The label of the button. */
  text: string;
  url: string;
}

/** The picture on which certificates are printed, and the colours of the text on it. */
export interface ViruCertificateLink extends ViruFileLink {
  /** Address of the same picture in fewer colours. */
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
  /** The poster for the classroom. */
  infoPosterPdf?: ViruFileLink;
  infoPosterPng?: ViruFileLink;
  resultPoster?: ViruCertificateLink;
  /** Certificates without a name. */
  resultPosterBlank?: ViruFileLink;
  resultPosterBlankPdf?: ViruFileLink;
  resultPosterBlankPng?: ViruFileLink;
  powerPoint?: ViruFileLink;
  /** The terms and conditions. */
  tncs?: ViruFileLink;
  socialMediaPack?: ViruFileLink;
  bannerGameScreenshot?: ViruFileLink;
  heroEmail?: ViruFileLink;
  heroEvent?: ViruFileLink;
  /** The event's picture in the slideshow. */
  heroWebsite?: ViruFileLink;
}

/** The ways in which schools are grouped by place. Each is a field of an organisation's record. */
export const viruAreas = ['region', 'country', 'ukSubCountry', 'ukSubRegion'] as const;
export type ViruArea = (typeof viruAreas)[number];

/** One kind of leaderboard, and whether the event has it. */
export interface ViruLeaderboardSetting {
  type: ViruArea | LeaderboardLevel;
  enabled: boolean;
  /** A title that replaces the usual one. */
  name?: string;
  /**
   * Only for the regional leaderboard: the regions that take part, as a list or separated by commas. `field` is the
   * field of a school's record that holds its region.
   */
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
  /** Whether the event is open only between two times of day. `startTime` and `endTime` are "HH:mm". */
  restrictedTimes: boolean;
  startTime: string | null;
  endTime: string | null;
  /** The zone in which the event's days and times of day are meant, by its short and its IANA name. */
  timezone?: string;
  tzLocation?: string;
  dailyLimitSetting: boolean;
  dailyLimitMinutes: number | null;
  showSchoolResults: boolean;
  styles: ViruStyles;
}

interface ViruBanner {
  bannerImg?: string | null;
  /** The picture as a CSS value for a background. */
  safeBannerImg: string | null;
  /** The picture's address for an image element. */
  safeBannerImgUrl: string | null;
}

/** A custom event, as the event pages and their administration use it. National events are {@link ViruResults}. */
export interface ViruEvent extends ViruTimes, ViruBanner {
  /** One of {@link ViruState}. */
  state: number;
  startUtc: unknown;
  endUtc: unknown;
  /** The country or area whose best schools the event looks for. */
  population?: string;
  slug?: string;
  isCustomViru: boolean;
  brochureId: number;
  brochureUrl?: string;
  dailyLimitMinutes: number;
  timezoneOffset: number;
  emails: ViruEmails;
  slides?: ViruSlides | null;
  /** The event's files in each language. */
  posters: ViruPoster[];
  /**
   * The kind of places by which schools were last chosen: "uk", "uk-regional", "country", "customLocation" or "ids".
   */
  competitionType?: string | null;
  /** The places whose schools are invited, such as "country:Ireland" or "customLocation:Name,51.5,-0.1,10". */
  competitionSubType?: string[] | null;
  /** Schools that are invited wherever they are. */
  orgIds?: number[] | null;
  /** The group of schools that owns the event. */
  group: number;
  viru_group: number;
  accepted: boolean;
  /** The information page, as markup that the service makes. */
  infopage?: string | null;
  infoPage2?: Partial<ViruInfoPage> | null;
  /** The letter to parents, as markup with placeholders; `pressRelease` is the same. */
  parentLetter?: string;
  pressRelease?: string;
  /**
   * Filters for the leaderboards, with their values for the viewer's school. In the staff's builder it is a text with
   * the types, separated by commas.
   */
  schoolFilters?: ViruSchoolFilter[] | string;
  leaderboards?: ViruLeaderboardSetting[];
  minClassSize?: number | null;
  /** The region of the viewer's school. */
  regionName?: string;
  /** Whether the event is shorter than 48 hours. */
  singleDay: boolean;
  userResult: LeaderboardRow | null;
}

/** The teacher who has made a group or an event. */
export interface ViruOwner {
  ownerUserId: number;
  ownerUserSalutation?: string;
  ownerUserFirstname?: string;
  ownerUserLastname?: string;
  ownerUserEmail?: string;
}

/** An event in the list of a school's events. */
export interface ViruListEntry extends ViruTimes, ViruOwner {
  group_name?: string;
  group: number;
  viru_group: number;
  originalStartTime?: string;
  originalEndTime?: string;
  timezoneOffset: number;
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

/** A national event with its results. The server's further fields are kept. */
export interface ViruResults extends ViruTimes, ViruBanner {
  /** The classes that take part, the best average first. */
  results: LeaderboardRow[];
  userResult?: LeaderboardRow | null;
  /** Whether the event is closed at this time of day. */
  restrictedActive?: boolean;
  originalStartTime?: string;
  originalEndTime?: string;
  delayedMsg?: unknown;
  isCustomViru?: unknown;
  /** The schools' own group, if the event is one's. */
  viru_group?: number;
}

export interface ViruGroupOrg {
  id: number;
  name: string;
  status: ViruInvitationStatus;
  lat: number;
  lng: number;
}

/** Schools that hold events together. */
export interface ViruGroup extends ViruOwner {
  id: number;
  name: string;
  ownerOrgId: number;
  ownedByThisOrg: boolean;
  ownerOrgName: string;
  /** The schools of the group: the viewer's own first, the others by name. */
  orgs: ViruGroupOrg[];
  statusOfThisOrg: ViruInvitationStatus;
}

export interface ViruOrgDetail {
  id: number;
  orgId: number;
  group: number;
  enabled: boolean;
}

/** A row of an event's leaderboard. `type` tells whether it is a region, a school, a class or a pupil. */
export interface LeaderboardRow {
  type: 'region' | 'school' | 'band' | 'user';
  orgId: number;
  position?: number;
  total: number;
  userAvg: number;
  user_avg?: number;
  orgName?: string;
  org_name?: string;
  /** Whether this is the viewer's own school. */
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
  /** Seconds played; `timePlayedStr` says it in words. */
  timePlayed?: number;
  timePlayedStr?: string;
  /** Whether this is the viewer's own row. */
  active?: boolean;
  overLimit?: boolean;
  wrong?: number;
  /** Whether the pupil has chosen to be hidden from other pupils. */
  anonymise?: boolean;
  /** Width of the row's bar in CSS, such as "45%". */
  width?: string;
  /**
   * Class that colours the row: "bg-accent-5" for the viewer's own, "bg-warn-5" for the viewer's school, "bg-warn-8"
   * for others.
   */
  theme?: string;
  /** Whether the row belongs to another school. */
  awayTeam?: boolean;
  /** "away" lays the row out as the other team's. */
  team?: string;
}

/** Whose pupils a leaderboard shows: those of the viewer's school, or of every school. */
export type PupilScope = 'org' | 'all';

export interface LeaderboardPage<Row = LeaderboardRow> {
  results: Row[];
  /** Number of participants. */
  count: number;
  /** Whether the leaderboard is switched off. */
  disabled: boolean;
  /** Seconds until the server has newer rows. It is 0 or missing when the server doesn't say. */
  autoRefresh?: number;
}

export interface SchoolFilter {
  type: 'lea' | 'nearby' | 'schoolType' | string;
  value?: unknown;
}

/** A filter of an event's leaderboards, with its value for the viewer's school. */
export interface ViruSchoolFilter extends SchoolFilter {
  type: ViruArea | 'lea' | 'nearby' | 'schoolType';
  title: string;
  /** Empty when the school has no such value. */
  value: string | number;
}
