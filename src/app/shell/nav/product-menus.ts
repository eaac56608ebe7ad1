/*
 * Builds the constant menu trees of the teacher's area: one for schools, one for trusts and one
 * for the sibling product. Small builders turn short argument lists into entries and groups, and
 * parts that several menus need are declared once and shared. `NavService.buildSideNav` picks the
 * trees and clones them into the store. From there `isVisible` decides by permission, feature and
 * registered route what is shown, `findOwner` matches pages to entries by their addresses, and
 * `setupSecondNav` reads an entry's `secondNav` to fill the space beside the page.
 */
import { environment } from '#env';
import { FeatureKey } from '#app/core/state/codes';
import type { MenuGroup, MenuItem, MenuLink, MenuSection, SecondNavConfig } from '#app/core/state/menus';
import { PermissionId } from '#app/core/state/permission-id';
import { routePaths } from '#app/shell/routes/route-paths';

/**
 * What a user must have to see an entry or group: a permission, a feature that is switched on, or
 * nothing in particular. One rule can't ask for both a permission and a feature.
 */
type Needs = PermissionId | { feature: FeatureKey } | null;

/**
 * The result is spread into an entry or group, where `NavService.isVisible` looks for exactly
 * these two property names.
 */
const needs = (rule: Needs) => {
  // Without a rule neither property exists, so both checks are skipped. An internal entry must
  // still have a registered route to be shown.
  if (rule === null) return {};
  // Permission ids are numbers, and a feature comes wrapped in an object so that it can be told
  // from them. `PermissionId.Stats` gives a `requiredPermission`, while `naplan` below gives a
  // `requiredFeature`.
  return typeof rule === 'number' ? { requiredPermission: rule } : { requiredFeature: rule.feature };
};

/** A menu entry with a symbol, unless its link brings a picture icon. */
const item = (
  title: string,
  url: string,
  matIcon: string | null,
  intercomTarget: string,
  rule: Needs,
  link: Partial<MenuLink> = {},
): MenuItem => ({
  title,
  intercomTarget,
  ...needs(rule),
  link: { url, ...(matIcon && { matIcon }), ...link },
});

/**
 * The rule guards the group as a whole, on top of the rules of its entries: `isVisible` hides the
 * group when its own rule fails, and also when none of its children is visible. The slug is what
 * `openSection` holds while one of the group's pages is open. `intercomTarget` goes into the click
 * log, so `Paper` becomes `header_Paper`.
 */
const group = (
  title: string,
  slug: string,
  levelTwoUrl: string | undefined,
  intercomTarget: string,
  rule: Needs,
  children: MenuItem[],
  collapsed = false,
): MenuGroup => ({ title, h2: {}, slug, levelTwoUrl, intercomTarget, collapsed, ...needs(rule), children });

/**
 * Addresses outside the app, which the environment supplies. Each entry that uses one must also be
 * marked `external`, or it would be looked up among the app's routes.
 */
const { menuLinks } = environment;
/** The national tests of Australia. */
const naplan = { feature: FeatureKey.naplan };
/**
 * Spread into an entry's link. It spares the entry the check for a registered route in
 * `isVisible`, and makes `findOwner` pass over it, so such an entry is never the owner of a page.
 */
const external = { isExternal: true };
/**
 * Asks for a button above the classes that leads to all of them. `setupSecondNav` adds the
 * address, so the sessions entry gets `/school/teacher/qlvo/online/sessions/all`. It copies this
 * object rather than writing to it, which lets several entries share it.
 */
const allClasses = { name: 'MENU.common.all' };
/**
 * The start of the internal addresses below. They have to agree with the registered routes,
 * because an entry without a route disappears without any error. There is no slash at the end, as
 * each address adds its own.
 */
const qlvo = '/school/teacher/qlvo';
/**
 * The same for the sibling product, whose pages lie beside the others and not below them, so no
 * entry of one menu can own a page of the other.
 */
