/*
 * Supplies the settings with which the client runs against a service on the page's own host, with
 * debugging on and production off. The service's origin is worked out once, while the module
 * loads, and is then built into the addresses as plain text. At startup the client reads from the
 * object whether to keep the console and where the payment script lies. The tests take the origin
 * of userAPI and exchange it for that of the service they have started, so an address has to begin
 * with that same origin if its calls are to reach a test's service.
 */
import type { Environment } from './environment.model';

export type { Environment } from './environment.model';

/**
 * The local service listens on the port after the client's and holds each API under its own path:
 * /user (REST), /legacy, /account, /vaultline, /content, /cogwick, /cogwick-auth and /podium.
 */
function localService(): string {
  // Where there is no page, as in plain Node, location is not defined and reading it would throw.
  // The typeof test avoids that, and 4201 follows 4200, the port that hostUrl falls back to below.
  if (typeof location === 'undefined') return 'http://localhost:4201';
  // The port is text, and empty when the page's address names none, so it is made a number before
  // 1 is added: "4200" gives 4201, where joining text would give "42001", and an empty port gives
  // 80 + 1 = 81. The page's host name is kept, so a page opened from another device under the
  // machine's network name calls that machine and not the device itself.
  return `http://${location.hostname}:${Number(location.port || 80) + 1}`;
}

/**
 * Has to stand above the environment object, whose template strings read it as soon as the module
 * is evaluated. The function itself could stand anywhere, since declarations are hoisted.
 */
const service = localService();
const host = new URL(service).host;

/**
 * The ends of the addresses matter to whoever joins something to them: avatarPrefix and map.tiles
 * end in a slash and guideVideoUrl in "guide=", while the API roots have no slash at the end. The
 * live and staging entries of cogwick lead to the same paths, so here the two differ in their host
 * names and not in the service that answers. hostUrl and merrowinHostUrl are the client's own
 * origin, one port below the service, and translationsUrl is relative to the client too.
 */
