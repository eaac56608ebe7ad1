import { Component, input } from '@angular/core';
import type { Question } from '#app/game/engine/questions/question';
import type { SlotRow } from './slots';

/** One slot for each question of a game, coloured once its answer was judged. */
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
}
