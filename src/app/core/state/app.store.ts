import { computed, inject, Service } from '@angular/core';
import { BehaviorSubject, type Observable, Subject } from 'rxjs';
import type { GameTitles } from '#app/core/config/game-mode-names';
import { PlatformStore, type PlatformId } from '#app/core/config/platform.store';
import { languageOf, type ProductConfig } from '#app/core/config/product-config';
import type { FamilyMember } from '#app/core/net/endpoints/family-records';
import type {
  ManagerRecord,
  SchoolUnderTrust,
  StatsSettings,
  TrustSchoolAccess,
} from '#app/core/net/endpoints/school/org-records';
import type { BandRecord, BandStats } from '#app/core/domain/band-record';
import type { PupilRecord } from '#app/core/domain/users/pupil-record';
import type { SessionRecord, SessionResults, UserSessions } from '#app/core/domain/session-record';
import type { OrgStudentStats } from '#app/core/net/endpoints/school/org-stats.api';
import type { ViruResults } from '#app/core/net/endpoints/tournament/viru-records';
import type { PendingGame } from '#app/core/session/offline/pending-game';
import type {
  BandListEntry,
  FeatureRecord,
  LegacyLoginReply,
  OrgRecord,
  RoleRecord,
  ServerConfig,
  StudioGameEntry,
  UserBand,
  UserRecord,
} from '#app/core/session/account/session-records';
import { serverClock } from '#app/core/state/server-clock';
import type { GigSettings } from '#app/core/storage/play2.store';
import { AuthStore } from './auth.store';
import { DeviceService } from './device.service';
import {
  familyNavItems,
  tutorNavItems,
  type MenuItem,
  type MenuSection,
  type SecondNavAllButton,
  type SecondNavStaticLink,
} from './menus';
import { NetworkStatusService } from './network-status.service';
import type { PermissionId } from './permission-id';
import { signalFields } from './signal-fields';
import { UiStore } from './ui.store';
import { defaultUserSettings, type UserSettings } from './user-settings';
import { yearGroups } from './year-groups';

export interface UserStatsRecord {
  coins: number | null;
  /** Coins earned in total. */
  total_coins: number | null;
  /** Seconds for a question: over the last ten Studio games, and over the first ten. */
  vorlSpeed: number | null;
  baseSpeed: number | null;
  /** Newest first. */
  last10: StudioGameEntry[];
  first10: StudioGameEntry[];
  scheduledTables: number[];
}

/** The pupil's standing in the multiplication-check mode. */
export interface MtcUserStatus {
  active: boolean;
  /** 0 before the warm-up, 1 once it has begun, 50 after it and 100 after the check. */
  progress: number;
  /** Each question waits until the pupil asks for it. */
  accessArr?: boolean;
  isMtcOrg?: boolean;
  reason?: string;
  message?: string;
}

/** A record whose fields are known only in areas that the core may not import. The store just holds it. */
type Row = Record<string, unknown>;

export interface SoundcheckGameRecord {
  /** Unix seconds. */
  when_ts: number;
  total_score: number;
  answers?: unknown;
}

export interface ActiveStage {
  id: number | string;
  name: string;
  room: string;
  time: number;
  timestamp: number;
  users$: Observable<unknown>;
  /** The user only watches. */
  spectate?: boolean;
}

const none = <T>() => null as T | null;

