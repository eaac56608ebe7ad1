/*
 * Turns the store's settings, theme and user into one record of entries, keyed by numeric id, that
 * a settings page can draw without knowing where each value is kept. Two small factories give the
 * switches a common shape, while the colour scheme has an entry of its own shape that appears
 * under two ids. The record is cached in a computed signal. A separate table links some ids to the
 * names under which the user's settings note them as viewed.
 */
import { computed, inject, Service } from '@angular/core';
import { themeSuffix } from '#app/core/display/theme/theme-records';
import { AppStore } from '#app/core/state/app.store';
import type { ViewedStates } from '#app/core/state/user-settings';

/**
 * The literal numbers make `Record<SettingId, …>` demand an entry for each id, so a new id doesn't
 * compile until `getNewConfig` has an entry for it. The table of viewed states is partial and
 * gives no such warning. The numbers must stay distinct, as they are the keys of the record.
 */
export const SettingId = {
  ColourScheme: 1,
  HugeFont: 2,
  LexieFont: 3,
  Declutter: 4,
  ColourBlindTheme: 5,
  AnonymiseMe: 6,
  HideClock: 7,
  HideScoring: 8,
  HideNumpad: 9,
  InvertedNumpad: 10,
  EnableSoundEffects: 11,
  EnableMusic: 12,
  EnableVibrations: 13,
  EnableMicrophone: 14,
  EnableQuestionReader: 15,
  PlainBackground: 16,
  AnimatedGameCountdown: 17,
  TeacherGameColourScheme: 18,
} as const;
/**
 * The type shares its name with the constant and is the union of its values, 1 to 18.
 */
export type SettingId = (typeof SettingId)[keyof typeof SettingId];

const SettingType = { General: 1, Game: 2 } as const;
type SettingType = (typeof SettingType)[keyof typeof SettingType];

interface SettingEntry {
  /** Text keys of the setting's name and of its description. Only the choice of a colour scheme has no description. */
  title: string;
  /**
   * Huge font and the colour-blind theme use the key of their title here as well.
   */
  text?: string;
  /** Nothing reads this yet: the settings tab has sections of its own. */
  type: SettingType;
  /** The value as the user sees it: whether the switch is on, or the id of the colour scheme. */
  value: boolean | string;
  /** For the choice of a colour scheme only: the picture of each scheme. */
  customImg?: Readonly<Record<string, string>>;
  /**
   * The two pictures belong to the switch as the user sees it: this one to on, the next to off.
   * The colour scheme has neither and uses `customImg`.
   */
  enabledImg?: string;
  disabledImg?: string;
}

const picture = (file: string) => `/assets/images/settings/${file}`;

/**
 * The keys have to equal the scheme's value in `getNewConfig`, which is the theme's name without
 * its suffix. An unknown name gives undefined, although the type promises a string. File names
 * can't be built from the keys: "darkblue-on-cream" has its picture under
 * "dark-blue-on-cream2.png".
 */
const schemePictures: Readonly<Record<string, string>> = {
  purple: picture('colour-scheme-deep-purple.jpg'),
  blue: picture('colour-scheme-satellite-blues.jpg'),
  pink: picture('colour-scheme-floyd-pink.jpg'),
  purple2: picture('colour-scheme-deep-purple2.png'),
  blue2: picture('colour-scheme-satellite-blues2.png'),
  pink2: picture('colour-scheme-floyd-pink2.png'),
  yellow: picture('colour-scheme-submarine-yellow2.png'),
  green: picture('colour-scheme-green-day2.png'),
  'black-on-white': picture('colour-scheme-black-on-white2.png'),
  'yellow-on-blue': picture('colour-scheme-yellow-on-blue2.png'),
  'black-on-yellow': picture('colour-scheme-black-on-yellow2.png'),
  'yellow-on-black': picture('colour-scheme-yellow-on-black2.png'),
  'black-on-blue': picture('colour-scheme-black-on-blue2.png'),
  'black-on-peach': picture('colour-scheme-black-on-peach2.png'),
  'darkblue-on-cream': picture('colour-scheme-dark-blue-on-cream2.png'),
};

