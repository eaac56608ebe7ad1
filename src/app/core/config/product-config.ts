import { environment, type Environment } from '#env';
import { type GameTitles, titlesOf } from './game-mode-names';

/** The version of this release. The service gets it with each request; caches and the search for updates compare it. */
export const buildVersion = { version: '4.26.0903.1517' };

export type ServiceId = 'qlvo' | 'cogwick';

interface BuildRecord {
  service: ServiceId;
  appType: 'webApp' | 'mobileApp';
  devicePlatform?: 'android' | 'amazon' | 'ios';
  paymentDisabled?: boolean;
  /** Nothing reads this: the client has no service worker. */
  enableServiceWorker?: boolean;
  /** Whether the client runs inside another site. Without it, the page's address says so. */
  embed?: boolean;
}

export interface LanguageOption {
  /** Translation key of the language's name. */
  label: string;
  code: string;
  direction: 'ltr' | 'rtl';
  locale: string;
  /** For scripts whose letters are small: they get larger text. No language has it yet. */
  size?: 'small';
}

type Level = 1 | 2 | 3 | 4 | 5 | 6 | 7 | 8 | 9 | 10 | 11;

export interface ProductConfig extends Pick<
  Environment,
  | 'qlvoAPI'
  | 'dvpugs'
  | 'userAPI'
  | 'vaultlineAPI'
  | 'cogwickApi'
  | 'cogwickAuth'
  | 'hostUrl'
  | 'embedUrl'
  | 'googleClientId'
  | 'amazonClientId'
  | 'microsoftClientId'
  | 'appleClientId'
  | 'classLinkClientId'
  | 'classLinkAuthUri'
> {
  id: 'qlvo' | 'mrw' | 'cogwick';
  name: string;
  /** An edition's own; `AppInfoService` puts that of this release in its place. */
  version?: string;
  podiumAPI?: string;
  /** Nothing reads these two here: the sibling product's client takes them from the deployment's settings. */
  cogwickStagingApi?: string;
  cogwickStagingAuth?: string;
  /** File names below `assets/logo/`; `bar` is the flat logo for toolbars. */
  logo: { main: string; mainSmall: string; bar: string };
  build: BuildRecord;
  /** Names of icons, by what they stand for. */
  icons: Record<string, string>;
  images?: { gamePreviewBackground: string };
  /** Pictures that have the product's name in them. This edition's own lie in `assets/ID/` under the same names. */
  ownPictures?: readonly string[];
  festivalStageNames: readonly string[];
  arenaStageNames: readonly string[];
  /** Translation keys of the status names; level 1 is the fastest. */
  vorlStatuses: Readonly<Record<Level, string>>;
  /** Seconds of a standard game; 60 where it is missing. */
  gameLength?: number;
  gameTitles: GameTitles;
  gamePlay: { showGuitar: boolean };
  languagesOn: boolean;
  i18n: { src: string; fallbackSrc: string; langs: readonly LanguageOption[]; default: LanguageOption };
}

const platformBuilds: Record<NonNullable<Environment['buildVariant']>, BuildRecord> = {
  android: { service: 'qlvo', appType: 'mobileApp', devicePlatform: 'android', paymentDisabled: false },
  amazon: { service: 'qlvo', appType: 'mobileApp', devicePlatform: 'amazon', paymentDisabled: true },
  ios: {
    service: 'qlvo',
    appType: 'mobileApp',
    devicePlatform: 'ios',
    paymentDisabled: true,
    enableServiceWorker: false,
  },
};

const phoneBuild = environment.buildVariant && platformBuilds[environment.buildVariant];

/** Whether the page may load the payment provider's script: only in phone builds that sell. */
export const paymentsEnabled = !!phoneBuild && phoneBuild.paymentDisabled === false;

const english: LanguageOption = { label: 'english', code: 'en-GB', direction: 'ltr', locale: 'en-GB' };

/** Labels are translation keys; their spelling is part of the key. */
const languages: readonly LanguageOption[] = [
  english,
  { label: 'englishUS', code: 'en-US', direction: 'ltr', locale: 'en-US' },
  { label: 'arabic', code: 'ar-SA', direction: 'rtl', locale: 'ae' },
  { label: 'welsh', code: 'cy-GB', direction: 'ltr', locale: 'cy' },
  { label: 'french', code: 'fr-FR', direction: 'ltr', locale: 'fr' },
  { label: 'spanish', code: 'es-ES', direction: 'ltr', locale: 'es' },
  { label: 'portugese', code: 'pt-PT', direction: 'ltr', locale: 'pt' },
  { label: 'polish', code: 'pl-PL', direction: 'ltr', locale: 'pl' },
  { label: 'german', code: 'de-DE', direction: 'ltr', locale: 'de' },
  { label: 'romanian', code: 'ro-RO', direction: 'ltr', locale: 'ro' },
  { label: 'swedish', code: 'sv-SE', direction: 'ltr', locale: 'sv' },
  { label: 'ukranian', code: 'uk-UA', direction: 'ltr', locale: 'uk' },
  { label: 'dutch', code: 'nl-NL', direction: 'ltr', locale: 'nl' },
];

