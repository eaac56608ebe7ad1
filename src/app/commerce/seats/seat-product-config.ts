/*
 * Holds the fixed texts, pictures and plan features that differ between the two products, looked
 * up by service type. `features` builds each plan's list around the entries both share, and
 * `CONFIRMATION_CONFIG` gives direct access to the success screen's part of the same objects.
 * Apart from the guide's address, which is passed in later, everything is settled once when the
 * module loads.
 */
import { AppInfoService } from '#app/core/config/app-info.service';
import type { ServiceType } from './seat-purchase-codes';

interface WhatsNextStep {
  /**
   * A complete translation key, unlike the key of a `PlanFeature`.
   */
  key: string;
  /**
   * A function because the guide's address is not known when this table is built; a step without
   * it has no address.
   */
  url?: (context: { guideUrl: string }) => string;
}

/** Pictures and texts of the success screen. */
export interface ConfirmationConfig {
  /** Both products have a logo. Screens would do without one. */
  logoUrl?: string;
  /**
   * A translation key, as are the other members ending in `Key`; the members ending in `Url` hold
   * asset paths.
   */
  logoAltKey?: string;
  characterUrl: string;
  characterAltKey: string;
  welcomeKey: string;
  whatsNextKey: string;
  whatsNextSteps: readonly WhatsNextStep[];
  /** Text of the main button after a sign-up. After an added product it is `addProductButtonKey`. */
  continueButtonKey: string;
  addProductButtonKey: string;
}

interface PlanFeature {
  /**
   * Only the last part of a translation key. `SubscriptionInfoComponent` puts `translationRoot`
   * and `.subscriptionInfo.features.` before it, and also tracks its list by this key, so it must
   * be unique within a plan.
   */
  key: string;
  /** True if the text holds markup. */
  html: boolean;
  /** True if the text has a place for `adultLabel`. */
  withAdultLabel?: boolean;
}

interface SeatProductConfig {
  /**
   * The start of the keys for this product's texts; a new product needs its texts under the same
   * structure below it.
   */
  translationRoot: string;
  confirmation: ConfirmationConfig;
  subscriptionInfo: { features: readonly PlanFeature[] };
}

/**
 * Read once while the module loads, so the app's identity has to be available by then, and a later
 * change would not reach the logo.
 */
const isMerrowin = AppInfoService.getAppInfo().id === 'mrw';

/**
 * Puts a product's own features between the shared ones: `features('sessions', 'stats')` gives
 * fullAccess, sessions, stats, adultAccounts, payAsYouGrow, in that order on the screen. Own
 * features are marked as markup, so their texts are rendered as HTML.
 */
const features = (...own: string[]): PlanFeature[] => [
  ...['fullAccess', ...own].map((key) => ({ key, html: true })),
  { key: 'adultAccounts', html: false, withAdultLabel: true },
  { key: 'payAsYouGrow', html: true },
];

/** What differs on the screens of a seat purchase between the two products. */
export const PRODUCT_CONFIG: Readonly<Record<ServiceType, SeatProductConfig>> = {
  qlvo: {
    translationRoot: 'seatPurchase.product.qlvo',
    confirmation: {
      logoUrl: isMerrowin ? 'assets/logo/mrw_login_logo.svg' : 'assets/images/leaderboards/logo.png',
      logoAltKey: 'seatPurchase.product.qlvo.logoAlt',
      characterUrl: 'assets/images/Tev.png',
      characterAltKey: 'seatPurchase.product.qlvo.characterAlt',
      welcomeKey: 'seatPurchase.steps.confirmation.success.welcomeTo',
      whatsNextKey: 'seatPurchase.steps.confirmation.success.whatsNext',
      whatsNextSteps: [
        { key: 'seatPurchase.steps.confirmation.success.stepLogin' },
        { key: 'seatPurchase.steps.confirmation.success.stepAddChildren' },
        { key: 'seatPurchase.steps.confirmation.success.stepReadGuide', url: ({ guideUrl }) => guideUrl },
      ],
      continueButtonKey: 'seatPurchase.steps.confirmation.success.loginButton',
      addProductButtonKey: 'seatPurchase.product.qlvo.addProductButton',
    },
    subscriptionInfo: { features: features('sessions', 'stats') },
  },
  cogwick: {
    translationRoot: 'seatPurchase.product.cogwick',
    confirmation: {
      logoUrl: 'assets/images/cogwick-logo.png',
      logoAltKey: 'seatPurchase.product.cogwick.logoAlt',
      characterUrl: 'assets/images/star-character.png',
      characterAltKey: 'seatPurchase.product.cogwick.characterAlt',
      welcomeKey: 'seatPurchase.product.cogwick.confirmation.welcome',
      whatsNextKey: 'seatPurchase.product.cogwick.confirmation.whatsNext',
      whatsNextSteps: [
        { key: 'seatPurchase.product.cogwick.confirmation.stepActivated' },
        { key: 'seatPurchase.product.cogwick.confirmation.stepContinue' },
      ],
      continueButtonKey: 'seatPurchase.product.cogwick.confirmation.continueButton',
      addProductButtonKey: 'seatPurchase.product.cogwick.addProductButton',
    },
    subscriptionInfo: { features: features('stats', 'dailyGoal') },
  },
};

/**
 * Refers to the same objects as `PRODUCT_CONFIG`, so the two can't drift apart.
 */
export const CONFIRMATION_CONFIG: Readonly<Record<ServiceType, ConfirmationConfig>> = {
  qlvo: PRODUCT_CONFIG.qlvo.confirmation,
  cogwick: PRODUCT_CONFIG.cogwick.confirmation,
};
