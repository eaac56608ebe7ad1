import { Component, computed, DestroyRef, inject, input, type OnInit, output, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { take, timer } from 'rxjs';
import { AudioService } from '#app/game/engine/audio/audio.service';

/** Counts down with five marks, one for each second. They light up before a game and go out after it. */
@Component({
  selector: 'qlv-basic-countdown',
  template: `
    <span class="sr-only" aria-live="assertive" aria-atomic="true">{{ secondsLeft() }}</span>
    @if (secondsLeft() !== null) {
      <div class="marks" aria-hidden="true">
        @for (lit of marks(); track $index) {
          <svg [class.lit]="lit" [class.changed]="lit === (type() === 'intro')" viewBox="12.09 9.31 63.01 83.04">
            <path d="M57.8 9.31 12.09 55.7l24.6 2.1-9.9 34.55L75.1 41.2l-25.5-2.4z" />
          </svg>
        }
      </div>
    }
  `,
  styleUrl: './basic-countdown.component.scss',
  host: { class: 'notranslate', translate: 'no' },
})
export class BasicCountdownComponent implements OnInit {
  private readonly audio = inject(AudioService);
  private readonly destroyRef = inject(DestroyRef);

  /** "intro" counts before the game, "outro" after it. */
  readonly type = input<'intro' | 'outro'>('intro');
  /** Whole seconds, so far always five. The marks would show only the last five of more. */
  readonly duration = input(5);
  readonly muted = input(false);

  readonly countdownComplete = output();

  /** Null until the count begins. */
  protected readonly secondsLeft = signal<number | null>(null);
  /** Which marks are lit, from left to right. */
  protected readonly marks = computed(() => {
    const left = this.secondsLeft() ?? Infinity;
    const intro = this.type() === 'intro';
    return [1, 2, 3, 4, 5].map((mark) => (intro ? left <= 6 - mark : left > mark));
  });

  ngOnInit(): void {
    void this.start();
  }

  private async start(): Promise<void> {
    // The first sound must not come late, so the count waits for it, though for no more than a second.
    if (this.type() === 'intro') await this.audio.loadCountdownAudio();
    if (this.destroyRef.destroyed) return;
    const duration = this.duration();
    timer(0, 1000)
      .pipe(take(duration + 1), takeUntilDestroyed(this.destroyRef))
      .subscribe((tick) => this.count(duration - tick));
  }

  private count(left: number): void {
    this.secondsLeft.set(left);
    if (!left) this.countdownComplete.emit();
    else if (this.type() === 'intro' && !this.muted()) {
      this.audio.playCountdownSound().catch((failure) => console.warn('Silent countdown:', failure));
    }
  }
}
