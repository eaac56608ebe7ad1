import type { Environment } from './environment.model';

export type { Environment } from './environment.model';

/**
 * Template for an installation on the service's own hosts: `ng build --configuration production,deployment`
 * puts it in place of the local settings. Replace every `.example` address and fill in the keys first.
 */
export const environment: Environment = {
  debug: false,
  production: true,
  buildVariant: null,

  userAPI: 'https://user.quilvo.example',
  qlvoAPI: 'https://www.quilvo.example',
  dvpugs: 'https://account.quilvo.example',
  vaultlineAPI: 'https://vaultline.quilvo.example',
  strapiAPI: 'https://content.quilvo.example',
  podiumAPI: 'https://podium.quilvo.example',
  avatarPrefix: 'https://www.quilvo.example/data_avt/',
  fileHost: 'https://files.quilvo.example',
  eventDefaults: {
    terms: 'https://files.quilvo.example/data_files/qlvo-events-terms.pdf',
    prize1Image: 'https://files.quilvo.example/data_files/qlvo-events-amazon-prize.png',
    prize2Image: 'https://files.quilvo.example/data_files/qlvo-events-certificate-prize.png',
  },
  cogwickApi: 'https://api.cogwick.example',
  cogwickAuth: 'https://auth.cogwick.example',
  cogwickStagingApi: 'https://api.staging.cogwick.example',
  cogwickStagingAuth: 'https://auth.staging.cogwick.example',
  cogwickStagingHost: 'staging.cogwick.example',
  cogwickPlaySite: 'https://play.cogwick.example',
  cogwickStagingPlaySite: 'https://play.staging.cogwick.example',
  cogwickFurtherStagings: {
    'staging2.cogwick.example': {
      api: 'https://api.staging2.cogwick.example',
      playSite: 'https://play.staging2.cogwick.example',
    },
    'staging3.cogwick.example': {
      api: 'https://api.staging3.cogwick.example',
      playSite: 'https://play.staging3.cogwick.example',
    },
    'staging4.cogwick.example': {
      api: 'https://api.staging4.cogwick.example',
      playSite: 'https://play.staging4.cogwick.example',
    },
  },
  competitionIntroVideoUrl: 'https://video.quilvo.example/watch/battles',
  competitionIntroVideoThumbnailUrl: 'https://content.quilvo.example/battle-video-tile.jpg',
  cogwickPublicSite: 'https://cogwick.example',
  cookiePolicyUrl: 'https://dranvel.example/cookie-policy',
  videoHostFragment: 'video.quilvo',
  tournamentsTourVideoUrl: 'https://video.quilvo.example/embed/tournaments',
  tournamentHelp: {
    battles: 'https://help.quilvo.example/battles',
    topOfTheVorls: 'https://help.quilvo.example/tournaments',
    trusts: 'https://help.quilvo.example/trust-tournaments',
  },
  guideVideoUrl: 'https://video.quilvo.example/watch/',
  gameTypesVideoUrl: 'https://video.quilvo.example/embed/game-types',
  jwtAllowedDomains: ['*.quilvo.example'],

  mobileAssetsUrl: null,
  maintenanceBannerUrl: 'https://content.quilvo.example/maintenance-banner.json',
  scalerBundleUrl: 'https://content.quilvo.example/translations',
  translationsUrl: 'https://play.quilvo.example/assets/i18n/',
  forceEnglishHost: null,
  englishOnlyOrgId: null,
  languageSourceOrgIds: [],
  trackedOrgIds: [],
  endGameButtonOrgIds: [],
  testOrgId: null,
  hostUrl: 'https://play.quilvo.example',
  merrowinHostUrl: 'https://play.merrowin.example',
  embedUrl: 'embed.quilvo.example',
  supportEmail: 'support@quilvo.example',

  googleClientId: '',
  amazonClientId: '',
  microsoftClientId: '',
  appleClientId: '',
  classLinkClientId: '',
  classLinkAuthUri: '',

  updateKeys: { amazon: {}, android: {}, ios: {} },
  geolocationUrl: null,

  errorReportHost: null,
  errorReportKeys: { first: '', second: '' },
  errorReportSecondProject: false,
  previewHosts: [],
  errorReportFeature: 'error-reports',
  errorReportReplayFeature: 'error-report-replay',

  adminOverride: false,
  adminKeySequence: null,
  heartbeatLogOrgIds: [],

  purchaseHosts: ['*.quilvo.example', '*.cogwick.example', 'cogwick.staging.example', '*.dranvel.example'],
  schoolsPageUrl: 'https://www.quilvo.example/schools',
  fastSpringScriptUrl: 'https://payments.quilvo.example/sbl/1.0.2/fastspring-builder.min.js',
  ukTncsLink: 'https://dranvel.example/terms-uk.pdf',
  ozTncsLink: 'https://dranvel.example/terms-au.pdf',
  seatTermsUrl: 'https://dranvel.example/terms-seats.pdf',
  seatCheckoutScriptUrl: 'https://payments.quilvo.example/sbl/1.0.7/fastspring-builder.min.js',
  testBuyer: { mailDomain: 'quilvo.example', lastName: 'Sample', password: 'DemoKeyphrase84?' },
  battleHelpPictureUrl: 'https://quilvo.example/help/battles.png',
  blankMvpCertificateUrl: 'https://quilvo.example/help/mvp-certificate.pdf',
  schoolTournaments: {
    genericCertificate: 'https://content.quilvo.example/tournament-certificate.pdf',
    helpPictures: {
      form: 'https://content.quilvo.example/help/tournament-form.png',
      results: 'https://content.quilvo.example/help/tournament-results.png',
      group: 'https://content.quilvo.example/help/tournament-group.png',
    },
  },
  map: { tiles: 'https://tiles.quilvo.example/', attribution: '© OpenStreetMap contributors' },
  pricesHelpUrl: 'https://help.quilvo.example/prices',
  rolloutOverrideIds: [28, 192320, 223769],
  marketingSite: 'https://quilvo.example',
  cogwickDomain: 'cogwick.example',
  cogwickLogoUrl: 'https://content.quilvo.example/cogwick-logo.svg',

  paymentLibraryUrl: 'https://js.stripe.com/endive/stripe.js',
  helpChatAppId: '',
  // Fill in the ids of the clip service's voices; country voices read for organisations in "Australia" and "New Zealand".
  voiceClips: { url: 'https://clips.quilvo.example', voices: { 'en-GB': '', 'en-US': '' }, countryVoices: {} },
  cogwickAuthProbeUrl: 'https://auth.cogwick.example/api/auth/',

  staffAdminSiteBase: 'https://admin.quilvo.example',
  cardDashboardBase: 'https://dashboard.stripe.com',
  duelornSite: 'https://duelorn.example',

  menuLinks: {
    helpCentreHome: 'https://help.quilvo.example',
    helpCentreSchoolGroups: 'https://help.quilvo.example/school-groups',
    helpCentreCogwick: 'https://help.quilvo.example/cogwick',
    helpCentreFamily: 'https://help.quilvo.example/family',
    helpCentreTutor: 'https://help.quilvo.example/tutor',
    tablesHelpFamily: 'https://help.quilvo.example/family-tables',
    tablesHelpTutor: 'https://help.quilvo.example/tutor-tables',
    shopHome: 'https://shop.quilvo.example',
    shopQlvoCollection:
      'https://shop.quilvo.example/quilvo?utm_medium=teacher_site&utm_source=left_menu&utm_campaign=merch_sale',
    shopCogwickCollection:
      'https://shop.quilvo.example/cogwick?utm_medium=teacher_site&utm_source=left_menu&utm_campaign=merch_sale',
    tumblecountSite: 'https://www.tumblecount.example',
    cindervaleStoriesPage: 'https://www.cogwick.example/cindervale-stories',
  },
};
