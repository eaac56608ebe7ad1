/*
 * Turns the gameId of the route into two things: the configured entry from Play2Service, and the
 * actual game built by GameMakerService. Both follow the route parameter, so moving to another
 * game needs no new page. One effect preloads the pictures of the actual game, another leaves for
 * the hub's first page when the configuration has no such entry. On the way out, the live
 * connection is closed unless a stage has been chosen.
 */
import { Component, computed, DestroyRef, effect, inject, untracked } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { DailyPlayService } from '#app/core/domain/play/daily-play.service';
import { AppStore } from '#app/core/state/app.store';
import { Play2Store } from '#app/core/storage/play2.store';
import { GameMakerService } from '#app/game/engine/catalogue/game-maker.service';
import { VaultlineService } from '#app/game/engine/live/vaultline.service';
import { NotLoadedComponent } from '#app/kit/state/not-loaded.component';
import { Play2Service } from '#app/play/hub/data/play2.service';
import { hubHome } from '#app/play/hub/hub-home';
import { Play2PreviewArenaComponent } from '#app/play/hub/preview/arena/play2-preview-arena.component';
import { Play2PreviewDualComponent } from '#app/play/hub/preview/dual/play2-preview-dual.component';
import { Play2PreviewFestivalComponent } from '#app/play/hub/preview/festival/play2-preview-festival.component';
import { Play2PreviewGarageComponent } from '#app/play/hub/preview/garage/play2-preview-garage.component';
import { Play2PreviewGigComponent } from '#app/play/hub/preview/gig/play2-preview-gig.component';
import { Play2PreviewJammingComponent } from '#app/play/hub/preview/jamming/play2-preview-jamming.component';
import { Play2PreviewSoundcheckComponent } from '#app/play/hub/preview/soundcheck/play2-preview-soundcheck.component';
import { Play2PreviewStudioComponent } from '#app/play/hub/preview/studio/play2-preview-studio.component';
import { AssetPreloadService } from './asset-preload.service';
import { Play2GameClosedComponent } from './play2-game-closed.component';
import { Play2GameHeroComponent } from './play2-game-hero.component';
import { Play2GameToolbarComponent } from './play2-game-toolbar.component';

/** The step between the list of games and a game: what it asks, how the pupil stands, and the play button. */
@Component({
  imports: [
    NotLoadedComponent,
    Play2GameClosedComponent,
    Play2GameHeroComponent,
    Play2GameToolbarComponent,
    Play2PreviewArenaComponent,
    Play2PreviewDualComponent,
    Play2PreviewFestivalComponent,
    Play2PreviewGarageComponent,
    Play2PreviewGigComponent,
    Play2PreviewJammingComponent,
    Play2PreviewSoundcheckComponent,
    Play2PreviewStudioComponent,
    TranslatePipe,
  ],
  templateUrl: './play2-game-info.page.html',
  styles: `
    .column {
      position: relative;
      max-inline-size: 56rem;
      margin-inline: auto;
    }
    .preview {
      position: relative;
      display: block;
      padding-inline: var(--space-3);
    }
  `,
})
export class Play2GameInfoPage {
  protected readonly store = inject(AppStore);
  protected readonly play2Service = inject(Play2Service);
  private readonly dailyPlay = inject(DailyPlayService);
  private readonly gameMaker = inject(GameMakerService);
  /** The parameters change while the page stays, since the browser's history may lead from one game to another. */
  private readonly params = toSignal(inject(ActivatedRoute).paramMap, { requireSync: true });
  /**
   * A missing parameter becomes an empty string, so the lookups below always get a string.
   */
  private readonly gameId = computed(() => this.params().get('gameId') ?? '');

  /**
   * Depends on the configuration as well as on the id: if a later configuration drops the game,
   * this becomes undefined and the page is left.
   */
  protected readonly game = computed(() => this.play2Service.config().games.find(({ id }) => id === this.gameId()));
  protected readonly selectedGame = computed(() => {
    const gameId = this.gameId();
    // Without untracked, signals read while the game is being built would become dependencies, and
    // a change in one of them would build a new game. This way only a new id does.
    return untracked(() => this.gameMaker.createActualGame(gameId));
  });
  /** Whether the pupil's time for today is up. Even a closed game then shows its preview, which says so. */
  protected readonly capBlocked = computed(() => this.store.isStudent && this.dailyPlay.limitReached());

  constructor() {
    // Injected up here because effects and the destroy callback run later, outside the injection
    // context, where inject would throw.
    const router = inject(Router);
    const vaultline = inject(VaultlineService);
    inject(Play2Store).bg.next(false);
    // Not awaited: the page renders at once, and capBlocked follows the limit through its
    // computation.
    void this.dailyPlay.refresh();
    const preloading = inject(AssetPreloadService);
    effect(() => {
      // A game may be absent or have no assets, and then nothing is loaded.
      const assets = this.selectedGame()?.assets;
      // The promise can be dropped, since preloadGameAssets catches its own failures. Pictures
      // already loaded or on their way are skipped, so a repeated run costs no second request.
      if (assets) untracked(() => void preloading.preloadGameAssets(assets));
    });
    effect(() => {
      // replaceUrl overwrites the entry in the browser's history; otherwise the back button would
      // return to the unknown game and be sent away again.
      if (!this.game()) void router.navigateByUrl(hubHome(this.store), { replaceUrl: true });
    });
    // A game with others goes on with the connection on which its stage was chosen; otherwise that ends here.
    inject(DestroyRef).onDestroy(() => {
      // The stage is read at the moment of leaving, so whoever starts a game with others must set
      // activeStage before navigating, or the connection is cut.
      if (!this.store.activeStage) vaultline.disconnect();
    });
  }
}
