import { Component, input, output } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { timer } from 'rxjs';
import type { VideoSource } from './countdown-videos.service';
import { VideoPlayerComponent } from './video-player.component';

/** After so many milliseconds the game goes on, even if the clip hasn't ended. */
const fallbackTimeout = 6000;

/** Shows a mode's clip. It is complete when the clip ends or takes too long, and says so only once. */
@Component({
  selector: 'qlv-video-countdown',
  imports: [VideoPlayerComponent],
  template: `
    @if (sources().length) {
      <qlv-video-player [sources]="sources()" [muted]="muted()" (ended)="complete()" (error)="fail($event)" />
    }
  `,
})
export class VideoCountdownComponent {
  readonly sources = input.required<readonly VideoSource[]>();
  readonly muted = input(false);

  readonly countdownComplete = output();
  /** Emits when the clip has failed; `countdownComplete` doesn't emit then. */
  // eslint-disable-next-line @angular-eslint/no-output-native
  readonly error = output<Error>();

  private over = false;

  constructor() {
    timer(fallbackTimeout)
      .pipe(takeUntilDestroyed())
      .subscribe(() => {
        if (!this.over) console.warn('The clip took too long; the game goes on');
        this.complete();
      });
  }

  protected complete(): void {
    if (this.over) return;
    this.over = true;
    this.countdownComplete.emit();
  }

  protected fail(failure: Error): void {
    if (this.over) return;
    this.over = true;
    this.error.emit(failure);
  }
}
