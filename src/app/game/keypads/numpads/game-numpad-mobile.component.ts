/*
 * Gives the pad that it extends a drawing of its own, while template and styles are the ones that
 * the pad of computers and tablets uses.
 */
import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { PanelLookDirective } from '#app/game/keypads/drawing/panel-look.directive';
import { Numpad } from './numpad';
import { drawPad } from './pad-drawing';

/** The number pad of phones: taller keys. */
@Component({
  selector: 'qlv-game-numpad-mobile',
  imports: [TranslatePipe],
  templateUrl: './numpad.html',
  styleUrl: './numpad.scss',
  hostDirectives: [PanelLookDirective],
})
export class GameNumpadMobileComponent extends Numpad {
  /**
   * Columns stand 406.17 apart and keys are 370.41 wide, which leaves gaps of 35.76.
   */
  protected readonly drawing = drawPad({
    width: 1279.62,
    height: 1410.83,
    columns: [50.33, 456.5, 862.67],
    rows: [27.83, 369.51, 711.18, 1052.85],
    key: { width: 370.41, height: 304.25, radius: 18.1 },
  });
}
