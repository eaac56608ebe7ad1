import { Component, computed, input } from '@angular/core';
import { glossPath } from './gloss';

/**
 * A display in an answer panel: a field of glass in a raised rim. Whoever places it sets its colours by the variables
 * `--field` and `--ink`. All lengths are units of the drawing.
 */
@Component({
  selector: 'g[qlv-panel-box]',
  template: `
    <svg:rect
      class="rim"
      [attr.x]="x() - rim()"
      [attr.y]="y() - rim()"
      [attr.width]="width() + 2 * rim()"
      [attr.height]="height() + 2 * rim()"
      [attr.rx]="2 * rim()"
    />
    <svg:rect
      class="field"
      [attr.x]="x()"
      [attr.y]="y()"
      [attr.width]="width()"
      [attr.height]="height()"
      [attr.rx]="rim()"
      [attr.stroke-width]="0.6 * rim()"
    />
    <svg:path class="gloss" [attr.d]="gloss()" />
  `,
  styles: `
    .rim {
      fill: var(--game-rim);
      stroke: rgb(0 0 0 / calc(var(--game-shade) * 45%));
      stroke-width: 1.5;
    }
    .field {
      fill: var(--field);
      stroke: var(--game-outline);
    }
    .gloss {
      fill: #fff;
      opacity: calc(var(--game-shade) * 0.1);
    }
  `,
})
export class PanelBoxComponent {
  readonly x = input.required<number>();
  readonly y = input.required<number>();
  readonly width = input.required<number>();
  readonly height = input.required<number>();
  /** Width of the rim, which is also the radius of the field's corners. */
  readonly rim = input(5);

  protected readonly gloss = computed(() => glossPath(this.x(), this.y(), this.width(), this.height(), this.rim()));
}
