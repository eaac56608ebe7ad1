/*
 * Each change of the route's type parameter goes to open(), which first lets the service reroute
 * the pupil and otherwise starts a game. startGame() sets the look, builds the settings and hands
 * them to the starter; the page appears once ShownGame has a current game. An effect follows the
 * stage of that game and switches the colours with it.
 */
import { Component, DestroyRef, effect, inject, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { concatMap } from 'rxjs';
import { AppStore } from '#app/core/state/app.store';
import { GameMakerService } from '#app/game/engine/catalogue/game-maker.service';
import { CheckLook } from '#app/game/screens/check/check-look';
import { MtcService } from '#app/game/screens/check/mtc.service';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { ModePageComponent } from '#app/play/modes/page/mode-page.component';
import { ShownGame } from '#app/play/modes/page/shown-game';
import { SoundcheckHistoryComponent } from '#app/play/modes/soundcheck/soundcheck-history.component';
import { accessArrangements, SoundcheckStarter } from '#app/play/modes/soundcheck/soundcheck-starter';
import { routePaths } from '#app/shell/routes/route-paths';

/** The games of the multiplication check, black on white: the warm-up (type 1) and the check itself (type 2). */
@Component({
  selector: 'qlv-mtc',
  imports: [LoadingComponent, ModePageComponent, SoundcheckHistoryComponent],
  providers: [CheckLook, ShownGame, SoundcheckStarter],
  template: `
    @if (shown.current()) {
      <qlv-mode-page
        detailsText="PLAY.game.history"
        [isMtcGame]="true"
        [showScores]="false"
        [displayConfig]="{ showInvert: false, showSettingsBtn: false }"
        [styleConfig]="{ bgClass: 'bg-9' }"
        (resetter)="resetGame()"
      >
        <qlv-soundcheck-history />
      </qlv-mode-page>
    } @else if (!store.mtcUserActive) {
      <qlv-loading height="calc(80 * var(--dvh))" />
    }
  `,
})
export class MtcComponent {
  protected readonly store = inject(AppStore);
  protected readonly shown = inject(ShownGame);
  private readonly look = inject(CheckLook);
  private readonly starter = inject(SoundcheckStarter);
  private readonly gameMaker = inject(GameMakerService);
  private readonly mtc = inject(MtcService);
  private readonly router = inject(Router);
  private readonly destroyRef = inject(DestroyRef);

  constructor() {
    // The parameters are handled one at a time: concatMap waits until open() has settled before it
    // takes the next address.
    inject(ActivatedRoute)
      .params.pipe(
        concatMap(({ type }) => this.open(type)),
        takeUntilDestroyed(),
      )
      .subscribe();
    // Black on white holds for the countdown and the game, and ends with any other stage, such as
    // the results. The call is untracked so that signals read inside it can't run this effect
    // again.
    effect(() => {
      const stage = this.shown.stage()?.stage;
      untracked(() => this.look.blackOnWhite(stage === 'countdown' || stage === 'game'));
    });
  }

  protected resetGame(): void {
    // The warm-up may be repeated on the spot, but after the check the pupil leaves for the play
    // area.
    if (this.mtc.userLastPlayedMtcType() === 1) this.startGame(1);
    else void this.router.navigateByUrl(routePaths.play.root);
  }

  /**
   * Starts the game that the address names, if it is still to be played. This is asked for addresses from the browser's
   * history, too, since each game is played once.
   */
  private async open(type: string | undefined): Promise<void> {
    // Unsubscribing doesn't stop a promise that is under way, so the page may be gone after the
    // wait; without the second test a game would start for a destroyed component.
    if ((await this.mtc.rerouteToCorrectMtcType()) || this.destroyRef.destroyed) return;
    // Only "1" gives the warm-up; any other text, such as "2", gives the check. Without a type
    // nothing starts.
    if (type) this.startGame(Number(type) === 1 ? 1 : 2);
  }

  private startGame(mtcGameType: 1 | 2): void {
    // Unlike on Soundcheck's page, the pupil's choice about sound effects holds.
    this.look.force({
      enableMusic: false,
      hideScoring: false,
      hideClock: false,
      declutter: false,
      invertedNumpad: false,
    });
    // Later entries win: the access arrangements replace settings of the same name, and voice
    // input stays off whatever comes before it. Without an active check user, the spread adds
    // nothing.
    this.starter.start({
      ...this.gameMaker.createSoloGame('mtc', { mtcGameType, isMtcGame: true }),
      ...(this.store.mtcUserActive?.accessArr && accessArrangements),
      voiceInput: false,
    });
  }
}