export const environment: Environment = {
  debug: true,
  production: false,
  buildVariant: null,

  userAPI: `${service}/user`,
  qlvoAPI: `${service}/legacy`,
  dvpugs: `${service}/account`,
  vaultlineAPI: `${service}/vaultline`,
  strapiAPI: `${service}/content`,
  podiumAPI: `${service}/podium`,
  avatarPrefix: `${service}/legacy/data_avt/`,
  fileHost: `${service}/content`,
  eventDefaults: {
    terms: `${service}/content/data_files/qlvo-events-terms.pdf`,
    prize1Image: `${service}/content/data_files/qlvo-events-amazon-prize.png`,
    prize2Image: `${service}/content/data_files/qlvo-events-certificate-prize.png`,
  },
  cogwickApi: `${service}/cogwick`,
  cogwickAuth: `${service}/cogwick-auth`,
  cogwickStagingApi: `${service}/cogwick`,
  cogwickStagingAuth: `${service}/cogwick-auth`,
  cogwickStagingHost: 'staging.cogwick.localhost',
  cogwickPlaySite: `${service}/cogwick/play`,
  cogwickStagingPlaySite: `${service}/cogwick/play`,
  cogwickFurtherStagings: {},
  competitionIntroVideoUrl: `${service}/content/battle-video`,
  competitionIntroVideoThumbnailUrl: `${service}/content/battle-video-tile.jpg`,
  cogwickPublicSite: `${service}/content/cogwick`,
  cookiePolicyUrl: `${service}/content/cookie-policy`,
  videoHostFragment: '-video',
  tournamentsTourVideoUrl: `${service}/content/tournaments-video`,
  tournamentHelp: {
    battles: `${service}/content/help/battles`,
    topOfTheVorls: `${service}/content/help/tournaments`,
    trusts: `${service}/content/help/trust-tournaments`,
  },
  guideVideoUrl: `${service}/content/game-types-video?guide=`,
  gameTypesVideoUrl: `${service}/content/game-types-video`,
  jwtAllowedDomains: [host],

  mobileAssetsUrl: null,
  maintenanceBannerUrl: `${service}/content/maintenance-banner.json`,
  scalerBundleUrl: `${service}/content/translations`,
  translationsUrl: 'assets/i18n/',
  forceEnglishHost: null,
  englishOnlyOrgId: null,
  languageSourceOrgIds: [],
  trackedOrgIds: [],
  endGameButtonOrgIds: [],
  testOrgId: 1,
  hostUrl: typeof location === 'undefined' ? 'http://localhost:4200' : location.origin,
  merrowinHostUrl: typeof location === 'undefined' ? 'http://localhost:4200' : location.origin,
  embedUrl: 'embed.localhost',
  supportEmail: 'support@quilvo.example',

  googleClientId: '',
  amazonClientId: '',
  microsoftClientId: '',
  appleClientId: '',
  classLinkClientId: 'local',
  classLinkAuthUri: `${service}/account/sign-in/classlink`,

  updateKeys: { amazon: {}, android: {}, ios: {} },
  geolocationUrl: null,

  errorReportHost: null,
  errorReportKeys: { first: '', second: '' },
  errorReportSecondProject: false,
  previewHosts: [],
  errorReportFeature: 'error-reports',
  errorReportReplayFeature: 'error-report-replay',

  adminOverride: false,
  adminKeySequence: 'backstage',
  heartbeatLogOrgIds: [],

  purchaseHosts: [service],
  schoolsPageUrl: `${service}/content/quilvo/schools`,
  fastSpringScriptUrl: `${service}/content/fastspring-builder.js`,
  ukTncsLink: `${service}/content/terms-uk.pdf`,
  ozTncsLink: `${service}/content/terms-au.pdf`,
  seatTermsUrl: `${service}/content/terms-seats.pdf`,
  seatCheckoutScriptUrl: `${service}/content/fastspring-builder-1.0.7.js`,
  testBuyer: { mailDomain: 'quilvo.example', lastName: 'Sample', password: 'DemoKeyphrase84?' },
  battleHelpPictureUrl: `${service}/content/printables/most-valuable-player.png`,
  blankMvpCertificateUrl: `${service}/content/printables/most-valuable-player.pdf`,
  schoolTournaments: {
    genericCertificate: `${service}/content/events/rad/certificate.pdf`,
    helpPictures: {
      form: `${service}/content/events/twelve/hero.png`,
      results: `${service}/content/events/nines/hero.png`,
      group: `${service}/content/events/neighbours/hero.png`,
    },
  },
  map: { tiles: `${service}/content/tiles/`, attribution: 'Made-up map of the local service' },
  pricesHelpUrl: `${service}/content/help/prices`,
  // The demo world has none of these.
  rolloutOverrideIds: [28, 192320, 223769],
  marketingSite: `${service}/content/quilvo`,
  cogwickDomain: 'cogwick.localhost',
  cogwickLogoUrl: `${service}/content/cogwick-logo.svg`,

  paymentLibraryUrl: `${service}/content/card-provider.js`,
  helpChatAppId: '',
  // No voice by default: the local service has recorded only the question that a voice is tried with.
  voiceClips: { url: `${service}/content/voices`, voices: { 'en-GB': '', 'en-US': '' }, countryVoices: {} },
  cogwickAuthProbeUrl: `${service}/cogwick-auth/api/auth/`,

  staffAdminSiteBase: `${service}/content/staff-admin`,
  cardDashboardBase: `${service}/content/card-dashboard`,
  duelornSite: `${service}/content/duelorn`,

  menuLinks: {
    helpCentreHome: `${service}/content/help`,
    helpCentreSchoolGroups: `${service}/content/help/school-groups`,
    helpCentreCogwick: `${service}/content/help/cogwick`,
    helpCentreFamily: `${service}/content/help/family`,
    helpCentreTutor: `${service}/content/help/tutor`,
    tablesHelpFamily: `${service}/content/help/family-tables`,
    tablesHelpTutor: `${service}/content/help/tutor-tables`,
    shopHome: `${service}/content/shop`,
    shopQlvoCollection: `${service}/content/shop/quilvo?utm_medium=teacher_site&utm_source=left_menu&utm_campaign=merch_sale`,
    shopCogwickCollection: `${service}/content/shop/cogwick?utm_medium=teacher_site&utm_source=left_menu&utm_campaign=merch_sale`,
    tumblecountSite: `${service}/content/tumblecount`,
    cindervaleStoriesPage: `${service}/content/cindervale-stories`,
  },
};
