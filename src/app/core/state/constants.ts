import { FeatureKey } from '#app/core/state/codes';

type ValueOf<T> = T[keyof T];

export const ProductId = { Qlvo: 1, Cogwick: 2 } as const;
export type ProductId = ValueOf<typeof ProductId>;

/** Steps of the account set-up; 4 and 5 are not used. */
export const SetupStep = {
  WELCOME: 0,
  VORLNAME: 1,
  PASSWORD: 2,
  DETAILS: 3,
  INVITE: 6,
  DASHBOARD: 7,
  PLAY: 8,
  LOGININFO: 9,
  TIMESTABLES: 10,
  COMPLETE: 11,
} as const;
export type SetupStep = ValueOf<typeof SetupStep>;

/** Where the set-up leads when it is complete. */
export const setupHomeRoutes = { student: '/play', manager: '/' } as const;

/** Headline statistics of a class. */
export const StatType = { AvgSpeed: 0, ActivePlayers: 1, MinsPerPlayer: 2, Accuracy: 3, AgeRelated: 4 } as const;
export type StatType = ValueOf<typeof StatType>;

/** Filters of a class list that may end a page address. */
export const NavFilter = { All: 'all', Maths: 'maths', Pastoral: 'pastoral', Yeargroups: 'yeargroups' } as const;
export type NavFilter = ValueOf<typeof NavFilter>;

export const PanelPosition = { Left: 'left', Right: 'right' } as const;
export type PanelPosition = ValueOf<typeof PanelPosition>;

export const ShopHomeTab = { Home: 'home' } as const;
export const ShopTab = { Overview: 'overview', Collections: 'collections', Wardrobe: 'wardrobe' } as const;
export type ShopTab = ValueOf<typeof ShopTab>;

export interface ShopPromoBanner {
  /** The group of shop collections that the banner gathers. */
  key: string;
  /** The banner shows only while the organisation has this feature. */
  featureKey: FeatureKey;
  title: string;
  subtitle: string;
  icon: string;
  ctaText: string;
}

export const shopPromoBanners: readonly ShopPromoBanner[] = [
  {
    key: 'mens-football-world-cup-2026',
    featureKey: FeatureKey.mensFootballWorldCup2026,
    title: 'SHOP.mensFootballWorldCup2026.title',
    subtitle: 'SHOP.mensFootballWorldCup2026.subtitle',
    icon: 'championship-trophy-v1',
    ctaText: 'SHOP.mensFootballWorldCup2026.cta',
  },
];

export interface ProcessingPauseConfig {
  enabled: boolean;
  /** Times of day as "HH:MM". */
  startTime: string;
  endTime: string;
  /** ISO weekdays, 1 is Monday. */
  days: readonly number[];
  timezone: string;
}

/** Hold until the server's configuration has been loaded. */
export const processingPauseDefaults: ProcessingPauseConfig = {
  enabled: true,
  startTime: '08:45',
  endTime: '10:00',
  days: [1, 2, 3, 4, 5],
  timezone: 'Europe/London',
};
export const PROCESSING_PAUSE_CLOCK_MS = 30_000;

/** Storage key of the time until which the single-device heartbeat stays off after the server stopped it. */
export const HEARTBEAT_DISABLED_KEY = 'auth3_hb_disabled_until';
export const HEARTBEAT_DISABLED_MS = 86_400_000;

/** Replaces the game name of a pupil who chose to be hidden. */
export const HIDDEN_PUPIL_TEXT = 'PLAY.pupilIsHidden';

export const AVATAR_CATALOG_KEY = 'avatar_prop_catalog';
export const AVATAR_CATALOG_TTL_MS = 86_400_000;

/** Panels of the second-level navigation. */
export const NavPanelId = { Classes: 'classes', StaticLinks: 'static-links' } as const;
export type NavPanelId = ValueOf<typeof NavPanelId>;
