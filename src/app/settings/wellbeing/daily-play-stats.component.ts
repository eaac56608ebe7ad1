/*
 * Shows four figures about today's play as tiles and, where a daily limit is active, a progress
 * bar with the minutes used. All numbers come from the shared play service, which is asked for
 * fresh ones when the component is created. The template follows its signals, so nothing here
 * waits for the answer.
 */
import { Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DailyPlayService } from '#app/core/domain/play/daily-play.service';
import { AppStore } from '#app/core/state/app.store';

/** What a pupil has played today, and how much of the school's limit that is. */
@Component({
  selector: 'qlv-daily-play-stats',
  imports: [TranslatePipe],
  template: `
    @if (tiles().length) {
      <dl>
        @for (tile of tiles(); track tile.key) {
          <div class="tile" [class.strong]="store.a11yTheme">
            <dt>{{ 'dailyPlayStats.' + tile.key | translate }}</dt>
            <dd>{{ tile.value }}</dd>
          </div>
        }
      </dl>
      @if (dailyPlay.limitActive()) {
        <p class="limit">
          <span>{{ 'dailyPlayStats.dailyLimit' | translate }}</span>
          <span>{{ 'dailyPlayStats.minutesUsed' | translate: minutesUsedParams() }}</span>
        </p>
        <div
          class="bar"
          role="progressbar"
          aria-valuemin="0"
          aria-valuemax="100"
          [attr.aria-valuenow]="dailyPlay.percentOfLimitUsed()"
          [attr.aria-label]="'dailyPlayStats.dailyLimit' | translate"
        >
          <span [style.inline-size.%]="dailyPlay.percentOfLimitUsed()"></span>
        </div>
        @if (dailyPlay.limitReached()) {
          <p role="status">{{ 'dailyPlayStats.limitReached' | translate }}</p>
        }
      }
    }
  `,
  styleUrl: './daily-play-stats.component.scss',
})
export class DailyPlayStatsComponent {
  protected readonly store = inject(AppStore);
  protected readonly dailyPlay = inject(DailyPlayService);

  protected readonly tiles = computed(() => {
    const stats = this.dailyPlay.stats();
    // Without stats there are no tiles, and the template then hides the limit and its bar too,
    // since all of it stands inside the check for tiles.
    if (!stats) return [];
    // Each key completes a translation key, such as "dailyPlayStats.gamesPlayed", and also tracks
    // its tile, so it must be unique and have a text. Figures of 0 still get their tile.
    return [
      { key: 'minutesPlayed', value: this.dailyPlay.minutesPlayed() },
      { key: 'gamesPlayed', value: stats.gamesPlayed },
      { key: 'differentGames', value: stats.gameTypesPlayed },
      { key: 'questionsAnswered', value: stats.questionsAnswered },
    ];
  });
  /**
   * The translated text can refer to these values only by these property names.
   */
  protected readonly minutesUsedParams = computed(() => ({
    played: this.dailyPlay.minutesPlayed(),
    limit: this.dailyPlay.limitMinutes(),
  }));

  constructor() {
    void this.dailyPlay.refresh();
  }
}
