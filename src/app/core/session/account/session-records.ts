import type { ChartSettings, SchoolHours } from '#app/core/net/endpoints/school/org-records';
import type { GigLevel } from '#app/core/domain/play/gig-level';
import type { Curfew } from '#app/core/state/curfew';
import type { FeatureKey, OrgKind, OrgKindName, OrgType, RoleId } from '#app/core/state/codes';
import type { UserSettings } from '#app/core/state/user-settings';
import type { BoltOnRow, OrgProductInfo, OrgSubscriptionRow, SubscriptionState, SummaryProduct } from './org-products';

/** When a pupil played baseline games, and whether one is due. */
interface BaselineState {
  /** Unix seconds of the last baseline game. */
  last?: number;
  required?: boolean;
  /** The client adds these two; nothing reads them yet. */
  last_date?: Date;
  isAfterSixWeeks?: boolean;
}

/** The signed-in user's block of this product. */
export interface UserProductBlock {
  coins?: number;
  totalCoins?: number;
  /** Seconds for a question: now, and after the first ten Studio games. */
  vorlspeed?: number;
  basespeed?: number;
  /** Picture name. */
  avatar?: string;
  vorlname?: string;
  settings?: Partial<UserSettings>;
  promoSettings?: Record<string, unknown>;
  /** JSON text of a list of tables. */
  activeTables?: string | null;
  lastseen?: number;
  /** Whether the pupil's name is hidden from others. */
  anonymise?: boolean;
}

export interface LoginSummaryUser {
  id: number;
  role: RoleId;
  firstName?: string;
  lastName?: string;
  username?: string;
  email?: string;
  /** Whether the user must still choose a password. */
  needsPw?: boolean;
  /** A pupil's. The device never keeps them. */
  password?: string;
  pin?: string;
  baseline?: BaselineState;
  qlvo?: UserProductBlock;
}

interface ProductBlock extends SummaryProduct {
  active?: boolean;
  /** Whether the organisation takes part in the national multiplication tables check. */
  mtcOrg?: boolean;
}

export interface FeatureRecord {
  key: FeatureKey;
  isDisabled?: boolean;
}

export interface SummaryClass {
  id: number;
  name: string;
  fav?: boolean | number;
  type: BandType;
  hasShopLock?: boolean | number;
  /** Unix seconds. */
  shopLockEndTs?: number | null;
  unenrolled?: boolean | number;
  userCount?: number;
  wonde?: boolean | number;
}

/** The answer of every sign-in request of the new login API that asks for the summary. */
export interface LoginSummary {
  /** The session token. A summary from the cache has none until the fresh token is put in. */
  jwt?: string;
  user: LoginSummaryUser;
  org: OrgRecord;
  /** The user's other organisations. Only the offline copy takes them over. */
  additionalOrgs?: OrgRecord[];
  qlvo?: ProductBlock;
  cogwick?: ProductBlock;
  classes?: SummaryClass[];
  features?: FeatureRecord[];
  featureToggles?: Record<string, boolean>;
}

export type BandType = 'maths' | 'pastoral';

/** A class of the signed-in pupil, as the sign-in answer lists it. */
export interface UserBand {
  id: number;
  name: string;
  type?: BandType;
  band_type?: BandType;
  /** JSON text on the legacy API. */
  settings?: unknown;
  /** The class's chosen times tables. */
  tables?: number[];
  hasShopLock?: boolean;
  /** Unix seconds. */
  shopLockEndTs?: number | null;
}

/** The signed-in user. */
export interface UserRecord {
  id: number;
  role?: RoleId;
  roles?: (number | string)[];
  first_name?: string;
  firstName?: string;
  last_name?: string;
  lastName?: string;
  username?: string;
  email?: string;
  salutation?: string;
  needsPw?: boolean;
  /** The learner's PIN. Only the copy on a parent's device has it. */
  pin?: string | null;
  /** The name that the pupil plays under, and how it shows while the pupil is hidden. */
  vorlname?: string;
  gameName?: string;
  image?: string;
  gameAvatar?: string;
  coins?: number;
  total_coins?: number | string;
  /** Seconds for a question. The legacy API gives "-" where there is none. */
  average_time?: number | string | null;
  studio_baseline?: number | string | null;
  highest_vorlspeed?: number;
  vorlant_status?: string;
  last10_studio?: Record<string, number | string>;
  activeTables?: number[];
  autoSchedule?: AutoSchedule;
  lastseen?: number;
  baseline?: BaselineState;
  baselineRequired?: boolean;
  /** Whether the pupil has chosen to be hidden. Nothing reads it: `qlvo.anonymise` counts. */
  anon?: boolean;
  /** Whether the user belongs to a tutor's organisation. */
  tutor?: boolean;
  bands?: UserBand[];
  settings?: Partial<UserSettings> & { promoSettings?: Record<string, unknown> };
  qlvo?: UserProductBlock;
  yeargroup?: string;
  logSpeech?: boolean;
}

