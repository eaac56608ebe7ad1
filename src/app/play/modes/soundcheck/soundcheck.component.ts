import { Component, DestroyRef, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { withTimeout } from '#app/core/platform/with-timeout';
import { AppStore } from '#app/core/state/app.store';
import type { UserSettings } from '#app/core/state/user-settings';
import { Play2Store } from '#app/core/storage/play2.store';
import { GameMakerService } from '#app/game/engine/catalogue/game-maker.service';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import { CheckLook } from '#app/game/screens/check/check-look';
import { checkDone } from '#app/game/screens/check/finished-check.service';
import { MtcService } from '#app/game/screens/check/mtc.service';
import { GameApi } from '#app/game/stats/game.api';
import { UserStatsService } from '#app/game/stats/user-stats.service';
import { ModePageComponent } from '#app/play/modes/page/mode-page.component';
import { ShownGame } from '#app/play/modes/page/shown-game';
import { routePaths } from '#app/shell/routes/route-paths';
import { SoundcheckHistoryComponent } from './soundcheck-history.component';
import { accessArrangements, SoundcheckStarter } from './soundcheck-starter';

/** What holds instead of the pupil's own settings in the check, and in the practice that looks like it. */
const checkSettings: Partial<UserSettings> = {
  enableMusic: false,
  enableSoundEffects: false,
  hideScoring: false,
  hideClock: false,
  invertedNumpad: false,
};
const practiceSettings: Partial<UserSettings> = {
  ...checkSettings,
  animatedGameCountdown: true,
  declutter: false,
  hideScoring: true,
};
/** How long the game waits for what the service has to tell; then it begins without. */
const patienceMs = 5000;

/**
 * Soundcheck: 25 questions with six seconds each. A teacher can make it look like the national check ("MTC mode"), and
 * inside the check's area it is the check.
 */
@Component({
  selector: 'qlv-soundcheck',
  imports: [ModePageComponent, SoundcheckHistoryComponent],
  providers: [CheckLook, ShownGame, SoundcheckStarter],
  template: `
    <qlv-mode-page
      resultsText="PLAY.gameModeTitle.soundcheck"
      detailsText="PLAY.game.history"
      [isMtcGame]="isMtcGame"
      [showScores]="false"
      [displayConfig]="{ showInvert: !isMtcGame && !isMTCModeGame() }"
      (resetter)="resetGame()"
      (resultsStageReached)="onResultsReached()"
    >
      <qlv-soundcheck-history />
    </qlv-mode-page>
  `,
})
export class SoundcheckComponent {
  private readonly store = inject(AppStore);
  private readonly play2Store = inject(Play2Store);
  private readonly look = inject(CheckLook);
  private readonly shown = inject(ShownGame);
  private readonly starter = inject(SoundcheckStarter);
  private readonly gameMaker = inject(GameMakerService);
  private readonly gameApi = inject(GameApi);
  private readonly userStats = inject(UserStatsService);
  private readonly mtc = inject(MtcService);
  private readonly router = inject(Router);
  private readonly destroyRef = inject(DestroyRef);

  /** Whether the address asks to try the access arrangements out. */
  private readonly forceAccessArrGame = this.router.url.includes('aatest');
  protected readonly isMtcGame = this.forceAccessArrGame || this.router.url.split(/[?#]/)[0].includes('mtc');
  protected readonly isMTCModeGame = signal(false);

  constructor() {
    void this.open();
  }

  protected resetGame(): void {
    if (this.isMtcGame && (this.store.mtcUserActive?.progress ?? 0) >= checkDone) this.gameHome();
    else this.starter.start(this.setSoundcheckGame());
  }

  /** Gives the results the pupil's own colours and background. */
  protected onResultsReached(): void {
    if (!this.isMTCModeGame()) return;
    this.look.blackOnWhite(false);
    this.look.force(practiceSettings);
  }

  private async open(): Promise<void> {
    const { user, offline } = this.store;
    if (!user) return;
    if (!offline) {
      const waiting = new AbortController();
      this.destroyRef.onDestroy(() => waiting.abort());
      const asked = Promise.allSettled([
        this.gameApi.initializeMtcModeSettings(),
        this.mtc.reRouteIfActiveMtcUser(false, waiting.signal),
      ]);
      await withTimeout(asked, 'state of the check', patienceMs).catch((reason) => console.warn(reason));
      waiting.abort();
    }
    if (this.destroyRef.destroyed) return;
    this.isMTCModeGame.set(this.play2Store.mtcModeSettings.mtcMode);
    if (this.isMtcGame && !this.mtc.hasPendingMtcGame() && !this.isMTCModeGame()) return this.gameHome();

    // The earlier games come in the same answer as the best score.
    if (!offline && !this.store.soundCheckHighscore) {
      this.gameApi.soundCheckGames(user.id).subscribe({ error: (reason) => console.warn('No history', reason) });
    }
    if (this.mtc.incompleteMtcGame()) return this.starter.showEnded(this.setSoundcheckGame());
    await this.userStats.updateScheduledTables(user);
    if (!this.destroyRef.destroyed) this.starter.start(this.setSoundcheckGame());
  }

  /** The settings of the next game. The page takes on the look that goes with it. */
  private setSoundcheckGame(): GameModeSettings {
    const { isMtcGame } = this;
    const practice = this.isMTCModeGame();
    const slug = practice ? 'mtcPractice' : isMtcGame ? 'mtc' : 'soundcheck';
    const arranged =
      this.forceAccessArrGame ||
      (isMtcGame && this.store.mtcUserActive?.accessArr) ||
      (practice && this.play2Store.mtcModeSettings.accessControl);
    if (practice) {
      // The first practice shows no clock to a pupil who has hidden it.
      const hideClock = !isMtcGame && !this.shown.current() && this.store.settings.hideClock;
      this.look.force({ ...practiceSettings, plainBackground: true, hideClock });
      this.look.blackOnWhite(true);
    } else if (isMtcGame) {
      this.look.force(checkSettings);
    }
    return { ...this.gameMaker.createSoloGame(slug, { isMtcGame }), ...(arranged && accessArrangements) };
  }

  private gameHome(): void {
    void this.router.navigateByUrl(routePaths.play.root);
  }
}
