/*
 * Draws three rectangles over one another from one computed list: the filled plate, then the bevel
 * and the edge, which are strokes without a fill. Later entries lie on top, so their order counts.
 * A new frame recomputes the list and with it every rectangle.
 */
import { Component, computed, input } from '@angular/core';
import { type FrameDrawing, isNarrow } from './frame-drawing';

/** The plate of the answer unit: its colour, a dark edge, and a bevel lit from the upper left. */
@Component({
  selector: 'g[qlv-frame-body]',
  template: `
    <svg:defs>
      <svg:linearGradient id="frame-bevel" x2="1" y2="1">
        <svg:stop offset="0.47" stop-color="#fff" stop-opacity="0.2" />
        <svg:stop offset="0.49" stop-color="#878787" stop-opacity="0.2" />
        <svg:stop offset="0.51" stop-opacity="0.2" />
      </svg:linearGradient>
      <svg:linearGradient id="frame-plate" x2="0" y2="1">
        <svg:stop class="above" offset="0" />
        <svg:stop class="middle" offset="0.5" />
        <svg:stop class="below" offset="1" />
      </svg:linearGradient>
    </svg:defs>
    @for (layer of layers(); track layer.name) {
      <svg:rect
        [attr.class]="layer.name"
        [attr.x]="layer.inset"
        [attr.y]="layer.inset"
        [attr.width]="frame().width - 2 * layer.inset"
        [attr.height]="frame().height - 2 * layer.inset"
        [attr.rx]="layer.radius"
        [attr.stroke-width]="layer.stroke"
      />
    }
  `,
  styles: `
    rect {
      fill: none;
    }
    .plate {
      fill: url('#frame-plate');
    }
    .above {
      stop-color: color-mix(in srgb, var(--game-key) 60%, var(--game-body));
    }
    .middle {
      stop-color: var(--game-body);
    }
    .below {
      stop-color: color-mix(in srgb, var(--game-edge) calc(var(--game-shade) * 70%), var(--game-body));
    }
    .bevel {
      stroke: url('#frame-bevel');
      opacity: var(--game-shade);
    }
    .edge {
      stroke: var(--game-engraving);
    }
  `,
})
export class FrameBodyComponent {
  /**
   * Its width also decides the form: 1290 counts as narrow, 609.08 does not.
   */
  readonly frame = input.required<FrameDrawing>();

  /**
   * SVG draws a stroke half on each side of its outline, so each outline is moved inwards by half
   * its stroke, and the bevel also by the whole edge.
   */
  protected readonly layers = computed(() => {
    // Phones show the plate from edge to edge; elsewhere it has round corners.
    const narrow = isNarrow(this.frame());
    const [edge, bevel, radius] = narrow ? [5, 12.7, 0] : [2.4, 6, 18];
    // On the wide plate this is 2.4 + 3 = 5.4, so the bevel reaches from 2.4 to 8.4, right inside
    // the edge, with a radius of 12.6. On the narrow one it is 11.35, and the radius is held at 0
    // instead of going below.
    const inset = edge + bevel / 2;
    return [
      { name: 'plate', inset: 0, radius, stroke: 0 },
      { name: 'bevel', inset, radius: Math.max(0, radius - inset), stroke: bevel },
      { name: 'edge', inset: edge / 2, radius: Math.max(0, radius - edge / 2), stroke: edge },
    ];
  });
}
