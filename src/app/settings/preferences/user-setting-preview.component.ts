/*
 * Takes the id of one setting, reads its entry in the settings configuration, and derives the
 * picture, the label and the switch position from that. The template then shows one of three
 * controls: the theme picker where the entry has no text, the privacy switch for the anonymity
 * setting, and a plain switch otherwise. A plain switch finds its handler by id in a table, and
 * all handlers but one hand the position on to the accessibility service. The position isn't kept
 * here but read back from the configuration.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { A11yService } from '#app/core/display/a11y.service';
import { UserService } from '#app/core/domain/users/user.service';
import { AssetUrlService } from '#app/core/platform/asset-url.service';
import { MobileService } from '#app/core/platform/phone/mobile.service';
import { AppStore } from '#app/core/state/app.store';
import { VoiceListenerService } from '#app/game/voice/listening/voice-listener.service';
import { DvSlideToggleComponent } from '#app/kit/dv/inputs/dv-slide-toggle.component';
import { LoadExternallyPipe } from '#app/kit/pipes/load-externally.pipe';
import { SettingId, SettingsService } from './settings.service';
import { ThemePickerComponent } from './theme-picker.component';
import { UserPrivacySettingsComponent } from './user-privacy-settings.component';

type Save = (on: boolean) => void;
/** The settings with a plain switch; the others have controls of their own. */
type Switched = Exclude<
  SettingId,
  typeof SettingId.ColourScheme | typeof SettingId.TeacherGameColourScheme | typeof SettingId.AnonymiseMe
>;

/** Shows what a setting does, with the control that changes it. A change applies at once and is saved. */
@Component({
  selector: 'qlv-user-setting-preview',
  imports: [
    DvSlideToggleComponent,
    LoadExternallyPipe,
    ThemePickerComponent,
    TranslatePipe,
    UserPrivacySettingsComponent,
  ],
  template: `
    @let text = entry().text;
    @if (picture(); as picture) {
      <img alt="" [class.bordered]="store.a11yTheme" [src]="picture | loadExternally" />
    }
    @if (text) {
      <p>{{ text | translate }}</p>
      <div class="switch">
        <span class="off" [class.unseen]="entry().value">{{ 'COMMON.off' | translate }}</span>
        @if (selected() === hideMe) {
          <qlv-user-privacy-settings />
        } @else {
          <span [class.locked]="lockedBecause()">
            <!-- A switch for each setting: one that stayed would keep the position that it was moved to. -->
            @for (id of [selected()]; track id) {
              <dv-slide-toggle
                [checked]="!!entry().value"
                [disabled]="!!lockedBecause()"
                [ariaLabel]="text | translate"
                (change)="switches[id]?.($event.checked)"
              />
            }
          </span>
        }
        <span class="on" [class.unseen]="!entry().value">{{ 'COMMON.on' | translate }}</span>
      </div>
      @if (lockedBecause(); as reason) {
        <p class="text-dim">{{ reason | translate }}</p>
      }
    } @else {
      <qlv-theme-picker (themeUpdated)="saveScheme()" />
    }
  `,
  styleUrl: './user-setting-preview.component.scss',
  host: { role: 'group', '[attr.aria-label]': 'name()' },
})
export class UserSettingPreviewComponent {
  protected readonly store = inject(AppStore);
  private readonly a11y = inject(A11yService);
  private readonly assets = inject(AssetUrlService);
  private readonly settingsService = inject(SettingsService);
  private readonly translate = inject(TranslateService);
  private readonly users = inject(UserService);
  /**
   * Read once when the component is created, so a keyboard that is connected later doesn't lift
   * the lock on the numpad setting until a new preview is made.
   */
  private readonly onTouchDevice = !inject(MobileService).hasPhysicalKeyboard();
  private readonly hasVoiceInput = inject(VoiceListenerService).voiceInputIsSupported;

  /**
   * A required input has no value yet while the constructor runs, and reading it there throws. The
   * constructor therefore does only work that concerns all settings.
   */
  readonly selected = input.required<SettingId>();

  protected readonly hideMe = SettingId.AnonymiseMe;
  protected readonly entry = computed(() => this.settingsService.getConfig()[this.selected()]);
  protected readonly name = computed((): string => this.translate.instant(this.entry().title));
  protected readonly picture = computed(() => {
    const { value, customImg, enabledImg, disabledImg } = this.entry();
    // A picture made for exactly this value wins, looked up by the value as text, so `true` is
    // found under 'true'. Without one, the choice is between the two general pictures: a value of
    // `false` and no `customImg` gives `disabledImg`. If that is missing too, the template shows
    // no picture.
    return customImg?.[String(value)] ?? (value ? enabledImg : disabledImg);
  });

