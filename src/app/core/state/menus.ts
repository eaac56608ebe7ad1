import { environment } from '#env';
import type { FeatureKey } from '#app/core/state/codes';
import { PermissionId } from '#app/core/state/permission-id';

export interface SecondNavConfig {
  rerouteToActiveBand?: boolean;
  /** Anchor for the help chat's tours, as everywhere in this file. */
  intercomTarget?: string;
  /** A button above the class lists; it leads to the address of the menu entry followed by "/all". */
  allBtn?: { name: string; intercomTarget?: string };
  /** Links that are shown in place of the class lists. */
  staticLinks?: readonly { id: string; title: string; path: string; intercomTarget?: string }[];
  secondNavHidePastoralClass?: boolean;
  secondNavClassTypeLink?: boolean;
  secondNavListHeaderDisableToggle?: boolean;
  secondNavListHeaderDisableNav?: boolean;
  secondNavYeargroups?: boolean;
}

/** The button above the class lists, as the second-level navigation shows it. */
export interface SecondNavAllButton {
  name: string;
  route: string;
  icon?: string;
  intercomTarget?: string;
}

export interface SecondNavStaticLink {
  id: string;
  label: string;
  route: string;
  intercomTarget?: string;
}

export interface MenuLink {
  url: string;
  /** Glyph of the icon font; `icon` names one of the client's own set. */
  matIcon?: string;
  matIconFilled?: boolean;
  icon?: string;
  /** The entry is marked as current only on its own address, not on those below it. */
  exact?: boolean;
  isExternal?: boolean;
  alternativeUrls?: readonly string[];
  secondNav?: SecondNavConfig;
}

export interface MenuItem {
  /** Translation key; unique within a menu, entries are found by it. */
  title: string;
  intercomTarget?: string;
  requiredPermission?: PermissionId;
  requiredFeature?: FeatureKey;
  requiresAdminOverride?: boolean;
  hidden?: boolean;
  link: MenuLink;
}

export interface MenuGroup {
  title: string;
  /** A group's own head, as `h1` is a section's. No group has one. */
  h2: Record<string, never>;
  slug: string;
  collapsed?: boolean;
  levelTwoUrl?: string;
  intercomTarget?: string;
  requiredPermission?: PermissionId;
  requiredFeature?: FeatureKey;
  children: MenuItem[];
}

interface MenuHeader {
  bgColor: string;
  logo?: string;
  smLogo?: string;
  text?: string;
  icon?: string;
  url?: string;
}

export interface MenuSection<Child = MenuGroup | MenuItem> {
  title: string;
  bgColor: string;
  /** Nothing reads it yet. */
  activeColor?: string;
  requiredPermission?: PermissionId;
  intercomTarget?: string;
  h1: MenuHeader;
  collapsible: boolean;
  slug: string;
  children: Child[];
}

const manage = '/school/teacher/manage';
const paper = '/school/teacher/qlvo/paper/old';

const accountHead = {
  title: 'MENU.accounts.title',
  bgColor: '#263238',
  intercomTarget: 'Account',
  h1: { bgColor: '#263238', text: 'MENU.accounts.admin', icon: 'cog' },
  collapsible: true,
  slug: 'dv',
};

/** The entries at the end of every account menu. */
const personalEntries: MenuItem[] = [
  {
    title: 'MENU.accounts.me',
    intercomTarget: 'qlvo_account_me',
    link: { url: `${manage}/me`, matIcon: 'person' },
  },
  {
    title: 'MENU.accounts.contactUs',
    intercomTarget: 'qlvo_account_contact_us',
    requiredPermission: PermissionId.ContactUs,
    link: { url: `${manage}/contact-us`, matIcon: '3p' },
  },
  {
    title: 'MENU.accounts.policiesAndGDPR',
    intercomTarget: 'qlvo_account_policies_gdpr',
    requiredPermission: PermissionId.Policies,
    link: { url: `${manage}/policies-gdpr`, matIcon: 'rule' },
  },
];

