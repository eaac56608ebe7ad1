import { Component, input } from '@angular/core';
import type { Question } from '#app/game/engine/questions/question';
import type { SlotRow } from './slots';

/** One slot for each question of a game. A slot gets its colour when its answer is judged. */
@Component({
  selector: 'g[qlv-progress-slots]',
  template: `
    @for (status of statuses(); track $index) {
      <svg:rect
        [attr.class]="status"
        [attr.x]="row().x + row().pitch * $index"
        [attr.y]="row().y"
        [attr.width]="row().width"
        [attr.height]="row().height"
        [attr.rx]="row().radius"
      />
      @if (status === 'wrong') {
        <svg:path [attr.d]="cross($index)" />
      }
    }
  `,
  styles: `
    rect {
      fill: var(--game-slot);
      stroke: var(--game-slot-edge);
      stroke-width: var(--game-slot-edge-width);
      transition: fill var(--motion);
      // A question whose time ran out is marked a moment later than one that was answered.
      transition-delay: var(--slot-delay, 0s);
    }
    path {
      stroke: var(--game-slot-cross);
      stroke-width: 3;
    }
    .correct {
      fill: var(--game-slot-correct);
    }
    .wrong {
      fill: var(--game-slot-wrong);
    }
  `,
})
export class ProgressSlotsComponent {
  readonly statuses = input.required<readonly Question['status'][]>();
  readonly row = input.required<SlotRow>();

  /** The cross in the slot of a wrong answer, for people who can't tell it by its colour. */
  protected cross(index: number): string {
    const { x, y, pitch, width, height } = this.row();
    const arm = 0.3 * Math.min(width, height);
    const centre = `M${x + pitch * index + width / 2} ${y + height / 2}`;
    return `${centre}m${-arm} ${-arm}l${2 * arm} ${2 * arm}m0 ${-2 * arm}l${-2 * arm} ${2 * arm}`;
  }
}
