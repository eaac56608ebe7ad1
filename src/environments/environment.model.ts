/** Addresses outside the client that menus link to. */
interface MenuLinkSettings {
  helpCentreHome: string;
  helpCentreSchoolGroups: string;
  helpCentreCogwick: string;
  helpCentreFamily: string;
  helpCentreTutor: string;
  /** The articles on setting a learner's tables. */
  tablesHelpFamily: string;
  tablesHelpTutor: string;
  shopHome: string;
  shopQlvoCollection: string;
  shopCogwickCollection: string;
  tumblecountSite: string;
  cindervaleStoriesPage: string;
}

/** The service that holds a recording of each question, by voice and kind of English. */
interface VoiceClipSettings {
  /** Without a slash at the end. */
  url: string;
  /** Ids of the voices that read unless a user has chosen another. */
  voices: Readonly<Record<'en-GB' | 'en-US', string>>;
  /** Voices for organisations elsewhere that read British English, by the country's name. */
  countryVoices: Readonly<Record<string, string>>;
}

/**
 * The settings of one deployment: every address, key and organisation id that differs between
 * the service's installations. No base address ends with a slash.
 */
export interface Environment {
  /** Development mode: these settings are laid over the product configuration at start. */
  debug: boolean;
  /** Whether real people use it: only then are there error reports and the help chat, and the console says nothing. */
  production: boolean;
  /** Which phone app is built; none for the web client. */
  buildVariant: 'android' | 'amazon' | 'ios' | null;

  /** Legacy API, also the product's main web address. */
  qlvoAPI: string;
  /** Authentication and user service of the maker's accounts. */
  dvpugs: string;
  /** REST API. */
  userAPI: string;
  /** Live-game data service. */
  vaultlineAPI: string;
  /** Alternative home of the leaderboards. */
  podiumAPI: string;
  /** Content service; picture paths of content are appended unchanged. */
  strapiAPI: string;
  /** Pictures that avatars are made of; the file name follows at once. */
  avatarPrefix: string;
  /** Holds the product's files under `/data_files/`. */
  fileHost: string;
  /** What a new tournament event starts with: its terms and conditions, and the pictures of its two prizes. */
  eventDefaults: { terms: string; prize1Image: string; prize2Image: string };
  cogwickApi: string;
  cogwickAuth: string;
  cogwickStagingApi: string;
  cogwickStagingAuth: string;
  /** Host whose pages talk to the sibling product's staging service. */
  cogwickStagingHost: string;
  cogwickPlaySite: string;
  cogwickStagingPlaySite: string;
  /** Its further staging sites by their hosts: each has one service for data and sign-ins alike. */
  cogwickFurtherStagings: Readonly<Record<string, { api: string; playSite: string }>>;
  /** Public pages of the sibling product, and the maker's cookie policy. */
  cogwickPublicSite: string;
  cookiePolicyUrl: string;
  /** The video that introduces battles to a class. */
  competitionIntroVideoUrl: string;
  /** The picture of its tile, 214 by 325 pixels or a multiple. */
  competitionIntroVideoThumbnailUrl: string;
  /** Embeddable video that explains the game types to staff; empty: none. */
  gameTypesVideoUrl: string;
  /** What the long and the short addresses of the video host have in common. */
  videoHostFragment: string;
  /** The guide videos; the name of one follows at once. */
  guideVideoUrl: string;
  /** Embeddable video that welcomes teachers to the tournaments page. */
  tournamentsTourVideoUrl: string;
  /** The articles behind that page's help button. */
  tournamentHelp: { battles: string; topOfTheVorls: string; trusts: string };
  /**
   * Hosts whose requests carry the session token: a host name with an optional port, one that starts with "*." and
   * stands for every sub-domain, or an expression that the host fits.
   */
  jwtAllowedDomains: readonly (string | RegExp)[];

