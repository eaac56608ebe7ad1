import { Component, computed, type ElementRef, inject, input, viewChild } from '@angular/core';
import { isSoundcheckFamily } from '#app/core/config/game-mode-names';
import { Play2Store } from '#app/core/storage/play2.store';
import { GameFootpedalComponent } from '#app/game/answer-unit/game-footpedal.component';
import type { KeypadMode } from '#app/game/keypads/numpads/keypad-mode';
import type { UnitSize } from '#app/game/keypads/numpads/numpad.service';
import { VoicePlatformService } from '#app/game/voice/voice-platform.service';
import { GameBarComponent } from './game-bar.component';
import { GameplayScreen } from './gameplay-screen';

const touches = ['click', 'touchstart'] as const;

/** The play screen of windows up to 600 px wide. */
@Component({
  selector: 'qlv-game-gameplay-mobile',
  imports: [GameBarComponent, GameFootpedalComponent],
  template: `
    <qlv-game-bar
      [showsControls]="showsControls()"
      [showSettingsBtn]="showSettingsBtn()"
      [speechAvailable]="speechAvailable()"
      [readerOn]="readerOn()"
      (toggleQuestionReader)="toggleQuestionReader()"
      (goBack)="goBack.emit()"
      (endGameManually)="endGameManually.emit()"
    />
    <div #container class="unit">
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
  `,
  styleUrl: './gameplay-screen.scss',
  host: { '[class.check]': 'isMtcGame()', '[class.manual]': 'gamemode().manualNextQuestion' },
})
export class GameGameplayMobileComponent extends GameplayScreen {
  private readonly play2Store = inject(Play2Store);
  private readonly platform = inject(VoicePlatformService);

  readonly isMtcGame = input(false);

  protected readonly container = viewChild.required<ElementRef<HTMLElement>>('container');
  /**
   * Whether the pupil may leave the game and change its settings. In a school that is in check mode, a check has to be
   * finished.
   */
  protected readonly showsControls = computed(() => {
    const { slug } = this.gamemode();
    if (slug === 'mtcPractice') return false;
    return !isSoundcheckFamily(slug) || !this.play2Store.mtcModeSettings.mtcMode;
  });

  constructor() {
    super();
    this.warmUpSpeech();
  }

  protected fit(height: number, width: number, mode: KeypadMode): UnitSize {
    return this.numpad.setMobileHeightAndWidth(height, width, mode);
  }

  /**
   * Browsers of phones let a page speak only if it has first spoken during a touch. So the first touch says an empty
   * text.
   */
  private warmUpSpeech(): void {
    if (!('speechSynthesis' in window) || !this.platform.isSpeechAvailable()) return;
    const speak = () => {
      for (const event of touches) document.removeEventListener(event, speak);
      const silence = new SpeechSynthesisUtterance('');
      Object.assign(silence, { volume: 0, rate: 10 });
      speechSynthesis.speak(silence);
    };
    for (const event of touches) document.addEventListener(event, speak);
  }
}
