/*
 * Chooses between the two play screens by the width of the window and passes inputs down and
 * outputs up unchanged. `TypedAnswer` is provided here, above both forms, so they share one
 * instance that outlives a change from one to the other. The forms themselves are destroyed and
 * built anew at such a change, and whatever they hold starts afresh.
 */
import { Component, input, output } from '@angular/core';
import { TypedAnswer } from '#app/game/answer-unit/typed-answer';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import type { RunningGame } from '#app/game/engine/running/running-game';
import { GameGameplayDesktopComponent } from './game-gameplay-desktop.component';
import { GameGameplayMobileComponent } from './game-gameplay-mobile.component';
import { mediaQuery } from './media-query';

/** The screen on which questions are answered. It has one form for narrow windows and one for wider ones. */
@Component({
  selector: 'qlv-game-gameplay',
  imports: [GameGameplayDesktopComponent, GameGameplayMobileComponent],
  providers: [TypedAnswer],
  template: `
    @if (mobileScreen()) {
      <qlv-game-gameplay-mobile
        [game]="game()"
        [gamemode]="gamemode()"
        [showSettingsBtn]="showSettingsBtn()"
        [showInvert]="showInvert()"
        [isMtcGame]="isMtcGame()"
        (goBack)="goBack.emit()"
        (endGameManually)="endGameManually.emit()"
      />
    } @else {
      <qlv-game-gameplay-desktop
        [game]="game()"
        [gamemode]="gamemode()"
        [showSettingsBtn]="showSettingsBtn()"
        [showInvert]="showInvert()"
        [showRightContent]="showRightContent()"
        (goBack)="goBack.emit()"
        (endGameManually)="endGameManually.emit()"
      >
        <ng-content select="[game-right-content]" ngProjectAs="[game-right-content]" />
      </qlv-game-gameplay-desktop>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex: 1;
      min-block-size: 0;
    }
  `,
})
export class GameGameplayComponent {
  readonly game = input.required<RunningGame>();
  readonly gamemode = input.required<GameModeSettings>();
  /** Shows the mode's own content beside the game, where there is room. */
  readonly showRightContent = input(true);
  /**
   * Reaches the bar of either form.
   */
  readonly showSettingsBtn = input(true);
  readonly showInvert = input(true);
  /**
   * Goes to the narrow form only, which uses it for styling; the wide form has no such input.
   */
  readonly isMtcGame = input(false);

  readonly goBack = output();
  readonly endGameManually = output();

  /**
   * The limit is inclusive: 600 px gives the narrow form, 601 px the wide one. The first value is
   * read at once, so the right form is built from the start.
   */
  protected readonly mobileScreen = mediaQuery('(max-width: 600px)');
}
