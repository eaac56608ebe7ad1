/*
 * Fills the page with a message that today's minutes are used up, above the figures of the day.
 * The nested stats component asks the play service for fresh numbers when it is created. Both read
 * the same service, so the message follows that refresh without a request of its own.
 */
import { Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DailyPlayService } from '#app/core/domain/play/daily-play.service';
import { AppStore } from '#app/core/state/app.store';
import { DailyPlayStatsComponent } from './daily-play-stats.component';

/** Tells a pupil that the time the school allows for today is used up, and what was achieved in it. */
@Component({
  selector: 'qlv-time-up',
  imports: [DailyPlayStatsComponent, TranslatePipe],
  template: `
    <main class="paper">
      <h1>{{ 'timeUp.title' | translate }}</h1>
      <p>{{ 'timeUp.message' | translate: messageParams() }}</p>
      <qlv-daily-play-stats />
      <p>{{ 'timeUp.comeBackTomorrow' | translate }}</p>
    </main>
  `,
  styles: `
    :host {
      display: block;
      padding: var(--space-5) var(--space-4);
    }
    main {
      max-inline-size: 640px;
      margin-inline: auto;
      text-align: center;
    }
    h1 {
      margin: 0 0 var(--space-4);
    }
    p {
      margin-block: var(--space-4);
      font-size: var(--text-lg);
    }
  `,
})
export class TimeUpComponent {
  private readonly dailyPlay = inject(DailyPlayService);
  protected readonly messageParams = computed(() => ({ minutes: this.dailyPlay.limitMinutes() }));

  constructor() {
    // The flag belongs to the shared store, so it affects the layout outside this component and
    // stays false after it is gone, until other code sets it.
    inject(AppStore).fullHeight = false;
  }
}
