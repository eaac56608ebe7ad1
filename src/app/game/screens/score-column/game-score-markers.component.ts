import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { PanelLookDirective } from '#app/game/keypads/drawing/panel-look.directive';
import { type LadderLine, linesOf, type Rung, type ScoreScale } from './score-scale';

/** The ladder of the score column: a line for each score, and the names of the statuses that begin there. */
@Component({
  selector: 'qlv-game-score-markers',
  imports: [TranslatePipe],
  // Lines are tracked by their place, so that a new scale only writes other texts into them.
  template: `
    @for (line of lines(); track $index) {
      <div class="line" [class.reached]="isReached(line)" [class.named]="line.status" [style.bottom.px]="line.position">
        <span class="label">
          @if (line.status) {
            <span class="status">{{ 'COMMON.speedStatuses' | translate: { status: line.status } }}</span>
          }
          <span>{{ line.score }}</span></span
        >
      </div>
    }
  `,
  styleUrl: './game-score-markers.component.scss',
  hostDirectives: [PanelLookDirective],
  host: { '[class.festival]': 'festivalMode()' },
})
export class GameScoreMarkersComponent {
  /** Pixels. */
  readonly height = input.required<number>();
  readonly scale = input.required<ScoreScale>();
  readonly statuses = input.required<readonly Rung[]>();
  readonly score = input(0);
  /** In the Festival more room stays free above the ladder. */
  readonly festivalMode = input(false);

  protected readonly lines = computed(() => linesOf(this.height(), this.scale(), this.statuses()));

  /** Whether a line is highlighted: it has the pupil's present status or score. */
  protected isReached({ score, status, upperScore = Infinity }: LadderLine): boolean {
    return status ? this.score() >= score && this.score() < upperScore : this.score() === score;
  }
}
