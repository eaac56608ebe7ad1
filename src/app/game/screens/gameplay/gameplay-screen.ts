import {
  afterNextRender,
  computed,
  DestroyRef,
  Directive,
  type ElementRef,
  inject,
  input,
  output,
  signal,
  type Signal,
} from '@angular/core';
import { MatSnackBar } from '@angular/material/snack-bar';
import { TranslateService } from '@ngx-translate/core';
import { distinctUntilChanged } from 'rxjs';
import { A11yService } from '#app/core/display/a11y.service';
import { AppStore } from '#app/core/state/app.store';
import { follow } from '#app/core/state/latest';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import type { RunningGame } from '#app/game/engine/running/running-game';
import { keypadModeOf } from '#app/game/keypads/numpads/keypad-mode';
import { NumpadService, type UnitSize } from '#app/game/keypads/numpads/numpad.service';
import { SpeechService } from '#app/game/voice/speech.service';
import { VoiceListenerService } from '#app/game/voice/listening/voice-listener.service';

/**
 * What the play screens of phones and of larger windows share: the size of the answer unit in the room that it has, and
 * the switch that has questions read aloud.
 */
@Directive()
export abstract class GameplayScreen {
  protected readonly store = inject(AppStore);
  protected readonly numpad = inject(NumpadService);
  protected readonly speech = inject(SpeechService);
  protected readonly a11y = inject(A11yService);
  /** Is told of the voice switches, so that no music plays over a voice. */
  protected readonly voiceListener = inject(VoiceListenerService);
  private readonly snackBar = inject(MatSnackBar);
  private readonly translate = inject(TranslateService);
  private readonly destroyRef = inject(DestroyRef);

  readonly game = input.required<RunningGame>();
  readonly gamemode = input.required<GameModeSettings>();
  readonly showSettingsBtn = input(true);
  readonly showInvert = input(true);

  readonly goBack = output();
  readonly endGameManually = output();

  protected abstract readonly container: Signal<ElementRef<HTMLElement>>;
  private readonly room = signal<UnitSize | null>(null);
  private readonly keypadMode = computed(() => keypadModeOf(this.gamemode().slug));

  /** Null until the screen has been laid out and its room is known. */
  protected readonly unitSize = computed((): UnitSize | null => {
    const room = this.room();
    if (!room) return null;
    const [height, width] = room;
    // A room without any height gets a unit that is measured by the window.
    return height ? this.fit(height, width, this.keypadMode()) : [innerHeight * 0.5, innerHeight * 0.4];
  });

  /** Whether questions can be read aloud on this device; undefined until that is known. */
  protected readonly speechAvailable = signal<boolean | undefined>(undefined);
  protected readonly readerOn = signal(false);

  constructor() {
    afterNextRender(() => this.watchRoom());
    void this.initializeSpeech();
    follow(
      () =>
        this.store.settings.enableQuestionReader ? this.game().questions$?.pipe(distinctUntilChanged()) : undefined,
      (questions) => this.speech.prefetchQuestions(questions),
    );
  }

  protected abstract fit(height: number, width: number, mode: ReturnType<typeof keypadModeOf>): UnitSize;

  protected toggleQuestionReader(): void {
    const { speech } = this;
    const isFirst = !speech.speakerHasBeenToggledBefore && !this.store.settings.enableQuestionReader;
    if (isFirst) {
      this.snackBar.open(this.translate.instant('PLAY.game.volumeIsUp'), undefined, { duration: 4000 });
    }
    const on = !speech.questionReaderEnabled;
    this.setReader(on);
    this.voiceListener.speakerClicked$.next(on);
    this.voiceListener.toggleSpeaker(on);
    this.a11y.enableQuestionReader(on, !isFirst);
    // Saved without a word, for the message that a setting was saved would take the place of the hint.
    if (isFirst) this.a11y.saveSettings({ enableQuestionReader: on }, undefined, null).catch(() => undefined);
  }

  private async initializeSpeech(): Promise<void> {
    const wanted = !!this.store.settings.enableQuestionReader;
    const available = await this.speech.isQuestionReaderAvailable().catch(() => false);
    if (this.destroyRef.destroyed) return;
    this.speechAvailable.set(available);
    this.setReader(available && wanted);
  }

  private setReader(on: boolean): void {
    this.speech.enableQuestionReader(on);
    this.speech.speakerTurnedOn = on;
    this.readerOn.set(on);
  }

  private watchRoom(): void {
    const element = this.container().nativeElement;
    const measure = () => {
      const [height, width] = this.room() ?? [];
      const { clientHeight, clientWidth } = element;
      if (height !== clientHeight || width !== clientWidth) this.room.set([clientHeight, clientWidth]);
    };
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(element);
    this.destroyRef.onDestroy(() => observer.disconnect());
  }
}
