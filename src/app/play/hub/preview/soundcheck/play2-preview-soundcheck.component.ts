import { Component, inject, input, output, signal } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { lastValueFrom } from 'rxjs';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { AppStore, type SoundcheckGameRecord } from '#app/core/state/app.store';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import { GameApi } from '#app/game/stats/game.api';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { Play2GamePreviewComponent } from '#app/play/hub/preview/play2-game-preview.component';
import { Play2SummaryComponent } from '#app/play/hub/preview/play2-summary.component';
import { SoundcheckChartComponent } from '#app/play/modes/soundcheck/soundcheck-chart.component';
import { SoundcheckGameScoresComponent } from './soundcheck-game-scores.component';

/** The pupil's Soundcheck scores over time, and the questions of one game. */
@Component({
  selector: 'qlv-play2-preview-soundcheck',
  imports: [
    LoadingComponent,
    Play2GamePreviewComponent,
    Play2SummaryComponent,
    SoundcheckChartComponent,
    SoundcheckGameScoresComponent,
    TranslatePipe,
  ],
  templateUrl: './play2-preview-soundcheck.component.html',
})
export class Play2PreviewSoundcheckComponent {
  protected readonly store = inject(AppStore);
  private readonly gameApi = inject(GameApi);

  readonly selectedGame = input.required<GameModeSettings>();
  readonly gameStarted = output<GameModeSettings>();

  protected readonly loadingSoundCheck = signal(true);
  /** In the practice of the national check only the latest game counts. */
  protected readonly isMtcPreview = inject(Router).url.split('?')[0].includes('mtc');
  protected readonly selectedDataset = signal<SoundcheckGameRecord | null>(null);

  constructor() {
    void this.load();
  }

  protected startGame(): void {
    this.gameStarted.emit(this.selectedGame());
  }

  private async load(): Promise<void> {
    try {
      const userId = this.store.user?.id ?? 0;
      if (!this.store.offline) await lastValueFrom(this.gameApi.soundCheckGames(userId), { defaultValue: null });
    } catch (failure) {
      console.warn(`Only the games that are known already show: ${errorToText(failure)}`);
    }
    this.loadingSoundCheck.set(false);
  }
}
