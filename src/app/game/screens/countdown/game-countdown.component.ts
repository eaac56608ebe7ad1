import { afterNextRender, Component, computed, inject, input, output } from '@angular/core';
import type { GameAssets } from '#app/game/engine/catalogue/game-mode-settings';
import { BasicCountdownComponent } from './basic-countdown.component';
import { CountdownVideosService } from './countdown-videos.service';
import { VideoCountdownComponent } from './video-countdown.component';

/**
 * Fills the time between the start of a game and its first question, and between the last second and the results, with
 * the mode's clip or a count of five seconds. Where the mode has no clip for the stage, there is no wait at all.
 */
@Component({
  selector: 'qlv-game-countdown',
  imports: [BasicCountdownComponent, VideoCountdownComponent],
  template: `
    @if (clip()) {
      @if (showsClip()) {
        <qlv-video-countdown
          [sources]="sources()"
          [muted]="muted()"
          (countdownComplete)="countdownComplete.emit()"
          (error)="countInstead($event)"
        />
      } @else {
        <qlv-basic-countdown [type]="stage()" [muted]="muted()" (countdownComplete)="countdownComplete.emit()" />
      }
    }
  `,
})
export class GameCountdownComponent {
  private readonly videos = inject(CountdownVideosService);

  /** "intro" is before the game, "outro" after it. */
  readonly stage = input.required<'intro' | 'outro'>();
  readonly assets = input<GameAssets>();
  /** Whether the user wants to see clips. */
  readonly animatedGameCountdown = input(false);
  readonly muted = input(false);

  readonly countdownComplete = output();

  protected readonly clip = computed(() => {
    const assets = this.assets();
    return (this.stage() === 'intro' ? assets?.introVideos : assets?.outroVideos) || null;
  });
  protected readonly sources = computed(() => this.videos.sourcesOf(this.clip() ?? []));
  protected readonly showsClip = computed(
    () =>
      this.animatedGameCountdown() && !this.videos.failed() && !matchMedia('(prefers-reduced-motion: reduce)').matches,
  );

  constructor() {
    afterNextRender(() => {
      if (!this.clip()) this.countdownComplete.emit();
    });
  }

  protected countInstead(failure: Error): void {
    console.warn('Video countdown error', failure);
    this.videos.failed.set(true);
  }
}
