/*
 * Draws a tinted bar whose length is a percentage of the space that is left after the row's place
 * and the start offset. The percentage is computed from the two scores, and a change of either
 * moves the bar with a transition.
 */
import { Component, computed, input } from '@angular/core';

/** The bar behind a row. Its length is the row's score compared to the best one. */
@Component({
  selector: 'qlv-viru2-leaderboard-row-back-bar',
  template: `<div [class.own]="highlight()" [style.inline-size.%]="fill()"></div>`,
  styles: `
    :host {
      position: absolute;
      inset-block: 0;
      inset-inline: var(--place-width) 0;
    }
    div {
      block-size: 100%;
      border-start-end-radius: var(--radius-md);
      border-end-end-radius: var(--radius-md);
      background: var(--primary);
      opacity: 0.2;
      transform-origin: left;
      // These are 700 and 400 ms, or nothing for those who want no movement.
      transition: inline-size calc(var(--motion-slow) * 2.1875);
      animation: var(--entrance, grow) calc(var(--motion-slow) * 1.25) cubic-bezier(0.84, -0.08, 0.59, 1.34);

      &:dir(rtl) {
        transform-origin: right;
      }
    }
    .own {
      background: var(--highlight);
      opacity: 0.5;
    }
    @keyframes grow {
      from {
        scale: 0 1;
      }
    }
  `,
  host: { '[style.margin-inline-start.px]': 'startOffset()' },
})
export class Viru2LeaderboardRowBackBarComponent {
  /** Pixels between the row's place and the bar. */
  readonly startOffset = input(0);
  /**
   * Has to be the highest score on the board. `fill` sets no upper limit, so a greater `score`
   * would give more than 100 percent.
   */
  readonly maxScore = input<number>();
  readonly score = input<number>();
  readonly highlight = input(false);

  /**
   * A score of 9 against a best of 12 gives 75. A missing score counts as 0, and a best score that
   * is missing or 0 gives an empty bar instead of a division by zero.
   */
  protected readonly fill = computed(() => {
    const best = this.maxScore();
    return best ? ((this.score() ?? 0) / best) * 100 : 0;
  });
}
