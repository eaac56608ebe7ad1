import { Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { MatSliderModule } from '@angular/material/slider';
import { TranslatePipe } from '@ngx-translate/core';
import { DatePipe } from '#app/core/display/date.pipe';
import { DvIconButtonComponent } from '#app/kit/dv/icons/dv-icon-button.component';
import { ReasonDirective } from '#app/kit/presses/reason.directive';
import { Playback } from './playback';

const shortestFrameMs = 100;

/**
 * Lets the user choose a day of a history with a slider, or play all days like a film. The last day is chosen at first,
 * without an event; showing a day is up to the host.
 */
@Component({
  selector: 'manage-qlvo-online-stats-fluency-slider',
  imports: [DvIconButtonComponent, MatSliderModule, ReasonDirective, TranslatePipe],
  providers: [DatePipe],
  templateUrl: './fluency-slider.component.html',
  styleUrl: './fluency-slider.component.scss',
})
export class FluencySliderComponent {
  private readonly dates = inject(DatePipe);

  /** The days from the oldest to the newest, with `ts` in Unix seconds. */
  readonly days = input<readonly { ts: number }[] | null>();
  /** Number of days; the length of `days` by default. */
  readonly daysCount = input<number>();
  /** Disables the slider, but not the film. */
  readonly disabled = input(false);
  /** No host passes this or the next yet. */
  readonly sliderClass = input('');
  readonly inDialog = input(false);
  /** Lets the slider take the full width. */
  readonly hasHolderClass = input(true);
  /** These three inputs change nothing here. One host passes `isFixed`, and none the others. */
  readonly detectScroll = input(true);
  readonly isFixed = input(true);
  readonly showDesc = input(true);

  readonly dayChanged = output<number>();
  /** Never emits, and no host listens to it. */
  readonly tablePeek = output<number | null>();

  private readonly count = computed(() => this.daysCount() ?? this.days()?.length ?? 0);
  protected readonly lastIndex = computed(() => Math.max(0, (this.days()?.length ?? 0) - 1));
  protected readonly selectedIndex = linkedSignal({ source: this.days, computation: () => this.lastIndex() });
  protected readonly date = computed(() => this.dateOf(this.selectedIndex()));
  protected readonly playback = new Playback({
    count: this.count,
    shown: this.selectedIndex,
    show: (index) => this.select(index),
  });

  protected readonly dateOf = (index: number): string =>
    this.dates.transform(this.days()?.[index]?.ts, 'consistentMidnight') ?? '';

  protected select(index: number): void {
    this.selectedIndex.set(index);
    this.dayChanged.emit(index);
  }

  protected toggle(): void {
    if (this.playback.playing()) return this.playback.pause();
    if (this.selectedIndex() >= this.count() - 1) this.selectedIndex.set(0);
    this.playback.play(shortestFrameMs);
  }
}
