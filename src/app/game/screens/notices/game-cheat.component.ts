import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { GameService } from '#app/game/engine/game.service';

/** Tells the pupil that the game has ended because nobody can answer so fast, and goes back to the hub at once. */
@Component({
  selector: 'qlv-game-cheat',
  imports: [TranslatePipe],
  template: `<h1>{{ 'PLAY.reckless.gameError' | translate }}</h1>`,
  styles: `
    :host {
      margin: auto;
    }
  `,
})
export class GameCheatComponent {
  constructor() {
    inject(GameService).gameHome();
  }
}
