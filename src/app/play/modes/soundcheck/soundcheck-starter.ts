import { DestroyRef, inject, Service } from '@angular/core';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import { PlayService } from '#app/game/engine/play.service';
import { gotoStage } from '#app/game/engine/running/stages';
import { VoiceListenerService } from '#app/game/voice/listening/voice-listener.service';
import { ShownGame } from '#app/play/modes/page/shown-game';

/**
 * Settings for pupils with access arrangements: each question waits until the pupil asks for it, and then has the usual
 * six seconds.
 */
export const accessArrangements = { length: 6, manualNextQuestion: true } as const;

/** Puts a game of the Soundcheck family on the page that provides this. */
@Service({ autoProvided: false })
export class SoundcheckStarter {
  private readonly shown = inject(ShownGame);
  private readonly play = inject(PlayService);
  private readonly voice = inject(VoiceListenerService);

  constructor() {
    inject(DestroyRef).onDestroy(() => (this.voice.forceDisableTimerPause = false));
  }

  start(settings: GameModeSettings): void {
    this.voice.reset();
    // The clock runs on while the pupil speaks: six seconds are six seconds, however the answer is given.
    this.voice.forceDisableTimerPause = true;
    this.shown.show(settings, this.play.setupSoundcheck(settings));
  }

  /** Shows the results of a game that was never played, and saves nothing. */
  showEnded(settings: GameModeSettings): void {
    const game = this.play.setupSoundcheck(settings);
    gotoStage('end', game.stage$, game.stages);
    this.shown.show(settings, game, { listens: false, sounds: false });
  }
}
