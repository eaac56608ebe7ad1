import { computed, DestroyRef, inject, Service, signal } from '@angular/core';
import { Subscription } from 'rxjs';
import { afterFrame } from '#app/core/display/frames';
import { SessionService } from '#app/core/domain/session.service';
import { AppStore } from '#app/core/state/app.store';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import type { RunningGame, StageRecord, UserResults } from '#app/game/engine/running/running-game';
import { VoiceListenerService } from '#app/game/voice/listening/voice-listener.service';

/**
 * The game on a mode's page, with what must run for as long as it is shown. The next game takes the place of the one
 * before; when the pupil leaves, everything ends. Each page provides its own.
 */
@Service({ autoProvided: false })
export class ShownGame {
  private readonly store = inject(AppStore);
  private readonly voice = inject(VoiceListenerService);
  private readonly destroyRef = inject(DestroyRef);

  private readonly shown = signal<{ settings: GameModeSettings; game: RunningGame } | null>(null);
  private readonly latestStage = signal<StageRecord | null>(null);
  private readonly latestResults = signal<UserResults | null>(null);
  private running = new Subscription();

  readonly current = this.shown.asReadonly();
  readonly stage = this.latestStage.asReadonly();
  readonly results = this.latestResults.asReadonly();
  /** Correct answers, for what climbs beside the game. They change a frame late, so that the next question shows first. */
  readonly correct = signal(0);
  readonly hasEnded = computed(() => this.latestStage()?.stage === 'end');
  /** The score column stands beside the game only while it is played, and not on phones. */
  readonly showsScores = computed(() => this.latestStage()?.stage === 'game' && !this.store.isPhoneView);

  constructor() {
    this.destroyRef.onDestroy(() => this.running.unsubscribe());
    // The sessions are for the results, which tell how much is left of what the teacher has set; the game does without.
    if (!this.store.userSessions) {
      inject(SessionService)
        .getUserSessions$()
        .subscribe({ error: (reason) => console.warn('Sessions not loaded', reason) });
    }
  }

  /**
   * Shows a game in the place of the one before.
   * @param listens the pupil may answer by voice
   * @param sounds the game's own music plays
   * @returns takes what else must end with this game
   */
  show(
    settings: GameModeSettings,
    game: RunningGame,
    { listens = true, sounds = true }: { listens?: boolean; sounds?: boolean } = {},
  ): Subscription {
    this.running.unsubscribe();
    this.running = new Subscription();
    if (this.destroyRef.destroyed) {
      this.running.unsubscribe();
      return this.running;
    }
    this.shown.set({ settings, game });
    if (sounds) this.running.add(game.music$.subscribe());
    this.running.add(game.stage$.subscribe((stage) => this.latestStage.set(stage)));
    this.running.add(game.results$.subscribe((results) => this.latestResults.set(results)));
    this.running.add(game.results$.pipe(afterFrame()).subscribe(({ correct }) => this.correct.set(correct)));
    if (listens) {
      this.running.add(game.updateAnswerDetails$.subscribe());
      this.voice.pauseTimer$ = game.pauseTimer$;
    }
    return this.running;
  }
}
