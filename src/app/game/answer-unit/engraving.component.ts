import { Component, input } from '@angular/core';

/** A line cut into the plate: dark, half dark and lit, side by side. */
@Component({
  selector: 'g[qlv-engraving]',
  template: `
    <svg:path class="cut" [attr.d]="path()" />
    <svg:path class="half" [attr.d]="path()" />
    <svg:path class="lit" [attr.d]="path()" />
  `,
  styles: `
    path {
      fill: none;
      stroke: #000;
      stroke-width: 1.7px;
    }
    .cut {
      stroke: var(--game-engraving);
    }
    .half {
      opacity: calc(var(--game-shade) * 0.3);
      transform: translateY(1.7px);
    }
    .lit {
      stroke: #fff;
      opacity: calc(var(--game-shade) * 0.1);
      transform: translateY(3.4px);
    }
  `,
})
export class EngravingComponent {
  /** The line, as the data of an SVG path. */
  readonly path = input.required<string>();
}
