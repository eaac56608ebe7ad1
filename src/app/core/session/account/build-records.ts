import { byName, normaliseBand } from '#app/core/domain/band-list';
import type { AppStore, UserStatsRecord } from '#app/core/state/app.store';
import { OrgKind, orgKindNames, OrgType, ProductId, RoleId } from '#app/core/state/codes';
import { defaultUserSettings, type UserSettings, type ViewedStates } from '#app/core/state/user-settings';
import { knownSpeed } from './known-speed';
import { orgProductInfoNew, type OrgSubscriptionRow } from './org-products';
import type {
  BandListEntry,
  LoginSummary,
  LoginSummaryUser,
  OrgRecord,
  RoleRecord,
  StudioGameEntry,
  SummaryClass,
  UserRecord,
} from './session-records';

export const roleList: readonly RoleRecord[] = [
  { id: RoleId.Admin, role: 'Site administrator' },
  { id: RoleId.Teacher, role: 'Manager' },
  { id: RoleId.Student, role: 'Student' },
  { id: RoleId.QlvoCbm, role: 'Chief band manager' },
  { id: RoleId.Billing, role: 'Billing contact' },
  { id: RoleId.New, role: 'Login to New Org' },
  { id: RoleId.CwCbm, role: 'Chief band manager Cw' },
];

/** The roles of an answer, which come as ids or as names. Unknown ones are left out. */
export function processRoles(roles: readonly (number | string)[] | null | undefined): RoleRecord[] {
  return (roles ?? []).flatMap(
    (entry) => roleList.find(({ id, role }) => id === Number(entry) || role === String(entry)) ?? [],
  );
}

export const hasRole = (roles: readonly RoleRecord[] | null | undefined, ...ids: RoleId[]): boolean =>
  roles?.some((role) => ids.includes(role.id)) ?? false;

export const isFamilyOrg = (org: OrgRecord | null | undefined): boolean =>
  org?.type === OrgKind.Family || (org?.type_of_school != null && Number(org.type_of_school) === OrgType.FAMILY);

export const isTutorOrg = (org: OrgRecord | null | undefined): boolean =>
  org?.type === OrgKind.Tutor || (org?.type_of_school != null && Number(org.type_of_school) === OrgType.TUTOR);

/**
 * Whether the user needs no set-up wizard: there is a password, and a name to play under where the organisation plays.
 */
export const isSetUp = ({ skipSetupCheck, user, org }: Pick<AppStore, 'skipSetupCheck' | 'user' | 'org'>): boolean =>
  Boolean(skipSetupCheck) || (Boolean(user?.vorlname || org?.hasQLVO === false) && !user?.needsPw);

/** Coins may come as text, to which no more could be added. */
const coinsOf = (coins: unknown): number | null => (coins == null ? null : Number(coins) || 0);

/** Reads tables from a list or from its text, with or without brackets. */
const tablesOf = (tables: unknown): number[] =>
  String(tables ?? '')
    .match(/\d+/g)
    ?.map(Number) ?? [];

/**
 * Makes the store's user from the sign-in answer. The product block stays the same object, because the offline copy
 * adds values to it afterwards that are read from the store.
 */
export function buildUser(user: LoginSummaryUser): UserRecord {
  const block = user.qlvo ?? {};
  const firstName = user.firstName ?? '';
  const lastName = user.lastName ?? '';
  return {
    ...user,
    first_name: firstName,
    firstName,
    last_name: lastName,
    lastName,
    average_time: knownSpeed(block.vorlspeed),
    studio_baseline: knownSpeed(block.basespeed),
    coins: coinsOf(block.coins) ?? undefined,
    gameAvatar: block.avatar,
    image: block.avatar,
    vorlname: block.vorlname,
    gameName: block.vorlname,
    settings: { ...block.settings, promoSettings: block.promoSettings },
    activeTables: tablesOf(block.activeTables),
    autoSchedule: { enabled: false },
    lastseen: block.lastseen,
  };
}

export function buildUserStats({ qlvo: block = {} }: LoginSummaryUser): UserStatsRecord {
  return {
    coins: coinsOf(block.coins),
    total_coins: coinsOf(block.totalCoins),
    vorlSpeed: knownSpeed(block.vorlspeed),
    baseSpeed: knownSpeed(block.basespeed),
    last10: [],
    first10: [],
    scheduledTables: [],
  };
}

