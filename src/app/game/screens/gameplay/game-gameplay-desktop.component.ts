import { Component, computed, type ElementRef, input, viewChild } from '@angular/core';
import { GameFootpedalComponent } from '#app/game/answer-unit/game-footpedal.component';
import type { UnitSize } from '#app/game/keypads/numpads/numpad.service';
import { GameBarComponent } from './game-bar.component';
import { GameplayScreen } from './gameplay-screen';
import { mediaQuery } from './media-query';

/** The play screen of tablets, computers and boards, with the mode's own content beside the answer unit. */
@Component({
  selector: 'qlv-game-gameplay-desktop',
  imports: [GameBarComponent, GameFootpedalComponent],
  template: `
    <qlv-game-bar
      [title]="gamemode().slug"
      [showsControls]="showsControls()"
      [showSettingsBtn]="showSettingsBtn()"
      [textOnBack]="true"
      (goBack)="goBack.emit()"
      (endGameManually)="endGameManually.emit()"
    />
    <div class="row">
      <div class="left" [class.beside]="showsRightContent()" [class.manual]="gamemode().manualNextQuestion">
        <div #container class="unit" [class.keys-hidden]="!numpad.shouldShowNumpad">
          @if (unitSize(); as size) {
            <qlv-game-footpedal
              [game]="game()"
              [gamemode]="gamemode()"
              [showInvert]="showInvert()"
              [height]="size[0]"
              [width]="size[1]"
            />
          }
        </div>
      </div>
      @if (showsRightContent()) {
        <div class="right"><ng-content select="[game-right-content]" /></div>
      }
    </div>
  `,
  styleUrl: './gameplay-screen.scss',
})
export class GameGameplayDesktopComponent extends GameplayScreen {
  readonly showRightContent = input(true);

  protected readonly container = viewChild.required<ElementRef<HTMLElement>>('container');
  private readonly hasRoomBeside = mediaQuery('(min-width: 700px), (orientation: landscape)');
  protected readonly showsRightContent = computed(() => {
    const { performance, isPhoneView, settings } = this.store;
    return this.showRightContent() && this.hasRoomBeside() && !performance && !isPhoneView && !settings.declutter;
  });
  protected readonly showsControls = computed(() => !['mtc', 'mtcPractice'].includes(this.gamemode().slug));

  protected fit(height: number, width: number): UnitSize {
    return this.numpad.setDesktopHeightAndWidth(height, width, this.keypadMode());
  }
}
