/*
 * Chooses the lines for one of two messages, decides whether they may be seen, and speaks them on
 * request. The last-game message shows until it is closed. The limit message also needs a student
 * who is online, hasn't dismissed it today and has reached the limit according to the daily play
 * service. Closing records the dismissal there, hides the popup and then tells the parent.
 */
import { Component, computed, inject, input, type OnInit, output, signal } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { DailyPlayService } from '#app/core/domain/play/daily-play.service';
import { DateFactory } from '#app/core/display/date-factory';
import { AppStore } from '#app/core/state/app.store';
import { normaliseCurfew } from '#app/core/state/curfew';
import { VoiceListenerService } from '#app/game/voice/listening/voice-listener.service';
import { TevSpeechComponent } from './tev-speech.component';

/**
 * The coach tells pupils how much of their time is left: one more game, or enough for today. Once it has been closed,
 * it doesn't come back before tomorrow.
 */
@Component({
  selector: 'qlv-wellbeing-break-popup',
  imports: [TevSpeechComponent, TranslatePipe],
  templateUrl: './wellbeing-break-popup.component.html',
  styles: `
    .opening {
      font-weight: 700;
    }
  `,
})
export class WellbeingBreakPopupComponent implements OnInit {
  private readonly store = inject(AppStore);
  private readonly dailyPlay = inject(DailyPlayService);
  private readonly translate = inject(TranslateService);
  private readonly speechService = inject(VoiceListenerService);

  readonly variant = input.required<'lastGame' | 'limitReached'>();
  readonly closed = output<void>();

  private readonly closedByUser = signal(false);
  private readonly opening = computed(() => normaliseCurfew(this.store.org?.curfew)?.startTime);

  /**
   * The opening is a time of day only, so a date is put before it for parsing and doesn't appear
   * in the result: 07:30 becomes 7:30am. Without an opening `time` stays empty and `lines` picks
   * the text that names none.
   */
  protected readonly params = computed(() => ({
    name: this.store.user?.vorlname,
    played: this.dailyPlay.minutesPlayed(),
    limit: this.dailyPlay.limitMinutes(),
    time: this.opening() && DateFactory.new(`2000-01-01 ${this.opening()}`).format('h:mma'),
  }));
  protected readonly lines = computed(() =>
    this.variant() === 'lastGame'
      ? ['studentWellbeing.lastGameBody', 'studentWellbeing.lastGameBreak']
      : [
          'studentWellbeing.breakLine1',
          'studentWellbeing.breakLine2',
          this.opening() ? 'studentWellbeing.breakTomorrowAt' : 'studentWellbeing.breakTomorrow',
        ],
  );
  protected readonly visible = computed(() => {
    if (this.closedByUser()) return false;
    return this.variant() === 'lastGame' || (this.mayHaveReachedLimit() && this.dailyPlay.limitReached());
  });

  /**
   * A required input can't be read in the constructor, as Angular throws before it is set.
   */
  ngOnInit(): void {
    // The time that the device knows may be out of date, so it is asked for before the pupil is told that it is up.
    if (this.variant() === 'limitReached' && this.mayHaveReachedLimit()) void this.dailyPlay.refresh(true);
  }

  protected read(): void {
    const keys = ['studentWellbeing.heyTitle', ...this.lines()];
    // For a list of keys `instant` returns an object, so the texts are put back in the order of
    // `keys`, with the greeting first.
    const texts = this.translate.instant(keys, this.params()) as Record<string, string>;
    void this.speechService.speak(keys.map((key) => texts[key]).join(' '));
  }

  protected close(): void {
    this.dailyPlay.dismissPopup(this.variant());
    // Hides the popup even if the parent leaves the component in place.
    this.closedByUser.set(true);
    this.closed.emit();
  }

  private mayHaveReachedLimit(): boolean {
    return this.store.isStudent && !this.store.offline && !this.dailyPlay.popupDismissedToday('limitReached');
  }
}
