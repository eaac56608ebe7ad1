/*
 * Asks `SpeedcolorService` for the colours of 1 to 11 seconds and joins them into one CSS
 * gradient. The three field initialisers build on each other, so their order matters.
 */
import { Component, inject } from '@angular/core';
import { SpeedcolorService } from '#app/kit/pipes/speedcolor.service';

/** The colours of a heatmap as one thin bar, for phones. */
@Component({
  selector: 'qlv-heatmap-legend-sm',
  template: `
    <div class="bar" [style.background-image]="gradient"></div>
    <div class="labels"><span>&lt; 1s</span><span>6s</span><span>&gt; 10s</span></div>
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-1);
      margin-block-start: var(--space-2);
    }
    .bar {
      block-size: 16px;
      border-radius: var(--radius-full);
    }
    .labels {
      display: flex;
      justify-content: space-between;
      font-size: var(--text-sm);
    }
  `,
  host: { dir: 'ltr' },
})
export class HeatmapLegendSmComponent {
  private readonly speedcolor = inject(SpeedcolorService);
  /**
   * With eleven evenly spaced stops, the sixth, for 6 s, falls at 50 %, where the middle label
   * stands.
   */
  private readonly colours = Array.from({ length: 11 }, (_, index) => this.speedcolor.transform(index + 1));

  protected readonly gradient = `linear-gradient(to right, ${this.colours.join(', ')})`;
}