/** The fields that belong to a session: `reset` sets every one of them back. */
const signedOut = () => ({
  user: none<UserRecord>(),
  isStudent: false,
  /** Roles of the legacy sign-in. */
  roles: none<RoleRecord[]>(),
  userStats: {
    coins: null,
    total_coins: null,
    vorlSpeed: null,
    baseSpeed: null,
    last10: [],
    first10: [],
    scheduledTables: [],
  } as UserStatsRecord,
  /** The signed-in user's own heat map: the mean answer time of each fact, in milliseconds. */
  userHeatmap: none<Record<string, number>>(),
  /** Device id of this session for the legacy API. */
  loginHeartbeatCheck: none<{ did: string }>(),
  /** Whether this sign-in leads past the set-up wizard. */
  skipSetupCheck: none<boolean>(),
  mtcUserActive: none<MtcUserStatus>(),
  /** Settings that the open page lays over the user's own, for as long as it is open. */
  forcedSettings: none<Partial<UserSettings>>(),

  org: none<OrgRecord>(),
  isFamily: false,
  isTutor: false,
  /** Anyone but a pupil: staff, or an adult of a family or tutor account. */
  isManager: false,
  isAdmin: false,
  /** Menu permissions that are taken away, whatever `permissions` says. */
  excludedPermissions: none<PermissionId[]>(),
  /** The organisation's people with their figures, as last loaded. */
  orgUsers: none<OrgStudentStats>(),
  orgStudents: none<PupilRecord[]>(),
  /** The organisation's staff, or a family's adults. */
  managers: none<(ManagerRecord | FamilyMember)[]>(),
  /** Schools under a trust. */
  childOrgs: none<SchoolUnderTrust[]>(),
  /** Schools and trusts that the staff member can reach. */
  schoolsAndTrusts: none<TrustSchoolAccess[]>(),

  /** The organisation's classes, sorted by name. */
  bands: none<BandListEntry[]>(),
  studentMaths: none<UserBand>(),
  studentPastoral: none<UserBand>(),
  mathsBandStats: none<BandStats>(),
  pastoralBandStats: none<BandStats>(),

  userSessions: none<UserSessions>(),
  sessions: none<SessionRecord[]>(),
  /** Oldest first. */
  soundCheckGames: [] as SoundcheckGameRecord[],
  soundCheckHighscore: none<number>(),
  /** Finished games that are not on the server yet. Only OfflineGamesService changes the list. */
  pendingGameSaves: [] as PendingGame[],
  savingPendingGames: false,
  /** Practice-goal results waiting to be saved, by month. */
  pendingPracticeGoalResultsSave: {} as Record<string, unknown>,

  activeStage: none<ActiveStage>(),
  /** Pupils may leave the auto-scheduled mode. */
  allowAtmMode: false,

  showAdminInterface: false,
  adminOverride: false,
  customToolbar: false,
  showSecondNav: false,
  manageNav: [] as MenuSection[],
  familyNav: familyNavItems as MenuItem[],
  tutorNav: tutorNavItems as MenuItem[],

  // Nothing reads the following fields yet

  /** Details of classes and of users, by id. */
  bandsFull: none<Record<number, BandRecord>>(),
  usersFull: none<Record<number, PupilRecord>>(),
  /** The pupil's class figures by class type. */
  studentBand: none<Record<string, BandStats>>(),
  userGame2: {} as { soundCheckGames?: SoundcheckGameRecord[]; soundCheckHighscore?: number | null },
  atmTable: none<number>(),
  atmTableLevel: none<number>(),
  atmMaxTableLevel: none<number>(),
  summaryStats: none<Row>(),
  /** Avatar items that came with the staff's sign-in. */
  props: none<{ props: Row[] }>(),
});

