/*
 * Loads the state of the gig when the component is created and reduces it to the few values that
 * the template shows. The loader asks for the gig settings and the baseline side by side, then
 * uses the baseline to look for a gig that can be resumed. Play is open if either the loaded
 * settings or the gig guard says so, which keeps a set gig playable while the settings are still
 * loading or are missing.
 */
import { Component, computed, inject, input, output, resource } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DateFactory } from '#app/core/display/date-factory';
import { AppStore } from '#app/core/state/app.store';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import { PlayService } from '#app/game/engine/play.service';
import { AutoScheduleService } from '#app/game/stats/facts/auto-schedule.service';
import { GigApi } from '#app/game/stats/gig.api';
import { nextGigDate } from '#app/game/stats/next-gig-date';
import { Loaded } from '#app/kit/state/loaded.component';
import { GigGameGuard } from '#app/play/hub/gig-game.guard';
import { Play2GamePreviewComponent } from '#app/play/hub/preview/play2-game-preview.component';
import { Play2SummaryComponent } from '#app/play/hub/preview/play2-summary.component';
import { gigQuestionCount, UnfinishedGigService } from '#app/play/modes/gig/unfinished-gig.service';

/** Says whether this month's gig is still to be played, is unfinished, or is done. */
@Component({
  selector: 'qlv-play2-preview-gig',
  imports: [Loaded, Play2GamePreviewComponent, Play2SummaryComponent, TranslatePipe],
  templateUrl: './play2-preview-gig.component.html',
  styles: `
    qlv-loaded {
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
  private readonly play = inject(PlayService);
  private readonly gigGuard = inject(GigGameGuard);
  private readonly unfinishedGig = inject(UnfinishedGigService);
  private readonly autoSchedule = inject(AutoScheduleService);

  readonly selectedGame = input.required<GameModeSettings>();
  readonly gameStarted = output<GameModeSettings>();

  protected readonly questions = gigQuestionCount;
  /**
   * These are translation keys, not texts, and the pair is picked once, when the component is
   * created.
   */
  protected readonly texts = this.store.isMerrowin
    ? { unfinished: 'PLAY.preview.skillscheckUnfinished', welcomeBack: 'PLAY.preview.skillscheckWelcomeBack' }
    : { unfinished: 'PLAY.preview.gigUnfinished', welcomeBack: 'PLAY.preview.gigWelcomeBack' };
  /**
   * The loader depends on no parameters, so it runs once and again only on an explicit reload.
   */
  protected readonly gig = resource({ loader: () => this.load() });
  /** Whether a teacher has set a gig that is still to be played. */
  private readonly isSet = computed(() => this.gigGuard.hasActiveGigSessions());
  /**
   * The order matters: value() may be read only after hasValue(), because there is no object to
   * take "enabled" from during the first load or after a failure.
   */
  protected readonly isOpen = computed(() => this.isSet() || (this.gig.hasValue() && this.gig.value().enabled));
  /** When the next gig is due: the first of next month. */
  protected readonly nextGig = (() => {
    // Worked out once, on creation. With true, fromNow leaves out the word for "in" and gives the
    // bare duration.
    const day = nextGigDate(DateFactory.new());
    return { at: day.format('LL'), time: day.fromNow(true) };
  })();

  protected startGame(): void {
    this.gameStarted.emit(this.selectedGame());
  }

  private async load() {
    // A baseline that fails becomes null and costs only the length and the fields for resuming. A
    // rejected request for the settings fails the whole load.
    const [settings, config] = await Promise.all([
      this.gigApi.userGigSettings(),
      this.play.defaultBaseline().catch(() => null),
    ]);
    // Missing settings are bearable when a gig is set, since isOpen then holds without them.
    // Otherwise the error puts the resource into its error state instead of showing a gig that is
    // wrongly closed.
    if (!settings && !this.isSet()) throw new Error('Neither the service nor this device knows about the gig');
    // A failure here counts as having no unfinished gig, so timeRemaining stays undefined.
    const resumed = await this.unfinishedGig.resumeFields(this.store.user?.id ?? 0, config ?? {}).catch(() => null);
    // Without a baseline length, "length" stays empty. Minutes are rounded down: 390 seconds give
    // 6. An answer limit of 0 falls back to gigQuestionCount.
    return {
      enabled: settings?.enabled === true,
      hasPlayed: !!settings?.last_played_at,
      /** Seconds left of an unfinished gig. */
      timeRemaining: resumed?.resumeTime,
      length: config?.length && {
        mins: Math.floor(config.length / 60),
        totalCount: this.autoSchedule.gigAnswerLimit(config) || gigQuestionCount,
      },
    };
  }
}