/** Makes the store's organisation for staff, families and tutors. A pupil's is the one of the answer. */
export function buildOrg({ org, qlvo, cogwick }: LoginSummary): OrgRecord {
  const existingOrg = orgProductInfoNew(qlvo, cogwick);
  return {
    ...org,
    hasCogwick: cogwick?.active,
    hasQLVO: qlvo?.active,
    existingOrg,
    subscription: existingOrg.products.qlvo?.subscription,
    tzLocation: org.timezone,
    subscriptions: org.subscriptions ?? [
      { ...qlvo, service: ProductId.Qlvo } as OrgSubscriptionRow,
      { ...cogwick, service: ProductId.Cogwick } as OrgSubscriptionRow,
    ],
    fullType: org.type && orgKindNames[org.type],
  };
}

export function buildTeacherClasses(classes: readonly SummaryClass[] | null | undefined): BandListEntry[] {
  const bands = (classes ?? []).map(({ fav, type, unenrolled, wonde, ...band }) =>
    normaliseBand({
      ...band,
      hasShopLock: band.hasShopLock as boolean,
      favourite: fav,
      fav: Boolean(fav),
      band_type: type,
      type,
      unenrolled: Boolean(unenrolled),
      wonde: Boolean(wonde),
    }),
  );
  return bands.toSorted(byName);
}

/**
 * Lays the user's saved settings over those on the screen. What was switched on for the sign-in page stays on.
 * @param staff whether the interface of school staff shows, which keeps its own text size and plain look
 */
export function mergeUserSettings(
  saved: Partial<UserSettings> | null | undefined,
  current: UserSettings,
  staff: boolean,
): UserSettings {
  const own = saved ?? {};
  const either = (key: keyof UserSettings) => Boolean(own[key] || current[key]);
  const viewed = (key: keyof ViewedStates) => Boolean(own.viewedStates?.[key] || current.viewedStates?.[key]);
  return {
    ...defaultUserSettings(),
    ...own,
    hideClock: either('hideClock'),
    hideScoring: either('hideScoring'),
    hideNumpad: either('hideNumpad'),
    enableMusic: either('enableMusic'),
    enableSoundEffects: either('enableSoundEffects'),
    enableQuestionReader: own.enableQuestionReader ?? current.enableQuestionReader,
    enableTextToSpeech: own.enableTextToSpeech ?? current.enableTextToSpeech,
    animatedGameCountdown: own.animatedGameCountdown ?? current.animatedGameCountdown,
    languageSettings: own.languageSettings ?? current.languageSettings,
    permanentDisableKeypad: own.permanentDisableKeypad || null,
    viewedStates: {
      ...own.viewedStates,
      declutter: viewed('declutter'),
      colourScheme: viewed('colourScheme'),
      plainBackground: viewed('plainBackground'),
      animatedCountdown: viewed('animatedCountdown'),
      teacherGameColourScheme: viewed('teacherGameColourScheme'),
    },
    mtcTrustFilters: parseFilters(own.mtcTrustFilters),
    ...(staff
      ? { fontSize: 14, declutter: false, lexieFont: false, hugeFont: false, colourBlind: Boolean(own.colourBlind2) }
      : {
          fontSize: own.fontSize || current.fontSize,
          declutter: either('declutter'),
          lexieFont: either('lexieFont'),
          hugeFont: either('hugeFont'),
          colourBlind: either('colourBlind'),
        }),
  };
}

/** Reads filters that are saved as JSON text; a damaged text counts as no filters. */
function parseFilters(filters: unknown): unknown {
  if (typeof filters !== 'string') return filters;
  try {
    return JSON.parse(filters);
  } catch {
    return undefined;
  }
}

/**
 * Makes a list, the newest game first, of a history that the server keeps by unix seconds.
 * @param when puts into words how long ago a time in unix seconds was
 */
export function studioGames(
  history: Record<string, number | string> | null | undefined,
  when: (seconds: number) => string,
): StudioGameEntry[] {
  return Object.entries(history ?? {})
    .map(([time, score]) => ({ score: Number(score), when: when(Number(time)), timestamp: Number.parseInt(time, 10) }))
    .sort((a, b) => b.timestamp - a.timestamp);
}
