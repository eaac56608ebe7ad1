import { Component, computed, input } from '@angular/core';
import { AvatarComponent } from '#app/kit/avatar/avatar.component';
import type { ScoreScale } from './score-scale';

/** Share of an avatar that is hidden below the column until its player's first right answer. */
const sunk = 0.5;

/** An avatar that climbs the score column, with its score on a plectrum. */
@Component({
  selector: 'qlv-game-score-avatar',
  imports: [AvatarComponent],
  template: `
    <qlv-avatar
      [url]="image()"
      [size]="size()"
      [width]="size()"
      [height]="size()"
      [bg]="false"
      [border]="false"
      [quickChange]="true"
      [asImage]="true"
    />
    <svg class="pick" viewBox="0 0 40 44" aria-hidden="true">
      <path d="M20 43C12 37 1 20 1 11C1 3 11 1 20 1S39 3 39 11C39 20 28 37 20 43z" />
      <text x="20" y="22">{{ score() }}</text>
    </svg>
  `,
  styleUrl: './game-score-avatar.component.scss',
  host: {
    '[class]': 'side()',
    '[class.away]': 'away()',
    // Set as a style, for a change of a CSS variable would make the browser style the whole avatar anew at each step.
    '[style.transform]': '"translate(" + offset() + "px, " + -position() + "px)"',
    // The pupil's own avatar lies above all others, and of these the one with the highest score.
    '[style.z-index]': 'side() === "left" ? 999 : score() + 20',
  },
})
export class GameScoreAvatarComponent {
  /** The pupil climbs on the left, everybody else on the right. */
  readonly side = input<'left' | 'right'>('right');
  /** Avatar image name. */
  readonly image = input<string | null>();
  readonly score = input.required<number>();
  readonly scale = input.required<ScoreScale>();
  /** Pixels. */
  readonly size = input.required<number>();
  /** Pixels between the column's left edge and the avatar. */
  readonly offset = input(0);

  protected readonly position = computed(() => {
    if (!this.score()) return Math.round(-sunk * this.size());
    const { startScore, pointHeight } = this.scale();
    // Pixels from the avatar's lower edge to the point of its plectrum, which marks the score.
    const feet = this.size() / 2 - (this.side() === 'left' ? 18 : 12);
    return Math.round((this.score() - startScore) * pointHeight - feet) + 2;
  });
  /** Whether the avatar has left the column at one of its ends. The pupil's own never does. */
  protected readonly away = computed(() => {
    const { startScore, topMark } = this.scale();
    return this.side() === 'right' && (this.score() >= topMark || this.score() < startScore);
  });
}
