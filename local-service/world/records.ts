import type { GameCode } from '#app/core/config/game-mode-names';
import type { CertRecord } from '#app/core/net/endpoints/staff/certificate-records';
import type { OrgKind, OrgType, ProductId, RoleId } from '#app/core/state/codes';

/** A stretch of days for which an organisation has something. */
export interface Period {
  readonly id: number;
  type: 'subscription' | 'trial' | 'gift';
  /** First and last day, "YYYY-MM-DD" */
  start: string;
  expiry: string;
}

export interface Subscription extends Period {
  service: ProductId;
  planId: number;
  /** The number of seats; only for families and tutors. */
  seats?: number;
}

export interface BoltOn extends Period {
  featureId: number;
}

export interface Org {
  readonly id: number;
  name: string;
  type: OrgKind;
  type_of_school: OrgType;
  timezone: string;
  country: string;
  region: string;
  /** Nation and region within the United Kingdom. */
  ukSubCountry?: string;
  ukSubRegion?: string;
  postcode: string;
  address1: string;
  address2: string;
  town: string;
  phone_number: string;
  /** Its number in the national register of schools. */
  urn: string;
  /** When pupils may sign in; times are "HH:mm", with or without seconds. */
  curfew: { active: boolean; startTime: string; endTime: string } | null;
  /** Parallel lists: the first and last days of its terms as "DD-MM-YYYY", and their names. */
  termDates: string[];
  termEndDates: string[];
  termNames: string[];
  /** First and last days of its holidays, likewise. */
  holidayDates: string[];
  holidayDatesEnd: string[];
  /** Start and end as "H:mm", by "Mon" to "Sun" */
  schoolHours: Record<string, [string, string]>;
  /** The first day of its weeks; 1 is Monday. */
  startDay: number;
  chart_settings: Record<string, unknown>;
  /** Whether pupils may leave the automatic tables. */
  atmSwitchBack: boolean;
  tutorDetails?: { overFull: boolean };
  /** Schools under a trust name it here. */
  trustId: number | null;
  subscriptions: Subscription[];
  boltOns: BoltOn[];
  /** What it uses today; the first two follow from its subscriptions. */
  products: { readonly qlvo: boolean; readonly cogwick: boolean; mtc: boolean };
  features: { key: string; isDisabled: boolean }[];
  /** Everything else that screens save for the organisation, by key. */
  settings: Record<string, unknown>;
}

export type BandType = 'maths' | 'pastoral';

export interface Band {
  readonly id: number;
  readonly orgId: number;
  name: string;
  type: BandType;
  tables: number[];
  showChart: 'yes' | 'no';
  /** Unix seconds until which the class's avatar shop is closed; 0 when open. */
  shopLockEndTs: number;
  /** Its id in the school's information system. */
  wondeId?: string;
  deleted?: boolean;
}

/** How a game came to the service. */
export interface Arrival {
  /** Unix seconds. */
  readonly ts: number;
  /** Played without a connection. */
  readonly offline: boolean;
  readonly appType: string;
  readonly appVersion: string;
  readonly osVersion: string;
  readonly ipAddress: string;
}

export interface PlayedGame {
  readonly id: number;
  readonly name: string;
  readonly code: GameCode;
  /** Unix seconds. */
  readonly start: number;
  readonly seconds: number;
  readonly correct: number;
  readonly wrong: number;
  readonly coins: number;
  /** The practice of the national check. */
  readonly isCheck?: boolean;
  /** The answers as they were uploaded; games from before the start have none. */
  readonly answers?: readonly unknown[];
  /** How it was uploaded; made up for games from before the start. */
  readonly arrival?: Arrival;
}

/**
 * How a pupil gets faster: the seconds for a question at the beginning and at the end, with both times in Unix seconds.
 */
export interface Skill {
  readonly first: number;
  readonly last: number;
  readonly since: number;
  readonly until: number;
}

/**
 * Texts about a person that forms, records and answers call by the same name. A further one needs its name here only.
 */
const personTexts = ['salutation'] as const;
export type PersonTexts = Record<(typeof personTexts)[number], string>;

/** @param missing stands for a text that isn't there */
export const textsOf = (person: Partial<PersonTexts>, missing?: string): PersonTexts =>
  Object.fromEntries(personTexts.map((name) => [name, person[name] ?? missing])) as PersonTexts;

export interface User extends PersonTexts {
  readonly id: number;
  orgId: number;
  role: RoleId;
  /** The role again, with an adult's further ones: class manager, billing contact. */
  roles: RoleId[];
  firstName: string;
  lastName: string;
  username: string;
  email: string;
  password: string;
  pin: string;
  /** The service's own staff, who may look into every organisation. */
  staff: boolean;
  /** Has still to choose a password of their own. */
  needsPw: boolean;
  gender: 'm' | 'f' | 'n' | '';
  /** "DD-MM-YYYY" */
  dob: string;
  /** "Year 4" */
  yeargroup: string;
  /** A pupil's own classes. */
  bandIds: number[];
  /** The classes that an adult has marked. */
  favouriteBandIds: number[];
  coins: number;
  /** All coins ever earned, spent or not. */
  totalCoins: number;
  /** Picture name, made of the items that the avatar wears. */
  avatar: string;
  /** Bought items of the avatar, oldest first; times in unix seconds. */
  items: { id: number; ts: number; coins: number }[];
  vorlname: string;
  settings: Record<string, unknown>;
  promoSettings: Record<string, unknown>;
  activeTables: number[];
  /** Unix seconds. */
  lastseen: number;
  /** A pupil's wish to be hidden from other pupils. */
  anonymise: boolean;
  access: { qlvo: boolean; cogwick: boolean };
  /** Oldest first. */
  games: PlayedGame[];
  /** How well the pupil played before the service started; none for who never did. */
  skill: Skill | null;
  /** Recent times in ms by fact, once they have been asked for. */
  questionCache?: Record<number, number[]>;
  /** One for each status reached. Games up to `until`, in unix seconds, have been looked at. */
  certificates?: { records: CertRecord[]; until: number };
  /** A teacher has asked for a gig, so that it is due also when this month's is played. */
  gigForced: boolean;
  failedSignIns: number;
  /** Milliseconds; the account stays closed until then. */
  lockedUntil: number;
  /** The device that signed in last. */
  device: string;
  /** A pupil's id in the school's information system. */
  wondeId?: string;
  deleted?: boolean;
}

/** Games that a teacher asks a class to play within a certain time. */
export interface PlaySession {
  readonly id: number;
  readonly orgId: number;
  bandId: number;
  /** Unix seconds. */
  start: number;
  end: number;
  gameType: string;
  games: number;
  outsideSchoolHours: boolean;
}

export interface Mail {
  readonly to: string;
  readonly subject: string;
  readonly text: string;
  /** Where the mail's link leads. A path alone leads into the client. */
  readonly link?: string;
  readonly linkText?: string;
}