const cogwick = '/school/teacher/cogwick';

/**
 * `root` decides whose page opens and `tour` begins the name in the click log: `cogwick` with
 * `Cogwick` gives `/school/teacher/cogwick/help/webinars` and `Cogwick_Webinars`.
 */
const webinars = (root: string, tour: string) =>
  item('MENU.help.webinars', `${root}/help/webinars`, 'co_present', `${tour}_Webinars`, null);
/**
 * The school and trust menus both pass the `qlvo` root, so they lead to the same page and log the
 * same name.
 */
const staffTraining = (root: string, tour: string) =>
  item('MENU.help.staffTraining', `${root}/help/staff-training`, 'video_library', `${tour}_StaffTraining`, null);
/**
 * Takes a whole address instead of a root, since each of the three menus has a help centre page of
 * its own outside the app.
 */
const helpCentre = (url: string, intercomTarget: string) =>
  item('MENU.help.helpAndFAQs', url, 'help', intercomTarget, null, external);
/**
 * The school and the trust menu hold this very object. A change to it would show in both, which is
 * one reason why the menus are cloned before `hideMenus` marks entries as hidden.
 */
const downloads = item(
  'MENU.resources.downloads',
  `${qlvo}/resources/downloads`,
  'download_for_offline',
  'QLVO_Downloads',
  PermissionId.Downloads,
);
/**
 * Shared like the downloads. It has no rule and needs no route, so a user with the permission for
 * the resources group finds at least this entry there, even if the other ones are ruled out.
 */
const merchandise = item(
  'MENU.resources.merchandise',
  menuLinks.shopQlvoCollection,
  'shopping_bag',
  'QLVO_merchandise',
  null,
  external,
);

/**
 * Common to the school and trust menus, of which a user gets one. The permission guards the whole
 * menu: without it, nothing below is shown, whatever the entries allow. In the click log, a menu
 * counts as `qlvo` unless its slug is `cogwick`, so this slug must differ from that.
 */
const qlvoHead = {
  title: 'MENU.qlvo.title',
  bgColor: '#4a2984',
  activeColor: '#e91e63',
  requiredPermission: PermissionId.qlvoMenu,
  collapsible: true,
  slug: 'qlvo',
};
/**
 * No `logo` here, because `buildSideNav` sets it from the app's configuration on the first menu of
 * its list. The school or trust menu therefore has to stay first; the sibling product's menu names
 * its own logo.
 */
const qlvoHeader = { bgColor: '#673ab7', smLogo: '' };

/**
 * Renamed because `qlvo` and `cogwick` already stand for the address roots above. These are the
 * pages that the heads of the menus lead to.
 */
const { qlvo: home, cogwick: cogwickHome } = routePaths.teacher;

/**
 * The menus below are constants: the navigation works on deep copies of them. Nothing reads `levelTwoUrl`, `smLogo`,
 * `rerouteToActiveBand`, and whether menus and groups are `collapsible` or `collapsed`, yet.
 */