export interface AutoSchedule {
  enabled?: boolean;
  currentLevel?: number;
  /** JSON text. */
  levels?: string;
  gig?: {
    /** Levels of the auto-schedule ladder at which a gig falls due. */
    atm_levels?: number[];
    /** The ladder level on which the last gig placed the pupil. */
    bounced_level?: number;
    /** Whether a gig is to be played now. */
    force?: boolean;
    /** The gig's own levels. */
    settings?: { levels?: GigLevel[] };
  };
}

export interface OrgRecord {
  id: number;
  name?: string;
  type?: OrgKind;
  type_of_school?: OrgType | string;
  /** The name of the organisation's kind, such as "family". */
  fullType?: OrgKindName;
  /** IANA name of the time zone; `tzLocation` holds the same for older code. */
  timezone?: string;
  tzLocation?: string;
  country?: string;
  region?: string;
  /** Nation and region within the United Kingdom. */
  ukSubCountry?: string;
  ukSubRegion?: string;
  address1?: string;
  address2?: string;
  town?: string;
  postcode?: string;
  phone_number?: string;
  urn?: string | number;
  curfew?: Curfew | null;
  /** Starts and ends of the terms as "DD-MM-YYYY". A start and an end belong together by their place in the lists. */
  termDates?: string[];
  termEndDates?: string[];
  schoolHours?: SchoolHours;
  chart_settings?: ChartSettings | null;
  wrangleId?: number | null;
  /** Whether pupils may leave the auto-scheduled mode. */
  atmSwitchBack?: boolean | number;
  startDay?: number | string;
  /** Nothing reads this yet. */
  tutorDetails?: { overFull?: boolean };
  subscriptions?: OrgSubscriptionRow[];
  upgrades?: BoltOnRow[];
  subscription?: SubscriptionState;
  hasQLVO?: boolean;
  hasCogwick?: boolean;
  existingOrg?: OrgProductInfo;
}

/** A class in the staff's list. */
export interface BandListEntry {
  id: number;
  name: string;
  favourite?: boolean | number;
  fav?: boolean;
  band_type: BandType;
  type?: BandType;
  hasShopLock?: boolean;
  /** Unix seconds. */
  shopLockEndTs?: number | null;
  unenrolled?: boolean;
  userCount?: number;
  /** Whether the class is kept in step with the school-data service. */
  wonde?: boolean | number | string;
  /** The same as a plain flag. Nothing reads it yet. */
  wondeSync?: boolean;
}

export interface RoleRecord {
  id: RoleId;
  role: string;
}

/** One Studio game of the pupil's history. */
export interface StudioGameEntry {
  score: number;
  /** How long ago, in words. */
  when: string;
  /** Unix seconds. */
  timestamp: number;
}

export interface UserProfileWords {
  singular: string;
  plural: string;
  title: string;
  titlePlural: string;
}

/** The answer of the legacy sign-in. Its offline copy has the same shape. */
export interface LegacyLoginReply {
  user?: UserRecord;
  organisation?: OrgRecord;
  config?: ServerConfig;
  /** The user's figures. Only offline copies have them. */
  userStats?: Record<string, unknown>;
  error?: string;
  errorCode?: number;
  errorData?: { startTime?: string; endTime?: string };
  curfewExpiryTime?: unknown;
}

/** Servers that this organisation uses in place of the usual ones. */
export interface ServerConfig {
  /** Addresses: `api` is the legacy API, `f` the server of the Festival. */
  servers?: { api?: string; f?: string };
}

/** A name that the user may play under. */
export interface VorlnameSuggestion {
  vorlname: string;
  first_namepart_id: number;
  last_namepart_id: number;
}
