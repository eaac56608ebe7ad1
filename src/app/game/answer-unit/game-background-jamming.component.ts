import { Component, input } from '@angular/core';
import { PanelLookDirective } from '#app/game/keypads/drawing/panel-look.directive';
import { EngravingComponent } from './engraving.component';
import { FrameBodyComponent } from './frame-body.component';
import type { FrameDrawing } from './frame-drawing';

/** The plate of the answer unit in Jamming and the Soundcheck family, with one line below its upper band. */
@Component({
  selector: 'qlv-game-background-jamming',
  imports: [EngravingComponent, FrameBodyComponent],
  template: `
    <svg [attr.viewBox]="'0 0 ' + frame().width + ' ' + frame().height" aria-hidden="true">
      <svg:g qlv-frame-body [frame]="frame()" />
      <svg:g class="divider" qlv-engraving [path]="'M8 ' + frame().band + 'H' + (frame().width - 8)" />
    </svg>
  `,
  styleUrl: './frame.scss',
  hostDirectives: [PanelLookDirective],
})
export class GameBackgroundJammingComponent {
  readonly frame = input.required<FrameDrawing>();
}
