/*
 * Brings together the two halves of the Vorl Slam preview, the choice of an opponent and the list
 * of challenges, which load their own data. This component adds the organisation's restriction,
 * which decides whom the opponent list offers. As that list requires the restriction as an input,
 * it can't be created until the request has been answered.
 */
import { Component, inject, input, resource } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DailyPlayService } from '#app/core/domain/play/daily-play.service';
import { answerOf } from '#app/core/net/clients/answer-of';
import { AppStore } from '#app/core/state/app.store';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import { GameApi } from '#app/game/stats/game.api';
import { Loaded } from '#app/kit/state/loaded.component';
import { Play2GamePreviewComponent } from '#app/play/hub/preview/play2-game-preview.component';
import { Play2SummaryComponent } from '#app/play/hub/preview/play2-summary.component';
import type { VorlslamRestriction } from '#app/play/modes/vorlslam/vorlslam-challenge';
import { DualChallengeResultsComponent } from './dual-challenge-results.component';
import { DualChallengeeListComponent } from './dual-challengee-list.component';

/** Vorl Slam: whom to challenge, and who is waiting for an answer. */
@Component({
  selector: 'qlv-play2-preview-dual',
  imports: [
    DualChallengeResultsComponent,
    DualChallengeeListComponent,
    Loaded,
    Play2GamePreviewComponent,
    Play2SummaryComponent,
    TranslatePipe,
  ],
  templateUrl: './play2-preview-dual.component.html',
  styles: `
    h2 {
      margin-block-end: var(--space-4);
    }
    .off {
      padding: var(--space-6) var(--space-4);
      text-align: center;
    }
    .stacked {
      flex-direction: column;
    }
  `,
})
export class Play2PreviewDualComponent {
  protected readonly store = inject(AppStore);
  protected readonly dailyPlay = inject(DailyPlayService);
  private readonly gameApi = inject(GameApi);

  readonly selectedGame = input.required<GameModeSettings>();

  /**
   * Has no params, so it loads once for each preview and doesn't follow a later change of user or
   * organisation. An id that is absent from the store is sent as 0.
   */
  protected readonly vorlslamRestriction = resource({
    loader: () =>
      answerOf(
        this.gameApi.vorlslamOrgRestriction<VorlslamRestriction>(this.store.user?.id ?? 0, this.store.org?.id ?? 0),
      ),
  });
}