export const languageOf = (code: string | null | undefined): LanguageOption =>
  languages.find((language) => language.code === code) ?? english;

/** Settings that every edition takes from the deployment as they are. */
const shared = {
  qlvoAPI: environment.qlvoAPI,
  dvpugs: environment.dvpugs,
  userAPI: environment.userAPI,
  vaultlineAPI: environment.vaultlineAPI,
  cogwickApi: environment.cogwickApi,
  cogwickAuth: environment.cogwickAuth,
  hostUrl: environment.hostUrl,
  embedUrl: environment.embedUrl,
  googleClientId: environment.googleClientId,
  amazonClientId: environment.amazonClientId,
  microsoftClientId: environment.microsoftClientId,
  appleClientId: environment.appleClientId,
  classLinkClientId: environment.classLinkClientId,
  classLinkAuthUri: environment.classLinkAuthUri,
  languagesOn: true,
  i18n: { src: environment.translationsUrl, fallbackSrc: 'assets/i18n/', langs: languages, default: english },
};

export const productConfig: ProductConfig = {
  ...shared,
  id: 'qlvo',
  name: 'Quilvo',
  podiumAPI: environment.podiumAPI,
  cogwickStagingApi: environment.cogwickStagingApi,
  cogwickStagingAuth: environment.cogwickStagingAuth,
  logo: { main: 'qlvo_login_logo.svg', mainSmall: 'qlvo-logo.svg', bar: 'qlvo-header-logo.svg' },
  build: { service: 'qlvo', appType: 'webApp', paymentDisabled: false },
  icons: { battles: 'battle-guitars', bands: 'bands', playGroupmates: 'band2', solo: 'singer2' },
  festivalStageNames: ['stage1', 'stage2', 'stage3', 'stage4'],
  arenaStageNames: ['altoArena', 'vibeArena', 'popArena', 'grooveArena'],
  vorlStatuses: {
    1: 'vorlHero',
    2: 'vorlLegend',
    3: 'vorlant',
    4: 'headliner',
    5: 'supportAct',
    6: 'breakthroughArtist',
    7: 'unsignedAct',
    8: 'gigger',
    9: 'busker',
    10: 'garageVorler',
    11: 'wannabe',
  },
  gameLength: 60,
  gameTitles: titlesOf('quilvo'),
  gamePlay: { showGuitar: true },
};

/** The second edition: the same product with plain names for modes, stages and levels. */
const merrowinAppConfig: ProductConfig = {
  ...shared,
  id: 'mrw',
  name: 'Merrowin',
  hostUrl: environment.merrowinHostUrl,
  version: '4.24.0415.1610',
  logo: { main: 'mrw_login_logo.svg', mainSmall: 'mrw-logo.svg', bar: 'mrw-logo.svg' },
  build: { service: 'qlvo', appType: 'webApp' },
  icons: {
    shop: 'shirt3',
    battles: 'battle-of-the-classes',
    solo: 'user',
    quickPlay: 'play',
    mouth: 'mouth2',
    hair: 'hair2',
    legs: 'legs2',
    torso: 'shirt2',
    instrument: 'electric-guitar',
    playSolo: 'user',
    playGroupmates: 'users',
    bands: 'classes',
  },
  images: { gamePreviewBackground: 'stars-white-bg.svg' },
  ownPictures: [
    'assets/images/competition-awards-1.png',
    'assets/images/competition-resource-1.jpg',
    'assets/images/ruza_social_thumbnail.jpg',
    'assets/images/ruza/awards1.jpg',
    'assets/images/ruza/ruza-slide-03.jpg',
    'assets/logo/print-name-on-white.png',
    'assets/logo/print-name.png',
    'assets/logo/qlvo-logo-wings-colour.png',
  ],
  festivalStageNames: ['stageOne', 'stageTwo', 'stageThree', 'stageFour'],
  arenaStageNames: ['roomA', 'roomB', 'roomC', 'roomD'],
  vorlStatuses: {
    1: 'megaStar',
    2: 'superStar',
    3: 'diamondStar',
    4: 'platinumStar',
    5: 'goldStar',
    6: 'silverStar',
    7: 'bronzeStar',
    8: 'redStar',
    9: 'blueStar',
    10: 'whiteStar',
    11: 'newStar',
  },
  gameTitles: titlesOf('merrowin'),
  gamePlay: { showGuitar: false },
};

/** The sibling product's management site. */
const cogwickConfig: ProductConfig = {
  ...productConfig,
  id: 'cogwick',
  name: 'Cogwick',
  version: '4.24.0415.1610',
  logo: { main: 'cogwick-logo.png', mainSmall: 'cogwick-logo.png', bar: productConfig.logo.bar },
  build: { service: 'cogwick', appType: 'webApp' },
};

/** The edition that a host name serves. Only the product's own editions exist as phone apps. */
export function configForHost(hostname: string): ProductConfig {
  if (hostname.includes('cogwick')) return cogwickConfig;
  const edition = hostname.includes('merrowin') ? merrowinAppConfig : productConfig;
  return phoneBuild ? { ...edition, build: phoneBuild } : edition;
}