export const qlvoSchoolMenu: MenuSection<MenuGroup> = {
  ...qlvoHead,
  h1: { ...qlvoHeader, url: home.dashboard },
  children: [
    group('MENU.paper.title', 'qlvo-paper', 'paper', 'Paper', PermissionId.Paper, [
      item('MENU.paper.worksheets', `${qlvo}/paper/worksheets`, 'docs', 'QLVO_Worksheets', PermissionId.Worksheets, {
        secondNav: { rerouteToActiveBand: true, allBtn: allClasses },
      }),
    ]),
    group('MENU.online.titleGames', 'qlvo-online', 'online', 'Online', PermissionId.Online, [
      item('MENU.online.sessions', `${qlvo}/online/sessions`, 'headphones', 'QLVO_Sessions', PermissionId.Sessions, {
        secondNav: { rerouteToActiveBand: true, intercomTarget: 'QLVO_sessions_classes', allBtn: allClasses },
      }),
      item(
        'MENU.online.tournaments',
        `${qlvo}/online/tournaments`,
        'local_activity',
        'QLVO_Tournaments',
        PermissionId.Torunaments,
      ),
      item(
        'MENU.online.gameSettings',
        `${qlvo}/online/game-settings`,
        'settings',
        'QLVO_GameSettings',
        PermissionId.SetTables,
        {
          secondNav: {
            secondNavListHeaderDisableNav: true,
            rerouteToActiveBand: true,
            secondNavHidePastoralClass: true,
          },
        },
      ),
      item(
        'MENU.online.digitalWellbeing',
        `${qlvo}/online/digital-wellbeing`,
        'digital_wellbeing',
        'QLVO_DigitalWellbeing',
        PermissionId.Settings,
        { matIconFilled: true },
      ),
      {
        ...item('manageOnlineAdmin.betaFeatures', `${qlvo}/online/early-access`, null, 'QLVO_EarlyAccess', null, {
          icon: 'dv_admin',
        }),
        requiresAdminOverride: true,
      },
    ]),
    group('MENU.statsAndProgress.title', 'qlvo-stats-progress', 'stats', 'QLVO_StatsProgress', PermissionId.Stats, [
      item('MENU.stats.classStats', `${qlvo}/online/stats/class`, 'insights', 'QLVO_ClassStats', PermissionId.Stats, {
        secondNav: { rerouteToActiveBand: true, intercomTarget: 'QLVO_stats_classes' },
      }),
      item('MENU.stats.schoolStats', `${qlvo}/online/stats/school`, 'insights', 'QLVO_SchoolStats', PermissionId.Stats),
      item(
        'MENU.stats.customLeaderboards',
        `${qlvo}/online/stats/custom-leaderboards`,
        'leaderboard',
        'QLVO_CustomLeaderboards',
        PermissionId.CustomLeaderboards,
      ),
    ]),
    group('MENU.mtc.title', 'qlvo-mtc', 'mtc', 'mtc_hub_nav', PermissionId.Mtc, [
      item('MENU.mtc.home', `${qlvo}/online/mtc`, 'home', 'mtc_hub_home', PermissionId.Mtc, { exact: true }),
      item('MENU.mtc.oumtc', `${qlvo}/online/mtc/oumtc`, 'how_to_reg', 'mtc_hub_oumtc', PermissionId.Mtc),
      item('MENU.mtc.resources', `${qlvo}/online/mtc/resources`, 'topic', 'mtc_hub_resources', PermissionId.Mtc),
    ]),
    group('naplan.navigation.hubTitle', 'qlvo-naplan', 'naplan', 'naplan_hub_nav', naplan, [
      item('naplan.hub.tabDataEntry', `${qlvo}/online/naplan`, 'edit_note', 'naplan_hub_data_entry', naplan, {
        exact: true,
      }),
      item('naplan.hub.tabAnalytics', `${qlvo}/online/naplan/analytics`, 'query_stats', 'naplan_hub_analytics', naplan),
    ]),
    group('MENU.resources.title', 'qlvo-resources', 'resources', 'Resources', PermissionId.Resources, [
      downloads,
      item('MENU.paper.playlist', `${qlvo}/paper/playlist`, 'music_note_2', 'QLVO_Playlist', PermissionId.Playlists),
      merchandise,
      item(
        'COMMON.interactiveTools',
        `${qlvo}/resources/tools`,
        'touch_app',
        'QLVO_InteractiveTools',
        PermissionId.InteractiveTools,
      ),
      item(
        'MENU.resources.tumblecount',
        menuLinks.tumblecountSite,
        'waving_hand',
        'QLVO_Tumblecount',
        PermissionId.Tumblecount,
        external,
      ),
    ]),
    group('MENU.help.trainingAndHelp', 'qlvo-help', 'help', 'Help', null, [
      webinars(qlvo, 'QLVO'),
      staffTraining(qlvo, 'QLVO'),
      helpCentre(menuLinks.helpCentreHome, 'QLVO_HelpCentreFAQs'),
    ]),
  ],
};

