import { Component, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BehaviorSubject } from 'rxjs';
import { TimeService } from '#app/core/display/time.service';
import type { ActiveStage } from '#app/core/state/app.store';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import type { MultiGameStart } from '#app/play/hub/data/play2.service';
import { Play2GamePreviewComponent } from '#app/play/hub/preview/play2-game-preview.component';
import { Play2SummaryComponent } from '#app/play/hub/preview/play2-summary.component';
import { GameStagesComponent } from '#app/play/modes/live/stages/game-stages.component';
import type { ArenaBand } from '#app/play/modes/live/stages/live-stage';

/** The stages of the Festival: the pupil goes on one and waits for its game. */
@Component({
  selector: 'qlv-play2-preview-festival',
  imports: [GameStagesComponent, Play2GamePreviewComponent, Play2SummaryComponent, TranslatePipe],
  template: `
    <qlv-play2-game-preview [selectedGame]="selectedGame()">
      <qlv-play2-summary
        summary
        [tables]="['PLAY.preview.allTables' | translate]"
        [mode]="['PLAY.preview.playWorld' | translate]"
        [withOthers]="true"
        [coins]="1"
      />
      <qlv-game-stages [game]="selectedGame()" [selectedBand$]="selectedBand$" (selected)="start($event)" />
    </qlv-play2-game-preview>
  `,
})
export class Play2PreviewFestivalComponent {
  readonly selectedGame = input.required<GameModeSettings>();
  readonly gameStarted = output<MultiGameStart>();

  /** No class: the Festival is for everybody. */
  protected readonly selectedBand$ = new BehaviorSubject<ArenaBand | null>(null);

  constructor() {
    // The stages go by the device's clock until the server's is known. Whoever has chosen one by then stays on it, and
    // waits for its next game by the server's time.
    void inject(TimeService).correctServerOffset();
  }

  protected start(stage: ActiveStage): void {
    this.gameStarted.emit({ game: this.selectedGame(), stage });
  }
}
