/** Role ids of a user; the client knows the same numbers. */
export const Role = { Admin: 1, Teacher: 2, Student: 3, ClassManager: 4, Billing: 5 } as const;
export type Role = (typeof Role)[keyof typeof Role];

/** s school, f family, t tutor, r trust */
export type OrgKind = 's' | 'f' | 't' | 'r';

export interface Org {
  readonly id: number;
  name: string;
  type: OrgKind;
  type_of_school: number;
  timezone: string;
  country: string;
  region: string;
  postcode: string;
  urn: string;
  curfew: { active: boolean; startTime: string; endTime: string } | null;
  /** schools under a trust name it here */
  trustId: number | null;
  products: { qlvo: boolean; cogwick: boolean; mtc: boolean };
  features: { key: string; isDisabled: boolean }[];
}

export interface Band {
  readonly id: number;
  readonly orgId: number;
  name: string;
  type: 'maths' | 'pastoral';
  /** unix seconds until which the class's avatar shop is closed; 0 when open */
  shopLockEndTs: number;
}

export interface User {
  readonly id: number;
  orgId: number;
  role: Role;
  firstName: string;
  lastName: string;
  username: string;
  email: string;
  password: string;
  pin: string;
  /** the service's own staff, who may look into every organisation */
  staff: boolean;
  needsPw: boolean;
  bandIds: number[];
  favouriteBandIds: number[];
  coins: number;
  totalCoins: number;
  /** seconds per question over the last Studio games, and over the first ones */
  vorlspeed: number | null;
  basespeed: number | null;
  avatar: string;
  vorlname: string;
  settings: Record<string, unknown>;
  promoSettings: Record<string, unknown>;
  activeTables: number[];
  /** unix seconds */
  lastseen: number;
  anonymise: boolean;
  failedSignIns: number;
  /** milliseconds; the account stays closed until then */
  lockedUntil: number;
  /** the device that signed in last */
  device: string;
}