/**
 * An id that isn't listed here has no viewed state, and `getViewedStateKey` answers null for it.
 */
const viewedStateKeys: Partial<Record<SettingId, keyof ViewedStates>> = {
  [SettingId.Declutter]: 'declutter',
  [SettingId.ColourScheme]: 'colourScheme',
  [SettingId.PlainBackground]: 'plainBackground',
  [SettingId.AnimatedGameCountdown]: 'animatedCountdown',
  [SettingId.TeacherGameColourScheme]: 'teacherGameColourScheme',
};

/**
 * Takes the type first, so that `general` and `game` below are the same factory with the type
 * filled in. A setting that was never stored is undefined and becomes false, so the switch shows
 * as off. Title and text, like the two pictures, are told apart only by their position: the
 * picture for on comes before the one for off.
 */
const switchOf =
  (type: SettingType) =>
  (title: string, text: string, on: boolean | undefined, enabled: string, disabled: string): SettingEntry => ({
    title,
    text,
    type,
    value: !!on,
    enabledImg: picture(enabled),
    disabledImg: picture(disabled),
  });
const general = switchOf(SettingType.General);
const game = switchOf(SettingType.Game);

/** The catalogue of what users can set for themselves, with names, pictures and present values. It saves nothing. */
@Service()
export class SettingsService {
  private readonly store = inject(AppStore);
  /**
   * Built at the first read and kept until a signal that was read during the build changes.
   */
  private readonly config = computed(() => this.getNewConfig());

  /**
   * Callers get the same cached object until it is rebuilt, which is why it is handed out as
   * read-only.
   */
  getConfig(): Readonly<Record<SettingId, SettingEntry>> {
    return this.config();
  }

  /**
   * The name under which the user's settings note that this setting, when it was new or improved, has been looked at.
   */
  getViewedStateKey(id: SettingId): keyof ViewedStates | null {
    return viewedStateKeys[id] ?? null;
  }