/** The fields that a logout leaves as they are. */
const lasting = () => ({
  /** The settings as the user chose them: these are what is saved and stored. */
  ownSettings: defaultUserSettings(),
  /** Offline copy of the legacy sign-in. */
  offlineData: none<LegacyLoginReply>(),
  orgType: none<'family' | 'tutor' | 'org'>(),
  /** The user's menu permissions. Null permits everything, an empty list nothing. */
  permissions: none<PermissionId[]>(),
  serverConfig: none<ServerConfig>(),
  features: none<FeatureRecord[]>(),
  featureToggles: none<Record<string, boolean>>(),

  voiceRecognitionSupported: none<boolean>(),

  theme: none<string>(),
  defaultTheme: 'purple',
  adminTheme: none<string>(),
  adminThemeOverride: none<boolean>(),
  adminA11yThemeOverride: none<boolean>(),
  a11yTheme: false,
  typography: 'mat-typography',

  siteView: none<'qlvo' | 'cogwick' | 'dranvel'>(),
  accountNav: none<MenuSection<MenuItem>>(),
  familySidebar: none<boolean>(),
  /** The user moves by the Tab key, so the focus is drawn. */
  tabbing: none<boolean>(),
  secondNavUrl: none<string>(),
  secondNavAllBtn: none<SecondNavAllButton>(),
  secondNavHidePastoralClass: none<boolean>(),
  secondNavYeargroups: none<boolean>(),
  secondNavListHeaderDisableToggle: none<boolean>(),
  secondNavListHeaderDisableNav: none<boolean>(),
  secondNavClassTypeLink: none<boolean>(),
  secondNavStaticLinks: none<SecondNavStaticLink[]>(),
  intercomTarget: none<string>(),
  /** Last address reached, after redirects. */
  previousUrl: none<string>(),

  osVersion: none<string>(),
  webAppPlatform: none<string>(),
  deploymentChannel: none<string>(),
  deploymentChannelKey: none<string>(),

  /** Language of the interface. */
  languageSettings: languageOf('en-GB'),

  // Nothing changes the following fields yet

  /** Coins taken for a reckless game. */
  recklessFine: 500,
  /** 0 to 1. */
  globalVolume: 1,
  /** Live stages show fewer effects. */
  performance: none<boolean>(),
  manualUpdateEnqueued: none<boolean>(),
  clientType: none<string>(),

  // Nothing reads the following fields yet

  /** Results of the sessions that teachers have set, by session id. */
  sessionResults: none<Record<number, SessionResults>>(),
  maxAtmLevel: none<number>(),
  activeSecondNavBand: none<BandListEntry>(),
  maxHeightContent: false,
  showSettingsNav: none<boolean>(),
  /** An update is installed and waits for a restart. */
  updateWaitingForRestart: none<boolean>(),
  /** Client time of the last token save, in whole seconds. */
  loginTime: none<number>(),
  orgStatsSettings: none<StatsSettings>(),
  viruCompetitions: none<ViruResults[]>(),
  groupBattles: none<Row[]>(),
  /** Number of answers that simulated opponents have given. */
  botScoreUpdate: 0,
  gameLocked: false,
  gigSettings: none<GigSettings>(),
  refreshingAtm: none<boolean>(),
});

/**
 * The one shared state of the client: who is signed in, the organisation, classes, figures and settings,
 * and where the shell stands. Services and screens read and assign its fields directly.
 */
@Service()
export class AppStore extends signalFields(() => ({ ...signedOut(), ...lasting() })) {
  private readonly device = inject(DeviceService);
  private readonly network = inject(NetworkStatusService);
  private readonly platform = inject(PlatformStore);
  private readonly ui = inject(UiStore);
  private readonly auth = inject(AuthStore);

  /** True once start-up has settled the session, signed in or not. */
  readonly appReady$ = new BehaviorSubject(false);
  /** Emits the pupil's sessions once they are loaded. Nothing listens yet. */
  readonly userSessions$ = new Subject<UserSessions>();
  /** The offline save queue hands its games to the replay here. */
  readonly savePendingGames$ = new Subject<PendingGame[]>();
  /** Makes the classes load anew. No page emits here yet. */
  readonly usersUploaded$ = new Subject<void>();

  readonly gamemodes = gameModes(this.platform.appInfo.gameTitles);
  readonly isMerrowin = this.platform.appInfo.id === 'mrw';
  /** Keys of the statuses' names by level, from 1 for the fastest to 11. */
  readonly vorlStatuses: Readonly<Record<number, string>> = this.platform.appInfo.vorlStatuses;
  readonly years = yearGroups();
  readonly datePickerFormat = 'MMM DD, YYYY';
  readonly dateTimePickerFormat = 'MMM DD, YYYY HH:mm';
  readonly mysqlDateTimeFormat = 'YYYY-MM-DD HH:mm';
  readonly dobFormat = 'Do MMM YYYY';
  readonly hiddenName = 'Pupil is Hidden';
  readonly hiddenMeName = '(Me) Pupil is Hidden';
  /** Whether the device itself judges a gig that couldn't be uploaded. It never does. */
  readonly gigGame = false;

