import { Component, computed, DestroyRef, inject, input, linkedSignal, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { AppStore } from '#app/core/state/app.store';
import type { LivePlayer } from '#app/game/engine/live/live-player';
import type { DisplayConfig, StyleConfig } from '#app/game/screens/holder/game-holder-config';
import { GameHolderComponent } from '#app/game/screens/holder/game-holder.component';
import { GameResultsQuestionsComponent } from '#app/game/screens/results/game-results-questions.component';
import { GameScoresComponent } from '#app/game/screens/score-column/game-scores.component';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { IconService } from '#app/kit/dv/icons/icon.service';
import type { Bot } from '#app/play/modes/live/bots/bots.service';
import { ShownGame } from './shown-game';

const resultIcons = 'exit game-coin correct incorrect stopwatch info play-again arrow_back'.split(' ');

/**
 * What the pages of all modes have in common: the holder with the page's `ShownGame`, the score column beside it, and
 * behind "See more" the answered questions next to the mode's own part, which the page projects.
 */
@Component({
  selector: 'qlv-mode-page',
  imports: [GameHolderComponent, GameResultsQuestionsComponent, GameScoresComponent, LoadingComponent, TranslatePipe],
  templateUrl: './mode-page.component.html',
  styleUrl: './mode-page.component.scss',
})
export class ModePageComponent {
  protected readonly store = inject(AppStore);
  protected readonly shown = inject(ShownGame);

  /** Translation key of the title of "See more". */
  readonly resultsText = input<string>();
  /** Translation key of the name of the mode's own part; without one there are only the questions. */
  readonly detailsText = input<string>();
  readonly gigMode = input(false);
  readonly isMtcGame = input(false);
  readonly displayConfig = input<Partial<DisplayConfig>>({});
  readonly styleConfig = input<Partial<StyleConfig>>({});
  readonly showScores = input(true);
  /** The people who climb beside the pupil. */
  readonly users$ = input<Observable<LivePlayer[]>>();
  readonly bots$ = input<Observable<Bot[]>>();
  readonly festivalMode = input(false);

  readonly resetter = output();
  readonly resultsStageReached = output();

  protected readonly display = computed(() => ({ showRightContent: this.showScores(), ...this.displayConfig() }));
  /** What "See more" shows. The choice stays when the pupil plays again. */
  protected readonly selectedView = signal<'details' | 'questions'>('details');
  /** True while the page prepares another game, for which the pupil has asked. */
  protected readonly preparesNext = linkedSignal({ source: this.shown.current, computation: () => false });

  constructor() {
    // The hub fetches these icons, too, but a reload leads straight here: the results must be whole without a
    // connection.
    inject(IconService).preload(resultIcons);
    // The game's own frame does the same, but comes only with the game.
    this.store.fullHeight = true;
    inject(DestroyRef).onDestroy(() => (this.store.fullHeight = false));
  }

  showQuestions(): void {
    this.selectedView.set('questions');
  }

  protected playAgain(): void {
    if (this.preparesNext()) return;
    this.preparesNext.set(true);
    this.resetter.emit();
  }
}