/** The account menu of schools. Menus are constants: whoever marks or hides entries does so on a deep copy. */
export const schoolAccountMenu: MenuSection<MenuItem> = {
  ...accountHead,
  children: [
    {
      title: 'MENU.accounts.classes',
      intercomTarget: 'qlvo_account_classes',
      requiredPermission: PermissionId.Classes,
      link: { url: `${manage}/classes`, matIcon: 'groups' },
    },
    {
      title: 'MENU.accounts.teachers',
      intercomTarget: 'qlvo_account_teachers',
      requiredPermission: PermissionId.Teachers,
      link: { url: `${manage}/teachers`, matIcon: 'school' },
    },
    {
      title: 'MENU.accounts.schoolSettings',
      intercomTarget: 'qlvo_account_school_settings',
      requiredPermission: PermissionId.School,
      link: { url: `${manage}/organisation`, matIcon: 'settings' },
    },
    {
      title: 'MENU.accounts.subscriptions',
      intercomTarget: 'qlvo_account_subscriptions',
      requiredPermission: PermissionId.Subscriptions,
      link: { url: `${manage}/subscriptions/overview`, matIcon: 'credit_card' },
    },
    ...personalEntries,
  ],
};

export const trustAccountMenu: MenuSection<MenuItem> = {
  ...accountHead,
  children: [
    {
      title: 'MENU.accounts.colleagues',
      intercomTarget: 'qlvo_account_colleagues',
      requiredPermission: PermissionId.Teachers,
      link: { url: `${manage}/teachers`, icon: 'colleagues' },
    },
    {
      title: 'MENU.accounts.organisation',
      intercomTarget: 'qlvo_account_organisation',
      requiredPermission: PermissionId.School,
      link: { url: `${manage}/organisation`, icon: 'organisation' },
    },
    {
      title: 'MENU.accounts.subscriptions',
      intercomTarget: 'qlvo_account_subscriptions',
      requiredPermission: PermissionId.Subscriptions,
      link: { url: `${manage}/subscriptions/trust`, matIcon: 'credit_card' },
    },
    ...personalEntries,
  ],
};

/** The older paper pages, for users who keep them. */
export const oldPaperMenu: MenuItem[] = [
  {
    title: 'MENU.paper.howItWorks',
    intercomTarget: 'QLVO_HowItWorks',
    requiredPermission: PermissionId.PaperHowItWorks,
    link: { url: `${paper}/how-it-works`, icon: 'dv_how-it-works' },
  },
  {
    title: 'MENU.paper.worksheets',
    intercomTarget: 'QLVO_Worksheets',
    requiredPermission: PermissionId.Worksheets,
    link: { url: `${paper}/worksheets`, icon: 'dv_worksheets' },
  },
  {
    title: 'MENU.paper.data',
    intercomTarget: 'QLVO_PaperData',
    requiredPermission: PermissionId.Data,
    link: {
      url: `${paper}/data`,
      icon: 'dv_data',
      secondNav: { rerouteToActiveBand: true, allBtn: { name: 'MENU.common.all' } },
    },
  },
  {
    title: 'MENU.paper.playlist',
    intercomTarget: 'QLVO_Playlist',
    requiredPermission: PermissionId.Playlists,
    link: { url: `${paper}/playlist`, matIcon: 'music_note_2' },
  },
];

function learnersNav(root: string, help: string): MenuItem[] {
  return [
    {
      title: 'MENU.family.play',
      link: { url: `${root}/play`, alternativeUrls: [`${root}/game`, `${root}/gamel`], icon: 'play_game' },
    },
    { title: 'MENU.family.users', link: { url: `${root}/manage`, icon: 'vorler' } },
    { title: 'MENU.family.settings', link: { url: `${root}/settings` } },
    { title: 'MENU.family.downloads', link: { url: `${root}/more/downloads`, icon: 'dv_download' } },
    {
      title: 'MENU.resources.tumblecount',
      link: { url: environment.menuLinks.tumblecountSite, isExternal: true, icon: 'dv_hello' },
    },
    { title: 'MENU.family.help', link: { url: help, isExternal: true, icon: 'info' } },
    {
      title: 'MENU.family.rewardShop',
      link: { url: environment.menuLinks.shopHome, isExternal: true, icon: 'store' },
    },
    {
      title: 'MENU.family.subscriptions',
      link: { url: `${root}/more/billing`, alternativeUrls: [`${root}/more/subscriptions`], icon: 'credit-card' },
    },
  ];
}

export const familyNavItems = learnersNav('/family/parent', environment.menuLinks.helpCentreFamily);
export const tutorNavItems = learnersNav('/tutor/tutor', environment.menuLinks.helpCentreTutor).filter(
  (item) => item.title !== 'MENU.resources.tumblecount',
);