  // Classes marked as `unenrolled` are missing from the lists for maths, but not from the pastoral ones.
  private readonly maths = computed(
    () => this.bands?.filter((band) => band.band_type === 'maths' && !band.unenrolled) ?? null,
  );
  private readonly pastoral = computed(() => this.bands?.filter((band) => band.band_type === 'pastoral') ?? null);
  private readonly favMaths = computed(() => this.mathsBands?.filter((band) => band.favourite) ?? null);
  private readonly favPastoral = computed(() => this.pastoralBands?.filter((band) => band.favourite) ?? null);
  private readonly nonfavMaths = computed(() => this.mathsBands?.filter((band) => !band.favourite) ?? null);
  private readonly nonfavPastoral = computed(() => this.pastoralBands?.filter((band) => !band.favourite) ?? null);

  private readonly shownSettings = computed(() =>
    this.forcedSettings ? { ...this.ownSettings, ...this.forcedSettings } : this.ownSettings,
  );

  constructor() {
    super();
    this.reset();
  }

  /** The settings that hold now: the user's own, under whatever is forced. */
  get settings(): UserSettings {
    return this.shownSettings();
  }
  /** A forced value that comes back with a changed copy isn't the user's choice: the user's own value stays. */
  set settings(next: UserSettings) {
    const echoed = (Object.keys(this.forcedSettings ?? {}) as (keyof UserSettings)[])
      .filter((key) => next[key] === this.forcedSettings?.[key])
      .map((key) => [key, this.ownSettings[key]]);
    this.ownSettings = echoed.length ? { ...next, ...Object.fromEntries(echoed) } : next;
  }

  get mathsBands() {
    return this.maths();
  }
  get pastoralBands() {
    return this.pastoral();
  }
  get favMathsBands() {
    return this.favMaths();
  }
  get favPastoralBands() {
    return this.favPastoral();
  }
  get nonfavMathsBands() {
    return this.nonfavMaths();
  }
  get nonfavPastoralBands() {
    return this.nonfavPastoral();
  }

  /** Whether the user has a menu permission. Without a list of permissions, users have all but the excluded ones. */
  hasPermission(id: PermissionId): boolean {
    return (this.permissions?.includes(id) ?? true) && !this.excludedPermissions?.includes(id);
  }

  /**
   * Whether the user who has asked for something is still signed in. On a shared device, a late answer must not reach
   * the next user.
   */
  isStillHere(userId: number | undefined): boolean {
    return Number(this.user?.id) === Number(userId);
  }

  /** Whether the avatar shop is closed right now for a class of the signed-in user. */
  isShopLocked(): boolean {
    const locked = this.user?.bands?.some(
      (band) => band.hasShopLock && (band.shopLockEndTs ?? 0) * 1000 > serverClock.now(),
    );
    return locked ?? false;
  }

  isHiddenName(name: string): boolean {
    return name === this.hiddenName || name === this.hiddenMeName;
  }

  /** Clears what belongs to the session, but for the settings: a visitor may have chosen them for the sign-in page. */
  reset(): void {
    Object.assign(this, signedOut());
    this.languageSettings = this.appInfo.i18n.default;
    this.sidebar = true;
    this.fullHeight = true;
    this.redirectUrl = null;
    this.isLoggedIn = false;
    this.ready = false;
    this.disabled = false;
  }

  /** Clears what belongs to the organisation, when a pupil moves to another one. */
  switchOrgReset(): void {
    const { org, bands, bandsFull, studentBand, studentMaths, studentPastoral, ...rest } = signedOut();
    const { orgUsers, orgStudents, managers, childOrgs, isFamily, isTutor, isManager, isAdmin } = rest;
    Object.assign(this, { org, bands, bandsFull, studentBand, studentMaths, studentPastoral });
    Object.assign(this, { orgUsers, orgStudents, managers, childOrgs, isFamily, isTutor, isManager, isAdmin });
    this.mathsBandStats = null;
    this.pastoralBandStats = null;
    this.ready = false;
  }

