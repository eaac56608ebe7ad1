/*
 * Turns the seconds played and a limit in minutes into a card with a shrinking bar and a count of
 * minutes and seconds. The values build on each other: the limit is brought to seconds, the time
 * played is cut to whole seconds and capped at that limit, and both the bar and the count are read
 * from the capped number. If the limit is missing or 0, the template shows no card, and so the
 * bar's division by the limit isn't reached.
 */
import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { SidebarCardComponent } from '#app/tournaments/layout/sidebar-card.component';

/** Shows how much a pupil has played today, against the daily limit of the event. */
@Component({
  selector: 'qlv-viru2-student-play-time',
  imports: [DvIconComponent, SidebarCardComponent, TranslatePipe],
  template: `
    @if (dailyLimitMinutes()) {
      <qlv-sidebar-card [hideTopRow]="true">
        <div class="cluster">
          <dv-icon class="color-5" fontIcon="hourglass_top" [size]="36" />
          <div>
            <h2>{{ 'viruHome.dailyLimit' | translate }}</h2>
            <p class="text-dim">{{ 'viruHome.limitMinutes' | translate: { minutes: dailyLimitMinutes() } }}</p>
          </div>
        </div>
        <div class="bar bg-1"><div class="bg-accent-5" [style.inline-size.%]="flex()"></div></div>
        @if (maxedOut()) {
          <strong>{{ 'viruHome.limitReached' | translate }}</strong>
        } @else {
          <div>
            <p>{{ 'viruHome.playedToday' | translate }}</p>
            <p>
              <b class="color-5">{{ minutes() }}</b>
              {{ (minutes() === 1 ? 'COMMON.minute' : 'COMMON.minutes') | translate }}
              <b class="color-5">{{ seconds() }}</b> {{ 'viruHome.secondsPlayed' | translate: { seconds: seconds() } }}
            </p>
          </div>
        }
      </qlv-sidebar-card>
    }
  `,
  styles: `
    h2 {
      font-size: var(--text-lg);
    }
    .bar {
      display: flex;
      block-size: 14px;
      overflow: hidden;
      border: 1px solid var(--line);
      border-radius: var(--radius-full);
    }
    b {
      font: 800 var(--text-2xl) var(--font-display);
    }
  `,
})
export class Viru2StudentPlayTimeComponent {
  readonly secondsPlayed = input<number>();
  readonly dailyLimitMinutes = input<number | null>();

  /**
   * In seconds, to match secondsPlayed: 30 minutes give 1800. A missing limit gives 0.
   */
  private readonly limit = computed(() => (this.dailyLimitMinutes() ?? 0) * 60);
  /**
   * Rounded down so that minutes and seconds come out whole. With a limit of 30 minutes, 754.6
   * gives 754, which is shown as 12 minutes and 34 seconds and leaves the bar about 58 per cent
   * full.
   */
  private readonly counted = computed(() => Math.min(Math.floor(this.secondsPlayed() ?? 0), this.limit()));

  /**
   * Compares the raw seconds, because the capped number can never be above the limit.
   */
  protected readonly maxedOut = computed(() => (this.secondsPlayed() ?? 0) > this.limit());
  protected readonly minutes = computed(() => Math.floor(this.counted() / 60));
  protected readonly seconds = computed(() => this.counted() % 60);
  /** How much of the daily limit is left, in per cent. */
  protected readonly flex = computed(() => (1 - this.counted() / this.limit()) * 100);
}
