import type { OrgKind } from '#app/core/state/codes';
import type { Curfew } from '#app/core/state/curfew';

export type Weekday = 'Sun' | 'Mon' | 'Tue' | 'Wed' | 'Thu' | 'Fri' | 'Sat';

/** Start and end of each day's school hours, as "H:mm" or "HH:mm". */
export type SchoolHours = Partial<Record<Weekday, [start: string, end: string]>>;

/** A school's calendar, as it is sent and received. A start and an end belong together by their place in the lists. */
export interface SchoolCalendar {
  school_hours?: SchoolHours;
  /** First day of the week in the organisation's calendars. */
  start_day?: number | string;
  term_dates?: string[];
  term_end_dates?: string[];
  term_names?: string[];
  holidayDates?: string[];
  holidayDatesEnd?: string[];
  timezone?: string;
  tzLocation?: string;
}

/** How pupils' names are shown, from the most private to the most open. */
export const NameDisplayFormat = { Vorl: 'vorl', Initial: 'initial', Both: 'both' } as const;
export type NameDisplayFormat = (typeof NameDisplayFormat)[keyof typeof NameDisplayFormat];

export type YesNo = 'yes' | 'no';

/** The organisation's choices about charts and names, as its record holds them. */
export interface ChartSettings {
  showChart?: YesNo;
  /** How names are shown in statistics and charts. */
  chartShowNames?: NameDisplayFormat;
  /** How names are shown in game results. */
  gameNameFormat?: NameDisplayFormat;
  /** How names are shown everywhere; it overrides the other two. */
  nameDisplayFormat?: NameDisplayFormat | null;
}

/** The organisation's choices about charts and names, under the names that their own endpoint gives them. */
export interface StatsSettings {
  chartsView?: YesNo | null;
  statsName?: NameDisplayFormat | null;
  gameResultsName?: NameDisplayFormat | null;
  nameDisplayFormat?: NameDisplayFormat | null;
  schoolLeaderboard?: unknown;
  schoolLeaderboardShowTo?: unknown;
}

/** A change of these choices. Only the fields that change are sent. */
export interface StatsSettingsChange extends ChartSettings {
  schoolLeaderboard?: unknown;
  schoolLeaderboardShowTo?: unknown;
}

export interface OrgSearchQuery {
  search: string;
  orgtype?: string;
  schooltype?: string;
  activeonly?: boolean | number;
  limit?: number;
}

/** A member of the staff; `roles` maps the name of each role to true. */
export interface ManagerRecord {
  id: number;
  first_name?: string;
  last_name?: string;
  email?: string;
  salutation?: string;
  image?: string;
  role_id?: number | string;
  roles?: Record<string, true>;
}

/** A school or trust that the signed-in member of staff can reach. */
export interface TrustSchoolAccess {
  id: number;
  name?: string;
  type: OrgKind;
  /** Whether the signed-in trust may see this school's data. */
  hasAccess: boolean;
}

/** A school that belongs to the signed-in trust. */
export interface SchoolUnderTrust {
  id: number;
  name: string;
  postcode?: string | null;
}

export interface OrgFilter {
  countryList: string[];
  parentOrgList: { id: number; name: string }[];
}

export type CurfewSettings = Curfew | Record<string, unknown>;

export interface DailyLimitSettings {
  [setting: string]: unknown;
}

export interface AvatarPurchaseFilter {
  bandIds?: number[];
  /** Unix seconds. */
  start?: number;
  end?: number;
  firstName?: string;
  lastName?: string;
  yeargroup?: string;
}

export interface AvatarPurchaseRow {
  user_id: number | string;
  prop_id: number | string;
  /** Unix seconds. */
  created_at: number;
  first_name: string;
  last_name: string;
  maths: { id: number; name: string } | null;
  pastoral: { id: number; name: string } | null;
  user_yeargroup: string | null;
  /** Name of the item. */
  name: string;
  /** Coins that were paid. */
  coins: number;
}

export interface AvatarPurchasePage {
  users: AvatarPurchaseRow[];
  totalCount?: number;
}
