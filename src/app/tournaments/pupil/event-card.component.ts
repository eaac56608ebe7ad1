import { Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DatePipe } from '#app/core/display/date.pipe';
import { tickingClock } from '#app/core/display/ticking-clock';
import { AppStore } from '#app/core/state/app.store';
import { CoinsPipe } from '#app/kit/pipes/coins.pipe';
import { isCustom, type PupilEvent } from './pupil-events.service';
import { summaryStats } from './summary-stats';

/**
 * A tournament in its own colours. The card says when it starts, or how the pupil's class is doing, and is one large
 * button.
 */
@Component({
  selector: 'qlv-event-card',
  imports: [CoinsPipe, DatePipe, TranslatePipe],
  templateUrl: './event-card.component.html',
  styleUrl: './event-card.component.scss',
})
export class EventCardComponent {
  protected readonly store = inject(AppStore);

  readonly event = input.required<PupilEvent>();
  readonly opened = output();

  protected readonly now = tickingClock(15_000);
  protected readonly national = computed(() => {
    const event = this.event();
    return isCustom(event) ? null : event;
  });
  protected readonly banner = computed(() => (this.national() ? null : this.event().safeBannerImgUrl));
  protected readonly summaryStats = computed(() => {
    const band = this.store.studentMaths;
    return band ? summaryStats(this.event(), band.id) : [];
  });
  /** An accessibility theme keeps its own colours, since they are the ones that the user can read. */
  protected readonly colours = computed(() => {
    const { bgColor, textColor, borderColor } = this.event().styles;
    return this.store.a11yTheme ? {} : { 'background-color': bgColor, color: textColor, 'border-color': borderColor };
  });
}
