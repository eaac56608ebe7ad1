/*
 * Counts down to a given moment in days, hours, minutes and seconds, and signals when it has
 * passed. A ticking clock drives the remaining time, from which both the figures and the signal
 * are derived.
 */
import { Component, computed, effect, input, output, untracked } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { tickingClock } from '#app/core/display/ticking-clock';

/**
 * `within` is the size of the next larger unit, and the remainder by it drops what that unit
 * already shows. With 93784 seconds left, 93784 % 86400 = 7384, which holds 2 whole hours. For
 * days, a remainder by Infinity changes nothing.
 */
const units = [
  { label: 'viruHome.days', seconds: 86_400, within: Infinity },
  { label: 'viruHome.hours', seconds: 3600, within: 86_400 },
  { label: 'viruHome.minutes', seconds: 60, within: 3600 },
  { label: 'viruHome.seconds', seconds: 1, within: 60 },
];

@Component({
  selector: 'qlv-viru2-home-countdown',
  imports: [TranslatePipe],
  template: `
    <h2>{{ title() }}</h2>
    <div class="boxes" role="timer">
      @for (box of boxes(); track box.label) {
        @if (!$first) {
          <strong aria-hidden="true">:</strong>
        }
        <p class="bg-9">
          <strong>{{ box.figure }}</strong>
          {{ box.label | translate }}
        </p>
      }
    </div>
  `,
  styles: `
    .boxes {
      display: flex;
      align-items: center;
      justify-content: center;
      gap: clamp(2px, 1vw, var(--space-3));
    }
    p {
      flex: 0 1 6.5rem;
      min-inline-size: 0;
      padding-block: var(--space-3);
      border-radius: var(--radius-md);
      font-size: clamp(var(--text-xs), 3vw, var(--text-sm));
    }
    strong {
      display: block;
      font: 800 clamp(var(--text-xl), 6vw, var(--text-3xl)) / 1.2 var(--font-display);
      font-variant-numeric: tabular-nums;
    }
  `,
  host: { class: 'paper stack text-center' },
})
export class Viru2HomeCountdownComponent {
  /** Unix seconds. */
  readonly endTs = input.required<number>();
  readonly title = input('');
  /** Tells once that the time has run out. */
  readonly refresh = output();

  private readonly now = tickingClock();
  /**
   * In seconds: the clock gives milliseconds, `endTs` does not.
   */
  private readonly remaining = computed(() => this.endTs() - this.now() / 1000);
  private readonly isOver = computed(() => this.remaining() < 0);

  protected readonly boxes = computed(() =>
    units.map(({ label, seconds, within }) => ({
      label,
      figure: this.isOver() ? '0' : String(Math.floor((this.remaining() % within) / seconds)).padStart(2, '0'),
    })),
  );

  constructor() {
    // `isOver` is a computed boolean, so this runs again when it flips and not with every tick.
    // `untracked` keeps signals read by listeners from becoming triggers.
    effect(() => {
      if (this.isOver()) untracked(() => this.refresh.emit());
    });
  }
}
