import { Component, computed, inject, input, output, resource } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DateFactory } from '#app/core/display/date-factory';
import { AppStore } from '#app/core/state/app.store';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import { AutoScheduleService } from '#app/game/stats/auto-schedule.service';
import { GigApi } from '#app/game/stats/gig.api';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { GigGameGuard } from '#app/play/hub/gig-game.guard';
import { Play2GamePreviewComponent } from '#app/play/hub/preview/play2-game-preview.component';
import { Play2SummaryItemComponent } from '#app/play/hub/preview/play2-summary-item.component';
import { UnfinishedGigService } from '#app/play/modes/gig/unfinished-gig.service';
import { nextGigDate } from '#app/game/stats/next-gig-date';

/** Questions of a gig. */
const gigQuestionCount = 100;

/** Whether this month's gig is still to be played, goes on, or is done. */
@Component({
  selector: 'qlv-play2-preview-gig',
  imports: [LoadingComponent, Play2GamePreviewComponent, Play2SummaryItemComponent, TranslatePipe],
  templateUrl: './play2-preview-gig.component.html',
  styles: `
    .panel {
      display: grid;
      gap: var(--space-3);
      align-content: center;
      min-block-size: 12rem;
      text-align: center;
    }
  `,
})
export class Play2PreviewGigComponent {
  protected readonly store = inject(AppStore);
  private readonly gigApi = inject(GigApi);
  private readonly gigGuard = inject(GigGameGuard);
  private readonly unfinishedGig = inject(UnfinishedGigService);
  private readonly autoSchedule = inject(AutoScheduleService);

  readonly selectedGame = input.required<GameModeSettings>();
  readonly gameStarted = output<GameModeSettings>();

  protected readonly questions = gigQuestionCount;
  protected readonly texts = this.store.isMerrowin
    ? { unfinished: 'PLAY.preview.skillscheckUnfinished', welcomeBack: 'PLAY.preview.skillscheckWelcomeBack' }
    : { unfinished: 'PLAY.preview.gigUnfinished', welcomeBack: 'PLAY.preview.gigWelcomeBack' };
  protected readonly gig = resource({ loader: () => this.load() });
  protected readonly isOpen = computed(() => {
    const isSet = this.gigGuard.hasActiveGigSessions();
    return isSet || (this.gig.hasValue() && this.gig.value().enabled);
  });
  /** The first of next month. */
  protected readonly nextGig = (() => {
    const day = nextGigDate(DateFactory.new());
    return { at: day.format('LL'), remaining: `${day.fromNow(true)} remaining` };
  })();

  protected startGame(): void {
    this.gameStarted.emit(this.selectedGame());
  }

  private async load() {
    const [settings, text] = await Promise.all([this.gigApi.userGigSettings(), this.gigApi.gigGameConfig()]);
    const config = text ? (JSON.parse(text) as GameModeSettings) : null;
    const resumed = await this.unfinishedGig.resumeFields(this.store.user?.id ?? 0, config ?? {}).catch(() => null);
    return {
      // Without any settings there is no gig.
      enabled: settings?.enabled === true,
      hasPlayed: !!settings?.last_played_at,
      /** Seconds. */
      timeRemaining: resumed?.resumeTime,
      length: config && { mins: Math.floor(config.length / 60), totalCount: this.autoSchedule.gigAnswerLimit(config) },
    };
  }
}
