import type { LanguageOption } from '#app/core/config/product-config';

export interface ViewedStates {
  declutter: boolean;
  colourScheme: boolean;
  plainBackground: boolean;
  animatedCountdown: boolean;
  teacherGameColourScheme?: boolean;
}

/** What the pupil plays in Jamming. */
export interface JammingChoice {
  multiplication: boolean;
  division: boolean;
  tables: number[];
  /** Number of questions. */
  amount: number;
}

/** Display, sound and accessibility choices of the user. */
export interface UserSettings {
  /** Pixels. */
  fontSize: number;
  declutter: boolean;
  colourBlind: boolean;
  lexieFont: boolean;
  hugeFont: boolean;
  hideClock: boolean;
  hideScoring: boolean;
  hideNumpad: boolean;
  enableMusic: boolean;
  enableSoundEffects: boolean;
  /** The user has confirmed a choice of number pad. */
  isNumpadSet: boolean;
  garageTooltipsShown: boolean;
  plainBackground: boolean;
  /** Name of the colour scheme. */
  themeColor: string;
  animatedGameCountdown: boolean;
  permanentDisableKeypad: boolean | null;
  /** Accessibility hints that the user has seen. */
  viewedStates: ViewedStates;

  enableQuestionReader?: boolean;
  /** Whether the microphone is on, so that answers can be spoken. The name is misleading, but saved so. */
  enableTextToSpeech?: boolean;
  enableVibrations?: boolean;
  invertedNumpad?: boolean;
  /** Voice by language code. */
  preferredVoices?: Record<string, string>;
  /** Factor of the Garage game's length; 1 when missing. */
  garageTime?: number;
  heatmapTheme?: string;
  languageSettings?: LanguageOption;
  jammin?: JammingChoice;
  setupStep?: number;
  hideCustomGroupCreateWarning?: boolean;
  /** The user's event in the area below "/wrangles", which this client doesn't have yet. */
  wrangleId?: number | null;
  mtcTrustFilters?: unknown;
  termReminderViewedAt?: number | string;
  teacherDayPosterShown5?: boolean;
  disableHeroAnimation?: boolean;
  /** How often the store's rating dialog was shown. */
  appReviewed?: number;
  setOwnTables?: boolean;
  notification?: unknown;
  /** Nothing reads these two: `hideScoring` and `enableTextToSpeech` count. */
  hideScore?: boolean;
  enableVoiceInput?: boolean;
  disableTournamentsTiles?: boolean;
  promoSettings?: Record<string, unknown>;
  /** As `colourBlind`, for the pages of school staff. */
  colourBlind2?: boolean;
  /** False keeps the classic paper pages. */
  'featureSetting.paper2'?: boolean;
  /** The class that the user looked at last, by its id. */
  activeClassBand?: number;
  /** Older versions of the client have saved these; reports of left games name them. */
  tempDisableKeypad?: boolean;
  hasSeenGlowUp?: boolean;
  hasSeenLegacyGame?: boolean;
}

/** The settings that hold until a sign-in lays the saved ones over them. */
export const defaultUserSettings = (): UserSettings => ({
  fontSize: 18,
  declutter: false,
  colourBlind: false,
  lexieFont: false,
  hugeFont: false,
  hideClock: false,
  hideScoring: false,
  hideNumpad: false,
  enableMusic: false,
  enableSoundEffects: false,
  isNumpadSet: false,
  garageTooltipsShown: false,
  plainBackground: false,
  themeColor: 'purple',
  animatedGameCountdown: true,
  permanentDisableKeypad: null,
  viewedStates: { declutter: false, colourScheme: false, plainBackground: false, animatedCountdown: false },
});