/** The menu for a trust, which is a group of schools. */
export const qlvoTrustMenu: MenuSection<MenuGroup> = {
  ...qlvoHead,
  h1: { ...qlvoHeader, url: home.matStats },
  children: [
    group('MENU.online.titleGames', 'qlvo-online', 'online', 'Online', PermissionId.Online, [
      // The trust's home has this address, too; the menu's head leads there.
      { ...item('MENU.online.stats', home.matStats, 'analytics', 'QLVO_Stats', PermissionId.Stats), hidden: true },
      item(
        'MENU.online.tournaments',
        `${qlvo}/mat/tournaments`,
        'local_activity',
        'QLVO_Tournaments',
        PermissionId.Torunaments,
      ),
    ]),
    group('MENU.mtc.title', 'qlvo-mtc', 'mtc', 'mtc_hub_nav', PermissionId.Mtc, [
      item('MENU.mtc.home', `${qlvo}/mat/mtc`, 'home', 'mtc_hub_home', PermissionId.Mtc, { exact: true }),
      item(
        'MENU.mtc.schoolsResults',
        `${qlvo}/mat/mtc/oumtc`,
        'how_to_reg',
        'mtc_hub_schools_results',
        PermissionId.Mtc,
      ),
      item('MENU.mtc.resources', `${qlvo}/mat/mtc/resources`, 'topic', 'mtc_hub_resources', PermissionId.Mtc),
    ]),
    group('MENU.help.trainingAndHelp', 'qlvo-help', 'help', 'Help', null, [
      webinars(qlvo, 'QLVO'),
      staffTraining(qlvo, 'QLVO'),
      helpCentre(menuLinks.helpCentreSchoolGroups, 'QLVO_HelpCentreFAQs'),
    ]),
    group('MENU.resources.title', 'qlvo-resources', 'resources', 'Resources', PermissionId.Resources, [
      downloads,
      merchandise,
    ]),
  ],
};

/**
 * For entries whose pages work by maths class. The panel shows the button for all classes and an
 * unfoldable-free list: no pastoral classes, no year groups, and a heading that can't be folded.
 * Each entry spreads this and adds its own `intercomTarget`. The class statistics don't use it,
 * since they do show year groups and pastoral classes.
 */
const cogwickClasses: SecondNavConfig = {
  rerouteToActiveBand: true,
  secondNavClassTypeLink: true,
  secondNavHidePastoralClass: true,
  secondNavListHeaderDisableToggle: true,
  secondNavYeargroups: false,
  allBtn: allClasses,
};
/**
 * A fixed link beside the school statistics. The path is the id unless given: `maths` leads to
 * `/school/teacher/cogwick/stats/school/maths`, but `students` to
 * `/school/teacher/cogwick/stats/school/all`. The four paths in use are among the filters that
 * `menuRoute` takes off the end of an address, so a move between these views counts as staying on
 * the same page and leaves the panel alone.
 */
const schoolStatsLink = (id: string, title: string, tour: string, path = id) => ({
  id,
  title,
  path,
  intercomTarget: `Cogwick_stats_school_by_${tour}`,
});

