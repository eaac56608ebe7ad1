/*
 * Puts the bar on top, the answer unit below it and, where there is room, the mode's content
 * beside the unit. The base class measures the container after the first render and passes its
 * size to `fit`; only then does the answer unit appear. The switches for reader and microphone
 * change the shared voice services first and then tell the answer unit, if it is there.
 */
import { Component, computed, type ElementRef, inject, input, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { namesOfMode } from '#app/core/config/game-mode-names';
import { GameFootpedalComponent } from '#app/game/answer-unit/game-footpedal.component';
import type { KeypadMode } from '#app/game/keypads/numpads/keypad-mode';
import type { UnitSize } from '#app/game/keypads/numpads/numpad.service';
import { MicrophoneComponent } from '#app/game/voice/listening/microphone.component';
import { VoicePlatformService } from '#app/game/voice/voice-platform.service';
import { GameBarComponent } from './game-bar.component';
import { GameplayScreen } from './gameplay-screen';
import { mediaQuery } from './media-query';

/** The play screen of tablets, computers and boards, with the mode's own content beside the answer unit. */
@Component({
  selector: 'qlv-game-gameplay-desktop',
  imports: [GameBarComponent, GameFootpedalComponent, MicrophoneComponent, TranslatePipe],
  template: `
    <qlv-game-bar
      [title]="store.isMerrowin ? (titleKey() | translate) : gamemode().slug"
      [showsControls]="showsControls()"
      [showSettingsBtn]="showSettingsBtn()"
      [textOnBack]="true"
      [speechAvailable]="speechAvailable()"
      [readerOn]="readerOn()"
      (toggleQuestionReader)="toggleQuestionReader()"
      (goBack)="goBack.emit()"
      (endGameManually)="endGameManually.emit()"
    >
      @if (showsMicrophone()) {
        <app-microphone
          [class.declutter-opacity]="store.settings.declutter"
          [disabledReason]="microphoneDisabledReason()"
          (toggleRequested)="onMicrophoneToggle($event)"
        />
      }
    </qlv-game-bar>
    <div class="row">
      <div class="left" [class.beside]="showsRightContent()" [class.manual]="gamemode().manualNextQuestion">
        <div #container class="unit" [class.keys-hidden]="!numpad.shouldShowNumpad">
          @if (unitSize(); as size) {
            <qlv-game-footpedal
              [game]="game()"
              [gamemode]="gamemode()"
              [showInvert]="showInvert()"
              [speechAvailable]="speechAvailable()"
              [height]="size[0]"
              [width]="size[1]"
            />
          }
        </div>
      </div>
      @if (showsRightContent()) {
        <div class="right">
          <div><ng-content select="[game-right-content]" /></div>
        </div>
      }
    </div>
  `,
  styleUrl: './gameplay-screen.scss',
})
export class GameGameplayDesktopComponent extends GameplayScreen {
  /**
   * Only the wish of the parent; `showsRightContent` also weighs the window and the store.
   */
  readonly showRightContent = input(true);

  /**
   * The base class measures and observes this element after the first render, so it must stay
   * outside any condition in the template.
   */
  protected readonly container = viewChild.required<ElementRef<HTMLElement>>('container');
  private readonly platform = inject(VoicePlatformService);
  /**
   * Undefined until `unitSize` has a value, hence the optional calls below.
   */
  private readonly footpedal = viewChild(GameFootpedalComponent);
  /**
   * The comma means "or": a window 650 px wide has room in landscape but not in portrait, and one
   * of 700 px has it either way.
   */
  private readonly hasRoomBeside = mediaQuery('(min-width: 700px), (orientation: landscape)');
  protected readonly showsRightContent = computed(() => {
    const { performance, isPhoneView, settings } = this.store;
    return this.showRightContent() && this.hasRoomBeside() && !performance && !isPhoneView && !settings.declutter;
  });
  /** Key of the mode's name, which the second edition shows. The first edition shows the slug. */
  protected readonly titleKey = computed(() => `PLAY.gameModeTitle.${namesOfMode(this.gamemode().slug).text}`);
  /**
   * Whether the pupil may leave the game and change its settings: never in a check. Unlike on phones, it doesn't matter
   * whether the school is in check mode.
   */
  protected readonly showsControls = computed(() => !['mtc', 'mtcPractice'].includes(this.gamemode().slug));

  /**
   * A browser that can't take voice input doesn't hide the button here; it stays visible with a
   * reason from `microphoneDisabledReason`. What hides it is the mode, a check, disabled speech,
   * being offline, the phone view or an app type other than web.
   */
  protected readonly showsMicrophone = computed(() => {
    const { offline, isPhoneView, appType } = this.store;
    const isWanted = !!this.gamemode().voiceInput && this.showsControls() && !this.platform.isSpeechDisabled();
    return isWanted && !offline && !isPhoneView && appType === 'web';
  });

  /**
   * Called only for a room with some height. The result is height first, then width, as the
   * template reads it by index.
   */
  protected fit(height: number, width: number, mode: KeypadMode): UnitSize {
    return this.numpad.setDesktopHeightAndWidth(height, width, mode);
  }

  /** Also has the question on the screen read aloud when the reader is switched on. */
  protected override toggleQuestionReader(): void {
    // Must run first, since it sets `readerOn`, which the next line passes on. In the other order
    // the answer unit would get the old value.
    super.toggleQuestionReader();
    this.footpedal()?.handleQuestionReaderToggle(this.readerOn());
  }

  /**
   * Undefined means that nothing stands in the way. Without support, a browser that isn't itself
   * the cause is put down to a lacking permission.
   */
  protected microphoneDisabledReason(): 'browser-unsupported' | 'no-permission' | undefined {
    if (this.speech.voiceInputSupported) return undefined;
    return this.speech.isBrowserUnsupported ? 'browser-unsupported' : 'no-permission';
  }

  protected onMicrophoneToggle(on: boolean): void {
    // While a text is being read, the press is dropped before anything changes, so the services
    // and the answer unit keep agreeing.
    if (this.speech.isCurrentlyReading) return;
    this.speech.enableVoiceInput(on);
    this.footpedal()?.handleVoiceInputToggle(on);
    this.voiceListener.micClicked$.next(on);
    // Text-to-speech follows the microphone both ways: switching the microphone off switches it
    // off too.
    this.a11y.enableTextToSpeech(on);
  }
}
