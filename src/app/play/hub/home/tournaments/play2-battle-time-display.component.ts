/*
 * Turns a pair of timestamps into a prefix and a time, through battleTime, and works them out
 * again whenever its clock moves on or the timestamps change. The responsive input only sets a
 * class on the host, which lets the font sizes follow the width of the window.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { tickingClock } from '#app/core/display/ticking-clock';
import { battleTime } from './battle-time';

/** The time of a battle in two lines; it moves on by itself. */
@Component({
  selector: 'qlv-play2-battle-time-display',
  template: `
    <span class="prefix">{{ time().prefixText }}</span>
    <span class="time">{{ time().timeText }}</span>
  `,
  styles: `
    :host {
      display: grid;
      line-height: 1.2;
      text-transform: uppercase;
    }
    .prefix {
      font-size: 1.3rem;
    }
    .time {
      font-family: var(--font-display);
      font-size: 1.6rem;
      font-weight: 800;
    }
    :host(.responsive) {
      .prefix {
        font-size: clamp(0.8rem, 0.6rem + 0.8vw, 1.3rem);
      }
      .time {
        font-size: clamp(1.05rem, 0.8rem + 1vw, 1.6rem);
      }
    }
  `,
  host: { '[class.responsive]': 'responsive()' },
})
export class Play2BattleTimeDisplayComponent {
  /** Milliseconds. */
  readonly timestamps = input.required<{ startTs: number; endTs: number }>();
  readonly responsive = input(false);

  private readonly translate = inject(TranslateService);
  private readonly now = tickingClock(15_000);
  /**
   * The start word is the default one, passed only to reach the argument after it. Reading now()
   * here is what keeps the text moving: a start 90 seconds ahead shows a relative time, and 45
   * seconds later it shows less than a minute.
   */
  protected readonly time = computed(() => battleTime(this.translate, this.timestamps(), 'starts', this.now()));
}
