import { Component, computed, inject, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { DailyPlayService } from '#app/core/domain/play/daily-play.service';
import { AppStore } from '#app/core/state/app.store';
import { GameApi } from '#app/game/stats/game.api';
import type { PlayConfigGame } from '#app/play/hub/data/play-config';
import { Play2SessionBadgeComponent } from '#app/play/hub/toolbar/play2-session-badge.component';
import { ImageSetPipe } from '#app/play/hub/image-set.pipe';

/** The tile of one game. */
@Component({
  selector: 'qlv-play2-game-list-nav-btn',
  imports: [ImageSetPipe, Play2SessionBadgeComponent, RouterLink, TranslatePipe],
  templateUrl: './play2-game-list-nav-btn.component.html',
  styleUrl: './play2-game-list-nav-btn.component.scss',
})
export class Play2GameListNavBtnComponent {
  protected readonly store = inject(AppStore);
  private readonly dailyPlay = inject(DailyPlayService);
  private readonly gameApi = inject(GameApi);

  readonly game = input.required<PlayConfigGame>();

  /** Whether the tile leads to its game's page. Once the day's time is up it always does, since the page says so. */
  protected readonly navigable = computed(
    () => this.game().open || (this.store.isStudent && this.dailyPlay.limitReached()),
  );

  /** Asks early how the pupil's teacher wants Soundcheck played. */
  protected handleGameClick(): void {
    if (this.game().id === 'soundcheck') void this.gameApi.initializeMtcModeSettings();
  }
}