  /**
   * Builds a new record at each call, straight from the store and past the cache. `getConfig` is
   * the cached way to the same content. Changing a returned record doesn't touch the cached one,
   * but the table of scheme pictures is shared by both.
   */
  getNewConfig(): Record<SettingId, SettingEntry> {
    const { settings, theme, defaultTheme, user } = this.store;
    // Both scheme settings spread this object, so they show the same theme and differ only in
    // type. The default theme steps in when the theme is null or undefined, not when it is an
    // empty string. The suffix is taken out so that the value can be looked up among the pictures:
    // "blue" followed by the suffix becomes "blue".
    const scheme = {
      title: 'userPage.colourSchemeTitle',
      value: (theme ?? defaultTheme).replace(themeSuffix, ''),
      customImg: schemePictures,
    };
    // The clock, the scoring and the numpad are stored as "hide" flags but shown as "show"
    // switches, so their values are negated: a stored `hideClock` of true gives a switch that is
    // off, and one never stored gives a switch that is on. Code that saves such a switch has to
    // negate it again. `AnonymiseMe` comes from the user's record and not from the settings, and
    // is off when there is no user.
    return {
      [SettingId.ColourScheme]: { ...scheme, type: SettingType.General },
      [SettingId.TeacherGameColourScheme]: { ...scheme, type: SettingType.Game },
      [SettingId.HugeFont]: general(
        'userPage.generalSettings.hugeFont',
        'userPage.generalSettings.hugeFont',
        settings.hugeFont,
        'user-setting-huge.png',
        'user-setting-standard.png',
      ),
      [SettingId.LexieFont]: general(
        'userPage.generalSettings.lexieFont',
        'userPage.generalSettings.lexieFontHelp',
        settings.lexieFont,
        'user-setting-lexie.png',
        'user-setting-standard.png',
      ),
      [SettingId.Declutter]: general(
        'userPage.generalSettings.declutter',
        'userPage.generalSettings.declutterHelp',
        settings.declutter,
        'user-setting-declutter.png',
        'user-setting-standard.png',
      ),
      [SettingId.ColourBlindTheme]: general(
        'userPage.generalSettings.colourBlindTheme',
        'userPage.generalSettings.colourBlindTheme',
        settings.colourBlind,
        'user-setting-colour-blind.png',
        'user-setting-standard.png',
      ),
      [SettingId.AnonymiseMe]: general(
        'userPage.privacySettings.anonMe',
        'userPage.gameSettings.hideMeDesc',
        user?.qlvo?.anonymise,
        'anonymise-on.jpg',
        'anonymise-off.jpg',
      ),
      [SettingId.HideClock]: game(
        'userPage.gameSettings.gameTimer',
        'userPage.gameSettings.gameTimerDesc',
        !settings.hideClock,
        'keypad-setting-standard.png',
        'keypad-setting-hide-clock.png',
      ),
      [SettingId.HideScoring]: game(
        'userPage.gameSettings.score',
        'userPage.gameSettings.scoreDesc',
        !settings.hideScoring,
        'keypad-setting-standard.png',
        'keypad-setting-hide-score.png',
      ),
      [SettingId.HideNumpad]: game(
        'userPage.gameSettings.numpad',
        'userPage.gameSettings.numpadDesc',
        !settings.hideNumpad,
        'keypad-setting-standard.png',
        'keypad-setting-hide-numpad.png',
      ),
      [SettingId.InvertedNumpad]: game(
        'userPage.gameSettings.invertedNumpad',
        'userPage.gameSettings.invertedNumpadDesc',
        settings.invertedNumpad,
        'keypad-setting-inverted.png',
        'keypad-setting-not-inverted.png',
      ),
      [SettingId.EnableSoundEffects]: game(
        'userPage.gameSettings.soundEffects',
        'userPage.gameSettings.soundEffectsDesc',
        settings.enableSoundEffects,
        'sound-effects-on.jpg',
        'sound-effects-off.jpg',
      ),
      [SettingId.EnableMusic]: game(
        'userPage.gameSettings.music',
        'userPage.gameSettings.musicDesc',
        settings.enableMusic,
        'music-on.jpg',
        'music-off.jpg',
      ),
      [SettingId.EnableVibrations]: game(
        'userPage.gameSettings.vibrations',
        'userPage.gameSettings.vibrationsDesc',
        settings.enableVibrations,
        'vibration-on.jpg',
        'vibration-off.jpg',
      ),
      [SettingId.EnableMicrophone]: game(
        'userPage.gameSettings.speakAnswers',
        'userPage.gameSettings.speakAnswersDescNew',
        settings.enableTextToSpeech,
        'mic-on.jpg',
        'mic-off.jpg',
      ),
      [SettingId.EnableQuestionReader]: game(
        'userPage.gameSettings.hearQuestions',
        'userPage.gameSettings.hearQuestionsDesc',
        settings.enableQuestionReader,
        'question-reader-on.jpg',
        'question-reader-off.jpg',
      ),
      [SettingId.PlainBackground]: game(
        'userPage.gameSettings.plainBackground',
        'userPage.gameSettings.plainBackgroundDesc',
        settings.plainBackground,
        'keypad-setting-plain-background.png',
        // The same picture as that of the clock when it is off.
        'keypad-setting-hide-clock.png',
      ),
      [SettingId.AnimatedGameCountdown]: game(
        'userPage.gameSettings.animatedGameCountdown',
        'userPage.gameSettings.animatedGameCountdownDesc',
        settings.animatedGameCountdown,
        'keypad-setting-animated-countdown.png',
        'keypad-setting-non-animated-countdown.png',
      ),
    };
  }
}