  /** Text key of the reason why the switch can't be moved on this device; empty where it can. */
  protected readonly lockedBecause = computed(() => {
    const id = this.selected();
    if (id === SettingId.EnableMicrophone && !this.hasVoiceInput) return 'userPage.gameSettings.unsupportedMicrophone';
    // The lock holds only while the numpad is shown. With `hideNumpad` already true on a touch
    // device this is false and the switch stays free, so that the user can bring the numpad back;
    // once it is back, the switch locks.
    const needsNumpad = id === SettingId.HideNumpad && this.onTouchDevice && !this.store.settings.hideNumpad;
    return needsNumpad ? 'userPage.gameSettings.numpadLockedTouch' : '';
  });

  /**
   * What each plain switch does when it is moved. `satisfies` makes the compiler demand an entry
   * for each id in `Switched`, so a new setting without a handler doesn't build. The declared type
   * is wider and partial, because the template looks up whichever id is selected, and so it calls
   * with `?.`.
   */
  protected readonly switches: Partial<Record<SettingId, Save>> = {
    [SettingId.HugeFont]: (on) => this.a11y.hugeFontToggle(on),
    [SettingId.LexieFont]: (on) => this.a11y.lexieFontToggle(on),
    [SettingId.Declutter]: (on) => this.a11y.declutterToggle(on),
    // Besides changing the theme, this marks the colour scheme setting as seen, which is what
    // decides on the badge in its row.
    [SettingId.ColourBlindTheme]: (on) => {
      this.a11y.colourBlindToggle(on);
      this.a11y.updateViewedState('colourScheme');
    },
    // The clock, scoring and numpad settings are stored as "hide" but switched as "show", so these
    // three handlers pass the opposite: moving the switch to on calls the toggle with `false`.
    [SettingId.HideClock]: (on) => this.a11y.hideClockToggle(!on),
    [SettingId.HideScoring]: (on) => this.a11y.hideScoringToggle(!on),
    [SettingId.HideNumpad]: (on) => this.a11y.hideNumpadToggle(!on),
    [SettingId.InvertedNumpad]: (on) => this.saveNumpadSettings(on),
    [SettingId.EnableSoundEffects]: (on) => this.a11y.enableSoundEffects(on),
    [SettingId.EnableMusic]: (on) => this.a11y.enableMusic(on),
    [SettingId.EnableVibrations]: (on) => this.a11y.enableVibrations(on),
    [SettingId.EnableMicrophone]: (on) => this.a11y.enableTextToSpeech(on),
    [SettingId.EnableQuestionReader]: (on) => this.a11y.enableQuestionReader(on),
    [SettingId.PlainBackground]: (on) => this.a11y.enablePlainBackground(on),
    [SettingId.AnimatedGameCountdown]: (on) => this.a11y.enableAnimatedGameCountdown(on),
  } satisfies Record<Switched, Save>;

  constructor() {
    this.preloadImages();
  }

  /** Saves the scheme that was chosen, and that the user has looked at that setting. */
  protected saveScheme(): void {
    // Only these two fields are sent, so saving a scheme doesn't write the user's other settings.
    const { themeColor, viewedStates } = this.store.ownSettings;
    this.a11y
      .saveSettings({ themeColor, viewedStates })
      .catch((failure) => console.warn('A setting was not saved', failure));
  }

  /**
   * Changes the store first and then saves through the user service, with a second way of saving
   * for the answer 'resave'.
   */
  private saveNumpadSettings(invertedNumpad: boolean): void {
    // The picture and the row change at once, without waiting for the service's answer.
    this.store.settings = { ...this.store.settings, invertedNumpad };
    this.users.saveNumpadSetting(invertedNumpad).subscribe({
      next: (answer) => {
        // Nobody was signed in, so nothing has been saved yet.
        if (answer === 'resave') void this.a11y.saveSettings({ invertedNumpad });
      },
      // `saveNumpadSetting` has told the user of the failure.
      error: (failure) => console.warn('A setting was not saved', failure),
    });
  }

  /** Loads the pictures of both states, so that the picture changes without a gap. */
  private preloadImages(): void {
    // Offline there is nothing to fetch. As this runs only from the constructor, a preview created
    // offline doesn't catch up later.
    if (this.store.offline) return;
    const pictures = Object.values(this.settingsService.getConfig()).flatMap((entry) => [
      ...Object.values(entry.customImg ?? {}),
      entry.enabledImg,
      entry.disabledImg,
    ]);
    // The list can hold the same path several times and `undefined` for entries without a picture.
    // The set drops the repeats and the check below drops the gaps.
    for (const path of new Set(pictures)) {
      // The order of the properties matters: assigning `src` starts the download, so the low
      // priority has to be set before it.
      if (path) Object.assign(new Image(), { fetchPriority: 'low', src: this.assets.of(path) });
    }
  }
}
