/*
 * Waits for two inputs, the results of a game and the earlier answer times, and turns them into
 * table rows through factProgress. Until both are there, the loading card stands in place of the
 * table. The pipes then give each mean its colour and its text.
 */
import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { UserResults } from '#app/game/engine/running/running-game';
import type { HeatmapMatrix } from '#app/game/stats/facts/heatmap-matrix';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { SpeedcolorPipe } from '#app/kit/pipes/speedcolor.pipe';
import { VorlspeedPipe } from '#app/kit/pipes/vorlspeed.pipe';
import { factProgress } from './fact-progress';

/** Shows how the pupil's answer times changed with a Garage game, fact by fact. */
@Component({
  selector: 'qlv-game-results-garage-progress',
  imports: [LoadingComponent, SpeedcolorPipe, TranslatePipe, VorlspeedPipe],
  template: `
    @if (rows(); as rows) {
      <table>
        <thead>
          <tr>
            <th scope="col">{{ 'COMMON.question' | translate }}</th>
            <th scope="col">{{ 'PLAY.gameResults.avgBefore' | translate }}</th>
            <th scope="col">{{ 'PLAY.gameResults.avgNow' | translate }}</th>
          </tr>
        </thead>
        <tbody>
          @for (row of rows; track $index) {
            <tr>
              <th scope="row">
                <bdi>{{ row.left }} × {{ row.right }}</bdi>
              </th>
              <td [style.background-color]="row.before | speedcolor: noSpeed">{{ row.before | vorlspeed }}</td>
              <td [style.background-color]="row.now | speedcolor: noSpeed">{{ row.now | vorlspeed }}</td>
            </tr>
          }
        </tbody>
      </table>
    } @else {
      <qlv-loading />
    }
  `,
  styleUrl: './game-results-garage-progress.component.scss',
})
export class GameResultsGarageProgressComponent {
  readonly userResults = input<UserResults | null>();
  /** The pupil's answer times from before the game. */
  readonly heatmap = input<HeatmapMatrix | null>();

  /** The colour behind a fact without a time. */
  protected readonly noSpeed = '#cbd5e1';
  /**
   * The heatmap must not yet contain this game, because factProgress adds the game's times itself
   * and they would count twice. With earlier times of 5000 and 3000 and a correct answer after
   * 1000, a row shows 4000 before and 3000 now.
   */
  protected readonly rows = computed(() => {
    const [results, heatmap] = [this.userResults(), this.heatmap()];
    // Results without a history give an empty list, which still counts as loaded: the table then
    // has its head and no rows.
    return results && heatmap ? factProgress(results.history ?? [], heatmap) : null;
  });
}
