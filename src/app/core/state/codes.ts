import { environment } from '#env';

type ValueOf<T> = T[keyof T];

/** "Cbm" stands for "chief band manager"; each product has its own. */
export const RoleId = { Admin: 1, Teacher: 2, Student: 3, QlvoCbm: 4, Billing: 5, New: 6, CwCbm: 7 } as const;
export type RoleId = ValueOf<typeof RoleId>;

export const ProductId = { Qlvo: 1, Cogwick: 2 } as const;
export type ProductId = ValueOf<typeof ProductId>;

/** Codes of an organisation's field `type_of_school`. */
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

/** Codes of an organisation's field `type`. */
export const OrgKind = { School: 's', Family: 'f', Tutor: 't', Trust: 'r' } as const;
export type OrgKind = ValueOf<typeof OrgKind>;

export const orgKindNames = { s: 'school', f: 'family', t: 'tutor', r: 'trust' } as const;
export type OrgKindName = ValueOf<typeof orgKindNames>;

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

// No screen asks for what follows yet

export class AnswerTally {
  correct = 0;
  incorrect = 0;
}

/** The record that a form begins with when it makes a new user. */
export type UserRecordType = Record<string, unknown>;
/** The record that a form begins with when it makes a new class. */
export type BandRecordType = Record<string, unknown>;
