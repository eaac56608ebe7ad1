import { Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DatePipe } from '#app/core/display/date.pipe';
import type { StudioGameEntry } from '#app/core/session/account/session-records';
import { AppStore } from '#app/core/state/app.store';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import { mean } from '#app/game/stats/facts/question-cache';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { HelpDialogDirective } from '#app/kit/dialogs/help/help-dialog.directive';
import { Play2GamePreviewComponent } from '#app/play/hub/preview/play2-game-preview.component';
import { Play2SummaryComponent } from '#app/play/hub/preview/play2-summary.component';
import { VorlspeedSliderComponent } from './vorlspeed-slider.component';

/** Shows the pupil's status, and the ten latest Studio games that it comes from. */
@Component({
  selector: 'qlv-play2-preview-studio',
  imports: [
    DatePipe,
    DvIconComponent,
    HelpDialogDirective,
    Play2GamePreviewComponent,
    Play2SummaryComponent,
    TranslatePipe,
    VorlspeedSliderComponent,
  ],
  templateUrl: './play2-preview-studio.component.html',
  styleUrl: './play2-preview-studio.component.scss',
})
export class Play2PreviewStudioComponent {
  protected readonly store = inject(AppStore);

  readonly selectedGame = input.required<GameModeSettings>();
  /** The latest games, newest first. */
  readonly last10Games = input<readonly StudioGameEntry[]>([]);
  /** Seconds for a question: the speed over these games, then the one after the pupil's first ten. */
  readonly vorlSpeed = input<number | null>(null);
  readonly baseSpeed = input<number | null>(null);
  readonly gameStarted = output<GameModeSettings>();

  /** Texts of this edition, which calls the mode Studio with a vorl status, or Status with a star status. */
  protected readonly texts = this.store.isMerrowin
    ? {
        speed: 'PLAY.preview.statusSpeed',
        recent: 'PLAY.preview.recentStatusGames',
        summary: 'PLAY.preview.statusSummary',
        statusTitle: 'gameList.starStatus',
        statusInfo: 'gameList.vorlStatusInfoMrw',
        speedTitle: 'gameList.statusSpeed',
        speedInfo: 'gameList.statusSpeedInfo',
      }
    : {
        speed: 'PLAY.preview.studioSpeed',
        recent: 'PLAY.preview.recentStudioGames',
        summary: 'PLAY.preview.studioSummary',
        statusTitle: 'gameList.vorlStatus',
        statusInfo: 'gameList.vorlStatusInfo',
        speedTitle: 'gameList.studioSpeed',
        speedInfo: 'gameList.studioSpeedInfo',
      };
  protected readonly average = computed(() => Math.round(mean(this.last10Games().map(({ score }) => score))));

  protected startGame(): void {
    this.gameStarted.emit(this.selectedGame());
  }
}