  /** Downloadable pictures and sounds of the phone apps; none: the legacy API's assets. */
  mobileAssetsUrl: string | null;
  maintenanceBannerUrl: string;
  /** Another source of translation files, for the languages that `TranslationFileLoader` lists. */
  scalerBundleUrl: string;
  /** Translation files for the phone apps, with the slash at the end. */
  translationsUrl: string;
  /** Part of a page address on which the client speaks English, whatever a user has chosen. */
  forceEnglishHost: string | null;
  /** An organisation whose learners keep to English. */
  englishOnlyOrgId: number | null;
  /** Organisations whose saved language also says which screen it was chosen on. */
  languageSourceOrgIds: readonly number[];
  /** Organisations whose Soundcheck results are watched until the server has them. */
  trackedOrgIds: readonly number[];
  /** Organisations whose pupils can end a game before its time is over. */
  endGameButtonOrgIds: readonly number[];
  /** The makers' own organisation. Its users have more to try things with, such as the play times behind a score. */
  testOrgId: number | null;
  /** The pupils' play site, that of the second edition, and the host of the client when other sites embed it. */
  hostUrl: string;
  merrowinHostUrl: string;
  embedUrl: string;
  /** The address that the service's e-mails come from. */
  supportEmail: string;

  googleClientId: string;
  amazonClientId: string;
  microsoftClientId: string;
  appleClientId: string;
  /** This client's id at the ClassLink sign-in, and where that begins; empty: nobody is sent there. */
  classLinkClientId: string;
  classLinkAuthUri: string;

  /** Keys of the update server, by kind of phone app and channel. */
  updateKeys: Readonly<Record<'amazon' | 'android' | 'ios', { production?: string; staging?: string }>>;
  /** Tells roughly where the device is; none: nobody is asked. */
  geolocationUrl: string | null;

  /** Error reporting: public keys of its two projects; none switches it off. */
  errorReportHost: string | null;
  errorReportKeys: { first: string; second: string };
  /** Reports go to the second project. */
  errorReportSecondProject: boolean;
  /** Ends of the host names that show a preview of the next version. */
  previewHosts: readonly string[];
  /** Feature flags shared with the server that switch error reporting on. */
  errorReportFeature: string;
  errorReportReplayFeature: string;

  /** Any key is taken for the whole sequence below. That alone doesn't switch the staff override on. */
  adminOverride: boolean;
  /** Lower-case letters that switch the staff override on; none: no keyboard override. */
  adminKeySequence: string | null;
  /** Organisations whose changes of device are written to the activity log. */
  heartbeatLogOrgIds: readonly number[];

  /**
   * Whose pages may frame the purchase of seats and hear how it goes, over https and the usual port: a host name, or one
   * that starts with "*." for a domain with its sub-domains. An entry with a scheme is a whole origin.
   */
  purchaseHosts: readonly string[];
  /** What the product offers schools. */
  schoolsPageUrl: string;
  /** Script of the payment popup that schools of some countries pay in. */
  fastSpringScriptUrl: string;
  /** Terms and conditions of the maker's UK company, and of the one for Australia and New Zealand. */
  ukTncsLink: string;
  ozTncsLink: string;
  /** Where families and tutors buy seats: its terms and conditions, and the script of the checkout inside the page. */
  seatTermsUrl: string;
  seatCheckoutScriptUrl: string;
  /** Whom the developer tools fill into the seat purchase. */
  testBuyer: { mailDomain: string; lastName: string; password: string };
  /** In the help on band battles: its picture, and the blank certificate as a PDF. */
  battleHelpPictureUrl: string;
  blankMvpCertificateUrl: string;
  /** Of tournaments in a group of schools: the blank certificate, and the pictures in the help. */
  schoolTournaments: { genericCertificate: string; helpPictures: Record<'form' | 'results' | 'group', string> };
  /** Map tiles, which "{z}/{x}/{y}.png" follows at once, and the credit that their source asks for. */
  map: { tiles: string; attribution: string };
  /** The help page on what a school pays. */
  pricesHelpUrl: string;
  /** Organisations that staged rollouts of features always reach. */
  rolloutOverrideIds: readonly number[];
  /** The product's marketing site. */
  marketingSite: string;
  /** Part of every host name of the sibling product, and its logo on the content server. */
  cogwickDomain: string;
  cogwickLogoUrl: string;

  /** Script of the card provider; phone builds that sell fetch it at their start. */
  paymentLibraryUrl: string | null;
  /** Workspace of the help chat, whose script comes with the deployment. */
  helpChatAppId: string;
  /** Recorded voices that read questions; none: the browser's own voice reads. */
  voiceClips: VoiceClipSettings | null;
  /** Any answer from here shows that the sibling product can be reached. */
  cogwickAuthProbeUrl: string;

  /** The staff's older admin site, and the dashboard of the card provider. */
  staffAdminSiteBase: string;
  cardDashboardBase: string;
  /** The site of the event at which celebrities and pupils play against each other. */
  duelornSite: string;

  menuLinks: MenuLinkSettings;
}