/** The menu of the sibling product's pages. */
export const cogwickMenu: MenuSection<MenuGroup> = {
  title: 'MENU.cogwick.title',
  bgColor: '#1b363e',
  requiredPermission: PermissionId.cwMenu,
  h1: { bgColor: '#51aeb2', logo: 'assets/logo/cogwick-logo.svg', smLogo: '', url: cogwickHome.dashboard },
  collapsible: true,
  slug: 'cogwick',
  children: [
    group('MENU.online.titleGames', 'cogwick-online', undefined, 'Cogwick_Online', null, [
      item(
        'MENU.cogwick.storyControls',
        `${cogwick}/story-controls`,
        'instant_mix',
        'Cogwick_dashboard_storycontrols',
        PermissionId.CogwickStoryMode,
        { secondNav: { ...cogwickClasses, intercomTarget: 'Cogwick_storycontrols_classes' } },
      ),
      item('MENU.cogwick.activityGoal', `${cogwick}/activity-goal`, null, 'Cogwick_dashboard_activitygoal', null, {
        icon: 'dv_cogwick_goal',
        secondNav: { ...cogwickClasses, intercomTarget: 'Cogwick_activitygoal_classes' },
      }),
      item(
        'MENU.online.gameSettings',
        `${cogwick}/game-settings`,
        'settings',
        'Cogwick_GameSettings',
        PermissionId.CogwickAvatarRefunds,
      ),
      item(
        'MENU.online.digitalWellbeing',
        `${cogwick}/digital-wellbeing`,
        'digital_wellbeing',
        'Cogwick_DigitalWellbeing',
        PermissionId.CogwickPrivacySettings,
        { matIconFilled: true },
      ),
    ]),
    group(
      'MENU.statsAndProgress.title',
      'cogwick-stats-progress',
      'stats',
      'Cogwick_StatsProgress',
      PermissionId.CogwickStats,
      [
        item(
          'MENU.stats.classStats',
          `${cogwick}/stats/class`,
          'insights',
          'Cogwick_ClassStats',
          PermissionId.CogwickStats,
          {
            secondNav: {
              rerouteToActiveBand: true,
              secondNavYeargroups: true,
              secondNavClassTypeLink: true,
              intercomTarget: 'Cogwick_stats_classes',
            },
          },
        ),
        item(
          'MENU.stats.schoolStats',
          `${cogwick}/stats/school`,
          'insights',
          'Cogwick_SchoolStats',
          PermissionId.CogwickStats,
          {
            secondNav: {
              intercomTarget: 'Cogwick_stats_school',
              staticLinks: [
                schoolStatsLink('students', 'MENU.stats.byStudents', 'students', 'all'),
                schoolStatsLink('maths', 'MENU.stats.byMathsClass', 'maths_class'),
                schoolStatsLink('pastoral', 'MENU.stats.byPastoralGroup', 'pastoral_group'),
                schoolStatsLink('yeargroups', 'MENU.stats.byYearGroup', 'year_group'),
              ],
            },
          },
        ),
        item(
          'MENU.cogwick.certificateHub',
          `${cogwick}/certificate-hub`,
          null,
          'Cogwick_CertificateHub',
          PermissionId.CertificateHub,
          { icon: 'certificate-hub' },
        ),
      ],
    ),
    group('MENU.cogwick.resources', 'cogwick-resources', 'resources', 'Cogwick_Resources', null, [
      item(
        'MENU.cogwick.downloads',
        `${cogwick}/resources/downloads`,
        'download_for_offline',
        'Cogwick_downloads',
        null,
      ),
      item(
        'MENU.cogwick.merchandise',
        menuLinks.shopCogwickCollection,
        'shopping_bag',
        'Cogwick_merchandise',
        null,
        external,
      ),
      item('MENU.cogwick.cindervaleStories', menuLinks.cindervaleStoriesPage, null, 'Cogwick_CindervaleStories', null, {
        ...external,
        icon: 'audio-stories',
      }),
    ]),
    group(
      'MENU.help.trainingAndHelp',
      'cogwick-help',
      'help',
      'Cogwick_TrainingAndHelp',
      null,
      [
        webinars(cogwick, 'Cogwick'),
        staffTraining(cogwick, 'Cogwick'),
        helpCentre(menuLinks.helpCentreCogwick, 'Cogwick_help'),
      ],
      true,
    ),
  ],
};
