/*
 * Shows which colour belongs to which answer time, with one tile for missing data and eleven for
 * speeds. Each tile hands its speed to `SpeedPaintDirective`, which sets the two custom properties
 * that the styles read as background and text colour.
 */
import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { SpeedPaintDirective } from '#app/game/stats/heatmap/speed-paint.directive';

/** What the colours of a heatmap stand for, in twelve tiles. */
@Component({
  selector: 'qlv-heatmap-legend',
  imports: [SpeedPaintDirective, TranslatePipe],
  template: `
    @if (!min()) {
      <ul [class.side-margin]="legendSideMargin()">
        <li [qlvSpeedPaint]="0" [class.bordered]="bnwTheme">
          <span>{{ 'heatmap.noData' | translate }}</span>
        </li>
        @for (step of steps; track step.speed) {
          <li [qlvSpeedPaint]="step.speed">
            <span dir="ltr">{{ 'COMMON.secv2' | translate: { seconds: step.text } }}</span>
          </li>
        }
      </ul>
    }
  `,
  styles: `
    :host {
      display: block;
      container-type: inline-size;
    }
    ul {
      display: grid;
      grid-template-columns: repeat(12, minmax(0, 1fr));
      gap: 3px;
      margin: 10px 0 0;
      padding: 0;
    }
    .side-margin {
      margin: 10px;
    }
    li {
      display: flex;
      align-items: center;
      justify-content: center;
      min-block-size: 40px;
      border-radius: var(--radius-full);
      background: var(--speed);
      color: var(--on-speed);
      font-size: clamp(var(--text-xs), 1.6cqi, var(--text-sm));
      font-weight: 500;
    }
    .bordered {
      border: 1px solid #888;
    }
    /* In the reading font a tile has two lines. */
    span {
      overflow: hidden;
      line-height: 1.2;
      text-align: center;
      text-overflow: ellipsis;
    }
    @container (width < 36rem) {
      span {
        flex: none;
        padding-inline: var(--space-2);
        rotate: 180deg;
        white-space: nowrap;
        writing-mode: vertical-rl;
      }
    }
  `,
})
export class HeatmapLegendComponent {
  /**
   * True puts 10px on all four sides of the list; false leaves only the margin above it.
   */
  readonly legendSideMargin = input(true);
  /** Leaves the legend out; no host asks for that yet. */
  readonly min = input(false);

  /**
   * Read once when the component is made, so a later change of the setting doesn't reach a legend
   * already on screen.
   */
  protected readonly bnwTheme = !!inject(AppStore).settings.colourBlind;
  /**
   * Each tile is painted with the upper end of its range: `from` 3 gives speed 4 and "3 - 4", and
   * `from` 10 gives speed 11 and "> 10". Together with the tile for no data these fill the grid's
   * twelve columns, so the length and the `repeat(12, …)` must change together.
   */
  protected readonly steps = Array.from({ length: 11 }, (_, from) => ({
    speed: from + 1,
    text: from < 10 ? `${from} - ${from + 1}` : '> 10',
  }));
}
