/*
 * Shows one of two wellbeing messages, chosen by `variant`, which settles both the lines and the
 * rule for being visible. The last-game message shows until it is closed; the break message also
 * needs an online pupil who has reached the limit and hasn't dismissed it today. Closing records
 * the dismissal, hides the popup and tells the parent.
 */
import { Component, computed, inject, input, type OnInit, output, signal } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { DailyPlayService } from '#app/core/display/daily-play.service';
import { DateFactory } from '#app/core/display/date-factory';
import { AppStore } from '#app/core/state/app.store';
import { normaliseCurfew } from '#app/core/state/curfew';
import { VoiceListenerService } from '#app/game/voice/voice-listener.service';
import { TevSpeechComponent } from './tev-speech.component';

/** Tells a pupil that the next game is the day's last, or that it is time for a break. Closed, it stays away for today. */
@Component({
  selector: 'qlv-wellbeing-break-popup',
  imports: [TevSpeechComponent, TranslatePipe],
  template: `
    @if (visible()) {
      <qlv-tev-speech (read)="read()" (closed)="close()">
        <h2>{{ 'studentWellbeing.heyTitle' | translate: params() }}</h2>
        @for (line of lines(); track line) {
          <p [class.opening]="$last && variant() === 'limitReached'">{{ line | translate: params() }}</p>
        }
      </qlv-tev-speech>
    }
  `,
  styles: `
    .opening {
      font-weight: 700;
    }
  `,
})
export class WellbeingBreakPopupComponent implements OnInit {
  private readonly store = inject(AppStore);
  private readonly dailyPlay = inject(DailyPlayService);
  private readonly speech = inject(VoiceListenerService);
  private readonly translate = inject(TranslateService);

  readonly variant = input.required<'lastGame' | 'limitReached'>();

  readonly closed = output();

  /**
   * Hides this instance. The last-game message depends on nothing else, so without this signal it
   * would stay open.
   */
  private readonly closedByUser = signal(false);
  private readonly opening = computed(() => normaliseCurfew(this.store.org?.curfew)?.startTime);

  protected readonly params = computed(() => {
    const time = this.opening();
    return {
      name: this.store.user?.vorlname,
      played: this.dailyPlay.minutesPlayed(),
      limit: this.dailyPlay.limitMinutes(),
      time: time && DateFactory.new(`2000-01-01 ${time}`).format('h:mma'),
    };
  });
  /**
   * The line about tomorrow has to stay last, since the template sets the last line of
   * `limitReached` in bold.
   */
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
    return this.variant() === 'lastGame' || (this.mayBeDue() && this.dailyPlay.limitReached());
  });

  /**
   * The required input `variant` can't be read in the constructor yet, so the refresh starts here.
   */
  ngOnInit(): void {
    // Whether the limit is reached shall rest on fresh figures.
    if (this.variant() === 'limitReached' && this.mayBeDue()) void this.dailyPlay.refresh(true);
  }

  /**
   * Uses the same keys and params as the template, so that pupils hear what they see.
   */
  protected read(): void {
    const keys = ['studentWellbeing.heyTitle', ...this.lines()];
    void this.speech.speak(keys.map((key) => this.translate.instant(key, this.params())).join(' '));
  }

  /**
   * Emits last, so that a listener finds the dismissal passed on and the popup hidden.
   */
  protected close(): void {
    this.dailyPlay.dismissPopup(this.variant());
    this.closedByUser.set(true);
    this.closed.emit();
  }

  /**
   * Checked before the limit, so whoever can't get the message causes no refresh either.
   */
  private mayBeDue(): boolean {
    return this.store.isStudent && !this.store.offline && !this.dailyPlay.popupDismissedToday('limitReached');
  }
}
