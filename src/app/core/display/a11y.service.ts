import { DOCUMENT, inject, Service } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, Subject } from 'rxjs';
import { UserApi } from '#app/core/net/endpoints/account/user.api';
import { withTimeout } from '#app/core/platform/with-timeout';
import { AppStore } from '#app/core/state/app.store';
import type { UserSettings, ViewedStates } from '#app/core/state/user-settings';
import { StorageService } from '#app/core/storage/storage.service';
import { NoticesService } from './notices.service';
import { OverlayClassesService } from './overlay-classes.service';
import { ThemeService } from '#app/core/display/theme/theme.service';

/** What the device keeps of the accessibility settings for the next start. */
const localFields = [
  'fontSize',
  'hugeFont',
  'declutter',
  'lexieFont',
  'colourBlind',
  'animatedGameCountdown',
  'enableQuestionReader',
  'preferredVoices',
] as const satisfies readonly (keyof UserSettings)[];

/** Keys of two copies on the device: of these settings, and of all. */
const localKey = 'a11y-settings';
const allSettingsKey = 'lite-settings';
const colourBlindTheme = 'black-on-white';
/** How long a save waits for the one before. */
const SAVE_PATIENCE_MS = 10_000;

/**
 * The display and in-game settings. Each change takes the new value and whether to save it. Most also take the id of a
 * learner, when an adult changes somebody else's settings: these leave the adult's own settings and screen alone.
 */
@Service()
export class A11yService {
  private readonly store = inject(AppStore);
  private readonly document = inject(DOCUMENT);
  private readonly storage = inject(StorageService);
  private readonly translate = inject(TranslateService);
  private readonly userApi = inject(UserApi);
  private readonly themeService = inject(ThemeService);
  private readonly overlay = inject(OverlayClassesService);
  private readonly notices = inject(NoticesService);

  /** Saves are sent one after the other: an older one that arrived late would undo the newer choice. */
  private lastSave: Promise<unknown> = Promise.resolve();

  /** Pixels of the huge font; phones keep a smaller one. */
  maxFontSize = 40;
  readonly normalFontSize = 16;
  readonly enableMusic$ = new Subject<boolean>();
  /** Nothing listens to it yet. */
  readonly hideClock$ = new Subject<boolean>();
  /** No page offers this choice yet. */
  readonly fonts = [
    { name: 'Default', family: 'mat' },
    { name: 'Lexie', family: 'lexie' },
  ] as const;

  /** Call it once, at start-up: from then on the text size follows whoever signs in. */
  init(): void {
    this.setMaxFontSize();
    this.store.isLoggedIn$.subscribe(() => this.setRemSize());
  }

  setMaxFontSize(): void {
    this.maxFontSize = this.store.isMobileView ? 18 : 40;
  }

  hideClockToggle(hide: boolean, save = true, userId?: number): void {
    this.hideClock$.next(hide);
    void this.change({ hideClock: hide }, save, userId);
  }

  hideScoringToggle(hide: boolean, save = true, userId?: number): void {
    void this.change({ hideScoring: hide }, save, userId);
  }

  hideNumpadToggle(hide: boolean, save = true, userId?: number): void {
    void this.change({ hideNumpad: hide }, save, userId);
  }

  /** Switches the microphone on or off, by which answers are spoken. */
  enableTextToSpeech(on: boolean, save = true, userId?: number): void {
    void this.change({ enableTextToSpeech: on }, save, userId);
  }

  enableQuestionReader(on: boolean, save = true, userId?: number): void {
    void this.change({ enableQuestionReader: on }, save, userId);
  }

  enablePlainBackground(on: boolean, save = true, userId?: number): void {
    void this.change({ plainBackground: on }, save, userId);
  }

  enableAnimatedGameCountdown(on: boolean, save = true, userId?: number): void {
    void this.change({ animatedGameCountdown: on }, save, userId);
  }

  enableMusic(on: boolean, save = true, userId?: number): void {
    this.enableMusic$.next(on);
    void this.change({ enableMusic: on }, save, userId);
  }

  enableSoundEffects(on: boolean, save = true, userId?: number): void {
    void this.change({ enableSoundEffects: on }, save, userId);
  }

  enableVibrations(on: boolean, save = true): void {
    void this.change({ enableVibrations: on }, save);
  }

  declutterToggle(on: boolean, save = true, userId?: number): void {
    void this.change({ declutter: on }, save, userId);
    if (!userId) this.setDeclutter();
  }

  lexieFontToggle(on: boolean, save = true, userId?: number): void {
    void this.change({ lexieFont: on }, save, userId);
    if (!userId) this.setFontFamily();
  }

  hugeFontToggle(on: boolean, save = true, userId?: number): void {
    if (userId) {
      void this.change({ hugeFont: on, fontSize: on ? this.maxFontSize : this.normalFontSize }, save, userId);
      return;
    }
    this.setOwn({ hugeFont: on });
    this.setFontSize();
    this.setRemSize();
    void this.change({ hugeFont: on, fontSize: this.store.settings.fontSize }, save);
  }

