import { DestroyRef, inject, signal } from '@angular/core';

const filmMs = 5000;
const longestFrameMs = 1000;

/** Milliseconds for each day, so that a whole history plays in about five seconds. */
export const frameTime = (days: number, shortestMs: number): number =>
  Math.round(Math.min(Math.max(filmMs / days, shortestMs), longestFrameMs));

/** Steps through days like a film. It must be made in an injection context, and stops when its owner is destroyed. */
export class Playback {
  private readonly running = signal(false);
  private timer: ReturnType<typeof setInterval> | undefined;

  readonly playing = this.running.asReadonly();

  constructor(private readonly days: { count(): number; shown(): number; show(index: number): void }) {
    inject(DestroyRef).onDestroy(() => this.pause());
  }

  /** Plays from the day that is shown to the last one. */
  play(shortestFrameMs: number): void {
    this.pause();
    this.running.set(true);
    this.timer = setInterval(() => this.step(), frameTime(this.days.count(), shortestFrameMs));
  }

  pause(): void {
    clearInterval(this.timer);
    this.running.set(false);
  }

  private step(): void {
    const last = this.days.count() - 1;
    const next = this.days.shown() + 1;
    if (next <= last) this.days.show(next);
    if (next >= last) this.pause();
  }
}