  // The smaller stores own the following values; callers of this store know them by these names.

  get isMobileBuild(): boolean {
    return this.device.isMobileBuild;
  }
  set isMobileBuild(value: boolean) {
    this.device.setIsMobileBuild(value);
  }
  get isTabletView(): boolean {
    return this.device.isTabletView;
  }
  set isTabletView(value: boolean) {
    this.device.setIsTabletView(value);
  }
  get isMobileView(): boolean {
    return this.device.isMobileView;
  }
  set isMobileView(value: boolean) {
    this.device.setIsMobileView(value);
  }
  get isPhoneView(): boolean {
    return this.device.isPhoneView;
  }
  set isPhoneView(value: boolean) {
    this.device.setIsPhoneView(value);
  }
  get sidebarMode(): 'side' | 'over' {
    return this.device.sidebarMode;
  }
  set sidebarMode(value: 'side' | 'over') {
    this.device.setSidebarMode(value);
  }
  get offline(): boolean {
    return !this.network.online;
  }
  set offline(value: boolean) {
    this.network.setOnline(!value);
  }
  get appType(): PlatformId {
    return this.platform.appType;
  }
  set appType(value: PlatformId) {
    this.platform.setAppType(value);
  }
  get appInfo(): ProductConfig {
    return this.platform.appInfo;
  }
  set appInfo(value: ProductConfig) {
    this.platform.setAppInfo(value);
  }
  get redirectUrl(): string | null {
    return this.ui.redirectUrl;
  }
  set redirectUrl(value: string | null) {
    this.ui.setRedirectUrl(value);
  }
  get sidebar(): boolean {
    return this.ui.sidebar;
  }
  set sidebar(value: boolean) {
    this.ui.setSidebar(value);
  }
  get fullHeight(): boolean {
    return this.ui.fullHeight;
  }
  set fullHeight(value: boolean) {
    this.ui.setFullHeight(value);
  }
  get ready(): boolean {
    return this.ui.ready;
  }
  set ready(value: boolean) {
    this.ui.setReady(value);
  }
  get loading(): boolean {
    return this.ui.loading;
  }
  set loading(value: boolean) {
    this.ui.setLoading(value);
  }
  get disabled(): boolean {
    return this.ui.disabled;
  }
  set disabled(value: boolean) {
    this.ui.setDisabled(value);
  }
  get isMobileNavbarVisible(): boolean {
    return this.ui.isMobileNavbarVisible;
  }
  set isMobileNavbarVisible(value: boolean) {
    this.ui.setMobileNavbarVisible(value);
  }
  get isLoggedIn(): boolean {
    return this.auth.isLoggedIn;
  }
  set isLoggedIn(value: boolean) {
    this.auth.isLoggedIn = value;
  }
  /**
   * Emits when somebody has signed in or out. Assigning `isLoggedIn` does not emit: whoever assigns it also emits here.
   */
  get isLoggedIn$(): Subject<boolean> {
    return this.auth.isLoggedIn$;
  }

  // No screen asks for what follows yet

  get isDesktopView() {
    return !this.isMobileView && !this.isTabletView;
  }

  /** Makes the lists of favourites anew, after an entry of `bands` was changed in place. */
  resetFavBands(): void {
    this.bands = this.bands && [...this.bands];
  }
}

const gameModes = (titles: GameTitles) => ({
  GARAGE: titles.garage,
  STUDIO: titles.studio,
  SOUNDCHECK: titles.soundcheck,
  FESTIVAL: titles.festival,
  ARENA: titles.arena,
  VORLSLAMS: titles.vorlslam,
  BASELINE: titles.gig,
  JAMMIN: titles.jamming,
});