  colourBlindToggle(on: boolean, save = true, userId?: number): void {
    void this.change({ colourBlind: on }, save, userId);
    if (!userId) this.setColourBlindTheme();
  }

  /** Notes that the user has seen the hint about a setting. */
  updateViewedState(key: keyof ViewedStates, save = true, userId?: number): void {
    if (userId) {
      void this.change({ viewedStates: { [key]: true } as Partial<ViewedStates> as ViewedStates }, save, userId);
      return;
    }
    void this.change({ viewedStates: { ...this.store.settings.viewedStates, [key]: true } }, save);
  }

  setPreferredVoice(language: string, voice: string, save = true): void {
    void this.change({ preferredVoices: { ...this.store.settings.preferredVoices, [language]: voice } }, save);
  }

  setDeclutter(): void {
    this.overlay.swap('declutter', this.shown('declutter') ? 'declutter' : undefined);
  }

  setFontFamily(): void {
    this.store.typography = this.shown('lexieFont') ? 'lexie-regular-typography' : 'mat-typography';
    this.overlay.swap('-typography', this.store.typography);
  }

  setFontSize(): void {
    const huge = this.shown('hugeFont');
    this.overlay.swap('xl-font', huge ? 'xl-font' : undefined);
    this.setOwn({ fontSize: huge ? this.maxFontSize : this.normalFontSize });
  }

  /**
   * Shows the colour-blind theme while its setting is on. The user's own scheme stays saved as it is.
   * @param revert back to the user's saved theme when the setting is off
   */
  setColourBlindTheme(revert = true): void {
    if (this.store.settings.colourBlind) void this.themeService.setMaterialTheme(colourBlindTheme, true);
    else if (revert) this.themeService.revertToTheme();
  }

  /** All sizes of the interface follow the size of the root element. */
  setRemSize(): void {
    this.document.documentElement.style.fontSize = `${this.store.settings.fontSize}px`;
  }

  /**
   * Keeps a copy on the device and sends the settings to the server when somebody is signed in.
   * @param successKey null where the user shall not be told of the success, because the screen says something else
   */
  async saveSettings(
    settings: Partial<UserSettings>,
    userId?: number,
    successKey: string | null = 'serviceMessage.userSettingSuccess',
    errorKey = 'serviceMessage.userSettingError',
  ): Promise<void> {
    if (!userId) this.keepLocalCopies();
    if (!this.store.isLoggedIn) return;
    const texts = await firstValueFrom(this.translate.get(successKey ? [successKey, errorKey] : [errorKey]));
    const owner = this.store.user?.id;
    const sent = this.lastSave.then(async () => {
      if (!this.store.isStillHere(owner)) return;
      if (userId) await this.saveForUser(userId, settings, texts[errorKey]);
      else await this.userApi.saveSettings(settings, texts[errorKey], successKey && texts[successKey]);
    });
    this.lastSave = withTimeout(sent, 'settings', SAVE_PATIENCE_MS).catch(() => undefined);
    await sent;
  }

  /**
   * The API client tells the user the reason that the server gives. This also tells an adult who changes a learner's
   * settings of a failure without a reason, or without a connection.
   */
  private async saveForUser(userId: number, settings: Partial<UserSettings>, message: string): Promise<void> {
    try {
      await this.userApi.saveSettingsForUser(userId, settings);
    } catch (failure) {
      // A user's own settings are saved under their id when one setting changes another: nobody has asked for that, so
      // its failure is no news.
      if (Number(userId) !== Number(this.store.user?.id)) await this.notices.failure(failure, { message });
      throw failure;
    }
  }

  private async change(settings: Partial<UserSettings>, save: boolean, userId?: number): Promise<void> {
    if (!userId) this.setOwn(settings);
    if (!save) return;
    try {
      await this.saveSettings(settings, userId);
    } catch (reason) {
      // The user has been told of the failure already.
      console.warn('A setting was not saved', reason);
    }
  }

  private setOwn(settings: Partial<UserSettings>): void {
    this.store.settings = { ...this.store.settings, ...settings };
  }

  /** Staff pages keep their own look. */
  private shown(setting: 'declutter' | 'lexieFont' | 'hugeFont'): boolean {
    return this.store.settings[setting] && !this.store.showAdminInterface;
  }

  private keepLocalCopies(): void {
    const settings = this.store.ownSettings;
    const copy = Object.fromEntries(localFields.map((field) => [field, settings[field]]));
    this.storage.setItem(localKey, copy).catch(() => undefined);
    this.storage.setItem(allSettingsKey, settings).catch(() => undefined);
  }

  // No screen asks for what follows yet

  /** Shows the screen as this device was last set, before anybody signs in. */
  async setLocalA11ySettings(): Promise<void> {
    const stored = await this.storage.getItem<Partial<UserSettings>>(localKey).catch(() => null);
    if (stored) this.store.settings = { ...this.store.settings, ...stored };
    this.setFontFamily();
    this.setFontSize();
    this.setDeclutter();
    this.setRemSize();
    this.setColourBlindTheme();
  }

  permanentDisableKeypadToggle(disable: boolean, save = true, userId?: number): Promise<void> {
    return this.change({ permanentDisableKeypad: disable }, save, userId);
  }
}
