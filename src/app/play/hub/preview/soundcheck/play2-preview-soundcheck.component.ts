/*
 * Loads the pupil's past games and keeps the one that is selected. The loader itself returns
 * nothing: its end only says that the store can be read, and the steps by keyboard take their
 * games from there too. A failed request matters only while the store holds no games, since known
 * ones can still be shown.
 */
import { Component, inject, input, output, resource, signal } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { answerOf } from '#app/core/net/clients/answer-of';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { AppStore, type SoundcheckGameRecord } from '#app/core/state/app.store';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import { GameApi } from '#app/game/stats/game.api';
import { Loaded } from '#app/kit/state/loaded.component';
import { Play2GamePreviewComponent } from '#app/play/hub/preview/play2-game-preview.component';
import { Play2SummaryComponent } from '#app/play/hub/preview/play2-summary.component';
import { SoundcheckChartComponent } from '#app/play/modes/soundcheck/soundcheck-chart.component';
import { SoundcheckGameScoresComponent } from './soundcheck-game-scores.component';

/** The pupil's Soundcheck scores over time, and the questions of one game. */
@Component({
  selector: 'qlv-play2-preview-soundcheck',
  imports: [
    Loaded,
    Play2GamePreviewComponent,
    Play2SummaryComponent,
    SoundcheckChartComponent,
    SoundcheckGameScoresComponent,
    TranslatePipe,
  ],
  templateUrl: './play2-preview-soundcheck.component.html',
  styles: `
    /* Whoever comes by keyboard reads what the arrow keys do. */
    qlv-soundcheck-chart:focus-visible + .sr-only {
      position: static;
      inline-size: auto;
      block-size: auto;
      margin: 0;
      clip-path: none;
      white-space: normal;
    }
    .history,
    qlv-loaded {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      align-content: start;
      gap: var(--space-3);
    }
    @media (width >= 640px) {
      .preview-columns .history {
        flex-grow: 1.5;
      }
    }
  `,
})
export class Play2PreviewSoundcheckComponent {
  protected readonly store = inject(AppStore);
  private readonly gameApi = inject(GameApi);

  readonly selectedGame = input.required<GameModeSettings>();
  readonly gameStarted = output<GameModeSettings>();

  /** Loads the games into the store, from which the chart reads them. */
  protected readonly history = resource({ loader: () => this.load() });
  /** Whether this is the practice of the national check, where only the latest game counts. */
  protected readonly isMtcPreview = inject(Router).url.split('?')[0].includes('mtc');
  /**
   * Null until a game is chosen.
   */
  protected readonly selectedDataset = signal<SoundcheckGameRecord | null>(null);

  /**
   * Only announces the game; starting it is up to the listener.
   */
  protected startGame(): void {
    this.gameStarted.emit(this.selectedGame());
  }

  /** Chooses the game before or after by keyboard, as the pointer does on the chart. */
  protected selectNeighbour(step: 1 | -1): void {
    // The selection is looked up by its time and not by object identity, so it is still found if
    // the store holds new objects for the same games.
    const games = this.store.soundCheckGames;
    const shown = games.findIndex(({ when_ts }) => when_ts === this.selectedDataset()?.when_ts);
    // Past either end there is no game and the selection stays: with three games, a step of 1 from
    // index 2 asks for index 3. With nothing selected the index is -1, so a step of 1 picks the
    // first game and a step of -1 changes nothing.
    this.selectedDataset.update((game) => games[shown + step] ?? game);
  }

  /**
   * Offline, no request is made and the load succeeds with whatever the store holds, even if that
   * is nothing.
   */
  private async load(): Promise<void> {
    try {
      const userId = this.store.user?.id ?? 0;
      // The answer is awaited but not used here, so that a failed request ends up in the catch
      // below.
      if (!this.store.offline) await answerOf(this.gameApi.soundCheckGames(userId));
    } catch (failure) {
      // Throwing again puts the resource into its error state. With at least one known game the
      // failure is only logged, and the history counts as loaded.
      if (!this.store.soundCheckGames.length) throw failure;
      console.warn(`Only the games that are known already show: ${errorToText(failure)}`);
    }
  }
}
