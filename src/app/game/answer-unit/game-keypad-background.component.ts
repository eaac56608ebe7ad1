/*
 * Turns the frame it is given into the SVG shapes drawn on the plate. One computed value derives
 * the shapes from the frame's width, height and band, so a new frame redraws them together. The
 * view box has the frame's own size, which makes the numbers here frame units and not screen
 * pixels. SVG paints in document order: the body lies at the bottom, then the window, the wedges
 * and the two engraved lines.
 */
import { Component, computed, input } from '@angular/core';
import { PanelLookDirective } from '#app/game/keypads/drawing/panel-look.directive';
import { EngravingComponent } from './engraving.component';
import { FrameBodyComponent } from './frame-body.component';
import { type FrameDrawing, isNarrow } from './frame-drawing';

/** The plate of the answer unit in games against one clock: two corner panels with a window of glass between them. */
@Component({
  selector: 'qlv-game-keypad-background',
  imports: [EngravingComponent, FrameBodyComponent],
  template: `
    <svg [attr.viewBox]="'0 0 ' + frame().width + ' ' + frame().height" aria-hidden="true">
      <defs>
        <linearGradient id="frame-window" x2="0" y2="1">
          <stop offset="0" stop-color="#fff" />
          <stop offset="0.21" stop-color="#fff" stop-opacity="0.72" />
          <stop offset="0.42" stop-color="#fff" stop-opacity="0.47" />
          <stop offset="0.61" stop-color="#fff" stop-opacity="0.27" />
          <stop offset="0.78" stop-color="#fff" stop-opacity="0.12" />
          <stop offset="0.91" stop-color="#fff" stop-opacity="0.03" />
          <stop offset="1" stop-color="#fff" stop-opacity="0" />
        </linearGradient>
      </defs>
      <svg:g qlv-frame-body [frame]="frame()" />
      @let panels = corners();
      @if (panels.window; as window) {
        <rect
          class="window"
          [attr.x]="window.x"
          [attr.y]="window.y"
          [attr.width]="window.width"
          [attr.height]="window.height"
        />
      }
      <path class="wedge" [attr.d]="panels.wedges" />
      <svg:g qlv-engraving [path]="panels.left" />
      <svg:g qlv-engraving [path]="panels.right" />
    </svg>
  `,
  styleUrl: './frame.scss',
  hostDirectives: [PanelLookDirective],
})
export class GameKeypadBackgroundComponent {
  readonly frame = input.required<FrameDrawing>();

  /**
   * With a wide frame and a band of 100, the left line runs down x = 147 from y = 2 to 84, curves
   * to (131, 100) and goes on to x = 2. If that frame is 800 wide, the window starts at x = 149
   * and is 502 wide.
   */
  protected readonly corners = computed(() => {
    const { width, height, band } = this.frame();
    const narrow = isNarrow(this.frame());
    const [edge, left, radius, wedge] = narrow ? [5, 311, 36, 53] : [2, 147, 16, 25];
    const right = width - left;
    // The curve begins one radius above the band's lower edge, so that it ends exactly on it. The
    // wedges taper to a point at this height too.
    const turn = band - radius;
    return {
      left: `M${left} ${edge}V${turn}q0 ${radius} ${-radius} ${radius}H${edge}`,
      right: `M${right} ${edge}V${turn}q0 ${radius} ${radius} ${radius}H${width - edge}`,
      wedges: `M${left} ${edge}h${-wedge}L${left} ${turn}zM${right} ${edge}h${wedge}L${right} ${turn}z`,
      // The frame of a phone without number pad is too low for a window.
      window:
        narrow && height < 1000
          ? null
          : { x: left + edge, y: edge, width: right - left - 2 * edge, height: 1.05 * band },
    };
  });
}
