import { environment } from '#env';

type ValueOf<T> = T[keyof T];

export const RoleId = { Admin: 1, Teacher: 2, Student: 3, QlvoCbm: 4, Billing: 5, New: 6, CwCbm: 7 } as const;
export type RoleId = ValueOf<typeof RoleId>;

/** The kind of user as error reports tag it. */
export const UserType = {
  Student: 'student',
  Teacher: 'teacher',
  Child: 'child',
  Parent: 'parent',
  Tutee: 'tutee',
  Tutor: 'tutor',
  TrusteeStudent: 'trusteeStudent',
  Trustee: 'trustee',
  Trust: 'trust',
} as const;
export type UserType = ValueOf<typeof UserType>;

/** An organisation's `type_of_school`. */
export const OrgType = {
  SECONDARY: 0,
  PRIMARY: 1,
  ALLTHROUGH: 2,
  FAMILY: 3,
  LEA: 4,
  POST16: 5,
  SEN: 6,
  TUTOR: 7,
  OTHER: 8,
} as const;
export type OrgType = ValueOf<typeof OrgType>;

/** An organisation's `type`. */
export const OrgKind = { School: 's', Family: 'f', Tutor: 't', Trust: 'r' } as const;
export type OrgKind = ValueOf<typeof OrgKind>;

export const orgKindNames = { s: 'school', f: 'family', t: 'tutor', r: 'trust' } as const;
export type OrgKindName = ValueOf<typeof orgKindNames>;

const userTypes: Record<OrgKind, { student: UserType; manager: UserType }> = {
  s: { student: UserType.Student, manager: UserType.Teacher },
  f: { student: UserType.Child, manager: UserType.Parent },
  t: { student: UserType.Tutee, manager: UserType.Tutor },
  r: { student: UserType.TrusteeStudent, manager: UserType.Trustee },
};

export function userTypeOf(kind: OrgKind | null | undefined, isStudent: boolean): UserType {
  const types = kind && userTypes[kind];
  if (!types) return UserType.Teacher;
  return isStudent ? types.student : types.manager;
}

/** Keys of an organisation's feature flags. */
export const FeatureKey = {
  errorReportsEnabled: environment.errorReportFeature,
  errorReportReplayEnabled: environment.errorReportReplayFeature,
  leavers: 'leavers',
  naplan: 'naplan',
  speechSynthesis: 'speech-synthesis',
  prerecordedVoice: 'prerecorded-voice',
  mensFootballWorldCup2026: 'mens-football-world-cup-2026',
  mtcQuestionRules: 'mtc-question-rules',
} as const;
export type FeatureKey = ValueOf<typeof FeatureKey>;

export const SUMMARY_CACHE_KEY = 'auth3_summary';
export const SUMMARY_TTL_STUDENT_MS = 900_000;
export const SUMMARY_TTL_OTHER_MS = 120_000;

const usNames = ['United States', 'United States of America', 'United States Of America', 'USA', 'US'];
export const isUsCountry = (name: string | null | undefined): boolean => usNames.includes(name?.trim() ?? '');

export const gulfCountries: readonly string[] = [
  'United Arab Emirates',
  'Qatar',
  'Bahrain',
  'Kuwait',
  'Saudi Arabia',
  'Oman',
];

/** Game slugs that run as a fixed set of questions. */
export const soundcheckFamilySlugs: readonly string[] = ['soundcheck', 'mtc', 'mtcPractice'];
export const isSoundcheckFamily = (slug: string): boolean => soundcheckFamilySlugs.includes(slug);

/** How many questions of a Soundcheck set may have the table as their first factor. */
export const soundcheckTableRules: Readonly<Record<number, { minCount: number; maxCount: number }>> = {
  2: { minCount: 0, maxCount: 2 },
  3: { minCount: 1, maxCount: 3 },
  4: { minCount: 1, maxCount: 3 },
  5: { minCount: 1, maxCount: 3 },
  6: { minCount: 2, maxCount: 4 },
  7: { minCount: 2, maxCount: 4 },
  8: { minCount: 2, maxCount: 4 },
  9: { minCount: 2, maxCount: 4 },
  10: { minCount: 0, maxCount: 2 },
  11: { minCount: 1, maxCount: 3 },
  12: { minCount: 2, maxCount: 4 },
};

/** Keyboard keys as the browser reports them. */
export const KeyName = {
  Enter: 'Enter',
  Space: ' ',
  Tab: 'Tab',
  Delete: 'Delete',
  Backspace: 'Backspace',
  ArrowUp: 'ArrowUp',
  ArrowDown: 'ArrowDown',
  ArrowLeft: 'ArrowLeft',
  ArrowRight: 'ArrowRight',
} as const;
export type KeyName = ValueOf<typeof KeyName>;

/** Rows by page number, filled as pages are fetched. */
export class PagedList<T = unknown> {
  pages: Record<number, T[]> = {};
  total = 0;
}

export class AnswerTally {
  correct = 0;
  incorrect = 0;
}

/** What forms start from when they make something new. */
export type UserRecordType = Record<string, unknown>;
export type BandRecordType = Record<string, unknown>;
export type BattleRecordType = Record<string, unknown>;
export type BattleCopy = BattleRecordType;
